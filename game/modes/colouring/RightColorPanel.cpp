#include "game/modes/colouring/RightColorPanel.h"
#include "game/frame/gamePlaySound.h"
#include "game/modes/colouring/SvgHandler.h"
#include "kit/ui/image.h"

REGISTER(RightColorPanel)

static constexpr float atRest = 64, chosenAt = 40, outside = 230;

void RightColorPanel::Bind(Binder& b)
{
    b("letterColoring", letterColoring)("list", list)("pattern", pattern)("modes", modes)
     ("color_pattern_change", color_pattern_change)("Color_Selection", Color_Selection)
     ("OnModeButtonClicked", &RightColorPanel::OnModeButtonClicked)("OnButtonClicked", &RightColorPanel::OnButtonClicked);
}

/// Pink comes first.
void RightColorPanel::AtFirstFrame()
{
    for (int colour : {9, 1, 2, 3, 4, 5, 6, 7, 8, 10}) {
        colours.push_back(Copy(*pattern, *list->content));
        colours.back()->name = std::to_string(colour);
        colours.back()->Show();
    }
    WhenResized();
    OnModeButtonClicked("crayon");
}

/// Eight or nine are seen, and half of the next: so there are more.
void RightColorPanel::WhenResized()
{
    const float room = list->object->FullSize().y, step = room / (room < 60 * 9.5f ? 8.5f : 9.5f);
    for (size_t i = 0; i < colours.size(); ++i) colours[i]->position.y = -step * (float(i) + 0.5f);
    list->content->size.y = step * 10;
}

void RightColorPanel::OnModeButtonClicked(std::string mode)
{
    if (!mayChoose || mode == chosenBrushes) return;
    mayChoose = false;
    if (!chosenBrushes.empty()) PlayBeside(*this, color_pattern_change);
    chosenBrushes = mode;
    for (auto& button : modes) {
        bool isChosen = button->name == mode;
        button->Get<Image>()->sprite = SvgHandler::Book()->FindSprite("colouring/mode_" + button->name + (isChosen ? "_on" : ""));
        float size = isChosen ? 1.08f : 0.96f;
        Scale(button, {size, size, 1}, 0.2f).By(OutBack);
    }
    Choose(std::atoi(colours.front()->name.c_str()));       // who is quick paints with it at once
    Run(ChangeBrushes());
}

/// The old ones leave one after another, and the new ones come.
Routine RightColorPanel::ChangeBrushes()
{
    float after = 0;
    for (auto& colour : colours) Glide(Move(colour->Find("Inner"), {outside, Same}, 0.15f)).After(after += 0.015f);
    co_await Seconds(after + 0.15f);

    list->SetPlace({Same, 1});
    for (auto& colour : colours)
        colour->Get<Image>("Inner")->sprite = SvgHandler::Book()->FindSprite("colouring/" + chosenBrushes + "_" + colour->name);
    mayChoose = true;
    Arrange(0.015f);
}

void RightColorPanel::OnButtonClicked(Ref<Object> colour)
{
    PlayBeside(*this, Color_Selection);
    Choose(std::atoi(colour->name.c_str()));
}

void RightColorPanel::Choose(int colour)
{
    chosen = colour;
    letterColoring->brush = MakeBrush(colour);
    if (mayChoose) Arrange();
}

/// The chosen one stands out.
void RightColorPanel::Arrange(float oneAfterAnother)
{
    float after = 0;
    for (auto& colour : colours) {
        float place = colour->name == std::to_string(chosen) ? chosenAt : atRest;
        Glide(Move(colour->Find("Inner"), {place, Same}, 0.35f)).By(OutBack).After(after += oneAfterAnother);
    }
}

/// Wax leaves paper free, glitter lies on its colour, water covers all.
Pixels RightColorPanel::MakeBrush(int colour) const
{
    static constexpr int colors[] = {0xf4473f, 0xff8a2e, 0xffd02e, 0x7fd63f, 0x1fb38a, 0x35b4f2, 0x3f62e0, 0xa368f5, 0xff7fae, 0xa9683c};
    auto tile = [](const std::string& name) { return DecodePicture(SvgHandler::Book()->Read("colouring/" + name + ".png").value()).value(); };
    if (chosenBrushes == "pattern") return tile("pattern_" + std::to_string(colour) + "_tile");
    bool isWax = chosenBrushes == "crayon", isWater = chosenBrushes == "water";
    auto brush = isWater ? Pixels(1, 1) : tile(isWax ? "crayon_grain" : "glitter_grain");
    for (size_t i = 0; i < brush.rgba.size(); i += 4) {
        int grain = brush.rgba[i + 3], white = isWater ? 0 : isWax ? (255 - grain) * 35 / 100 : grain;
        for (int c = 0; c < 3; ++c) {
            int full = colors[colour - 1] >> (16 - 8 * c) & 255;
            brush.rgba[i + size_t(c)] = std::uint8_t(full + (255 - full) * white / 255);
        }
        brush.rgba[i + 3] = 255;
    }
    return brush;
}
