#include "game/parents/WorksheetPage.h"
#include "game/content/AllInOneAssetBundleManager.h"
#include "game/frame/StackManager.h"
#include "game/frame/gameInputController.h"
#include "game/frame/gamePlaySound.h"
#include "game/parents/WorksheetZoomPopup.h"
#include "game/parents/worksheetController.h"
#include "kit/files/pack.h"

REGISTER(WorksheetPage)
REGISTER(WorksheetShelf)

void WorksheetPage::Bind(Binder& b)
{
    b("id", id)("worksheetImage", worksheetImage)("Btn_Download", Btn_Download)("DownlodingProgress", DownlodingProgress)
     ("onZoomButtonClick", &WorksheetPage::onZoomButtonClick)("onDownloadButtonClick", &WorksheetPage::onDownloadButtonClick);
}

void WorksheetPage::AtCreation() { worksheetImage->sprite = Assets::FindSprite("worksheets/worksheet_" + std::to_string(id)); }

Routine WorksheetPage::Watch()
{
    for (;; co_await Seconds(0.25f)) Show();
}

void WorksheetPage::Show()
{
    auto& pages = *worksheetController::Instance;
    bool isHere = pages.isWorksheetBundleDownloaded(id), isComing = pages.isWorksheetBundleDownloading(id);
    worksheetImage->color.a = isHere ? 1 : 0.38f;
    Btn_Download->Show(!isHere && !isComing);
    DownlodingProgress->Show(isComing);
    if (!isComing) return;
    int percent = int(AllInOneAssetBundleManager::Instance->downloadingProgress);
    DownlodingProgress->Get<Image>("Ring")->amount = float(percent) / 100;
    DownlodingProgress->Get<Text>("DownloadPer")->text = std::to_string(percent) + "%";
}

void WorksheetPage::onZoomButtonClick()
{
    if (!worksheetController::Instance->isWorksheetBundleDownloaded(id)) return onDownloadButtonClick();
    if (!gameInputController::Instance->canInput) return;
    gamePlaySound::Click();
    WorksheetZoomPopup::Open(id, worksheetImage->object);
}

void WorksheetPage::onDownloadButtonClick()
{
    auto& pages = *worksheetController::Instance;
    if (!gameInputController::Instance->canInput || pages.IsBusy()) return;
    gamePlaySound::Click();
    if (!pages.CanFetch()) return void(StackManager::Instance->SpawnUIScreen("NoInternetConnectionErrorPopup"));
    pages.DownloadAssetFromServer(id);
    Show();
}

void WorksheetShelf::Lay()
{
    Object& all = *pages->object;
    Vec3 room = object->FullSize();
    int count = int(all.Children().size()), rows = room.y > 1.5f * pages->cell.y ? 2 : 1;
    pages->columns = (count + rows - 1) / rows;
    all.scale = Vec3{1, 1, 1} * std::min(1.0f, room.y / float(rows) / pages->cell.y);
    bool scrolls = float(pages->columns) * pages->cell.x * all.scale.x > room.x;
    all.pivot.x = all.anchor.min.x = all.anchor.max.x = scrolls ? 0 : 0.5f;
    all.position.x = 0;
}
