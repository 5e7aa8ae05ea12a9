/*
 * Keeps a typed text, with the caret as a count of letters rather than bytes. Keys, typed letters
 * and drags act only while Edit has it on; what they insert or erase goes through SetText, which
 * shows the text before it tells the handlers. While it is edited, BeforeDrawing shifts the label
 * to keep the caret in view, and Edit(false) takes that shift back.
 */
#include "kit/ui/field.h"
#include "kit/kit.h"
#include "kit/text/rtl.h"
#include <SDL.h>

REGISTER(InputField)

void InputField::Bind(Binder& b)
{
    Selectable::Bind(b);
    b("text", text)("label", label)("hint", hint)("limit", limit)("manyLines", manyLines)("change", change)("end", end);
}

void InputField::Show()
{
    if (!label) return;
    label->tags = false;
    label->text = text;
    if (hint) hint->Show(text.empty());
}

void InputField::SetText(std::string fresh)
{
    // The comparison runs after the exchange, so text is already the fresh one in it. The same
    // text set again is shown, but told to nobody.
    bool isNew = std::exchange(text, std::move(fresh)) != text;
    caret = std::min(caret, ToUtf32(text).size());
    Show();
    if (!isNew) return;
    CallHandler(*this, change, text);
    Changed.Raise(text);
}

// ---- editing

/// Phones show their keyboard meanwhile.
void InputField::Edit(bool on)
{
    // Ending passes even for a locked control, else WhenDisabled could not stop the typing.
    if (on == editing || (on && !IsUsable())) return;
    editing = on;
    if (SDL_WasInit(SDL_INIT_VIDEO)) on ? SDL_StartTextInput() : SDL_StopTextInput();
    if (on) {
        caret = ToUtf32(text).size(), since = Clock::RealNow();
        return;
    }
    if (mark) mark->object->Destroy();
    if (label) label->object->position = label->object->position - std::exchange(moved, {});
    CallHandler(*this, end, text);
    Ended.Raise(text);
}

void InputField::OnTap(Pointer& finger)
{
    // Edit puts the caret at the end, so the finger's place must come after it.
    Edit();
    if (editing && label) PutCaretNear(finger.In(*label->object));
}

void InputField::OnDrag(Pointer& finger)
{
    if (editing && label) PutCaretNear(finger.In(*label->object));
}

void InputField::PutCaretNear(Vec3 place)
{
    float nearest = std::numeric_limits<float>::max();
    for (size_t i = 0, letters = ToUtf32(text).size(); i <= letters; ++i) {
        Vec3 way = PenBefore(i) - place;
        // Half a letter's size off the line costs nothing. With size 20, a place 12 above costs
        // 100 * (12 - 10) = 200, as much as 200 sideways.
        float away = std::abs(way.x) + 100 * std::max(0.0f, std::abs(way.y) - label->size / 2);         // the line counts first
        if (away < nearest) nearest = away, caret = i;
    }
    since = Clock::RealNow();
}

/// In the label's own space, half way up a letter.
Vec3 InputField::PenBefore(size_t letter) const
{
    // PenAt is given bytes: before the third letter of "né!" stand two letters, but three bytes.
    Vec3 pen = label->Layout().PenAt(ToUtf8(ToUtf32(text).substr(0, letter)).size());
    auto [x, y, width, height] = label->object->Area();
    return {x + width / 2 + pen.x, y + height / 2 + pen.y + label->size * 0.3f};
}

void InputField::OnType(const std::string& typed)
{
    if (!editing) return;
    for (char32_t letter : ToUtf32(typed)) {
        // The filter's 0 fails the test below, as control signs do, so typing brings in a new line
        // only through OnKey.
        if (filter) letter = filter(text, letter);
        if (letter >= U' ' && letter != 127) Insert(letter);
    }
}

void InputField::Insert(char32_t letter)
{
    auto letters = ToUtf32(text);
    if (limit && int(letters.size()) >= limit) return;
    letters.insert(caret++, 1, letter);
    SetText(ToUtf8(letters));
    since = Clock::RealNow();
}

bool InputField::OnKey(const std::string& key)
{
    if (!editing) return false;
    bool isReturn = key == "Return" || key == "Keypad Enter";
    // Return counts as used, else it would go on to Submit, which begins the typing anew.
    if (isReturn) return manyLines ? Insert(U'\n') : Edit(false), true;
    if (key == "Tab" || key == "Escape") return false;
    auto letters = ToUtf32(text);
    if (key == "Left" && caret > 0) --caret;
    if (key == "Right" && caret < letters.size()) ++caret;
    if (key == "Home") caret = 0;
    if (key == "End") caret = letters.size();
    if (key == "Backspace" && caret > 0) SetText(ToUtf8(letters.erase(--caret, 1)));
    if (key == "Delete" && caret < letters.size()) SetText(ToUtf8(letters.erase(caret, 1)));
    float line = (key == "Up") - (key == "Down");
    if (line && label) PutCaretNear(PenBefore(caret) + Vec3{0, line * label->Layout().lines.front().height});
    since = Clock::RealNow();
    // Other keys are used up too, so that arrows do not move the selection and Space does not
    // submit.
    return true;
}

/// How far all of it stands from its own place, so that the part shows in a room, and no gap is left at an end.
static float Follow(float moved, float from, float room, Range part, Range all)
{
    if (all.to - all.from <= room) return 0;
    // With a room from 0 to 100, a caret from 118 to 122 and a text from 0 to 150, moved goes from
    // 0 to 100 - 122 = -22, which lies within the bounds -50 and 0 below.
    moved = std::max(std::min(moved, from + room - part.to), from - part.from);
    return std::clamp(moved, from + room - all.to, from - all.from);
}

void InputField::FollowCaret()
{
    auto& layout = label->Layout();
    auto [left, low, width, height] = label->object->Area();
    Vec3 pen = PenBefore(caret), middle{left + width / 2, low + height / 2};
    float beside = label->size * 0.1f, half = layout.lines.front().height / 2, top = middle.y + layout.lines.front().top;
    Range across{pen.x - beside, pen.x + beside};
    for (auto& line : layout.lines) across = {std::min(across.from, middle.x + line.left), std::max(across.to, middle.x + line.left + line.width)};

    Vec3 before = moved;
    moved.x = Follow(moved.x, left, width, {pen.x - beside, pen.x + beside}, across);
    if (manyLines) moved.y = Follow(moved.y, low, height, {pen.y - half, pen.y + half}, {top - layout.height, top});
    label->object->position = label->object->position + moved - before;
}

/// The caret blinks once a second, and stands still where it has just moved to.
void InputField::BeforeDrawing()
{
    if (!editing || !label) return;
    if (!mark) {
        mark = label->object->AddChild("Caret").Add<Image>();
        mark->object->size = {label->size * 0.08f, label->size * 1.1f};
        mark->takesTaps = false;
    }
    FollowCaret();
    mark->object->SetLocalPosition(PenBefore(caret));
    mark->color = label->color;
    // The label's colour is copied anew above, so the hidden half leaves no trace. After 1.7
    // seconds the remainder is 0.7, and the caret is hidden.
    mark->color.a *= std::fmod(Clock::RealNow() - since, 1.0) < 0.5;
}
