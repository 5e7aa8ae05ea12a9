#include "game/grownups/CameraScript.h"
#include "kit/draw/window.h"
#include "kit/files/files.h"
#include "kit/files/prefs.h"
#include <filesystem>

/// On white: what is clear would be black in the file.
static std::string Photograph(Object& shown, int width, int height)
{
    auto corners = shown.Corners();
    Rect area{corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
    auto pixels = Window::Capture(shown, area, width, height);
    for (size_t i = 0; i < pixels.rgba.size(); i += 4) {
        int alpha = pixels.rgba[i + 3];
        for (size_t c = i; c < i + 3; ++c) pixels.rgba[c] = std::uint8_t((pixels.rgba[c] * alpha + 255 * (255 - alpha) + 127) / 255);
        pixels.rgba[i + 3] = 255;
    }
    return EncodeJpeg(pixels, 75);
}

static std::optional<std::string> Kept(const std::string& path, const std::string& picture)
{
    return WriteFile(path, picture) ? std::optional(path) : std::nullopt;
}

std::optional<std::string> CameraScript::loadScreenForCapture(Object& shown)
{
    auto size = shown.FullSize();
    return Kept(DataFolder() + Prefs::GetText("CurrentActiveFile", "ShareImage") + ".jpg", Photograph(shown, int(size.x), int(size.y)));
}

std::optional<std::string> CameraScript::CaptureForGallery(Object& shown)
{
    auto board = shown.Find("Board");
    bool wasShown = board && board->IsShown();
    if (board) board->Hide();
    auto picture = Photograph(shown, 852, 590);
    if (board) board->Show(wasShown);

    namespace fs = std::filesystem;
    auto folder = DataFolder() + "lettercoloringgallery/";
    std::error_code none;
    int number = 1;                                 // the newest has the highest; one that a kill left half written is written anew
    for (auto& file : fs::directory_iterator(folder, none))
        if (file.path().extension() != ".new") number = std::max(number, std::atoi(file.path().filename().c_str()) + 1);
    return Kept(folder + std::to_string(number) + ".jpg", picture);
}
