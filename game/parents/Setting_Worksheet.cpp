#include "game/parents/Setting_Worksheet.h"
#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/parents/WorksheetZoomPopup.h"
#include "game/parents/worksheetController.h"
#include "kit/files/prefs.h"
#include "kit/ui/canvas.h"

REGISTER(Setting_Worksheet)
REGISTER(worksheetScreen)

void WorksheetList::WhenEnabled()
{
    Prefs::Set("IsWorksheetScreenOpen", 1);
    Listen(worksheetController::OnWorksheetDownloadCompleted, [this](int id, bool success) {
        if (success && StackManager::Instance->PeekScreen() == Canvas::ScreenOf(*object)) WorksheetZoomPopup::Open(id);
    });
}

void Setting_Worksheet::Bind(Binder& b)
{
    b("buttons", buttons)("lists", lists)("onTopPanelButtonClick", &Setting_Worksheet::onTopPanelButtonClick);
}

void Setting_Worksheet::Open(size_t list)
{
    for (size_t i = 0; i < lists.size(); ++i) {
        lists[i]->Show(i == list);
        buttons[i]->Find("Enable")->Show(i == list);
        buttons[i]->Find("Disable")->Show(i != list);
    }
}

void Setting_Worksheet::onTopPanelButtonClick(Ref<Object> button)
{
    auto& gate = *gameInputController::instance;
    if (!gate.canInput) return;
    gate.DisableInputForDelay(0.5f);
    gamePlaySound::Click();
    Open(size_t(std::ranges::find(buttons, button) - buttons.begin()));
}

void worksheetScreen::Bind(Binder& b) { b("onPintrestBtnClick", &worksheetScreen::onPintrestBtnClick); }

void worksheetScreen::onPintrestBtnClick(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [] { StackManager::Instance->SpawnUIScreen("PintrestConformationPopup"); });
}
