/*
 * Gets tests past the question that guards the pages for grown-ups. GateAnswer reads the question
 * from the panel, in whichever of its two forms is shown, and works out the digits; Pass types
 * them as keys, while Touch taps the panel's own. The question must be on the screen before any of
 * these is called.
 */
#pragma once
#include "ChildAtHome.h"
#include "game/grownups/GrownUpScreen.h"
#include "game/localisation/ArabicLanguageController.h"
#include "kit/device/device.h"

inline constexpr const char* numberWords[] = {"Zero", "One", "Two", "Three", "Four", "Five", "Six", "Seven", "Eight", "Nine"};

inline Object& GatePanel() { return *StackManager::Instance->CanvasUI().Find("GrownUPScreen/Panel"); }

/// What a parent makes of the question.
inline std::string GateAnswer()
{
    auto reads = [](const std::string& path) { return GatePanel().Get<Text>(path)->text; };
    if (!GatePanel().Find("NewInput")->IsShown()) {
        // The added comma ends the last word like the others, and the step of 2 skips comma and
        // space: "Four, Nine" gives 49.
        std::string answer, words = reads("DefaulInput/Words") + ",";
        for (size_t from = 0, to; (to = words.find(',', from)) != words.npos; from = to + 2)
            for (int digit = 0; digit <= 9; ++digit)
                if (words.substr(from, to - from) == numberWords[digit]) answer += char('0' + digit);
        return answer;
    }
    auto sum = ArabicLanguageController::ConvertToEnglishNumber(reads("InputArea/Sum"), LocaleManager::Code());
    // Goes by fixed places: in "7 - 3" the numbers stand at 0 and 4 and the sign at 2, so both
    // must have one digit. A sign other than plus or minus means times.
    int a = sum[0] - '0', b = sum[4] - '0';
    return std::to_string(sum[2] == '+' ? a + b : sum[2] == '-' ? a - b : a * b);
}

struct AtTheGate : ChildAtHome {
    int opened = 0;
    Component& asker = Scene().AddChild("Asker").Add<Component>();

    explicit AtTheGate(const std::string& language = "EN", const std::string& device = "en", int kind = 1) : ChildAtHome(language)
    {
        Device::answers.language = device;
        // Read to empty the record, so that a test finds just its own requests there.
        Device::Asked();
        Prefs::Set("GrownUpNumtype", kind);
    }
    // These are shared by all tests, so they are put back for the next one.
    ~AtTheGate() { Device::answers = {}, Delivery::courses.clear(); }

    void Ask(ScreenToOpen target = ScreenToOpen::certificate)
    {
        // Counts an opening only if the gate has left the screen by the time the call comes.
        GrownUpScreen::Ask(target, asker, [this] { opened += !Sees("GrownUPScreen"); });
        world->Play(1);
    }
    std::string Reads(const std::string& path) { return GatePanel().Get<Text>(path)->text; }
    std::string Answer() { return GateAnswer(); }
    void Touch(const std::string& digits) { for (char digit : digits) Do(std::string("tap Key ") + digit), world->Play(0.2f); }
    void Pass() { Type(Answer()), world->Play(1); }
    void Type(const std::string& digits) { for (char digit : digits) Do(std::string("key ") + digit), world->Play(0.2f); }
};
