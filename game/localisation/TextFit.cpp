#include "game/localisation/TextFit.h"
#include "game/localisation/LocaleManager.h"
#include "kit/files/pack.h"
#include "kit/text/rtl.h"
#include "kit/ui/arrange.h"
#include "kit/ui/scroll.h"
#include <charconv>

REGISTER(TextFit)
REGISTER(KeepOwnTextFit)

// ---- what pictures leave free: in fractions of them, from the lower left corner

namespace {

struct Plate { Rect core; std::vector<bool> ink; };             // 64 x 64 cells, rows from below

const Plate* PlateOf(const Image& image)
{
    static const auto plates = [] {
        std::map<std::string, Plate, std::less<>> all;
        auto file = Assets::Has("TextPlates") ? Assets::Read("TextPlates") : std::nullopt;
        for (size_t at = 0, end; file && at < file->size(); at = end + 1) {
            end = std::min(file->find('\n', at), file->size());
            std::vector<std::string_view> fields;
            for (auto rest = file->substr(at, end - at);; rest.remove_prefix(fields.back().size() + 1)) {
                fields.push_back(rest.substr(0, rest.find('\t')));
                if (fields.back().size() == rest.size()) break;
            }
            if (fields.size() < 5) continue;
            float edges[4] = {};
            const char* from = fields[2].data();
            for (float& edge : edges) from = std::from_chars(from, fields[2].data() + fields[2].size(), edge).ptr + 1;
            Plate plate{{edges[0], edges[1], edges[2] - edges[0], edges[3] - edges[1]}, {}};
            for (char digit : fields[4])
                for (int bit = 3; bit >= 0; --bit) plate.ink.push_back((digit <= '9' ? digit - '0' : digit - 'a' + 10) >> bit & 1);
            all.emplace(fields[0], std::move(plate));
        }
        return all;
    }();
    bool isWhole = image.kind == Image::Kind::Simple || image.kind == Image::Kind::Filled;
    if (!isWhole || !image.sprite.picture) return nullptr;
    auto found = plates.find(image.sprite.picture->name);
    return found == plates.end() ? nullptr : &found->second;
}

bool HasInkAt(const Image& image, const Plate& plate, Vec3 world)
{
    Vec3 at = image.object->ToWorld().Inverse() * world;
    auto area = image.Area();
    if (!area.Contains(at) || plate.ink.size() != 4096) return false;
    int column = std::min(63, int(64 * (at.x - area.x) / area.width)), row = std::min(63, int(64 * (at.y - area.y) / area.height));
    return plate.ink[size_t(row * 64 + column)];
}

/// What lies free above and below a place on the picture: a short text has more room on a curved ribbon than a long one.
Rect Heightened(const Image& image, const Plate& plate, const Transform& fromImage, Rect place)
{
    auto area = image.Area();
    auto toImage = fromImage.Inverse();
    auto columnOf = [&](float x) { return std::clamp(int(64 * ((toImage * Vec3{x, place.y}).x - area.x) / area.width), 0, 63); };
    int left = columnOf(place.x), right = columnOf(place.x + place.width);
    int row = int(64 * ((toImage * Vec3{place.x, place.y + place.height / 2}).y - area.y) / area.height), below = row, above = row;
    auto isFree = [&](int y) {
        if (y < 0 || y > 63 || plate.ink.size() != 4096) return false;
        for (int x = std::min(left, right); x <= std::max(left, right); ++x)
            if (!plate.ink[size_t(y * 64 + x)]) return false;
        return true;
    };
    while (isFree(below)) --below;
    while (isFree(above)) ++above;
    auto heightOf = [&](int y) { return (fromImage * Vec3{area.x, area.y + area.height * float(y) / 64}).y; };
    return {place.x, heightOf(below + 1), place.width, heightOf(above) - heightOf(below + 1)};
}

Rect Between(Vec3 a, Vec3 b) { return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(a.x - b.x), std::abs(a.y - b.y)}; }
Rect Shared(Rect a, Rect b)
{
    float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::min(a.x + a.width, b.x + b.width) - x, std::min(a.y + a.height, b.y + b.height) - y};
}
bool Overlap(Rect a, Rect b) { auto both = Shared(a, b); return both.width > 0 && both.height > 0; }

