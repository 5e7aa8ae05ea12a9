/*
 * Adjusts the look of texts that other code writes. Most of the classes work again before each
 * drawing, so a text, font or colour set in the meantime is brought back into line; their steps
 * therefore have to give the same result when repeated. VisualCentreText instead moves the
 * finished mesh, and MobileUtilsScript runs a routine that writes the frame rate.
 */
#include "game/toolbox/Texts.h"
#include "game/localisation/LocaleManager.h"
#include "game/modes/number_games/BalloonExplosion.h"
#include "kit/draw/painter.h"
#include "kit/files/pack.h"

REGISTER(BalloonNumberStyle)
REGISTER(PopBalloonDigits)
REGISTER(BlankQuestionMark)
REGISTER(TextTileSkin)
REGISTER(TextColorRemap)
REGISTER(VisualCentreText)
REGISTER(MobileUtilsScript)

static bool AreClose(Color a, Color b) { return std::abs(a.r - b.r) < 0.02f && std::abs(a.g - b.g) < 0.02f && std::abs(a.b - b.b) < 0.02f; }

/// How far below the top of a line the middle of its capitals lies, as a fraction of the line's height.
static float CapsBelowTop(const TextSetting& text)
{
    static std::map<std::tuple<std::string, std::string, bool, bool>, float> known;
    // Measured once for each language and style. The 0.5 put in first stays as the answer where
    // the probe has no ink.
    auto [entry, isNew] = known.try_emplace({text.language.empty() ? Fonts::language : text.language, text.font, text.bold, text.italic}, 0.5f);
    if (!isNew) return entry->second;
    TextSetting probe;
    probe.size = 100, probe.language = text.language, probe.font = text.font, probe.bold = text.bold, probe.italic = text.italic;
    TextLayout capital("H", probe, {1000, 1000});
    auto ink = capital.Ink();
    // With the line's top at 0, ink from -80 to -10 and a line height of 120, the middle of the H
    // lies 45 below the top, which gives 0.375.
    if (!capital.lines.empty() && ink.height >= 1) entry->second = (capital.lines[0].top - ink.y - ink.height / 2) / capital.lines[0].height;
    return entry->second;
}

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

    auto name = balloon ? SmallLetters(balloon->sprite.name.substr(balloon->sprite.name.rfind('/') + 1)) : "";
    // A sprite "balloon_12" gives 12, and (12 - 1) % 9 picks the third shape. Names without such a
    // number only get an edge colour below, and the text keeps its place.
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
    // A picture 200 high shown at 300 gives 1.5, so a raise of 14 becomes 21 above the balloon's
    // middle.
    float times = area.height / std::max(balloon->sprite.picture ? balloon->sprite.picture->size.y : 1, 1.0f);
    float size = times * std::min(1.0f, times * width / std::max(text->PreferredWidth(), 1.0f));
    object->anchor = {};
    object->position = {0, area.y + area.height / 2 + times * raise};
    object->scale = {size, size, 1};
}

void PopBalloonDigits::BeforeDrawing()
{
    if (!digitPictures || !number) return;
    // Waits until either the pictures or the number is active, then keeps that choice, since the
    // code below changes what is shown.
    if (!decided) {
        english = digitPictures->IsActive();
        decided = english || number->object->IsActive();
        owner = object->Above<BalloonExplosion>();
    }
    if (!english || !owner) return;
    // Only the painting is turned off. The object itself stays as it is, because its active state
    // tells when to show the number.
    for (auto& picture : digitPictures->FindAll<Painted>(Among::All)) picture->Disable();
    number->text = std::to_string(owner->BalloonNumber);
    number->object->Show(digitPictures->IsActive());
}

void BlankQuestionMark::BeforeDrawing()
{
    if (!art) return;
    auto text = object->Get<Text>();
    auto first = text->text.find_first_not_of(" \t\n"), last = text->text.find_last_not_of(" \t\n");
    bool asks = first != std::string::npos && first == last && text->text[first] == '?';
    art->Enable(asks);
    text->Enable(!asks);
}

void TextTileSkin::Bind(Binder& b)
{
    b("source", source)("label", label)("originalFont", originalFont)("designFont", designFont)("originalSize", originalSize)
     ("designSize", designSize)("designColor", designColor);
}

void TextTileSkin::BeforeDrawing()
{
    if (!source || !label) return;
    // The source is no longer drawn, but remains the place to write to; text, size and alpha are
    // taken from it each time.
    source->Disable();
    label->text = source->text;
    auto& font = source->font == originalFont || designFont.empty() ? designFont : source->font;
    if (!font.empty()) label->font = font;
    // A source of 35, with 70 standing for 60, gives 30, so shrunken texts shrink here as well.
    label->size = originalSize > 0 ? std::nearbyint(designSize * source->size / originalSize) : designSize;
    label->color = designColor;
    label->color.a *= source->color.a;
}

void TextColorRemap::BeforeDrawing()
{
    auto text = object->Get<Text>();
    if (!font.empty()) text->font = Fonts::HasOwn(LocaleManager::Code()) ? "" : font;
    Color& color = text->color;
    auto take = [&](Color other) { color = {other.r, other.g, other.b, color.a}; };
    // The target colours are checked too, so a text already changed is left alone in the next
    // frame instead of falling to the fallback. The earlier pair wins: with A to B and then B to
    // C, B stays B. An odd last colour is ignored.
    for (size_t i = 0; i + 1 < pairs.size(); i += 2) {
        if (AreClose(color, pairs[i])) return take(pairs[i + 1]);
        if (AreClose(color, pairs[i + 1])) return;
    }
    if (fallback.a > 0) take(fallback);
}

void VisualCentreText::Change(MeshBuilder& mesh)
{
    auto text = object->Get<Text>();
    auto& lines = text->Layout().lines;
    if (lines.empty()) return;
    auto own = text->Area();
    float middle = own.y + own.height / 2, target = middle;
    if (face) {
        Vec3 size = face->FullSize(), pivot = face->pivot;
        // The middle of the face, counted from its pivot, goes through world space into the text's
        // own space, as the two may have different parents and scales.
        target = (object->ToWorld().Inverse() * (face->ToWorld() * Vec3{size.x * (0.5f - pivot.x), size.y * (0.5f + faceOffset - pivot.y)})).y;
    }
    // One line with its top at 30, a height of 60 and a fraction of 0.45 has its capitals 3 above
    // the middle, so it sinks by 3. With several lines, the midpoint between the first and last
    // counts.
    float shift = target - middle - (lines.front().top + lines.back().top) / 2 + CapsBelowTop(*text) * lines.front().height;
    for (auto& corner : mesh.corners) corner.place.y += shift;
}

Routine MobileUtilsScript::Count()
{
    for (;;) {
        auto frame = Clock::Frame();
        auto start = Clock::RealNow();
        co_await Seconds(frequency);
        // Divides by the time that really passed, as the wait can last longer than asked: 7 frames
        // in 0.117 seconds give 60.
        fpxtext->text = std::to_string(std::lrint((Clock::Frame() - frame) / (Clock::RealNow() - start)));
    }
}
