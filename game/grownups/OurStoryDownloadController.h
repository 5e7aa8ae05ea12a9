#pragma once
#include "kit/kit.h"

/// The film about the friends. It comes once, in the background, and then lies among the game's own files.
class OurStoryDownloadController : public Known<OurStoryDownloadController> {
public:
    static inline Event<bool> OnVideoDownloadCompleted;     // whether it is there now
    static inline Event<float> OnVideoDownloadProcess;      // 0 to 1

    std::string videopath;
    bool isVideoDownloadAtPath() const;
    bool isVideoDownloadAtPathForShare() const;             // in English only: others get a picture

    /// For a screen that waits for it.
    void DownloadVideoFromServer();
    /// The page with more films, a moment after the press.
    void getYoutubeLink();

private:
    void AtFirstFrame() override;
    Routine Fetch();
    Routine OfferFilms();

    bool isFetching = false;
};
