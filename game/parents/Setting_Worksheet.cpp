#include "game/parents/Setting_Worksheet.h"
#include "game/frame/StackManager.h"
#include "game/parents/WorksheetZoomPopup.h"
#include "game/parents/worksheetController.h"
#include "kit/files/prefs.h"
#include "kit/ui/canvas.h"

REGISTER(Setting_Worksheet)

void Setting_Worksheet::WhenEnabled()
{
    Prefs::Set("IsWorksheetScreenOpen", 1);
    Listen(worksheetController::OnWorksheetDownloadCompleted, [this](int id, bool success) {
        if (success && StackManager::Instance->PeekScreen() == Canvas::ScreenOf(*object)) WorksheetZoomPopup::Open(id);
    });
}
