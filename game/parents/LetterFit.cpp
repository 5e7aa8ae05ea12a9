#include "game/parents/LetterFit.h"
#include <regex>

REGISTER(LetterRules)

void LetterRules::Bind(Binder& b)
{
    b("minLineSpacingFactor", minLineSpacingFactor)("paddedLineSpacingFloor", paddedLineSpacingFloor)
     ("exactSizeLineSpacingFloor", exactSizeLineSpacingFloor)("maxFillSpacingGain", maxFillSpacingGain)
     ("verticalSafetyMargin", verticalSafetyMargin)("highlightScale", highlightScale)("highlightColour", highlightColour)
     ("rtlFillLikePloverbay", rtlFillLikePloverbay)("rtlLineWidth", rtlLineWidth)("rtlFillToPill", rtlFillToPill)
     ("rtlKeepGapAbovePill", rtlKeepGapAbovePill)("rtlFillMaxSpacingFactor", rtlFillMaxSpacingFactor);
}

std::string LetterFit::At(int size) const
{
    static const std::regex phrase("(<color=[^>]+>)([^<]*)</color>");
    auto color = rules.highlightColour.empty() ? "$1" : "<color=" + rules.highlightColour + ">";
    return std::regex_replace(words, phrase, color + "<size=" + std::to_string(Round(rules.highlightScale * float(size))) + ">$2</size></color>");
}

TextLayout LetterFit::Lay(const Set& set) const
{
    TextSetting setting = face;
    setting.size = float(set.size), setting.lineSpacing = set.spacing;
    return {At(set.size), setting, {set.width, 1e4f}};
}

// ---- the size

/// The largest letters win, then the widest lines.
std::optional<LetterFit::Set> LetterFit::Largest(Vec3 room, int largest, int smallest, float spacing, float closest) const
{
    for (int size = largest; size >= smallest; --size)
        for (float factor = 1; factor >= closest - 0.001f; factor -= 0.05f)
            if (Set set{size, factor * spacing, room.x, room.y}; Height(set) <= room.y) return set;
    return {};
}

/// A margin may cost lines, but never size: rather the letter runs on below, or its lines come closer.
std::optional<LetterFit::Set> LetterFit::FitWithSidePadding(const Sheet& sheet, const Type& type) const
{
    auto fit = [&](float width, float height) {
        return Largest({width, height}, type.largest, type.smallest, type.spacing, rules.minLineSpacingFactor);
    };
    auto plain = fit(sheet.width, std::max(20.0f, sheet.height - sheet.lift));
    int least = plain ? plain->size : type.smallest;
    float most = sheet.height + sheet.below;
    for (int part = 4; part >= 0; --part) {
        float width = std::max(60.0f, sheet.width - sheet.padding * float(part) / 2);
        auto set = fit(width, most);
        if (set && set->size < least && part) {
            float closer = (rules.minLineSpacingFactor - 0.05f) * type.spacing;
            set = part == 4 ? Largest({width, most}, least, least, closer, rules.paddedLineSpacingFloor * type.spacing / closer) : std::nullopt;
        }
        if (!set) continue;
        set->height = std::max(sheet.height, Height(*set));
        return set;
    }
    return {};
}

LetterFit::Set LetterFit::Fit(const Sheet& sheet, const Type& type) const
{
    Set smallest{type.fixed ? type.fixed : type.smallest, type.spacing, sheet.width, sheet.height};
    if (type.fixed) return SpreadToFill(smallest);
    if (auto padded = FitWithSidePadding(sheet, type)) return SpreadToFill(*padded);
    return SpreadToFill(Largest({sheet.width, sheet.height}, type.largest, type.smallest, type.spacing,
        rules.minLineSpacingFactor).value_or(smallest));
}

// ---- what stays free

LetterFit::Set LetterFit::Open(Set set, float widest, float step) const
{
    for (Set wider = set; (wider.spacing += step) <= widest + 0.0001f && Height(wider) <= set.height;) set.spacing = wider.spacing;
    return set;
}

LetterFit::Set LetterFit::SpreadToFill(Set set) const
{
    auto now = Lay(set);
    bool isFree = set.height - rules.verticalSafetyMargin - now.height > now.height / float(now.lines.size());
    return now.lines.size() > 1 && isFree ? Open(set, (1 + rules.maxFillSpacingGain) * set.spacing, 0.01f * set.spacing) : set;
}

// ---- from the right

LetterFit::Set LetterFit::Fill(Set set, const Type& type, int largest, float freeLines) const
{
    auto now = Lay(set);
    if (set.height - rules.verticalSafetyMargin - now.height <= freeLines * now.height / float(now.lines.size())) return set;
    if (auto larger = Largest({set.width, set.height}, largest, set.size + 1, type.spacing, 0.95f)) set = *larger;
    return Open(set, rules.rtlFillMaxSpacingFactor * type.spacing, 0.01f);
}

LetterFit::Set LetterFit::FitFromRight(const Sheet& sheet, const Type& type, float scale) const
{
    bool fills = rules.rtlFillLikePloverbay;
    float width = fills ? rules.rtlLineWidth * sheet.width : std::max(60.0f, sheet.width - 2 * sheet.padding);
    float height = sheet.height + (fills ? 0 : sheet.below);
    int fixed = type.fixed && fills && scale < 0.999f ? Round(float(type.fixed) / std::max(scale, 0.5f)) : type.fixed;
    int first = fixed ? fixed : type.largest, last = fixed && type.exact ? fixed : std::min(type.smallest, first);
    auto found = Largest({width, height}, first, last, type.spacing,
        fixed && type.exact ? rules.exactSizeLineSpacingFloor : std::max(rules.minLineSpacingFactor, 0.95f));
    Set set = found.value_or(Set{last, type.spacing, width, height});

    if (fills && found) {
        int largest = Round(float(type.largest) / std::clamp(scale, 0.5f, 1.0f));
        if (set.size == fixed && !type.exact && rules.rtlFillMaxSpacingFactor > 1) set = Fill(set, type, largest, 1);
        set.height += std::max(0.0f, sheet.below - rules.rtlKeepGapAbovePill);
        if (rules.rtlFillToPill) set = Fill(set, type, largest, 0.3f);
    }
    float taken = Height(set);
    if (!fills && !found) set.overflow = std::max(0.0f, taken - height);
    set.height = std::max(sheet.height, std::min(taken, set.height));
    return fills ? set : SpreadToFill(set);
}
