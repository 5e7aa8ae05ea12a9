#include "Family.h"
#include "kit/device/device.h"
#include <set>

static std::string Numbers(int from, int to)
{
    std::string all;
    for (int number = from; number <= to; ++number) all += std::to_string(number) + "/";
    return all;
}

/// Two children as an older release left them.
struct OldFamily : Family {
    explicit OldFamily(int version, const std::string& sections)
    {
        REQUIRE(store->CreateNewUserXML("Ann"));
        for (auto file : {"Child 1.xml", "Ann.xml"})
            Write(file, DataEncryptor::Encrypt("<StudentData><Prefference><teachmode Type=\"int\" Value=\"1\"/></Prefference><ReportCardData/>" + sections + "</StudentData>"));
        Prefs::Set("CurrentGameVersionCode", version);
        Prefs::Delete("ReportCardDatePatch");
    }
    /// What each child has, after one start and after another that repeats it all.
    void Check(const std::function<void(const std::string& name)>& check)
    {
        int version = Prefs::GetInt("CurrentGameVersionCode");
        for (int time = 0; time < 2; ++time) {
            Prefs::Set("LastOpenedDate", Calendar::Text(Calendar::Now() + 5 * 24 * 3600));          // else all stickers go
            Prefs::Set("CurrentGameVersionCode", version);
            Prefs::Delete("ReportCardDatePatch");
            Start();
            CHECK(Prefs::GetInt("CurrentGameVersionCode") == 115);
            for (auto name : {"Ann", "Child 1"}) {
                INFO(name << ", time " << time);
                Switch(name);
                check(name);
            }
            Switch("Ann");
        }
    }
};

TEST_CASE("an upgrade gives each child what is new, and leaves what it has")
{
    OldFamily family(0, "<TeachMode_SelectedNum>1/2/3/</TeachMode_SelectedNum>");
    Prefs::Set("IsCarModeAlert", 1);
    Device::answers.network = false;
    Prefs::Set("OtherLanguageIs", "hindisound");
    family.Check([&](auto) {
        CHECK(UserDataManager::GetPrefsValueInt("IsHintShowEverytime", 0) == 1);
        CHECK(UserDataManager::GetPrefsValueString("IsFishModeOn") == "True");
        CHECK(UserDataManager::GetPrefsValueInt("teachmode", 0) == 1);
        CHECK(UserDataManager::GetTeachModeElementData() == "1/2/3/" + Numbers(21, 49) + "50");
        CHECK(UserDataManager::getCurrentChildElements().size() == 5);
    });
    Device::answers = {};
    CHECK(Prefs::GetInt("IsCarModeAlert") == 0);
    CHECK(Prefs::GetText("GameLanguageAfterDownload") == "HI");
    CHECK(Prefs::GetInt("isForceChangeToEnglishForMergeAsset") == 1);
    auto text = family.Plain("Ann.xml");
    CHECK(text.find("<IsBalloonPopMode>") == text.rfind("<IsBalloonPopMode>"));
}

TEST_CASE("a newer release leaves alone what an older one has done")
{
    OldFamily family(114, "<TeachMode_SelectedNum>1/2/3/</TeachMode_SelectedNum>");
    family.Check([&](auto) {
        CHECK(UserDataManager::GetPrefsValueString("IsAscendingOrderModeBadge") == "0");
        CHECK(UserDataManager::GetPrefsValueString("IsFishModeOn") == "");
        CHECK(UserDataManager::GetTeachModeElementData() == "1/2/3/");
    });
}

TEST_CASE("with digits of their own, each child keeps the numbers it chose")
{
    OldFamily family(88, "<TeachMode_SelectedNum>1/2/</TeachMode_SelectedNum>");
    Prefs::Set("isGameplayLocalized", "True");
    auto ann = family.File("Ann.xml");
    UserDataManager::StudentData.load_string(DataEncryptor::Decrypt(ann)->c_str());
    UserDataManager::SetPrefsValue("teachmode", "0");
    family.Check([&](auto& name) {
        bool teaches = name == "Child 1";
        CHECK(UserDataManager::GetTeachModeLocalizedElementData() == (teaches ? "1/2/" : ""));
        CHECK(UserDataManager::GetTeachModeElementData() == (teaches ? Numbers(1, 50) : "1/2/"));
    });
}

TEST_CASE("old stickers are sorted, and old records get seconds for their time")
{
    std::string stickers;
    for (auto name : {"A", "A", "B", "A", "A"}) stickers += std::string("<sticker name=\"") + name + "\" parent=\"x\"/>";
    for (int i = 0; i < 20; ++i) stickers += "<sticker name=\"" + std::to_string(i) + "\" parent=\"x\"/>";
    OldFamily family(80, "<Stickers>" + stickers
        + "</Stickers><ReportData><Character Name=\"7\" date=\"05-03-2021\" time=\"02:05:09 PM\"/><Character time=\"?\"/></ReportData>");
    family.Check([&](auto& name) {
        auto found = UserDataManager::GetStickerArrayData();
        CHECK(Values(found, "name").starts_with(name == std::string("Ann") ? "A B A 0" : "A A B A A 0"));
        std::set<std::string> places;
        for (int i = 0; i < 18; ++i) places.insert(found[i].attribute("parent").value());
        CHECK(places.size() == 18);
        CHECK(found[18].attribute("parent").value() == std::string(found[0].attribute("parent").value()));
        CHECK(Values(UserDataManager::GetReportDataCharacterArray(), "time") == std::to_string(*Calendar::Read("2021-03-05 14:05:09")) + " ?");
        CHECK(Values(UserDataManager::GetReportDataCharacterArray(), "lang") == "EN EN");
    });
}

TEST_CASE("the child who plays inherits what the first releases kept on the device")
{
    Family family;
    for (bool wasCutShort : {false, true}) {
        INFO(wasCutShort);
        Prefs::Set("PatchV125", 0);
        if (!wasCutShort) Prefs::Set("isBgMusic", 0);
        family.Write("Tracing_Data.xml", "<Data><Character Name=\"7_0_0\" mode=\"tracing\"><LineID Id=\"0\"/></Character><Character Name=\"3_0_0\"/></Data>");
        family.Write("reportcardsetting.xml", "<Data><IsCarMode>off</IsCarMode><IsOldMode>off</IsOldMode></Data>");
        family.Start();
        CHECK(Values(UserDataManager::GetReportDataCharacterArray(), "Name") == "7_0_0 3_0_0");
        CHECK(UserDataManager::GetReportCardElementData("ReportCardData", "IsCarMode") == "off");
        CHECK(UserDataManager::GetReportCardElementData("ReportCardData", "IsOldMode") == "on");
        CHECK(UserDataManager::GetPrefsValueInt("isBgMusic", 1) == 0);
        CHECK(!Prefs::Has("isBgMusic"));
        CHECK(family.File("Tracing_Data.xml") == "none");
    }
    Prefs::Set("PatchV125", 0);
    family.Write("Tracing_Data.xml", "<Data><Char");
    family.Start();
    CHECK(family.File("Tracing_Data.xml") == "<Data><Char");
    CHECK(Prefs::GetInt("PatchV125") == 1);
}

TEST_CASE("where early copies of this release noted colouring and the room, nothing is news again")
{
    Family family;
    Prefs::Set("LetterColoringModeBundleDownLoaded", 2);
    Prefs::Set("PomboRoomOpen", 2);
    for (int start = 0; start < 2; ++start) family.Start();
    CHECK(Prefs::GetInt("isLetterColoringModeAvilable") == 2);
    CHECK(Prefs::GetInt("isnewPomboRoomOpened") == 1);
}
