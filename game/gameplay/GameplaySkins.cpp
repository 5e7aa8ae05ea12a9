#include "game/gameplay/GameplaySkins.h"
#include "kit/files/pack.h"
#include "kit/ui/arrange.h"
#include "kit/ui/canvas.h"
#include <numbers>

REGISTER(BalloonNumberStyle)
REGISTER(BlankQuestionMark)
REGISTER(CornerNumberInView)
REGISTER(ItemTileSkin)
REGISTER(PopBalloonDigits)
REGISTER(RibbonAutoWidth)
REGISTER(TextTileSkin)
REGISTER(TiledHeightFill)
REGISTER(UILineBetween)

static Vec3 Middle(const Rect& area) { return {area.x + area.width / 2, area.y + area.height / 2}; }

// ---- balloons

void BalloonNumberStyle::AtCreation()
{
    text = object->Get<Text>();
    if (!balloon && object->Parent()) balloon = object->Parent()->Get<Image>();
}

void BalloonNumberStyle::BeforeDrawing()
{
    struct Shape { Color edge; float raise, width; };
    static constexpr auto rgb = [](int r, int g, int b) { return Color{r / 255.0f, g / 255.0f, b / 255.0f}; };
    static constexpr Shape shapes[] = {
        {rgb(79, 0, 163), -3, 80}, {rgb(143, 43, 0), 14, 86}, {rgb(143, 43, 0), 12, 86}, {rgb(174, 7, 7), 12, 86}, {rgb(143, 64, 0), 9, 96},
        {rgb(143, 43, 0), 7, 100}, {rgb(174, 7, 7), 1, 92}, {rgb(143, 43, 0), 7, 86}, {rgb(21, 80, 183), -3, 80}};

    for (auto& other : object->FindAll<Outline>()) other->Disable();
    if (text->color.a > 0.99f) text->color = {};            // one that fades keeps its colour
    text->outline = outlineSize;

    std::string name = balloon ? balloon->sprite.name.substr(balloon->sprite.name.rfind('/') + 1) : "";
    for (char& letter : name) letter = char(std::tolower(letter));
    int number = name.starts_with("balloon_") ? std::atoi(name.c_str() + 8) : 0;
    if (number > 0) {
        auto& shape = shapes[(number - 1) % 9];
        text->outlineColor = shape.edge;
        Place(shape.raise, shape.width);
        return;
    }
    auto isOf = [&](const char* colour) { return name.find(colour) != name.npos; };
    text->outlineColor = isOf("blue") ? blue : isOf("purp") ? purple : isOf("red") ? red : orange;
}

/// Both are given in units of the picture, whose size on the screen is another.
void BalloonNumberStyle::Place(float raise, float width)
{
    Rect area = balloon->object->Area();
    float times = area.height / std::max(balloon->sprite.picture ? balloon->sprite.picture->size.y : 1, 1.0f);
    float size = times * std::min(1.0f, times * width / std::max(text->PreferredWidth(), 1.0f));
    object->anchor = {};
    object->position = {0, Middle(area).y + times * raise};
    object->scale = {size, size, 1};
}

void PopBalloonDigits::BeforeDrawing()
{
    if (!digitPictures || !number) return;
    if (!decided) {
        english = digitPictures->IsActive();
        decided = english || number->object->IsActive();
        owner = object->Above<Numbered>();
    }
    if (!english || !owner) return;
    for (auto& picture : digitPictures->FindAll<Painted>(Among::All)) picture->Disable();
    number->text = std::to_string(owner->Number());
    number->object->Show(digitPictures->IsActive());
}

// ---- words and pictures

void BlankQuestionMark::BeforeDrawing()
{
    if (!art) return;
    auto text = object->Get<Text>();
    auto first = text->text.find_first_not_of(" \t\n"), last = text->text.find_last_not_of(" \t\n");
    bool asks = first != std::string::npos && first == last && text->text[first] == '?';
    art->Enable(asks);
    text->Enable(!asks);
}

void ItemTileSkin::BeforeDrawing()
{
    if (!art) return;
    auto source = object->Get<Image>();
    art->sprite = source->sprite;
    art->material = source->material;
}

void TextTileSkin::Bind(Binder& b)
{
    b("source", source)("label", label)("originalFont", originalFont)("designFont", designFont)("originalSize", originalSize)("designSize", designSize)
     ("designColor", designColor);
}

void TextTileSkin::BeforeDrawing()
{
    if (!source || !label) return;
    source->Disable();
    label->text = source->text;
    auto& font = source->font == originalFont || designFont.empty() ? designFont : source->font;
    if (!font.empty()) label->font = font;
    label->size = originalSize > 0 ? std::nearbyint(designSize * source->size / originalSize) : designSize;
    label->color = designColor;
    label->color.a *= source->color.a;
}

void RibbonAutoWidth::BeforeDrawing()
{
    auto found = std::find_if(rows.begin(), rows.end(), [](auto& row) { return row && row->IsActive(); });
    if (found == rows.end()) return;
    auto& row = **found;
    auto text = row.Get<Text>();
    auto group = row.Get<LayoutGroup>();
    float width = padding + (text ? text->PreferredWidth() : group ? group->Preferred().x : row.FullSize().x);
    object->size.x = std::clamp(width, minWidth, maxWidth);
    float scale = std::min(1.0f, maxWidth / width);
    row.scale = {std::copysign(scale, row.scale.x), scale, row.scale.z};       // it may stand in a mirrored ribbon
}

// ---- places

void CornerNumberInView::BeforeDrawing()
{
    auto canvas = object->Above<Canvas>();
    if (!canvas) return;
    auto corners = canvas->object->Corners();
    auto toCircle = circle->ToWorld().Inverse();
    Vec3 a = toCircle * corners[0], b = toCircle * corners[2];
    Rect whole = circle->Area();
    float left = std::min(a.x, b.x), right = std::min(std::max(a.x, b.x), whole.x + whole.width - ring);
    float low = std::max(std::min(a.y, b.y), whole.y + ring), high = std::min(std::max(a.y, b.y), whole.y + whole.height - ring);
    if (left > whole.x + ring || right <= whole.x + ring || high <= low) return;
    object->position = Vec3{(whole.x + ring + right) / 2, (low + high) / 2} - Middle(whole);
}

void TiledHeightFill::Layout()
{
    auto image = object->Get<Image>();
    if (!image || !image->sprite.picture) return;
    image->kind = Image::Kind::Tiled;
    image->pieceScale = std::max(object->FullSize().y, 1.0f) / image->sprite.picture->size.y;
}

void UILineBetween::BeforeDrawing()
{
    if (!from || !to) return;
    auto toParent = object->Parent()->ToWorld().Inverse();
    Vec3 end = toParent * to->WorldPosition(), way = toParent * from->WorldPosition() - end;
    float length = way.Length();
    if (length < 0.01f) return;
    object->pivot = {0.5f, 0};
    object->rotation = {0, 0, std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float> - 90};
    object->size.y = length / object->scale.y + bottomPad;
    object->SetLocalPosition(end - way * (bottomPad * object->scale.y / length));
}
