#pragma once
#include "kit/kit.h"
#include <set>

/// More of ours on a screen of its own. It opens with what somebody was looking for.
class TabClickManager : public Component {
    void Bind(Binder& b) override { b("MainTabBtnSelect", MainTabBtnSelect)("OnCloseBtnClicked", &TabClickManager::OnCloseBtnClicked); }
    void AtCreation() override;
    void OnCloseBtnClicked();

    std::vector<Ref<Object>> MainTabBtnSelect;              // the first, the shop's, and that of the games
};

/// Marks a tab as new until somebody opens it: in this run, or for good.
class TabBadge : public Component {
    void Bind(Binder& b) override { b("key", key)("isForGood", isForGood); }
    void WhenEnabled() override;
    bool WasSeen() const;

    std::string key;
    bool isForGood = false;
    static inline std::set<std::string> seen;               // in this run
};
