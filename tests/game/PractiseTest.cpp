#include "BehindTheGate.h"
#include "game/localisation/ConstantData.h"
#include "game/savedata/UserDataManager.h"
#include "kit/draw/line.h"

// Parents choose what is practised, and see what was written.

namespace {

struct Teacher : ParentAtSettings {
    explicit Teacher(const std::string& language = "EN") : ParentAtSettings(language, 2) {}

    void Open(const std::string& page) { StackManager::Instance->SpawnUIScreen(page), world->Play(1); }
    static std::string Practised()
    {
        return std::to_string(UserDataManager::GetPrefsValueInt("teachmode", 0)) + ' ' + UserDataManager::GetTeachModeElementData() + ' ' +
               UserDataManager::GetTeachModeLocalizedElementData();
    }
    /// How many strokes are on the paper, and the points of the last one.
    std::string Drawn()
    {
        auto lines = StackManager::Instance->CanvasUI().Find("ReportCardSummary")->FindNamed("LetterSelected")->FindAll<Line>();
        return std::to_string(lines.size()) + ' ' + std::to_string(lines.empty() ? 0 : lines.back()->points.size());
    }
    std::string Records()
    {
        std::string names;
        for (auto record : UserDataManager::GetElementsOfTracingMode()) names += record.attribute("Name").value() + std::string(" ");
        return names;
    }
};

std::string AllUpTo(int last)
{
    std::string all;
    for (int n = 1; n <= last; ++n) all += std::to_string(n) + '/';
    return all;
}

std::vector<Vec3> Stroke(int points, Vec3 from, Vec3 step)
{
    std::vector<Vec3> stroke;
    for (int i = 0; i < points; ++i) stroke.push_back(from + step * float(i));
    return stroke;
}

}

TEST_CASE("marked numbers are practised, each kind of digits for itself, and none again when all marks are gone")
{
    Teacher parent("HI");
    std::string all = AllUpTo(ConstantData::CurrentLanguageMaxNumber);
    parent.Open("TeachMode");
    for (auto number : {"btn12", "btn3", "btn7"}) parent.Tap(number);
    CHECK(UserDataManager::GetTeachModeElementData() == "3/7/12/");
    parent.Tap("btn7");
    parent.Back();
    CHECK(parent.Practised() == "1 3/12/ " + all);

    parent.Open("TeachMode");
    parent.Tap("DigitTypes/Own");
    CHECK(ConstantData::isLetterSelectionScreenLocalized);
    parent.Tap("btn5");
    parent.Tap("TeachMode/Page/Close");
    CHECK(parent.Practised() == "1 3/12/ " + std::string(all).erase(all.find("5/"), 2));
}

TEST_CASE("in plain digits alone nothing is left of the practice once its last number is taken back")
{
    Teacher parent;
    for (auto expected : {"1 3/ " + AllUpTo(ConstantData::CurrentLanguageMaxNumber), std::string("0  ")}) {
        parent.Open("TeachMode");
        parent.Tap("btn3");
        parent.Back();
        CHECK(parent.Practised() == expected);
    }
}

TEST_CASE("the practice begins above the home alone, which shows what parents have chosen")
{
    Teacher parent;
    parent.Open("ModeToDisplay");
    parent.Tap("ModeToDisplay/Page/Content/Sheet/List/Grid/box2/CheckMark-Toggle");
    parent.Back();
    parent.Open("TeachMode");
    parent.Tap("TeachMode/Page/Content/Start");             // nothing is marked: nothing starts
    parent.Tap("btn4");
    parent.Do("tap TeachMode/Page/Content/Start");
    REQUIRE(parent.WaitsFor("LetterSelection"));
    parent.world->Play(3);
    CHECK(StackManager::Instance->PeekScreen(1)->name == "MainScreen");
    CHECK(!parent.Sees("Setting_ScreenNew"));
    CHECK(parent.Sees("btn4"));
    CHECK(!parent.Sees("btn5"));

    parent.Back();
    parent.world->Play(5);
    CHECK(StackManager::Instance->GetPeekScreenName() == "MainScreen");
    CHECK(parent.Sees("box3"));
    CHECK(!parent.Sees("box2"));
}

TEST_CASE("settings of writing are kept at once")
{
    Teacher parent;
    parent.Open("TracingMode");
    parent.Tap("Model/On");
    parent.Tap("Rest/On");
    parent.Tap("Rest/Off");
    parent.Tap("Counts/Button3");
    CHECK(UserDataManager::GetPrefsValueString("IsShowMode") + UserDataManager::GetPrefsValueString("StopBtwn")
        + UserDataManager::GetPrefsValueString("RepeatNumber") == "013");
}

TEST_CASE("a number is drawn as it was written; one steps to its neighbours, and deletes just the one that is shown")
{
    Teacher parent;
    UserDataManager::SaveReportData("7", "EN", "tracing", {Stroke(40, {-100, 90}, {5, 0}), Stroke(25, {100, 90}, {-5, -9})});
    UserDataManager::SaveReportData("3", "EN", "TouchNumber");
    UserDataManager::SaveReportData("1", "EN", "tracing", {Stroke(20, {3, 0.2f}, {0, -0.1f})});
    UserDataManager::SaveReportData("4", "EN", "tracing", {Stroke(10, {}, {1, 1})});
    UserDataManager::SetPrefsValue("SelectedLetter", "7_0");
    UserDataManager::SetPrefsValue("TracedLetterLang", "EN");
    parent.Open("ReportCardSummary");
    parent.world->Play(0.9f);
    CHECK(parent.Drawn().starts_with("1 3"));
    CHECK(parent.Sees("PrevButton"));
    CHECK(!parent.Sees("NextButton"));
    parent.Tap("PrevButton");                               // not while it is drawn
    parent.world->Play(2);
    CHECK(parent.Drawn() == "2 25");

    parent.Tap("PrevButton");
    CHECK(parent.Drawn().starts_with("1 "));
    CHECK(parent.Sees("NextButton"));
    parent.Tap("DeleteLetter");                             // half drawn: it stands there at once
    CHECK(parent.Drawn() == "1 20");
    parent.Back();
    CHECK(!parent.Sees("QuitPopUP"));
    CHECK(parent.Records() == "7_0 1_0 4_0 ");
    parent.Tap("DeleteLetter");
    parent.Tap("QuitPopUP/Panel/Yes");
    CHECK(parent.Records() == "7_0 4_0 ");
    CHECK(!parent.Sees("ReportCardSummary"));
}
