#pragma once
#include "kit/kit.h"

/// The calm frame of a page for parents: a bar with its title, and a button that leads back.
class ParentPage : public Component {
    void Bind(Binder& b) override { b("OnBack", &ParentPage::OnBack); }
    void OnBack();
};

/// Of a list, at least so much, so that below the last whole row the next one peeks out: nobody would look for it else.
float RowHeight(float lowest, float room);

/// A wide button that can't be pressed yet is pale, and its words have no outline: that would be seen through them.
void Offer(Button& wide, bool canBePressed);

/// A number on a tile that turns green when it is marked.
class NumberToMark : public Component {
public:
    void Write(int number);                                 // in the digits that games show
    void Write(int number, bool inOwnDigits);
    void Mark(bool on);

private:
    void Bind(Binder& b) override { b("Number", Number)("plain", plain); }

    Ref<Text> Number;
    Color plain;                                            // of the number while it is not marked
};
