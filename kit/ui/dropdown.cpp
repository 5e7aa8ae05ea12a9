/*
 * Keeps the chosen option, shows it on the label and opens a list to choose from. Open copies the
 * template into this object and makes one button per option; a tap leads through Choose to Set,
 * which calls the handler and then raises Changed if the value is new, and on to Close. EachFrame
 * closes the list when a touch begins elsewhere.
 */
#include "kit/ui/dropdown.h"
#include "kit/draw/order.h"
#include "kit/kit.h"

REGISTER(Dropdown)

void Dropdown::Bind(Binder& b)
{
    Selectable::Bind(b);
    b("options", options)("value", value)("label", label)("change", change);
}

void Dropdown::Show()
{
    if (label) label->text = value >= 0 && value < int(options.size()) ? options[value] : "";
}

void Dropdown::SetOptions(std::vector<std::string> all)
{
    options = std::move(all);
    // With 3 options a value of 4 becomes 2, with none it becomes 0. Unlike Set, this tells
    // nobody.
    value = std::clamp(value, 0, std::max(0, int(options.size()) - 1));
    Show();
}

void Dropdown::Set(int wish, bool tells)
{
    wish = std::clamp(wish, 0, std::max(0, int(options.size()) - 1));
    bool isNew = std::exchange(value, wish) != wish;
    Show();
    if (!isNew || !tells) return;
    CallHandler(*this, change, std::to_string(value));
    Changed.Raise(value);
}

// ---- the open list

/// Over all else on its layer.
static void Lift(Object& list)
{
    auto& lifted = list.Add<Layer>();
    lifted.number = 30000;
    for (Object* o = list.Parent(); o; o = o->Parent())
        if (auto layer = o->Get<Layer>()) return void(lifted.layer = layer->layer);
}

void Dropdown::Open()
{
    if (list) return;
    list = Copy(*object->Find("Template"), *object);
    list->name = "Dropdown List";
    Lift(*list);
    Object &content = *list->Find("Viewport/Content"), &pattern = *content.Find("Item");
    float height = pattern.FullSize().y;
    for (int i = 0; i < int(options.size()); ++i) {
        Object& entry = Copy(pattern, content);
        entry.name = "Item " + std::to_string(i) + ": " + options[i];
        entry.position.y = pattern.position.y - height * i;
        for (auto& text : entry.FindAll<Text>(Among::All))
            if (text->object->name == "Item Label") text->text = options[i];
        auto button = entry.Get<Button>();
        // The entry's number is captured by value, as the loop has moved on by the time of the
        // tap.
        taps.push_back((button ? *button : entry.Add<Button>()).Clicked.Subscribe([this, i] { Choose(i); }));
        entry.Show();
    }
    pattern.Hide();
    content.size.y = height * options.size();
    list->Show();
    Opened.Raise(true);
}

void Dropdown::Close()
{
    taps.clear();
    if (!list) return;
    // The member is emptied before Opened is raised, so a listener that calls Close again finds
    // nothing to do.
    std::exchange(list, {})->Destroy();
    Opened.Raise(false);
}

void Dropdown::Choose(int entry)
{
    Set(entry);
    Close();
    Select();
}

/// A press elsewhere closes it.
void Dropdown::EachFrame()
{
    if (!list) return;
    for (auto& touch : Pointers::Touches()) {
        if (!touch.began) continue;
        auto under = Pointers::Under(touch.place);
        Object* hit = under.empty() ? nullptr : under.front().Get();
        while (hit && hit != object.Get()) hit = hit->Parent();
        if (!hit) return Close();
    }
}
