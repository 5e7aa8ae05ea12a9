#include "kit/ui/field.h"
#include "kit/kit.h"
#include "kit/text/rtl.h"
#include <SDL.h>

REGISTER(InputField)

void InputField::Bind(Binder& b)
{
    Selectable::Bind(b);
    b("text", text)("label", label)("hint", hint)("limit", limit)("change", change)("end", end);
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
    if (on == editing || (on && !IsUsable())) return;
    editing = on;
    if (SDL_WasInit(SDL_INIT_VIDEO)) on ? SDL_StartTextInput() : SDL_StopTextInput();
    if (on) {
        caret = ToUtf32(text).size(), since = Clock::RealNow();
        return;
    }
    if (mark) mark->object->Destroy();
    CallHandler(*this, end, text);
    Ended.Raise(text);
}

/// The caret goes where the finger taps.
void InputField::OnTap(Pointer& finger)
{
    Edit();
    if (!editing || !label) return;
    Vec3 tapped = finger.In(*label->object);
    auto letters = ToUtf32(text);
    float nearest = std::numeric_limits<float>::max();
    for (size_t i = 0; i <= letters.size(); ++i) {
        float away = (PenBefore(i) - tapped).Length();
        if (away < nearest) nearest = away, caret = i;
    }
    since = Clock::RealNow();
}

/// In the label's own space, half way up a letter.
Vec3 InputField::PenBefore(size_t letter) const
{
    Vec3 pen = label->Layout().PenAt(ToUtf8(ToUtf32(text).substr(0, letter)).size());
    auto [x, y, width, height] = label->object->Area();
    return {x + width / 2 + pen.x, y + height / 2 + pen.y + label->size * 0.3f};
}

void InputField::OnType(const std::string& typed)
{
    if (!editing) return;
    for (char32_t letter : ToUtf32(typed)) {
        auto letters = ToUtf32(text);
        if (filter) letter = filter(text, letter);
        if (letter < U' ' || letter == 127 || (limit && int(letters.size()) >= limit)) continue;
        letters.insert(caret++, 1, letter);
        SetText(ToUtf8(letters));
    }
    since = Clock::RealNow();
}

bool InputField::OnKey(const std::string& key)
{
    if (!editing) return false;
    if (key == "Return" || key == "Keypad Enter") return Edit(false), true;
    if (key == "Tab" || key == "Escape") return false;
    auto letters = ToUtf32(text);
    if (key == "Left" && caret > 0) --caret;
    if (key == "Right" && caret < letters.size()) ++caret;
    if (key == "Home") caret = 0;
    if (key == "End") caret = letters.size();
    if (key == "Backspace" && caret > 0) SetText(ToUtf8(letters.erase(--caret, 1)));
    if (key == "Delete" && caret < letters.size()) SetText(ToUtf8(letters.erase(caret, 1)));
    since = Clock::RealNow();
    return true;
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
    mark->object->SetLocalPosition(PenBefore(caret));
    mark->color = label->color;
    mark->color.a *= std::fmod(Clock::RealNow() - since, 1.0) < 0.5;
}
