#include "game/data/XMLParser.h"
#include "game/localisation/ConstantData.h"
#include "game/localisation/LocaleManager.h"
#include "game/savedata/UserDataManager.h"
#include "kit/device/device.h"
#include "kit/files/delivery.h"
#include "kit/files/prefs.h"
#include <numeric>
#include <set>
#include <sstream>

// Data of older releases is brought up to this one at the first start. Each step can be repeated: the game may be killed
// between any two, and then all of them run again.

// ---- what each release brought. It is due when the release that ran last is not newer than `until`.

struct NewSetting { int until; const char* key; };                  // with the value that a new child has
static constexpr NewSetting newSettings[] = {
    {38, "IsHintShowEverytime"}, {38, "Number_NewUpdateUsed"}, {44, "isCertificateOpen"}, {44, "CertificateChildName"},
    {87, "IsOurStory"}, {87, "IsShopIcon"}, {88, "IsYouTubebtn"}, {92, "IsFishModeOn"}, {92, "isFishingModeHelp"},
    {97, "IsTrainModeOn"}, {98, "IsSpellingModeOn"}, {109, "IsFireFliesModeBadge"}, {110, "IsMazeHuntModeBadge"},
    {111, "IsLetterColoringNewNumbersBadge"}, {112, "IsNumberPopItNewNumbersBadge"}, {113, "IsTrainModeNewObjectsBadge"},
    {114, "IsAscendingOrderModeBadge"}, {114, "Balloonhelp"}, {114, "BalloonBadge"}, {114, "TracedLetterLang"}};

struct Reset { int until; const char* key; int value; };            // of the device
static constexpr Reset resets[] = {
    {91, "SettingPanelLaunchCount", 1}, {91, "NextAutoStarPopUpLaunchCount", 2}, {93, "ISToyEventScreen", 0}, {96, "isNewPomboRoomAvilable", 0},
    {100, "isLetterColoringModeAvilable", 0}, {101, "NumberPopItModeBundleDownLoaded", 0}, {106, "isRunModeNewThemeBadge", 0},
    {106, "isRunModeBadge", 0}, {107, "Is2048ModeBadge", 0}, {108, "IsCarModeAlert", 0}, {112, "IsMazeHuntAlertSeen", 0}};

/// Gives a child what a new one has.
static void AddMissing(pugi::xml_node section, pugi::xml_node fresh)
{
    if (!section.child(fresh.name())) section.append_copy(fresh);
}

// ---- steps for one child

/// The numbers from 21 on are new: whoever has chosen some gets these, too.
static void AddNewNumbers(pugi::xml_node choice)
{
    std::string text = choice.child_value();
    if (text.empty()) return;
    std::set<std::string> chosen;
    std::istringstream numbers(text);
    for (std::string number; std::getline(numbers, number, '/');) chosen.insert(number);
    for (int number = 21; number <= 50; ++number) {
        if (chosen.contains(std::to_string(number))) continue;
        if (!text.ends_with('/')) text += '/';
        text += std::to_string(number);
    }
    choice.text() = text.c_str();
}

/// What was chosen for the device until now holds for each child.
static void AddTeachMode(pugi::xml_node child, pugi::xml_node fresh)
{
    if (!child.child("TeachMode_SelectedNum")) {
        child.append_child("TeachMode_SelectedNum").text() = Prefs::GetText("SelectedNumber").c_str();
        auto settings = child.child("Prefference");
        if (!settings.child("teachmode"))
            settings.append_copy(fresh.child("Prefference").child("teachmode")).attribute("Value") = Prefs::GetInt("teachmode");
    }
    AddNewNumbers(child.child("TeachMode_SelectedNum"));
}