bool IsAbove(const Object& upper, const Object& lower)
{
    for (auto* o = &lower; o; o = o->Parent())
        if (o == &upper) return true;
    return false;
}

}

// ---- when

void TextFit::Fit(Text& text, const std::string& id)
{
    if (text.object->Get<KeepOwnTextFit>()) return;
    auto fit = text.object->Get<TextFit>();
    if (!fit) {
        fit = text.object->Add<TextFit>();
        fit->text = &text;
        fit->designSize = text.bestFit ? std::max(text.size, text.maxSize) : text.size;
        fit->designWraps = text.wraps && !text.bestFit, fit->designByInk = text.byInk;
        fit->designPlace = fit->setPlace = text.object->position, fit->designExtent = fit->setExtent = text.object->size;
    }
    if (!id.empty()) fit->id = id;
    fit->Apply();
}

void TextFit::Apply()
{
    Object& o = *object;
    bool untouched = o.position == setPlace && o.size == setExtent;             // else its screen has moved it: that is the design now
    if (untouched) o.position = designPlace, o.size = designExtent;
    else designPlace = o.position, designExtent = o.size;
    setPlace = o.position, setExtent = o.size;
    fitted = o.ToWorld(), fittedWords = text->text;
    if (text->text.empty()) return;
    text->byInk = designByInk;
    auto plan = Solve();
    if (plan.size < 1) return;
    if (float(plan.size) < 0.85f * designSize) {                                // with marks piled up on one side, perhaps
        text->byInk = true;
        if (auto inked = Solve(); float(inked.size) * 0.85f > float(plan.size)) plan = inked;
        else text->byInk = designByInk;
    }
    text->bestFit = false;
    text->size = float(plan.size);
    text->wraps = plan.wraps;
    auto own = Own();
    bool isArranged = o.Parent() && o.Parent()->Get<LayoutGroup>();
    if (isArranged || (plan.rect.x == own.x && plan.rect.y == own.y && plan.rect.width == own.width && plan.rect.height == own.height)) return;
    o.size = o.size + Vec3{plan.rect.width - own.width, plan.rect.height - own.height};
    Vec3 pivot = {plan.rect.x + plan.rect.width * o.pivot.x, plan.rect.y + plan.rect.height * o.pivot.y};
    o.position = o.position + pivot * o.scale;
    setPlace = o.position, setExtent = o.size;
}

/// Popups zoom in: their texts are fitted once more when they have come to rest.
void TextFit::BeforeDrawing()
{
    auto now = object->ToWorld();
    bool stands = now.origin == last.origin && now.x == last.x && now.y == last.y;
    last = now;
    still = stands ? still + 1 : 0;
    if (still != 2 || now.x.Length() * now.y.Length() == 0) return;
    if (!(now.x == fitted.x) || (now.origin - fitted.origin).Length() > 1e-3f * std::max(1.0f, now.origin.Length())) Apply();
}

// ---- how

Rect TextFit::Own() const { return text->Area(); }

TextLayout TextFit::Lay(const std::string& words, const std::string& language, int size, bool wraps, Vec3 room) const
{
    TextSetting setting = *text;
    setting.bestFit = false, setting.size = float(size), setting.wraps = wraps, setting.language = language;
    return TextLayout(words, setting, room);
}

/// The smallest picture behind the middle of the text that can carry it.
Ref<Image> TextFit::FindPlate() const
{
    auto own = Own();
    auto here = object->ToWorld();
    Vec3 middle = here * Vec3{own.x + own.width / 2, own.y + own.height / 2};
    float unit = std::max(here.x.Length(), 1e-4f), most = 40 * unit * unit * std::max(own.width, 2 * designSize) * std::max(own.height, 1.2f * designSize);
    Ref<Image> best;
    float bestArea = std::numeric_limits<float>::max();
    auto consider = [&](Object& candidate) {
        auto image = candidate.Get<Image>();
        if (!image || !image->IsEnabled() || !candidate.IsShown() || image->color.a < 0.1f) return;
        auto area = image->Area();
        float size = std::max(candidate.ToWorld().x.Length(), 1e-4f), all = area.width * area.height * size * size;
        if (all >= bestArea || all > most || area.height * size < 0.8f * designSize * unit || area.width * size < 1.5f * designSize * unit) return;
        if (!area.Contains(candidate.ToWorld().Inverse() * middle)) return;
        if (auto* plate = PlateOf(*image); plate && !HasInkAt(*image, *plate, middle)) return;
        best = image, bestArea = all;
    };
    Object* current = object.Get();
    for (int level = 0; level < 4 && current->Parent() && !best; ++level, current = current->Parent()) {
        consider(*current->Parent());
        for (auto& brother : current->Parent()->Children()) {
            if (brother.get() == current) break;
            consider(*brother);
            for (auto& child : brother->Children()) consider(*child);
        }
    }
    return best;
}

