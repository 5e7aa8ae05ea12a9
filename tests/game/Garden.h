#pragma once
#include "ChildAtHome.h"
#include "game/content/AssetBundleManager.h"
#include "game/garden/BackGroundMoving.h"
#include "kit/draw/camera.h"

/// A child in the garden, with both friends about.
///     InTheGarden child;
///     child.Puts("Pombo", "Bench"), child.world->Play(5);
///     child.Lifts("Pombo");
struct InTheGarden : ChildAtHome {
    Ref<Object> garden;

    explicit InTheGarden(const std::string& language = "EN", bool isKnown = true) : ChildAtHome(language)
    {
        Prefs::Set("IsIntroHandhelp", int(isKnown));
        auto& packs = *AssetBundleManager::Instance;
        packs.Run(packs.LoadPomboGardenBundle());
        for (int i = 0; i < 100 && !packs.isBundleContains(AssetBundleManager::PomboGardenBundle); ++i) world->Play(0.1f);
        Enters();
    }
    void Enters()
    {
        Opens();
        for (int i = 0; i < 40 && Friend("Zuli").CurrentStatus == Status::Intro; ++i) world->Play(0.5f);
    }
    void Opens()
    {
        auto& packs = *AssetBundleManager::Instance;
        garden = &StackManager::Instance->SpawnPrefabFromResources("Screen-5", true,
            packs.dictDownloadedBundles.at(AssetBundleManager::PomboGardenBundle));
        garden->name = "NewActivityCC";
        StackManager::Instance->PushScreen(*garden);
    }
    /// Without a way back to the room.
    void Leaves() { StackManager::Instance->PopScreeen(), garden->Destroy(), world->Play(0.1f); }
    CharacterDragControl& Friend(const std::string& name) { return *garden->FindNamed(name)->Get<CharacterDragControl>(); }
    GardenStateInfo& Toy(const std::string& name) { return *garden->FindNamed(name)->Get<GardenStateInfo>(); }
    BackGroundMoving& Meadow() { return *BackGroundMoving::Instance; }

    /// Without a finger: onto the toy, and off again in the middle of it.
    void Puts(const std::string& who, const std::string& toy)
    {
        Friend(who).StopRoutines(), StopTweens(Friend(who).object), Toy(toy).EnterState(Friend(who));
    }
    void Lifts(const std::string& who) { Friend(who).toy->ExitState(), Friend(who).BecomeIdle(); }

    /// A place as the finger wants it, in pixels from the top left.
    static std::string At(const Object& thing, Vec3 place = {})
    {
        Vec3 pixel = Camera::ToScreen(thing.ToWorld() * place);
        return std::to_string(int(pixel.x)) + ' ' + std::to_string(Screen::height - int(pixel.y));
    }
    /// Where a finger can take him, though the other one may stand in front of him.
    std::string Tummy(const std::string& who)
    {
        auto& him = Friend(who);
        for (Vec3 place : {Vec3{0, 70}, {0, 200}, {-60, 130}, {60, 130}, {-70, 40}, {70, 40}, {0, 225}}) {
            auto hit = Pointers::Under(Camera::ToScreen(him.object->ToWorld() * place));
            if (!hit.empty() && hit.front()->Above<CharacterDragControl>().Get() == &him) return At(*him.object, place);
        }
        return At(*him.object, {0, 70});
    }
    void Shows(const std::string& thing) { Meadow().ScrollTo(Meadow().PlaceOf(*garden->FindNamed(thing)).x, 0.1f), world->Play(0.3f); }

    /// Whether he stands on a strip of the meadow, and can be lifted there.
    bool Rests(const std::string& who)
    {
        auto& him = Friend(who);
        bool stands = him.object->Parent()->Find("Size") && std::abs(him.object->position.y) < 0.01f
            && him.object->scale == him.object->Parent()->Find("Size")->scale;
        return stands && !him.toy && (him.CurrentStatus == Status::Idle || him.CurrentStatus == Status::Walking) && him.CharcterSkeleton->takesTaps;
    }
    /// The same, if need be after the scene of a toy onto which he has come.
    bool ComesToRest(const std::string& who)
    {
        for (int i = 0; i < 40 && Friend(who).toy; ++i) world->Play(0.5f);
        return Rests(who);
    }
};
