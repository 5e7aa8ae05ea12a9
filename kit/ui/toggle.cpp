#include "kit/ui/toggle.h"
#include "kit/kit.h"

REGISTER(Toggle)
REGISTER(ToggleGroup)

void Toggle::Bind(Binder& b)
{
    Selectable::Bind(b);
    b("isOn", isOn)("mark", mark)("group", group)("change", change);
}

void Toggle::AtCreation()
{
    if (mark) mark->Show(isOn);
}

void Toggle::Set(bool on, bool tells)
{
    if (on == isOn) return;
    isOn = on;
    if (mark) mark->Show(on);
    if (on && group)
        for (auto& other : Root().FindAll<Toggle>(Among::All))
            if (other->group == group && other.Get() != this) other->Set(false, tells);
    if (!tells) return;
    CallHandler(*this, change, on ? "true" : "false");
    Changed.Raise(on);
}

void Toggle::Submit()
{
    if (!isOn || !group || group->allowsNone) Set(!isOn);
}
