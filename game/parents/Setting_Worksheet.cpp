#include "game/parents/Setting_Worksheet.h"
#include "game/frame/GameUIController.h"
#include "game/frame/StackManager.h"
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

void worksheetScreen::Bind(Binder& b) { b("onPintrestBtnClick", &worksheetScreen::onPintrestBtnClick); }

void worksheetScreen::onPintrestBtnClick(Ref<Object> button)
{
    GameUIController::Instance().Press(button, 0, [] { StackManager::Instance->SpawnUIScreen("PintrestConformationPopup"); });
}
