#pragma once
#include "kit/kit.h"
#include <set>

/// Marks a tab as new until somebody opens it: in this run, or for good.
class TabBadge : public Component {
    void Bind(Binder& b) override { b("key", key)("isForGood", isForGood); }
    void WhenEnabled() override;
    bool WasSeen() const;

    std::string key;
    bool isForGood = false;
    static inline std::set<std::string> seen;               // in this run
};
