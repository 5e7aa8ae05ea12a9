#pragma once
#include "game/modes/colouring/LetterColoring.h"
#include "kit/sound/sound.h"
#include "kit/ui/scroll.h"

/// Crayons, patterns, water colours and glitter, ten of each.
class RightColorPanel : public Component {
public:
    void movePanelInside() { Move(object, {-116, Same}, 0.5f).By(OutBackBy(0.7f)); }
    void movePanelOutside() { Move(object, {260, Same}, 0.5f).By(InQuad); }

private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;
    void WhenResized() override;

    void OnModeButtonClicked(std::string mode);
    void OnButtonClicked(Ref<Object> colour);
    Routine ChangeBrushes();
    void Choose(int colour);
    void Arrange(float oneAfterAnother = 0);
    Pixels MakeBrush(int colour) const;

    Ref<LetterColoring> letterColoring;
    Ref<ScrollView> list;
    Ref<Object> pattern;
    std::vector<Ref<Object>> modes, colours;
    Clip color_pattern_change, Color_Selection;
    std::string chosenBrushes;
    int chosen = 0;
    bool mayChoose = true;                             // not while the old brushes leave
};
