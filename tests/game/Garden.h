#pragma once
#include "ChildAtHome.h"
#include "game/content/AssetBundleManager.h"
#include "game/garden/GardenStateInfo.h"

/// A child in the garden, with both friends about.
///     InTheGarden child;
///     child.Puts("Pombo", "Bench"), child.world->Play(5);
///     child.Lifts("Pombo");
struct InTheGarden : ChildAtHome {
    Ref<Object> garden;

    explicit InTheGarden(const std::string& language = "EN") : ChildAtHome(language)
    {
        auto& packs = *AssetBundleManager::Instance;
        packs.Run(packs.LoadPomboGardenBundle());
        for (int i = 0; i < 100 && !packs.isBundleContains(AssetBundleManager::PomboGardenBundle); ++i) world->Play(0.1f);
        garden = &StackManager::Instance->SpawnPrefabFromResources("Screen-5", true, packs.dictDownloadedBundles.at(AssetBundleManager::PomboGardenBundle));
        garden->name = "NewActivityCC";
        StackManager::Instance->PushScreen(*garden);
        world->Play(1);
    }
    CharacterDragControl& Friend(const std::string& name) { return *garden->FindNamed(name)->Get<CharacterDragControl>(); }
    GardenStateInfo& Toy(const std::string& name) { return *garden->FindNamed(name)->Get<GardenStateInfo>(); }
    void Puts(const std::string& who, const std::string& toy) { Toy(toy).EnterState(Friend(who)); }
    void Lifts(const std::string& who) { Friend(who).toy->ExitState(); }
    /// Whether he stands on a strip of the meadow, free to be lifted.
    bool Rests(const std::string& who)
    {
        auto& him = Friend(who);
        return him.CurrentStatus == Status::Idle && him.object->position.y == 0 && him.object->Parent()->Find("Size");
    }
};
