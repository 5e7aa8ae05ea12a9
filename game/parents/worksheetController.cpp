#include "game/parents/worksheetController.h"
#include "game/content/AllInOneAssetBundleManager.h"
#include "game/content/AssetBundleManager.h"
#include "game/content/PicturePack.h"
#include "kit/files/files.h"

REGISTER(worksheetController)

static constexpr int freeWorksheetNumber = 1;
static const PicturePack pages{"worksheet_all", "WorksheetBundleDownloadDataDetails", "worksheet_", {1240, 1754}, true};

void worksheetController::AtFirstFrame() { pages.ComeAgain(); }

bool worksheetController::isWorksheetBundleDownloaded(int WorksheetID) const
{
    return WorksheetID == freeWorksheetNumber || (pages.IsHere() && pages.WasWanted(WorksheetID));
}

bool worksheetController::CanFetch() const { return pages.IsHere() || AllInOneAssetBundleManager::Instance->IsInternetAvailable(); }

Routine worksheetController::Download(int WorksheetID)
{
    downloading = WorksheetID;
    co_await AssetBundleManager::Instance->LoadPack(pages.pack, AssetBundleManager::For::SomebodyWaiting);

    if (pages.IsHere()) pages.NoteWanted(WorksheetID);
    End(WorksheetID, pages.IsHere());
}

/// Nobody waits for a lost network. What comes after all is welcome.
void worksheetController::EachFrame()
{
    if (downloading && !AllInOneAssetBundleManager::Instance->IsInternetAvailable()) End(downloading, false);
}

void worksheetController::End(int WorksheetID, bool success)
{
    if (downloading == WorksheetID) downloading = 0;
    OnWorksheetDownloadCompleted.Raise(WorksheetID, success);
}

Sprite worksheetController::getSpriteFromDownloadAsset(int CurrentWorksheetId) const { return pages.Show(CurrentWorksheetId); }

std::string worksheetController::FileOf(int WorksheetID) const
{
    auto path = DataFolder() + pages.stem + std::to_string(WorksheetID) + ".jpg";
    auto picture = pages.Read(WorksheetID);
    return picture && WriteFile(path, *picture) ? path : "";
}
