/*
 * Does on a Linux desktop what a phone's system would do: vibrate, start programs, open links,
 * share, print and send forms. Most calls answer with an Errand whose error is empty on success.
 * Programs, printing and forms are waited for, so the caller stands still until they end. Links to
 * this program travel through a file: HandOver() writes it and NextLink() takes it away.
 */
#include "kit/device/desktop.h"
#include "kit/files/files.h"
#include <SDL.h>
#include <cups/cups.h>
#include <curl/curl.h>
#include <filesystem>
#include <spawn.h>
#include <sstream>
#include <sys/wait.h>
#include <unistd.h>

namespace fs = std::filesystem;

/// Runs a program of the system, never through a shell, and waits for its end.
static bool Succeeds(std::vector<std::string> words)
{
    // posix_spawnp wants writable strings and a null at the end. The pointers lead into words,
    // which must not change before the start.
    std::vector<char*> arguments;
    for (auto& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    pid_t child;
    int end = 0;
    // The status is zero only if the program ended by itself with code 0; a signal or any other
    // code counts as failure.
    return posix_spawnp(&child, arguments[0], nullptr, nullptr, arguments.data(), environ) == 0 && waitpid(child, &end, 0) == child && end == 0;
}

// Callers can pass the message in either case, as it is dropped when all went well.
static Errand Done(bool well, const std::string& error) { return {true, well ? "" : error}; }

static std::string Setting(const char* name, const std::string& otherwise)
{
    auto* value = std::getenv(name);
    // A variable that is set but empty counts as missing.
    return value && *value ? value : otherwise;
}

static bool Exists(const fs::path& file)
{
    // With an error code the check does not throw; a folder that cannot be read counts as one
    // without the file.
    std::error_code error;
    return fs::exists(file, error);
}

// ---- vibration, of a game controller

static SDL_Haptic* Vibrator()
{
    // Looked up once, and a failure is remembered too: a controller plugged in later is not found
    // until the next start.
    static SDL_Haptic* vibrator = [] {
        SDL_Haptic* first = SDL_InitSubSystem(SDL_INIT_HAPTIC) == 0 && SDL_NumHaptics() > 0 ? SDL_HapticOpen(0) : nullptr;
        return first && SDL_HapticRumbleInit(first) == 0 ? first : nullptr;
    }();
    return vibrator;
}

bool Desktop::HasVibrator() { return Vibrator(); }

Errand Desktop::Vibrate(int milliseconds)
{
    auto* vibrator = Vibrator();
    // Zero milliseconds stop a vibration that is still running.
    if (vibrator) milliseconds ? SDL_HapticRumblePlay(vibrator, 1, milliseconds) : SDL_HapticRumbleStop(vibrator);
    return Done(vibrator, "nothing vibrates here");
}

// ---- other programs

/// A program is known by its desktop entry, "org.gnome.Maps" by org.gnome.Maps.desktop.
bool Desktop::IsInstalled(const std::string& app)
{
    // A slash would turn the name into a path to some other folder.
    if (app.empty() || app.find('/') != app.npos) return false;
    // The user's own folder comes first, then those of the system, all in one list parted by
    // colons.
    std::istringstream folders(Setting("XDG_DATA_HOME", Setting("HOME", "") + "/.local/share") + ':'
        + Setting("XDG_DATA_DIRS", "/usr/local/share:/usr/share"));
    for (std::string folder; std::getline(folders, folder, ':');)
        if (Exists(fs::path(folder) / "applications" / (app + ".desktop"))) return true;
    return false;
}

Errand Desktop::Launch(const std::string& app) { return Done(Succeeds({"gtk-launch", app}), "cannot start " + app); }

/// Pages of the phone's store also stand on the web.
Errand Desktop::OpenLink(const std::string& link)
{
    constexpr std::string_view store = "market://";
    // Only the beginning is exchanged; what follows it, such as "details?id=x", is kept as it is.
    auto page = link.starts_with(store) ? "https://play.google.com/store/apps/" + link.substr(store.size()) : link;
    return Done(Succeeds({"xdg-open", page}), "no program opens " + page);
}

// ---- links to this program

/// A letter that lies beside the saved data until the game takes it, in the same frame as a rule.
static std::string Letter() { return DataFolder() + "link"; }

bool Desktop::HandOver(const std::string& link) { return WriteFile(Letter(), link); }

std::string Desktop::NextLink()
{
    auto link = ReadFile(Letter());
    std::error_code error;
    // Removed once read, so that a link is handed out a single time. Without a letter the answer
    // is an empty string.
    if (link) fs::remove(Letter(), error);
    return link.value_or("");
}

// ---- sharing

/// The user's own folder for pictures, as the desktop has it written down.
static fs::path Pictures()
{
    auto home = Setting("HOME", "/tmp");
    std::istringstream folders(ReadFile(Setting("XDG_CONFIG_HOME", home + "/.config") + "/user-dirs.dirs").value_or(""));
    constexpr std::string_view name = "XDG_PICTURES_DIR=\"", start = "$HOME";
    for (std::string line; std::getline(folders, line);) {
        if (!line.starts_with(name)) continue;
        // Takes what stands between the quotes: "$HOME/Bilder" with a home of /home/me becomes
        // /home/me/Bilder. A path without $HOME is used as written.
        auto folder = line.substr(name.size(), line.rfind('"') - name.size());
        return folder.starts_with(start) ? home + folder.substr(start.size()) : folder;
    }
    return fs::path(home) / "Pictures";
}

static fs::path Keep(const fs::path& file)
{
    auto kept = Pictures() / file.filename();
    // Nothing already there is overwritten: card.png is followed by "card 2.png" and "card 3.png".
    for (int copy = 2; Exists(kept); ++copy) kept.replace_filename(file.stem().string() + ' ' + std::to_string(copy) + file.extension().string());
    std::error_code error;
    fs::create_directories(kept.parent_path(), error);
    // If the folder could not be made, the copy fails as well, and the empty path tells the
    // caller.
    return fs::copy_file(file, kept, error) ? kept : fs::path();
}

Errand Desktop::Share(const Device::Parcel& parcel)
{
    std::vector<std::string> letter{"xdg-email", "--utf8", "--subject", parcel.subject, "--body", parcel.text};
    fs::path kept;
    if (!parcel.file.empty()) {
        // The mail program may read the attachment long after this call, so it gets the lasting
        // copy and not the parcel's file.
        kept = Keep(parcel.file);
        if (kept.empty()) return Done(false, "cannot keep " + parcel.file);
        letter.insert(letter.end(), {"--attach", kept});
    }
    // If no mail can be written, the kept file is opened instead; a parcel without a file has no
    // such second way.
    return Done(Succeeds(letter) || (!kept.empty() && Succeeds({"xdg-open", kept})), "no program to share with");
}

// ---- printing

static bool Send(const std::string& picture, const std::string& title, const cups_dest_t& printer)
{
    int job = cupsCreateJob(CUPS_HTTP_DEFAULT, printer.name, title.c_str(), printer.num_options, printer.options);
    // The chain stops at the first step that fails; a job number of 0 means that none was made.
    // The 1 marks the only document as the last, and the print server finds out the format from
    // the bytes.
    bool sent = job && cupsStartDocument(CUPS_HTTP_DEFAULT, printer.name, job, title.c_str(), CUPS_FORMAT_AUTO, 1) == HTTP_STATUS_CONTINUE
                    && cupsWriteRequestData(CUPS_HTTP_DEFAULT, picture.data(), picture.size()) == HTTP_STATUS_CONTINUE;
    // The good IPP states come first in the numbering, up to this one.
    return sent && cupsFinishDocument(CUPS_HTTP_DEFAULT, printer.name) <= IPP_STATUS_OK_CONFLICTING;
}

/// On the printer that the user has chosen for everything, else on the first.
Errand Desktop::Print(const std::string& picture, const std::string& title, bool landscape)
{
    if (picture.empty()) return Done(false, "there is no picture to print");
    cups_dest_t* printers = nullptr;
    int count = cupsGetDests2(CUPS_HTTP_DEFAULT, &printers);
    if (!count) return Done(false, "there is no printer");
    auto* chosen = cupsGetDest(nullptr, nullptr, count, printers);
    auto& printer = chosen ? *chosen : *printers;
    // These join the options the user has saved for the printer and replace those of the same
    // name. In IPP, 3 is portrait and 4 landscape.
    for (auto [name, value] : {std::pair("fit-to-page", "true"), {"orientation-requested", landscape ? "4" : "3"}})
        printer.num_options = cupsAddOption(name, value, printer.num_options, &printer.options);
    bool sent = Send(picture, title, printer);
    auto outcome = Done(sent, cupsLastErrorString());
    // The chosen printer lies within this list, so it can only be freed after sending.
    cupsFreeDests(count, printers);
    return outcome;
}

// ---- forms

/// A reply that does not end ends the errand.
static size_t Append(char* bytes, size_t size, size_t count, void* reply)
{
    constexpr size_t most = 1 << 20;
    auto& all = *static_cast<std::string*>(reply);
    // Taking fewer bytes than offered makes curl break off with a write error. The size is checked
    // before adding, so a reply can pass 1 MiB by one piece.
    if (all.size() > most) return 0;
    all.append(bytes, size * count);
    return size * count;
}

Errand Desktop::Post(const std::string& url, const Device::Form& form)
{
    if (!url.starts_with("https://")) return Done(false, "refused to send a form in the clear");
    // The global start must happen once before any request; a failure is kept and leaves every
    // later call without a client.
    static const bool ready = curl_global_init(CURL_GLOBAL_DEFAULT) == 0;
    std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> request(ready ? curl_easy_init() : nullptr, curl_easy_cleanup);
    if (!request) return Done(false, "no web client");
    auto escaped = [&](const std::string& text) {
        std::unique_ptr<char, decltype(&curl_free)> safe(curl_easy_escape(request.get(), text.data(), int(text.size())), curl_free);
        return std::string(safe.get());
    };
    std::string body;
    // A name "a b" with the value "c&d" becomes a%20b=c%26d, so the signs between fields stay
    // unambiguous.
    for (auto& [name, value] : form) body += (body.empty() ? "" : "&") + escaped(name) + '=' + escaped(value);

    Errand outcome;
    // Curl keeps only a pointer to the body and to the reply, so both must live until the request
    // has ended. After 30 seconds it gives up, without using signals for that.
    auto set = [&](CURLoption option, auto value) { curl_easy_setopt(request.get(), option, value); };
    set(CURLOPT_URL, url.c_str());
    set(CURLOPT_POSTFIELDS, body.c_str());
    set(CURLOPT_WRITEFUNCTION, &Append);
    set(CURLOPT_WRITEDATA, &outcome.reply);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_TIMEOUT, 30L);
    if (auto own = Setting("SSL_CERT_FILE", ""); !own.empty()) set(CURLOPT_CAINFO, own.c_str());        // of a school's network, say
    auto result = curl_easy_perform(request.get());
    long code = 0;
    // Stays 0 if no answer came at all.
    curl_easy_getinfo(request.get(), CURLINFO_RESPONSE_CODE, &code);
    outcome.code = int(code);
    // A broken transfer is reported before any status. The reply is kept in both cases, so a
    // caller can still read what the server wrote.
    if (result != CURLE_OK) outcome.error = curl_easy_strerror(result);
    else if (code >= 400) outcome.error = "the server answered " + std::to_string(code);
    return outcome;
}
