/*
 * Answers questions about the machine and starts errands on it. Language, country, free space and
 * network come from the test's answers where these are set, else from the system. Errands go
 * through Ask: with isReal set they run on threads of their own, else they are noted as lines for
 * Asked and end as the answers say. What is to end waits as a Way in Messenger, which looks at it
 * each frame and fills in the Errand that the caller holds.
 */
#include "kit/device/device.h"
#include "kit/device/desktop.h"
#include "kit/files/files.h"
#include "kit/kit.h"
#include <SDL.h>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <future>
#include <thread>

/// The locale's name as the user set it, such as "pt_BR".
static std::string UserLocale()
{
    // The first variable that is set and not empty wins, so LC_ALL overrules the other two.
    for (auto name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (auto* value = std::getenv(name); value && *value) {
            std::string locale = value;
            // Encoding and variant go: "pt_BR.UTF-8" becomes "pt_BR", and "C.UTF-8" becomes "C",
            // which Language() takes for no language.
            return locale.substr(0, locale.find_first_of(".@"));
        }
    return {};
}

std::string Device::Language()
{
    if (answers.language) return *answers.language;
    auto locale = UserLocale();
    if (locale == "C" || locale == "POSIX") return {};
    // Only Chinese keeps its region: "zh_TW" becomes "zh-TW", but "pt_BR" just "pt".
    if (locale.starts_with("zh_")) return "zh-" + locale.substr(3);
    return locale.substr(0, locale.find('_'));
}

std::string Device::Country()
{
    if (answers.country) return *answers.country;
    auto locale = UserLocale();
    auto at = locale.find('_');
    return at == locale.npos ? "" : locale.substr(at + 1);
}

std::int64_t Device::FreeSpace()
{
    if (answers.freeSpace) return *answers.freeSpace;
    std::error_code error;
    auto space = std::filesystem::space(DataFolder(), error);
    return error ? 0 : std::int64_t(space.available);
}

/// Any connection that is up, but for the one to the device itself.
bool Device::HasNetwork()
{
    if (answers.network) return *answers.network;
    std::error_code error;
    // If the folder cannot be opened, the loop has no rounds and the answer is no.
    for (auto& link : std::filesystem::directory_iterator("/sys/class/net", error)) {
        std::string state;
        std::ifstream(link.path() / "operstate") >> state;
        // Some drivers never report more than "unknown", so that counts as up. The loopback
        // reports the same, hence it is left out by name.
        if (link.path().filename() != "lo" && (state == "up" || state == "unknown")) return true;
    }
    return false;
}

// These five come from the answers alone, even when isReal is set.
bool Device::IsCarDisplay() { return answers.carDisplay; }
bool Device::IsDrivenByKeys() { return answers.drivenByKeys; }
bool Device::IsInMultiWindow() { return answers.multiWindow; }
int Device::SystemLevel() { return answers.systemLevel; }
int Device::SmallestWidth() { return answers.smallestWidth; }

void Device::AllowUpright(bool allowed)
{
    SDL_SetHint(SDL_HINT_ORIENTATIONS, allowed ? "LandscapeLeft LandscapeRight Portrait PortraitUpsideDown" : "LandscapeLeft LandscapeRight");
}

// ---- what it is asked to do

namespace {

/// An errand on its way: a real one, or what a test has chosen for it.
struct Way {
    std::shared_ptr<Errand> errand;
    std::future<Errand> real;
    Errand chosen;
    double end = 0;

    bool IsOver() const
    {
        // Only a real errand has a valid future. Waiting zero seconds merely asks, so a frame is
        // never held up.
        return real.valid() ? real.wait_for(std::chrono::seconds(0)) == std::future_status::ready : end <= Clock::RealNow() + Clock::instant;
    }

    Errand Outcome()
    {
        try {
            // get() throws again what the errand threw on its thread, which becomes the error text
            // here. It also empties the future, so this may be called just once for a real errand.
            return real.valid() ? real.get() : chosen;
        } catch (const std::exception& error) {
            return {true, error.what()};
        }
    }
};

/// Brings back what errands came to.
class Messenger : public Singleton<Messenger> {
public:
    std::vector<Way> ways;

private:
    void EachFrame() override
    {
        std::erase_if(ways, [](Way& way) {
            if (!way.IsOver()) return false;
            *way.errand = way.Outcome();
            // Sets done whatever the outcome said, and as the value of the predicate removes the
            // way from the list.
            return way.errand->done = true;
        });
    }
};

std::string asked;

}

std::string Device::Asked() { return std::exchange(asked, {}); }

/// A real one runs beside the game, and nobody waits for it at the program's end.
std::shared_ptr<Errand> Device::Ask(const std::string& kind, const std::string& details, std::function<Errand()> run)
{
    auto errand = std::make_shared<Errand>();
    if (isReal) {
        std::packaged_task<Errand()> task(std::move(run));
        // The future must be taken before the task moves into its thread. The thread touches only
        // the future's state, never the shared Errand, so callers can read that without a lock.
        Messenger::Instance().ways.push_back({errand, task.get_future()});
        std::thread(std::move(task)).detach();
        return errand;
    }
    asked += kind + (details.empty() ? "" : " " + details) + '\n';
    // A kind without an entry gets a default one here: no delay, no error, code 200. With "never"
    // no way is added, and the errand stays undone for good.
    if (auto end = answers.ends[kind]; !end.never) {
        // True only when a test has set the network to false, not when it left it open. The end is
        // a copy, so the answers stay as they were.
        if (kind == "post" && answers.network == false) end.error = "no network";
        Messenger::Instance().ways.push_back({errand, {}, {true, end.error, end.code, end.reply}, Clock::RealNow() + end.seconds});
    }
    return errand;
}

bool Device::HasVibrator() { return isReal ? Desktop::HasVibrator() : answers.vibrates; }
void Device::Vibrate(int milliseconds) { Ask("vibrate", std::to_string(milliseconds), [=] { return Desktop::Vibrate(milliseconds); }); }
void Device::StopVibrating() { Ask("vibrate", "0", [] { return Desktop::Vibrate(0); }); }

bool Device::IsInstalled(const std::string& app) { return isReal ? Desktop::IsInstalled(app) : answers.installed.contains(app); }

bool Device::Launch(const std::string& app)
{
    if (!IsInstalled(app)) return false;
    // The caller learns only that the app is there; how the start went is dropped with the errand.
    Ask("launch", app, [=] { return Desktop::Launch(app); });
    return true;
}

/// Links also come from packs and from other apps.
static bool MayBeOpened(const std::string& link)
{
    constexpr std::string_view kinds[] = {"https://", "http://", "mailto:", "market://", "samsungapps://", "macappstore://", "ms-windows-store://"};
    // Taken as unsigned, the bytes of UTF-8 letters lie above 127 and pass; as negative numbers
    // they would fail. Spaces and line breaks are refused.
    auto isPrintable = [](unsigned char c) { return c > ' ' && c != 127; };
    return std::any_of(std::begin(kinds), std::end(kinds), [&](auto kind) { return link.starts_with(kind); })
        && std::all_of(link.begin(), link.end(), isPrintable);
}

bool Device::OpenLink(const std::string& link)
{
    if (!MayBeOpened(link)) return Log::Fail("refused to open the link '" + link + "'"), false;
    Ask("open", link, [=] { return Desktop::OpenLink(link); });
    return true;
}

std::shared_ptr<Errand> Device::Share(Parcel parcel)
{
    std::string details;
    // The separator is left out until something has been written: a text "hi" alone gives "hi",
    // but with the file "a.png" it gives "a.png |  |  |  | hi".
    for (auto& part : {parcel.file, parcel.app, parcel.title, parcel.subject, parcel.text}) details += (details.empty() ? "" : " | ") + part;
    return Ask("share", details, [=] { return Desktop::Share(parcel); });
}

std::shared_ptr<Errand> Device::Print(const std::string& picture, const std::string& title, bool landscape)
{
    auto bytes = ReadFile(picture).value_or("");                    // callers may delete the file at once
    return Ask("print", picture + " | " + title + (landscape ? "" : " | upright"), [=] { return Desktop::Print(bytes, title, landscape); });
}

std::shared_ptr<Errand> Device::Post(const std::string& url, const Form& form)
{
    std::string details = url;
    for (auto& [name, value] : form) details += " | " + name + '=' + value;
    return Ask("post", details, [=] { return Desktop::Post(url, form); });
}

// Serves both review errands when they are real; otherwise the answers decide their end.
static Errand NoStore() { return {true, "a desktop has no such store"}; }
std::shared_ptr<Errand> Device::FetchReview() { return Ask("fetch review", "", NoStore); }
std::shared_ptr<Errand> Device::ShowReview() { return Ask("show review", "", NoStore); }
