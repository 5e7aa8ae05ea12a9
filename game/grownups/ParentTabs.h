#pragma once
#include "kit/kit.h"

/// The tabs in the bar of a page for grown-ups. One is open at a time, at first the leftmost that shows.
class ParentTabs : public Component {
public:
    Ref<Object> current;
    Event<> Opened;                                         // another one

    void Open(Object& tab);
    void HeaderButtonClick(Ref<Object> tab);
    Ref<Object> First() const;
    size_t Number() const { return size_t(std::ranges::find(tabs, current) - tabs.begin()); }       // of the open one, from 0

private:
    void Bind(Binder& b) override { b("tabs", tabs)("contents", contents)("HeaderButtonClick", &ParentTabs::HeaderButtonClick); }
    void AtFirstFrame() override;

    std::vector<Ref<Object>> tabs, contents;                // the content of each
    bool AllowInput = true;                                 // no tab is being pressed
};
