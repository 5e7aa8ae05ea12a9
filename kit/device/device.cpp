#include "kit/device/device.h"
#include "kit/files/files.h"
#include <SDL2/SDL_hints.h>
#include <filesystem>
#include <fstream>

/// The locale's name as the user set it, such as "pt_BR".
static std::string UserLocale()
{
    for (auto name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (auto* value = std::getenv(name); value && *value) {
            std::string locale = value;
            return locale.substr(0, locale.find_first_of(".@"));
        }
    return {};
}

std::string Device::Language()
{
    if (answers.language) return *answers.language;
    auto locale = UserLocale();
    if (locale == "C" || locale == "POSIX") return {};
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
    for (auto& link : std::filesystem::directory_iterator("/sys/class/net", error)) {
        std::string state;
        std::ifstream(link.path() / "operstate") >> state;
        if (link.path().filename() != "lo" && (state == "up" || state == "unknown")) return true;
    }
    return false;
}

bool Device::IsCarDisplay() { return answers.carDisplay; }
bool Device::IsDrivenByKeys() { return answers.drivenByKeys; }
bool Device::IsInMultiWindow() { return answers.multiWindow; }
int Device::SmallestWidth() { return answers.smallestWidth; }

void Device::AllowUpright(bool allowed)
{
    SDL_SetHint(SDL_HINT_ORIENTATIONS, allowed ? "LandscapeLeft LandscapeRight Portrait PortraitUpsideDown" : "LandscapeLeft LandscapeRight");
}