/// Where the games show the language's own digits, the numbers chosen until now were such digits.
static void AddTeachModeLocalized(pugi::xml_node child)
{
    if (child.child("TeachMode_SelectedNum_Localized")) return;
    bool isLocalized = Prefs::Has("isGameplayLocalized") ? Capitals(Prefs::GetText("isGameplayLocalized")) == "TRUE"
        : ConstantData::IsLocalizedNumberLanguage();
    bool teaches = child.child("Prefference").child("teachmode").attribute("Value").as_int();
    auto localized = child.append_child("TeachMode_SelectedNum_Localized");
    if (!isLocalized || !teaches) return;
    auto choice = child.child("TeachMode_SelectedNum");
    localized.text() = choice.child_value();
    std::string all;
    for (int number = 1; number <= 50; ++number) all += std::to_string(number) + "/";
    choice.text() = all.c_str();
}

static void AddCertificates(pugi::xml_node child, pugi::xml_node fresh)
{
    AddMissing(child, fresh.child("CertificateData"));
    auto certificates = child.child("CertificateData");
    for (auto certificate : fresh.child("CertificateData"))
        if (!certificates.find_child_by_attribute("id", certificate.attribute("id").value())) certificates.append_copy(certificate);
}

/// The same sticker several times in a row was put there by mistake.
static void RemoveRepeatedStickers(pugi::xml_node stickers)
{
    std::string last;
    for (auto sticker = stickers.first_child(), next = sticker; sticker; sticker = next) {
        next = sticker.next_sibling();
        std::string name = sticker.attribute("name").value();
        if (!name.empty() && name == last) stickers.remove_child(sticker);
        last = name;
    }
}

/// The board has 18 places now.
static void PlaceStickersAnew(pugi::xml_node stickers)
{
    std::vector<int> places(18);
    std::iota(places.begin(), places.end(), 1);
    Shuffle(places);
    size_t next = 0;
    for (auto sticker : stickers)
        if (auto parent = sticker.attribute("parent")) parent = ("Block" + std::to_string(places[next++ % places.size()])).c_str();
}

/// None when it was counted in seconds before, or cannot be read.
static std::optional<std::time_t> ReadTime(pugi::xml_node record)
{
    const char* time = record.attribute("time").value();
    if (auto moment = Calendar::Read(time)) return moment;
    auto now = Calendar::Now();
    std::tm parts = *std::localtime(&now);
    strptime(record.attribute("date").value(), "%d-%m-%Y", &parts);
    const char* end = strptime(time, "%I:%M:%S %p", &parts);
    parts.tm_isdst = -1;
    return end && !*end ? std::optional(std::mktime(&parts)) : std::nullopt;
}

static void CountTimesInSeconds(pugi::xml_node records)
{
    for (auto record : records)
        if (auto moment = ReadTime(record)) record.attribute("time") = static_cast<long long>(*moment);
}

// ---- all of them

/// What a child's data shows: who has all that is new is up to date.
static int ReleaseOf(pugi::xml_node child)
{
    int release = 0;
    for (auto& setting : newSettings) {
        if (!child.child("Prefference").child(setting.key)) return 0;
        release = std::max(release, setting.until + 1);
    }
    return release;
}

/// The device's settings say it. Half of them may be lost: then the children know.
int UserDataManager::LastRelease() const
{
    int noted = Prefs::GetInt("CurrentGameVersionCode"), shown = CurrentGameVersionCode;
    if (noted >= shown) return noted;
    for (auto& name : children)
        if (auto child = ReadChild(name)) shown = std::min(shown, ReleaseOf(child->document_element()));
    return std::max(noted, shown);
}

