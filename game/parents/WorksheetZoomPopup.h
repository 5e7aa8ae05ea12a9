#pragma once
#include "kit/kit.h"

/// A page to print, large, with buttons that print and share it.
class WorksheetZoomPopup : public Component {
public:
    /// It rises from where its small picture lies.
    static void Open(int worksheet, Ref<Object> picture = {});

private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;
    void Rise();

    void onBackBtnClick();
    void onBtnPrintClick(Ref<Object> button);
    void onBtnShareClick(Ref<Object> button);

    Ref<Object> zoomWorksheetSpawnObject, btnPrint, btnShare;
    Ref<Object> picture;
};

/// Asks whether to leave the game for our board of ideas.
class PintrestConformationPopup : public Component {
    void Bind(Binder& b) override
    {
        b("OnClosebtnPressed", &PintrestConformationPopup::OnClosebtnPressed)("OnYesbtnPressed", &PintrestConformationPopup::OnYesbtnPressed);
    }
    void OnClosebtnPressed(Ref<Object> button);
    void OnYesbtnPressed(Ref<Object> button);
};