/// Pictures that lie over the plate beside the text, as rectangles in the text's own space.
std::vector<Rect> TextFit::Covers(const Image& plate, Rect box) const
{
    std::vector<Rect> covers;
    auto toText = object->ToWorld().Inverse();
    bool isAfterPlate = false;
    Object* scope = plate.object->Parent() ? plate.object->Parent() : plate.object.Get();
    auto size = [&](const Image& image) { auto area = image.Area(); float unit = image.object->ToWorld().x.Length(); return area.width * area.height * unit * unit; };
    for (auto& image : scope->FindAll<Image>()) {
        if (image.Get() == &plate) { isAfterPlate = true; continue; }
        bool isOwn = IsAbove(*image->object, *object) || IsAbove(*object, *image->object);
        if (!isAfterPlate || isOwn || !image->sprite || image->color.a < 0.1f || !PlateOf(*image) || size(*image) > 0.8f * size(plate)) continue;
        auto space = toText * image->object->ToWorld();
        auto area = image->Area();
        auto seen = Between(space * Vec3{area.x + area.width * 0.1f, area.y + area.height * 0.1f}, space * Vec3{area.x + area.width * 0.9f, area.y + area.height * 0.9f});
        bool isUnder = seen.Contains({box.x + box.width / 2, box.y + box.height / 2});          // another plate, then
        if (Overlap(seen, box) && !isUnder) covers.push_back(seen);
    }
    return covers;
}

