#include "game/modes/tracing/TraceMode.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/grownups/ParentPage.h"
#include "game/savedata/UserDataManager.h"

REGISTER(TraceMode)

void TraceMode::Bind(Binder& b)
{
    b("showModel", showModel)("dontShowModel", dontShowModel)("allowBtw", allowBtw)("dontAllowBtw", dontAllowBtw)("BtnContainer", BtnContainer)
     ("ShowModel", &TraceMode::ShowModel)("AllowStopBtwn", &TraceMode::AllowStopBtwn)("btnAnim", &TraceMode::btnAnim);
}

void TraceMode::AtFirstFrame()
{
    if (!UserDataManager::GetPrefsValueInt("RepeatNumber", 0)) UserDataManager::SetPrefsValue("RepeatNumber", "1");
    int count = 0;
    for (auto& button : BtnContainer->FindAll<NumberToMark>()) button->Write(++count);
    ShowChoices();
}

void TraceMode::ShowChoices()
{
    bool shows = UserDataManager::GetPrefsValueInt("IsShowMode", 1) == 1, rests = UserDataManager::GetPrefsValueInt("StopBtwn", 1) == 1;
    showModel->Show(shows), dontShowModel->Show(!shows);
    allowBtw->Show(rests), dontAllowBtw->Show(!rests);
    int count = 0, chosen = UserDataManager::GetPrefsValueInt("RepeatNumber", 1);
    for (auto& button : BtnContainer->FindAll<NumberToMark>()) button->Mark(++count == chosen);
}

void TraceMode::Choose(const char* setting, bool on)
{
    auto& gate = *gameInputController::Instance;
    if (!gate.canInput) return;
    gate.DisableInputForDelay(0.9f);
    gamePlaySound::Click();
    UserDataManager::SetPrefsValue(setting, on ? "1" : "0");
    ShowChoices();
}

void TraceMode::btnAnim(int count)
{
    gamePlaySound::Click();
    UserDataManager::SetPrefsValue("RepeatNumber", std::to_string(count));
    ShowChoices();
}
