#pragma once
#include "../kit/Actor.h"
#include "../kit/OwnData.h"
#include "game/frame/StackManager.h"
#include "game/localisation/LocaleManager.h"
#include "kit/draw/camera.h"
#include "kit/files/delivery.h"
#include "kit/files/prefs.h"
#include "kit/play/player.h"
#include "kit/ui/input.h"

inline size_t CountErrors()
{
    return size_t(std::count_if(Log::lines.begin(), Log::lines.end(), [](auto& line) { return line.level == Log::Error; }));
}

inline std::string LastError()
{
    auto last = std::find_if(Log::lines.rbegin(), Log::lines.rend(), [](auto& line) { return line.level == Log::Error; });
    return last == Log::lines.rend() ? "" : last->text;
}

/// A child at the home screen, with two quick fingers.
struct ChildAtHome {
    OwnData data;
    size_t errorsBefore = CountErrors();
    std::unique_ptr<World> world;
    ScriptPlayer fingers;

    explicit ChildAtHome(const std::string& language = "EN")
    {
        Delivery::source = ASSETS "/../packs";
        Input::LetGo();                                         // fingers that the test before has left on the screen
        for (auto key : {"currentLocaleCode", "GameLanguageAfterDownload", "SelectedLanguageForDownload"}) Prefs::Set(key, language);
        Prefs::Set("OtherLanguageIs", LocaleManager::GetAssetBundleNameFromCountryCode(language));
        for (auto key : {"LanguageSelectionAssetUpdate", "IsSystemLanguageDetectFlowShow", "NumberLocalizeHelpDisplayed"}) Prefs::Set(key, 1);
        Prefs::Set("AppLaunchCountForHelp", 3);
        Prefs::Set("isGameplayLocalized", "true");
        world = std::make_unique<World>();
        world->LoadScene("Scenes/Main");
        world->Play(5);
    }
    ~ChildAtHome()
    {
        Input::LetGo();                                     // the next child finds no finger of this one on the screen
        INFO("the last error: " << LastError());
        CHECK(CountErrors() == errorsBefore);
    }

    std::string Do(const std::string& command) { return fingers.Do(command); }
    bool Sees(const std::string& thing)
    {
        try { Do("see " + thing); return true; } catch (const ScriptError&) { return false; }
    }
    /// It answers a tap, also with a finger that slips so many pixels, and comes to rest again.
    bool Hops(Object& thing, int slip = 0)
    {
        Vec3 at = Camera::ToScreen(thing.WorldPosition());
        auto place = [&](int right) { return std::to_string(int(at.x) + right) + ' ' + std::to_string(Screen::height - int(at.y)); };
        float size = thing.scale.x, widest = size;
        Do("press 1 " + place(0)), Do("move 1 " + place(slip) + " 0.1"), Do("release 1");
        for (int i = 0; i < 20; ++i) world->Play(0.05f), widest = std::max(widest, thing.From({}).x.Length());
        return widest > size * 1.08f && std::abs(thing.scale.x - size) < 0.01f;
    }
    /// On the way it puts a sticker into its album: of all surprises this one alone waits for the child.
    bool WaitsFor(const std::string& thing, float seconds = 40)
    {
        for (; !Sees(thing) && seconds > 0; seconds -= 0.5f) {
            world->Play(0.5f);
            if (Sees("StickerCollect")) PutStickerIntoAlbum();
        }
        return Sees(thing);
    }
    void DragSticker(const std::string& to)
    {
        Do("drag Strip/" + StackManager::Instance->CanvasUI().FindNamed("Strip")->Children().front()->name + " to " + to + " in 0.5");
    }
    void PutStickerIntoAlbum()
    {
        world->Play(5);
        DragSticker("Block8");
        world->Play(3);
        Do("tap NextButton"), world->Play(2);
    }
};

/// All that stands on the canvas, and where the Pombo of the games waits.
inline std::string Home()
{
    std::string all = StackManager::Instance->GetPeekScreenName() + ": ";
    for (auto& screen : StackManager::Instance->CanvasUI().Children()) all += screen->name + (screen->IsShown() ? " " : "- ");
    auto pombo = StackManager::Instance->CanvasUI().Find("LionParent/Lion");
    return all + (pombo->IsShown() ? "with Pombo " : "") + std::to_string(int(pombo->position.x)) + ' ' + std::to_string(pombo->scale.x);
}