/// Brings one child's data up from the release that ran last. `fresh` is a new child's.
static void Upgrade(pugi::xml_node child, pugi::xml_node fresh, int last, bool plays)
{
    for (auto& setting : newSettings)
        if (last <= setting.until) AddMissing(child.child("Prefference"), fresh.child("Prefference").child(setting.key));
    if (last <= 38) AddTeachMode(child, fresh);
    if (last <= 45) AddCertificates(child, fresh);
    if (last <= 82 && plays) RemoveRepeatedStickers(child.child("Stickers"));
    if (last <= 88) AddTeachModeLocalized(child);
    if (last <= 90) PlaceStickersAnew(child.child("Stickers"));
    if (last <= 93 && plays) child.child("Prefference").child("isStickerOpen").attribute("Value") = "0";
    if (last <= 114) {
        AddMissing(child.child("ReportCardData"), fresh.child("ReportCardData").child("IsBalloonPopMode"));
        for (auto record : child.child("ReportData"))
            if (!record.attribute("lang")) record.append_attribute("lang") = "EN";
    }
}

/// The voices of all languages were packed anew. Without a network the game speaks English until it has one.
static void AskForNewVoices()
{
    auto voice = Prefs::GetText("OtherLanguageIs");
    auto code = LocaleManager::GetLocaleNameFromAssetBundle(voice);
    Prefs::Set("SelectedLanguageForDownload", code);
    Prefs::Set("GameLanguageAfterDownload", code);
    bool mustWait = !Device::HasNetwork() && voice != "englishsoundold";
    if (mustWait) Prefs::Set("isForceChangeToEnglishForMergeAsset", 1);
    Prefs::Set("IsMergeLangBundlePatchCompleted", mustWait ? "1" : "0");
}

/// Whoever gave few stars to an old release is left in peace for some more starts.
static void PatchReviewFlowData(int last)
{
    if (last == 0 || last >= 85) return;
    if (Prefs::GetInt("DisLikeCounter")) Prefs::Set("AutoLaunchStarRatingLaunchCount", Prefs::GetInt("CurrentLaunchCountForInitalHelp") + 7);
    Prefs::Set("RateFlowVersionCode", last);
}

/// Early copies of this release noted two things elsewhere.
static void TakeOverKeys()
{
    constexpr auto early = "LetterColoringModeBundleDownLoaded", colouring = "isLetterColoringModeAvilable";
    if (Prefs::Has(early)) Prefs::Set(colouring, std::max(Prefs::GetInt(colouring), Prefs::GetInt(early))), Prefs::Delete(early);
    if (Prefs::GetInt("PomboRoomOpen") == 2) Prefs::Set("isnewPomboRoomOpened", 1);
}

void UserDataManager::GetSetPatchInGame()
{
    TakeOverKeys();
    int last = LastRelease();
    bool hasOldTimes = !Prefs::Has("ReportCardDatePatch");
    if (last >= CurrentGameVersionCode && !hasOldTimes) return Prefs::Set("CurrentGameVersionCode", CurrentGameVersionCode);

    if (last < CurrentGameVersionCode) {            // the daily reset that follows finds that five days have passed
        auto opened = Calendar::Read(Prefs::GetText("LastOpenedDate")).value_or(Calendar::Now());
        Prefs::Set("LastOpenedDate", Calendar::Text(opened - 5 * 24 * 3600));
    }
    if (last <= 86) AskForNewVoices();
    for (auto& reset : resets)
        if (last <= reset.until) Prefs::Set(reset.key, reset.value);
    if (last <= 96 && Delivery::IsHere("pombogarden")) Prefs::Set("ISPomboGardenOpen", 0);        // there is something new

    auto fresh = XMLParser::ParseXML("DataFiles/Child 1", XMLParser::ApplicationResource).value();
    bool isSaved = true;                            // the children come last: what they have shows that all was done
    for (auto& name : children)
        isSaved &= Change(name, [&](pugi::xml_node child) {
            Upgrade(child, fresh.document_element(), last, name == CurrentUser());
            if (hasOldTimes) CountTimesInSeconds(child.child("ReportData"));
        });
    if (!isSaved) return;                           // the disk is full: once more at the next start
    Prefs::Set("ReportCardDatePatch", 1);
    Prefs::Set("CurrentGameVersionCode", CurrentGameVersionCode);
    CallAfter(0.5f, [last] { PatchReviewFlowData(last); });                     // this start has been counted by then
}
