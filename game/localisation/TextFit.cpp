#include "game/localisation/TextFit.h"
#include "game/localisation/LocaleManager.h"
#include "game/localisation/TextCovers.h"
#include "kit/text/rtl.h"
#include "kit/ui/arrange.h"
#include "kit/ui/scroll.h"

REGISTER(TextFit)
REGISTER(KeepOwnTextFit)
REGISTER(WritesAlike)

// ---- when

void TextFit::Fit(Text& text, const std::string& id)
{
    if (text.object->Get<KeepOwnTextFit>()) return;
    auto fit = text.object->Get<TextFit>();
    if (!fit) {
        fit = text.object->Add<TextFit>();
        fit->text = &text;
        fit->designSize = text.bestFit ? std::max(text.size, text.maxSize) : text.size;
        fit->designWraps = text.wraps, fit->designByInk = text.byInk;
        fit->designPlace = fit->setPlace = text.object->position, fit->designExtent = fit->setExtent = text.object->size;
    }
    if (!id.empty()) fit->id = id;
    fit->Refresh();
}

/// In a group the shorter words give way to the longest, but for no more than a quarter of their size.
void TextFit::Refresh()
{
    Apply();
    auto group = object->Above<WritesAlike>();
    if (!group || !alone) return;
    auto all = group->object->FindAll<TextFit>();
    std::erase_if(all, [&](auto& other) { return other->designSize != designSize || other->text->outline != text->outline || !other->alone; });
    int least = alone;
    for (auto& other : all) least = std::min(least, other->alone);
    for (auto& other : all)
        if (int size = std::max(least, std::min(other->alone, int(designSize)) * 3 / 4); int(other->text->size) != size) other->Apply(size);
}

void TextFit::Apply(int atMost)
{
    Object& o = *object;
    most = atMost;
    if (!most) alone = 0;
    bool untouched = o.position == setPlace && o.size == setExtent;             // else its screen has moved it: that is the design now
    if (untouched) o.position = designPlace, o.size = designExtent;
    else designPlace = o.position, designExtent = o.size;
    setPlace = o.position, setExtent = o.size;
    fitted = o.ToWorld(), fittedWords = text->text;
    if (text->text.empty()) return;
    text->byInk = designByInk;
    auto plan = Solve();
    if (plan.size < 1) return;
    auto ink = Lay(text->text, text->language, plan.size, plan.wraps, {plan.area.width, plan.area.height}).Ink();
    bool leansOut = std::abs(ink.y + ink.height / 2) > 0.08f * float(plan.size);        // with marks piled up on one side
    if (leansOut && float(plan.size) < 0.85f * designSize) {
        text->byInk = true;
        if (auto inked = Solve(); float(inked.size) * 0.85f > float(plan.size)) plan = inked;
        else text->byInk = designByInk;
    }
    text->bestFit = false;
    text->size = float(plan.size);
    text->wraps = plan.wraps;
    if (!most) alone = plan.size;
    auto own = text->Area();
    plan.rect = Balanced(plan);
    bool isArranged = o.Parent() && o.Parent()->Get<LayoutGroup>();
    if (isArranged || (plan.rect.x == own.x && plan.rect.y == own.y && plan.rect.width == own.width && plan.rect.height == own.height)) return;
    o.size = o.size + Vec3{plan.rect.width - own.width, plan.rect.height - own.height};
    Vec3 pivot = {plan.rect.x + plan.rect.width * o.pivot.x, plan.rect.y + plan.rect.height * o.pivot.y};
    o.position = o.position + pivot * o.scale;
    setPlace = o.position, setExtent = o.size;
}

/// Narrower when a word or a single letter would be left alone below long lines.
Rect TextFit::Balanced(const Plan& plan) const
{
    if (!plan.wraps || Grows()) return plan.rect;
    auto lines = [&](float width) { return Lay(text->text, text->language, plan.size, true, {width, plan.rect.height}).lines; };
    auto usual = lines(plan.rect.width);
    if (usual.size() < 2 || usual.size() > 4 || usual.back().width > 0.4f * usual.front().width) return plan.rect;
    // letters that hang lower may come last
    float low = plan.rect.width / 2, high = plan.rect.width, height = plan.area.height + 0.4f * float(plan.size);
    while (high - low > 2) {
        float middle = (low + high) / 2;
        (Fits(plan.size, true, {0, 0, middle, height}, int(usual.size())) && lines(middle).size() == usual.size() ? high : low) = middle;
    }
    return {plan.rect.x + (plan.rect.width - high) * float(int(text->align) % 3) / 2, plan.rect.y, high, plan.rect.height};
}

/// Popups zoom in: their texts are fitted once more when they have come to rest.
void TextFit::BeforeDrawing()
{
    auto now = object->ToWorld();
    bool stands = now.origin == last.origin && now.x == last.x && now.y == last.y;
    last = now;
    still = stands ? still + 1 : 0;
    if (still != 2 || now.x.Length() * now.y.Length() == 0) return;
    if (!(now.x == fitted.x) || (now.origin - fitted.origin).Length() > 1e-3f * std::max(1.0f, now.origin.Length())) Refresh();
}

