#pragma once
#include "../kit/Actor.h"
#include "../kit/OwnData.h"
#include "game/localisation/LocaleManager.h"
#include "game/data/DataEncryptor.h"
#include "game/savedata/UserDataManager.h"
#include "kit/files/prefs.h"

/// A game with a store, which can be started again.
struct Family {
    OwnData data;
    std::unique_ptr<Play> play;
    UserDataManager* store = nullptr;

    Family() { Start(); }
    void Start()
    {
        play.reset();
        data.Reopen();
        play = std::make_unique<Play>();
        play->scene.AddChild("Languages").Add<LocaleManager>();
        store = &play->scene.AddChild("Store").Add<UserDataManager>();
    }
    std::string Names() const
    {
        std::string names;
        for (auto& name : store->LoadCreatedUserDataFromAddUser()) names += (names.empty() ? "" : ", ") + name;
        return names;
    }
    std::string File(const std::string& name) const { return ReadFile(data.folder + "/" + name).value_or("none"); }
    std::string Plain(const std::string& name) const { return DataEncryptor::Decrypt(File(name)).value_or("damaged"); }
    void Write(const std::string& name, const std::string& bytes) { REQUIRE(WriteFile(data.folder + "/" + name, bytes)); }
    void Switch(const std::string& name) { store->Switch(name); }
    void Pass(double hours) { Calendar::Set(Calendar::Now() + std::time_t(hours * 3600)); }
    int Moons() const { return UserDataManager::GetPrefsValueInt("MazeHunt_Level", -1); }
};

/// One attribute of each.
inline std::string Values(const std::vector<pugi::xml_node>& elements, const char* attribute)
{
    std::string all;
    for (auto element : elements) all += (all.empty() ? "" : " ") + std::string(element.attribute(attribute).value());
    return all;
}
