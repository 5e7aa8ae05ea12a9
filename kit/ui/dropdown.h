#pragma once
#include "kit/text/text.h"
#include "kit/ui/pointers.h"

/// Shows one of several entries, and all of them when tapped. Its hidden child "Template" is the pattern of the open list:
/// "Viewport/Content/Item" in it, with a text "Item Label", that of an entry. The open list is called "Dropdown List".
class Dropdown : public Selectable, public HandlesTap {
public:
    std::vector<std::string> options;
    Ref<Text> label;                                // the chosen one
    std::string change;                             // a handler, named as for buttons; it can take the entry's number
    Event<int> Changed;
    Event<bool> Opened;                             // the list shows, or has gone

    int Value() const { return value; }
    void Set(int value, bool tells = true);
    void SetOptions(std::vector<std::string> all);

    void Open();
    void Close();
    bool IsOpen() const { return bool(list); }

    void OnTap(Pointer&) override { if (IsUsable()) IsOpen() ? Close() : Open(); }
    void Submit() override { Open(); }
    void Bind(Binder& b) override;

private:
    void AtCreation() override { Show(); }
    void WhenDisabled() override { Close(); }
    void EachFrame() override;
    void Show();
    void Choose(int entry);

    int value = 0;
    Ref<Object> list;
    std::vector<Subscription> taps;
};