// ---- how

TextLayout TextFit::Lay(const std::string& words, const std::string& language, int size, bool wraps, Vec3 room) const
{
    TextSetting setting = *text;
    setting.bestFit = false, setting.size = float(size), setting.wraps = wraps, setting.language = language;
    return TextLayout(words, setting, room);
}

/// The smallest picture behind the middle of the text that can carry it. Words in a list move over what lies behind the list.
Ref<Image> TextFit::FindPlate() const
{
    auto own = text->Area();
    auto here = object->ToWorld();
    Vec3 middle = here * own.Middle();
    float unit = std::max(here.x.Length(), 1e-4f),
        most = 40 * unit * unit * std::max(own.width, 2 * designSize) * std::max(own.height, 1.2f * designSize);
    Ref<Image> best;
    float bestArea = std::numeric_limits<float>::max();
    auto consider = [&](Object& candidate) {
        auto image = candidate.Get<Image>();
        if (!image || !image->IsEnabled() || !candidate.IsShown() || image->color.a < 0.1f) return;
        auto area = image->Area();
        float size = std::max(candidate.ToWorld().x.Length(), 1e-4f), all = area.width * area.height * size * size;
        if (all >= bestArea || all > most || area.height * size < 0.8f * designSize * unit || area.width * size < 1.5f * designSize * unit) return;
        if (!area.Contains(candidate.ToWorld().Inverse() * middle)) return;
        if (auto* plate = TextPlate::Of(*image); plate && !plate->ink.empty() && !plate->HasInkAt(*image, candidate.ToWorld().Inverse() * middle))
            return;
        best = image, bestArea = all;
    };
    auto scroll = object->Above<ScrollView>();
    Object* current = object.Get();
    for (int level = 0; level < 4 && current->Parent() && !best; ++level, current = current->Parent()) {
        if (scroll && scroll->content == current) break;
        consider(*current->Parent());
        for (auto& brother : current->Parent()->Children()) {
            if (brother.get() == current) break;
            if (!brother->IsShown()) continue;
            consider(*brother);
            for (auto& child : brother->Children()) consider(*child);
        }
    }
    return best;
}

/// What lies free above and below a place on the picture: a short text has more room on a curved ribbon than a long one.
static Rect Heightened(const Image& image, const TextPlate& plate, const Transform& fromImage, Rect place)
{
    constexpr int cells = TextPlate::cells;
    auto area = TextPlate::DrawnArea(image);
    auto seen = Seen(place, fromImage.Inverse());
    auto cell = [&](float part) { return std::clamp(int(cells * part), 0, cells - 1); };
    int left = cell((seen.x - area.x) / area.width), right = cell((seen.x + seen.width - area.x) / area.width);
    int below = cell((seen.y + seen.height / 2 - area.y) / area.height), above = below;
    auto isFree = [&](int row) {
        if (row < 0 || row >= cells) return false;
        for (int column = left; column <= right; ++column)
            if (!plate.HasInk(column, row)) return false;
        return true;
    };
    while (isFree(below)) --below;
    while (isFree(above)) ++above;
    float height = area.height / cells;
    auto free = Seen({area.x, area.y + height * float(below + 1), area.width, height * float(above - below - 1)}, fromImage);
    return {place.x, free.y, place.width, free.height};
}

/// Downwards, as far as it likes.
bool TextFit::Grows() const
{
    auto fitter = object->Get<ContentFitter>();
    auto scroll = object->Above<ScrollView>();
    return (fitter && fitter->height) || (scroll && scroll->vertical && scroll->content && IsAbove(*scroll->content, *object));
}

