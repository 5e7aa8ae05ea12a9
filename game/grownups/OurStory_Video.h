#pragma once
#include "kit/kit.h"
#include "kit/ui/image.h"
#include "kit/video/film.h"

/// The film about the friends, on the whole screen. A tap shows how to stop it.
class OurStory_Video : public Known<OurStory_Video> {
public:
    /// If it is on the device, or can come. From the first help a child may hold the tablet: sharing then goes through the gate,
    /// and nobody is asked for a rating.
    static void Open(bool isFromHelp = false);

    bool isFromHelp = false, mayAskToRate = true;
    double videoProgressTime = 0;                           // how far it was seen, in seconds

private:
    enum State { Waiting, Downloading, Playing, Paused, Ended };

    void Bind(Binder& b) override;
    void WhenEnabled() override;
    void AtFirstFrame() override;
    void WhenDisabled() override;

    void ChangeTo(State next);
    void PlayOrFetch();
    void ShowProgress();
    void OnVideoDownloadCompleted(bool isHere);

    void onPlayButtonPressed();
    void onPauseButtonPressed();
    void onReplayButtonPressed();
    void onCloseButtonPressed();
    void onShareButtonClicked(Ref<Object> button);
    void onClickAnyPlace();
    static bool MayTap();

    State state = Waiting;
    bool halfSeen = false;                                // half of it was seen
    Ref<Film> thisVideoplayer;
    Ref<Object> btn_Play, btn_Pause, btn_Download, btn_Replay, btn_Motivations, btn_share, btn_AllScreen;
    Ref<Image> FillBar;
};

/// On the first screen, at every other start: who presses it is invited to more films once the home has come.
class StartVideoButton : public Component {
public:
    static inline bool isPressed = false;

private:
    void Bind(Binder& b) override { b("yt_btn", yt_btn)("OnPress", &StartVideoButton::OnPress); }
    void AtFirstFrame() override;
    void OnPress() { isPressed = true, yt_btn->Hide(); }

    Ref<Object> yt_btn;
};

/// From the third start on the way to more films shows.
class LoadingYoutube : public Component {
    void Bind(Binder& b) override { b("video", video); }
    void WhenEnabled() override;

    Ref<Object> video;
};

/// Invites parents to more films on the web.
class YoutubeWatchVideoScreen : public Component {
public:
    static void Offer();                                    // once, from the second start on

private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;
    void onBacktnClick();
    void onWatchButtonClick(Ref<Object> button);
    void onVideosButtonClick(std::string url);
};
