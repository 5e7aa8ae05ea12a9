#pragma once
#include "kit/kit.h"
#include "kit/ui/image.h"
#include "kit/ui/scroll.h"

/// All pictures that the child has painted, the newest first. Only those in sight are in memory.
class GalleryPopUp : public Component {
public:
    static std::vector<std::string> Pictures();             // their files

private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;
    void WhenResized() override { Content->scale = Vec3{1, 1, 1} * (object->FullSize().x / 1136); }     // as large as the screen is wide
    void Hang();
    void EachFrame() override;
    void LetterClicked(Ref<Object> tile);
    void CloseButtonClicked(Ref<Object> button);

    Ref<Object> Content, DummyLetter, window;
    std::vector<std::string> files;
    std::vector<Ref<Object>> tiles;
    int known = 0;                                          // broken ones that hang here no more
};

/// One of them, large. Grown-ups can share and print it.
class GallerySharePopUp : public Component {
public:
    std::string folder;

private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;
    void OnShareBtnClicked(Ref<Object> button);
    void OnPrintBtnClicked(Ref<Object> button);
    void OnCloseBtnClicked(Ref<Object> button);

    Ref<Image> img;
    Ref<Object> shareBtn, printBtn;
};