TextFit::Plan TextFit::Solve() const
{
    Rect own = text->Area(), box = own, rect = own;
    if (own.width < 10 || own.height < 4) return {};
    if (box.height < 1.2f * designSize) box.y -= (1.2f * designSize - box.height) / 2, box.height = 1.2f * designSize;
    auto plate = Grows() ? Ref<Image>() : FindPlate();
    if (!plate) return Size(box, rect);

    auto* known = TextPlate::Of(*plate);
    auto space = object->ToWorld().Inverse() * plate->object->ToWorld();
    bool isParagraph = designWraps && ToUtf32(text->text).size() > 40;                          // it stays on the core
    Rect middle{own.x + own.width * 0.2f, own.y + own.height * 0.25f, own.width * 0.6f, own.height * 0.5f};
    float smallest = isParagraph ? std::numeric_limits<float>::max() : 0.6f * designSize / space.y.Length();
    auto free = Shared(box, Seen(known ? known->FreeFor(*plate, Seen(middle, space.Inverse()), smallest) : TextPlate::DrawnArea(*plate), space));
    if (free.width >= std::min(own.width, 2 * designSize) - 0.5f && free.height >= std::min(box.height, 0.8f * designSize) - 0.5f) {
        box = free;
        bool cuts = box.x > own.x + 0.5f || box.y > own.y + 0.5f || box.x + box.width < own.x + own.width - 0.5f
            || box.y + box.height < own.y + own.height - 0.5f;
        if (cuts) rect = box;
    }
    auto plain = Size(box, rect);
    if (known && plain.size < int(designSize) && int(text->align) % 3 == 1) {
        float wanted = 1.1f * Lay(text->text, text->language, int(designSize), false, {1e5f, 1e5f}).Ink().width;
        auto higher = Shared(Heightened(*plate, *known, space, {own.x + (own.width - wanted) / 2, box.y, wanted, box.height}), own);
        auto plan = wanted < box.width ? Size(higher, {rect.x, higher.y, rect.width, higher.height}) : Plan();
        if (plan.fits && !plan.wraps && float(plan.size) * 0.9f > float(plain.size)) plain = plan;
    }

    TextCovers covers(*text, *plate, box);
    if (!covers.Any() || (plain.fits && IsClear(plain.size, plain.wraps, plain.area, &covers))) return plain;
    auto around = Size(box, rect, &covers);
    if (auto gap = covers.LargestGap(designSize)) {
        auto beside = Size(*gap, *gap);
        if (!around.fits || (beside.fits && float(beside.size) * 0.85f > float(around.size))) around = beside;
    }
    return around.fits ? around : plain;
}

/// In the letters of English, which are as large as they are there.
static bool IsLatin(const std::string& words)
{
    auto letters = ToUtf32(words);
    return std::all_of(letters.begin(), letters.end(), [](char32_t c) { return c < 0x370 || (c >= 0x1e00 && c <= 0x20ff); });
}

/// The largest size at which it finds room, on one line if the design has one, and at most on two.
TextFit::Plan TextFit::Size(Rect box, Rect rect, const TextCovers* covers) const
{
    float margin = std::clamp(std::min(box.width, box.height) * 0.07f, 1.5f, 10.0f);
    Rect area{box.x + margin, box.y + margin, std::max(1.0f, box.width - 2 * margin), std::max(1.0f, box.height - 2 * margin)};
    if (Grows()) area.y += area.height - 1e5f, area.height = 1e5f;
    bool isParagraph = designWraps && ToUtf32(text->text).size() > 40;
    int maxLines = designWraps || text->text.find('\n') != std::string::npos || text->Area().height >= designSize * 2.875f ? 99 : 2;
    int low = std::min(std::max(8, Round(designSize / 4)), int(designSize)), high = int(designSize);
    int lowest = low;

    auto english = id.empty() ? "" : LocaleManager::Instance->GetTextFromIDByLocaleCode(id, "EN");
    if (!english.empty() && !IsLatin(text->text) && !isParagraph) {
        float theirs = Lay(english, "EN", high, false, {1e5f, 1e5f}).Ink().height,
            ours = Lay(text->text, text->language, high, false, {1e5f, 1e5f}).Ink().height;
        if (theirs > 0 && ours > 0) high = Round(designSize * std::clamp(theirs / ours, 1.0f, 1.6f));
    }
    if (most) high = std::min(high, most), low = std::min(low, high);
    Plan best{lowest, true, false, area, rect};
    while (low <= high) {
        int size = (low + high) / 2;
        bool inOne = !designWraps && Fits(size, false, area, maxLines) && IsClear(size, false, area, covers);
        if (inOne || (Fits(size, true, area, maxLines) && IsClear(size, true, area, covers))) best = {size, !inOne, true, area, rect}, low = size + 1;
        else high = size - 1;
    }
    return best;
}

bool TextFit::Fits(int size, bool wraps, Rect area, int maxLines) const
{
    auto layout = Lay(text->text, text->language, size, wraps, {area.width, area.height});
    auto ink = layout.Ink();
    float spare = wraps ? std::max(1.0f, 0.015f * area.width) : 1;
    auto isWithin = [](float from, float length, float room, bool isCentred) {
        return isCentred ? from >= -room / 2 && from + length <= room / 2 : length <= room;
    };
    if (!isWithin(ink.x, ink.width, area.width + 2 * spare, int(text->align) % 3 == 1)) return false;
    return isWithin(ink.y, ink.height, area.height + 2, int(text->align) / 3 == 1) && !layout.breaksWords && int(layout.lines.size()) <= maxLines;
}

bool TextFit::IsClear(int size, bool wraps, Rect area, const TextCovers* covers) const
{
    if (!covers) return true;
    auto ink = Lay(text->text, text->language, size, wraps, {area.width, area.height}).Ink();
    return covers->LeaveFree({ink.x + area.x + area.width / 2, ink.y + area.y + area.height / 2, ink.width, ink.height});
}
