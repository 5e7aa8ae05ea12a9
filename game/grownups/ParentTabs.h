#pragma once
#include "kit/kit.h"

/// Pills above lists, of which one is open. An empty shelf has no pill, and where only the first list has something, there are none.
class PillTabs : public Component {
public:
    void Open(size_t list);

private:
    void Bind(Binder& b) override
    {
        b("buttons", buttons)("lists", lists)("firstShrinksTo", firstShrinksTo)("onTopPanelButtonClick", &PillTabs::onTopPanelButtonClick);
    }
    void AtCreation() override;
    void onTopPanelButtonClick(Ref<Object> button);

    std::vector<Ref<Object>> buttons, lists;
    float firstShrinksTo = 1;                               // the first list, below pills
};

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
