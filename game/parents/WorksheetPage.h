#pragma once
#include "kit/kit.h"
#include "kit/ui/arrange.h"

/// One of the pages to print, small. A tap opens it large; one that is not here yet is pale, and is fetched first.
class WorksheetPage : public Component {
    void Bind(Binder& b) override;
    void AtCreation() override;
    void WhenEnabled() override { Run(Watch()); }
    Routine Watch();
    void Show();

    void onZoomButtonClick();
    void onDownloadButtonClick();

    int id = 1;
    Ref<Image> worksheetImage;
    Ref<Object> Btn_Download, DownlodingProgress;
};

/// Lays pages side by side, on high screens in two rows, as large as they find room.
class WorksheetShelf : public Component {
    void Bind(Binder& b) override { b("pages", pages); }
    void WhenEnabled() override { Lay(); }
    void WhenResized() override { Lay(); }
    void Lay();

    Ref<LayoutGroup> pages;
};
