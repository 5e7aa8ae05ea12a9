#include "game/localisation/TextLook.h"
#include "game/localisation/LocaleManager.h"
#include "kit/draw/painter.h"

REGISTER(TextColorRemap)
REGISTER(VisualCentreText)

static bool AreClose(Color a, Color b) { return std::abs(a.r - b.r) < 0.02f && std::abs(a.g - b.g) < 0.02f && std::abs(a.b - b.b) < 0.02f; }

void TextColorRemap::BeforeDrawing()
{
    auto text = object->Get<Text>();
    if (!font.empty()) text->font = Fonts::HasOwn(LocaleManager::Code()) ? "" : font;
    Color& color = text->color;
    auto take = [&](Color other) { color = {other.r, other.g, other.b, color.a}; };
    for (size_t i = 0; i + 1 < pairs.size(); i += 2) {
        if (AreClose(color, pairs[i])) return take(pairs[i + 1]);
        if (AreClose(color, pairs[i + 1])) return;
    }
    if (fallback.a > 0) take(fallback);
}

/// How far below the top of a line the middle of its capitals lies, as a fraction of the line's height.
static float CapsBelowTop(const TextSetting& text)
{
    static std::map<std::tuple<std::string, std::string, bool, bool>, float> known;
    auto [entry, isNew] = known.try_emplace({text.language.empty() ? Fonts::language : text.language, text.font, text.bold, text.italic}, 0.5f);
    if (!isNew) return entry->second;
    TextSetting probe;
    probe.size = 100, probe.language = text.language, probe.font = text.font, probe.bold = text.bold, probe.italic = text.italic;
    TextLayout capital("H", probe, {1000, 1000});
    auto ink = capital.Ink();
    if (!capital.lines.empty() && ink.height >= 1) entry->second = (capital.lines[0].top - ink.y - ink.height / 2) / capital.lines[0].height;
    return entry->second;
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
        target = (object->ToWorld().Inverse() * (face->ToWorld() * Vec3{size.x * (0.5f - pivot.x), size.y * (0.5f + faceOffset - pivot.y)})).y;
    }
    float shift = target - middle - (lines.front().top + lines.back().top) / 2 + CapsBelowTop(*text) * lines.front().height;
    for (auto& corner : mesh.corners) corner.place.y += shift;
}
