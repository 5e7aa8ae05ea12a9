#pragma once
#include "kit/kit.h"

/// Makes the text beside it follow the language.
class LocaleText_uGUI : public Component {
public:
    std::string txtID;
    std::string language;                                   // another one than the game's, which the text keeps
    bool isAboutUs = false;                                 // Arabic, Persian and Urdu have their own digits here

private:
    void Bind(Binder& b) override { b("txtID", txtID)("language", language)("isAboutUs", isAboutUs); }
    void WhenEnabled() override;
};

/// Writes the text of an id, which the text then keeps in other languages, if it follows them. Without such a text
/// the words stay; "@" stands for a language that says nothing here.
void setTextWithID(Text& text, const std::string& id);

/// What a screen says is in this language from now on, whichever the game has.
void SpeakIn(const std::string& language, Object& screen);
