#pragma once
#include "AtTheGate.h"

/// A parent in the grown-ups' area.
struct Parent : AtTheGate {
    explicit Parent(const std::string& language = "EN", int kind = 1, const std::string& tab = "Btn_Home") : AtTheGate(language, "en", kind)
    {
        world->Play(3);
        Enter();
        if (tab != "Btn_Home") Tap(tab);
    }
    void Enter()
    {
        Do("tap Setting-Button"), world->Play(1);
        Pass();
        world->Play(1);
        REQUIRE(StackManager::Instance->GetPeekScreenName() == "Setting_ScreenNew");
    }
    void Tap(const std::string& thing) { Do("tap " + thing), world->Play(1.2f); }
    void Back() { Do("key Escape"), world->Play(1); }
};

/// On the settings.
struct ParentAtSettings : Parent {
    explicit ParentAtSettings(const std::string& language = "EN", int kind = 1) : Parent(language, kind, "Btn_Settings") {}
};
