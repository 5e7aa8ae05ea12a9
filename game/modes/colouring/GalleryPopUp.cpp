#include "game/modes/colouring/GalleryPopUp.h"
#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/grownups/GrownUpScreen.h"
#include "game/grownups/NativeShareController.h"
#include "game/keys/ExplicitKeyboardNavigation.h"
#include "game/modes/colouring/SvgHandler.h"
#include "game/savedata/UserDataManager.h"
#include "kit/draw/texture.h"
#include "kit/files/files.h"
#include <filesystem>
#include <fstream>

REGISTER(GalleryPopUp)
REGISTER(GallerySharePopUp)

/// From its first mark to its last: a broken one would hang there as an empty frame.
static bool IsWhole(const std::string& path)
{
    std::ifstream file(path, std::ios::binary);
    char marks[5] = "";
    file.read(marks, 2).seekg(-2, std::ios::end).read(marks + 2, 2);
    return file && marks == std::string_view("\xff\xd8\xff\xd9");
}

std::vector<std::string> GalleryPopUp::Pictures()
{
    namespace fs = std::filesystem;
    std::map<int, std::string, std::greater<>> found;       // by the number in the name: a clock may be wrong
    std::error_code none;
    for (auto& file : fs::directory_iterator(DataFolder() + "lettercoloringgallery", none))
        if (file.path().extension() == ".jpg" && IsWhole(file.path())) found[std::atoi(file.path().filename().c_str())] = file.path();
    std::vector<std::string> paths;
    for (auto& [number, path] : found) paths.push_back(path);
    return paths;
}

/// A quarter of the memory, and still finer than it is seen on the wall.
static Pixels Halved(const Pixels& full)
{
    Pixels half(full.width / 2, full.height / 2);
    for (int y = 0; y < half.height; ++y)
        for (int x = 0; x < half.width; ++x) {
            const auto *below = full.At(2 * x, 2 * y), *above = full.At(2 * x, 2 * y + 1);
            for (int c = 0; c < 4; ++c) half.At(x, y)[c] = std::uint8_t((below[c] + below[c + 4] + above[c] + above[c + 4] + 2) / 4);
        }
    return half;
}

static int brokenWithin;                                    // pictures that only turned out so when they were read

/// It is read when it is first seen, and leaves the memory when others need the room.
static Sprite Shown(const std::string& path, bool isSmall)
{
    auto picture = std::make_shared<Picture>();
    picture->name = path;
    picture->size = {852, 590};
    picture->inked = {0, 0, 852, 590};
    picture->uv = {0, 0, 1, 1};
    picture->texture = std::make_shared<Texture>([path, isSmall] {
        auto bytes = ReadFile(path);
        auto full = bytes ? DecodePicture(*bytes) : std::nullopt;
        if (!full) SetAside(path), ++brokenWithin;
        return full && isSmall ? Halved(*full) : full;
    });
    picture->texture->shrinks = isSmall;
    return {path, picture};
}

void GalleryPopUp::Bind(Binder& b)
{
    b("Content", Content)("DummyLetter", DummyLetter)("window", window)("LetterClicked", &GalleryPopUp::LetterClicked)
     ("CloseButtonClicked", &GalleryPopUp::CloseButtonClicked);
}

void GalleryPopUp::AtFirstFrame()
{
    WhenResized();
    Hang();
}

void GalleryPopUp::Hang()
{
    known = brokenWithin;
    for (auto& tile : std::exchange(tiles, {})) tile->DestroyNow();
    files = Pictures();
    for (size_t i = 0; i < files.size(); ++i) {
        Object& tile = Copy(*DummyLetter, *Content);
        tile.name = std::filesystem::path(files[i]).stem().string();
        tile.position = {(float(i % 4) - 1.5f) * 252, -200 - float(i / 4) * 200};
        tile.rotation.z = i % 2 ? 2 : 0;
        tile.Get<Image>("img")->sprite = Shown(files[i], true);
        tiles.push_back(tile);
    }
    Content->size.y = 320 + 200 * float((files.size() + 3) / 4 - (files.empty() ? 0 : 1));
    auto close = object->Get<Selectable>("Close");
    ExplicitKeyboardNavigation::LinkGrid({close}, Content->FindAll<Selectable>(), 4, close);
}

void GalleryPopUp::EachFrame()
{
    if (known != brokenWithin) Hang();                      // the others close up
    float half = window->FullSize().y / 2 + 120, middle = window->WorldPosition().y, unit = window->ToWorld().Scale().y;
    for (auto& tile : tiles) tile->Show(std::abs(tile->WorldPosition().y - middle) < half * unit);
}

void GalleryPopUp::LetterClicked(Ref<Object> tile)
{
    size_t index = size_t(std::ranges::find(tiles, tile) - tiles.begin());
    GameUIController::Instance().Press(tile, 0, [this, index] {
        auto& stack = *StackManager::Instance;
        Object& large = stack.SpawnPrefabFromResources("GallerySharePopUp", true, SvgHandler::Book());
        large.Get<GallerySharePopUp>()->folder = files[index];
        stack.PushScreen(large);
    });
}

void GalleryPopUp::CloseButtonClicked(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [] { StackManager::Instance->Close(); });
}

// ---- one, large

void GallerySharePopUp::Bind(Binder& b)
{
    b("img", img)("shareBtn", shareBtn)("printBtn", printBtn)("OnShareBtnClicked", &GallerySharePopUp::OnShareBtnClicked)
     ("OnPrintBtnClicked", &GallerySharePopUp::OnPrintBtnClicked)("OnCloseBtnClicked", &GallerySharePopUp::OnCloseBtnClicked);
}

void GallerySharePopUp::AtFirstFrame()
{
    img->sprite = Shown(folder, false);
    for (auto& button : {shareBtn, printBtn}) button->Show(UserDataManager::IsNativeShareEnable());
}

void GallerySharePopUp::OnShareBtnClicked(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [this] {
        GrownUpScreen::Ask(ScreenToOpen::shareArtGallery, *this,
                           [this] { NativeShareController::Instance().onNativeShare("General", nativeSharePlace::letterColoring, folder); });
    });
}

void GallerySharePopUp::OnPrintBtnClicked(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [this] {
        GrownUpScreen::Ask(ScreenToOpen::printArtGallery, *this, [this] {
            NativeShareController::Instance().PrintButtonClicked("LetterColoring", folder);
        });
    });
}

void GallerySharePopUp::OnCloseBtnClicked(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [] { StackManager::Instance->Close(); });
}
