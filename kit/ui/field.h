#pragma once
#include "kit/text/text.h"
#include "kit/ui/pointers.h"

/// What somebody types, while it is selected. What finds no room on the label moves along with the caret; a Mask above the
/// label hides the rest.
class InputField : public Selectable, public HandlesTap, public HandlesDrag {
public:
    std::string text;                               // to be read; SetText changes it
    Ref<Text> label;                                // shows it
    Ref<Object> hint;                               // shows while nothing is written
    int limit = 0;                                  // of letters; 0 is none
    bool manyLines = false;                         // Return begins the next one, else it ends the typing
    std::function<char32_t(const std::string& text, char32_t letter)> filter;       // what is taken for a typed letter; 0 is nothing
    std::string change, end;                        // handlers, named as for buttons
    Event<std::string> Changed, Ended;

    void SetText(std::string text);
    bool IsEditing() const { return editing; }
    void Edit(bool on = true);

    void OnTap(Pointer& finger) override;
    void OnDrag(Pointer& finger) override;          // takes the caret along
    void OnSelect(bool on) override { Edit(on); }
    void OnPressElsewhere() override { Edit(false); }
    void Submit() override { Edit(); }
    bool OnKey(const std::string& key) override;
    void OnType(const std::string& typed) override;
    void Bind(Binder& b) override;

private:
    void AtCreation() override { Show(); }
    void WhenDisabled() override { Edit(false); }
    void BeforeDrawing() override;
    void Show();
    Vec3 PenBefore(size_t letter) const;
    void PutCaretNear(Vec3 place);
    void Insert(char32_t letter);
    void FollowCaret();

    bool editing = false;
    size_t caret = 0;                               // letters before it
    double since = 0;                               // the caret's last move, from which it blinks
    Ref<Image> mark;
    Vec3 moved;                                     // so far the label stands from its own place
};
