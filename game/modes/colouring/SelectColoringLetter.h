#pragma once
#include "kit/kit.h"

/// Thirty small pictures, each with its number: the child chooses what to paint, or looks at what hangs in the gallery.
class SelectColoringLetter : public Component {
public:
    /// Once the language's digits can be painted.
    static Routine Open();

private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;
    void WhenResized() override { Content->scale = Vec3{1, 1, 1} * (object->FullSize().x / 1136); }     // as large as the screen is wide

    void AskAloud();
    void LetterClicked(Ref<Object> tile);
    Routine ChangeScreen();
    void CloseButtonClicked(Ref<Object> button);
    void ArtGalleryButtonClicked(Ref<Object> button);

    Ref<Object> Content, DummyLetter, ArtGalleryButton;
};