TextFit::Plan TextFit::Solve() const
{
    Rect own = Own(), box = own;
    if (own.width < 10 || own.height < 4) return {};
    if (box.height < 1.2f * designSize) box.y -= (1.2f * designSize - box.height) / 2, box.height = 1.2f * designSize;
    auto scroll = object->Above<ScrollView>();
    bool grows = scroll && scroll->content && IsAbove(*scroll->content, *object);
    auto plate = grows ? Ref<Image>() : FindPlate();
    if (!plate) return Size(box, own, {});

    Rect rect = own;
    auto* map = PlateOf(*plate);
    Rect free = map ? map->core : Rect{0, 0, 1, 1}, area = plate->Area();
    auto space = object->ToWorld().Inverse() * plate->object->ToWorld();
    auto visible = Between(space * Vec3{area.x + area.width * free.x, area.y + area.height * free.y},
                           space * Vec3{area.x + area.width * (free.x + free.width), area.y + area.height * (free.y + free.height)});
    auto across = Shared(own, visible), upright = Shared(box, visible);
    if (across.width >= std::min(own.width, 2 * designSize) - 0.5f && upright.height >= std::min(box.height, 0.8f * designSize) - 0.5f) {
        box = {across.x, upright.y, across.width, upright.height};
        bool cuts = box.x > own.x + 0.5f || box.y > own.y + 0.5f || box.x + box.width < own.x + own.width - 0.5f || box.y + box.height < own.y + own.height - 0.5f;
        if (cuts) rect = box;
    }
    auto covers = Covers(*plate, box);
    auto plain = Size(box, rect, {});
    if (float wanted = 1.1f * Lay(text->text, text->language, int(designSize), false, {1e5f, 1e5f}).Ink().width;
        map && plain.size < int(designSize) && wanted < box.width && int(text->align) % 3 == 1) {
        auto free = Shared(Heightened(*plate, *map, space, {own.x + (own.width - wanted) / 2, box.y, wanted, box.height}), own);
        auto higher = Size(free, {rect.x, free.y, rect.width, free.height}, {});
        if (higher.fits && !higher.wraps && float(higher.size) * 0.9f > float(plain.size)) plain = higher;
    }
    if (covers.empty() || (plain.fits && IsClear(plain.size, plain.wraps, plain.area, covers))) return plain;
    auto around = Size(box, rect, covers);

    Rect widest{box.x, box.y, 0, box.height};                               // what is left beside them
    std::vector<float> edges{box.x, box.x + box.width};
    for (auto& cover : covers) edges.push_back(cover.x), edges.push_back(cover.x + cover.width);
    for (float from : edges)
        for (float to : edges) {
            Rect gap{from, box.y, to - from, box.height};
            bool isFree = from >= box.x && to <= box.x + box.width && std::none_of(covers.begin(), covers.end(), [&](auto& cover) { return Overlap(cover, gap); });
            if (isFree && gap.width > widest.width) widest = gap;
        }
    if (widest.width >= std::min(1.5f * designSize, box.width)) {
        auto beside = Size(widest, widest, {});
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
TextFit::Plan TextFit::Size(Rect box, Rect rect, const std::vector<Rect>& covers) const
{
    float margin = std::clamp(std::min(box.width, box.height) * 0.07f, 1.5f, 10.0f);
    Rect area{box.x + margin, box.y + margin, std::max(1.0f, box.width - 2 * margin), std::max(1.0f, box.height - 2 * margin)};
    bool isParagraph = designWraps && text->text.size() > 40;
    int maxLines = designWraps || text->text.find('\n') != std::string::npos || Own().height >= designSize * 2.875f ? 99 : 2;
    int low = std::min(std::max(8, Round(designSize / 4)), int(designSize)), high = int(designSize);
    int lowest = low;

    auto english = id.empty() ? "" : LocaleManager::Instance->GetTextFromIDByLocaleCode(id, "EN");
    if (!english.empty() && !IsLatin(text->text) && !isParagraph) {
        float theirs = Lay(english, "EN", high, false, {1e5f, 1e5f}).Ink().height, ours = Lay(text->text, text->language, high, false, {1e5f, 1e5f}).Ink().height;
        if (theirs > 0 && ours > 0) high = Round(designSize * std::clamp(theirs / ours, 1.0f, 1.6f));
    }
    Plan best{lowest, true, false, area, rect};
    while (low <= high) {
        int size = (low + high) / 2;
        bool inOne = !designWraps && Fits(size, false, area, maxLines) && IsClear(size, false, area, covers);
        if (inOne || (Fits(size, true, area, maxLines) && IsClear(size, true, area, covers))) best = {size, !inOne, true, area, rect}, low = size + 1;
        else high = size - 1;
    }
    return best;
}

static bool IsCjk(std::u32string_view word)
{
    return std::any_of(word.begin(), word.end(), [](char32_t c) { return (c >= 0x2e80 && c <= 0x9fff) || (c >= 0xac00 && c <= 0xd7af) || (c >= 0xf900 && c <= 0xfaff) || (c >= 0xff00 && c <= 0xffef); });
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
    if (!isWithin(ink.y, ink.height, area.height + 2, int(text->align) / 3 == 1) || (wraps && int(layout.lines.size()) > maxLines)) return false;
    if (!wraps || layout.lines.size() < 2) return true;
    for (size_t at = 0, end; at < text->text.size(); at = end + 1) {        // no word may be broken
        end = std::min(text->text.find_first_of(" \n", at), text->text.size());
        auto word = text->text.substr(at, end - at);
        if (!word.empty() && !IsCjk(ToUtf32(word)) && Lay(word, text->language, size, false, {1e5f, 1e5f}).Ink().width > area.width + 0.5f) return false;
    }
    return true;
}

bool TextFit::IsClear(int size, bool wraps, Rect area, const std::vector<Rect>& covers) const
{
    if (covers.empty()) return true;
    auto ink = Lay(text->text, text->language, size, wraps, {area.width, area.height}).Ink();
    ink.x += area.x + area.width / 2, ink.y += area.y + area.height / 2;
    return std::none_of(covers.begin(), covers.end(), [&](auto& cover) { return Overlap(cover, ink); });
}
