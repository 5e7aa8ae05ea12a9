#include "../kit/Actor.h"
#include "../kit/OwnData.h"
#include "game/savedata/DataEncryptor.h"
#include "game/savedata/UserDataManager.h"
#include "game/savedata/XMLParser.h"
#include "kit/files/pack.h"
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
};

TEST_CASE("saved texts are AES-256 in single blocks, as Base64")
{
    CHECK(DataEncryptor::Encrypt("<Child Name=\"Zoë\" />") == "HtQkx9AESZX5NWD9s7kCg3EM/TAgDz+mQ/9Oqk/bgAk=");
    for (std::string text : {"", "0123456789abcdef", "Zoë"}) CHECK(DataEncryptor::Decrypt(DataEncryptor::Encrypt(text)) == text);
    CHECK(DataEncryptor::Encrypt("").size() == 24);
    CHECK(DataEncryptor::Encrypt("0123456789abcdef").size() == 44);
    CHECK(DataEncryptor::Decrypt("<Users />") == "<Users />");
    CHECK(!DataEncryptor::Decrypt(DataEncryptor::Encrypt("0123456789abcdef").substr(0, 20)));
}

TEST_CASE("the first start makes one child")
{
    Family family;
    CHECK(family.Names() == "Child 1");
    CHECK(Prefs::GetText("CurrentActiveFile") == "Child 1");
    CHECK(family.Plain("UserData.xml") == "<Users>\n  <StudentName Name=\"Child 1\" IsActive=\"true\" />\n</Users>\n");
    CHECK(family.Plain("Child 1.xml") == Assets::Read("DataFiles/Child 1.xml"));
}

TEST_CASE("each child has settings of its own, which survive a restart")
{
    Family family;
    family.store->SetPrefsValue("isBgMusic", "0");
    CHECK(family.store->CreateNewUserXML("Tom"));
    CHECK(UserDataManager::GetPrefsValueInt("isBgMusic", 5) == 1);
    family.store->SetReportCardElementData("ReportCardData", "IsCarMode", "off");
    family.store->SetReportCardElementData("ReportCardData", "IsRunMode", "off");
    family.store->SetTeachModeElementData("1/2/5/");
    family.store->SetPrefsValue("unknown", "7");
    family.store->SetOrAddPrefsValue("IsVibrationEnabled", "0");
    family.Start();
    CHECK(UserDataManager::GetReportCardElementData("ReportCardData", "IsCarMode") == "off");
    CHECK(UserDataManager::GetReportCardElementData("ReportCardData", "IsRunMode") == "off");
    CHECK(UserDataManager::GetReportCardElementData("ReportCardData", "IsFishMode") == "on");
    CHECK(UserDataManager::GetTeachModeElementData() == "1/2/5/");
    CHECK(UserDataManager::GetPrefsValueInt("unknown", 3) == 3);
    CHECK(UserDataManager::GetPrefsValueString("IsVibrationEnabled") == "0");

    Prefs::Set("CurrentActiveFile", "Child 1");
    family.store->LoadCurrentUserData();
    CHECK(UserDataManager::GetPrefsValueInt("isBgMusic", 5) == 0);
    CHECK(UserDataManager::GetPrefsValueString("IsVibrationEnabled") == "");
}
