#pragma once
#include "kit/kit.h"

/// The pages to print. The first ships with the game; the others come together, once a parent wants one of them.
class worksheetController : public Known<worksheetController> {
public:
    static inline Event<int, bool> OnWorksheetDownloadCompleted;    // a page, and whether it has come
    static inline int currentlyZoomWorksheet = 1;                   // which one the next large view shows

    bool isWorksheetBundleDownloaded(int WorksheetID) const;
    bool isWorksheetBundleDownloading(int WorksheetID) const { return WorksheetID == downloading; }
    bool IsBusy() const { return downloading; }                     // one is fetched at a time
    bool CanFetch() const;                                          // or nobody needs to
    /// At once when the others are here already.
    void DownloadAssetFromServer(int WorksheetID) { Run(Download(WorksheetID)); }

    Sprite getSpriteFromDownloadAsset(int CurrentWorksheetId) const;
    /// The page as a file of its own, to be printed and shared; empty when there is no room for it.
    std::string FileOf(int WorksheetID) const;

private:
    void AtFirstFrame() override;
    void EachFrame() override;
    Routine Download(int WorksheetID);
    void End(int WorksheetID, bool success);

    int downloading = 0;
};
