#pragma once
#include "kit/kit.h"

/// A tab of the cabinet, and what it opens.
struct ShowCase_Tabs {
    Ref<Object> btnTab, tabContent;
};

/// The cabinet with all that a child has won: toys, stickers and certificates, each behind a tab.
class TabClickManager_StickerShowCase : public Component {
public:
    /// Nothing happens while it is open.
    static void Open(bool onCertificates);

private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;
    void WhenDisabled() override;

    void OnTabBtnClick(Ref<Object> button);
    void ManageButtons(Object& button);
    void SeeBadge(Object& button, const char* seen);
    void ShowContent(Object& content, bool shows);
    void OnCloseBtnClicked();

    std::vector<Ref<Object>> tabs, contents;
    std::vector<ShowCase_Tabs> MainTabBtnSelect;
    Ref<Object> openTab, openPage;
    bool isShowCertificateTab = false;
};
