#include "game/localisation/TextCovers.h"
#include "kit/draw/order.h"

// ---- rectangles and objects

Rect Shared(Rect a, Rect b)
{
    float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::min(a.x + a.width, b.x + b.width) - x, std::min(a.y + a.height, b.y + b.height) - y};
}

bool Overlap(Rect a, Rect b)
{
    auto both = Shared(a, b);
    return both.width > 0 && both.height > 0;
}

Rect Seen(Rect rect, const Transform& space)
{
    Vec3 a = space * Vec3{rect.x, rect.y}, b = space * Vec3{rect.x + rect.width, rect.y + rect.height};
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(a.x - b.x), std::abs(a.y - b.y)};
}

bool IsAbove(const Object& upper, const Object& lower)
{
    for (auto* o = &lower; o; o = o->Parent())
        if (o == &upper) return true;
    return false;
}

float SizeOf(const Image& image)
{
    auto area = image.Area();
    float unit = image.object->ToWorld().x.Length();
    return area.width * area.height * unit * unit;
}

// ---- what lies there, from the bottom to the top

namespace {

struct Sheet {
    const Image& image;
    const TextPlate* plate;                                 // none: all of it is opaque
    bool covers;
    Transform fromText;
    std::vector<std::pair<Transform, Rect>> masks;

    bool ShowsAt(Vec3 place) const
    {
        for (auto& [space, area] : masks)
            if (!area.Contains(space * place)) return false;
        Vec3 at = fromText * place;
        return plate ? plate->HasInkAt(image, at) : image.Area().Contains(at);
    }
};

class Sheets {
public:
    std::vector<Sheet> all;

    Sheets(const Text& text, const Image& plate, Rect box) : text(text), plate(plate), space(text.object->ToWorld())
    {
        scope = plate.object->Parent() ? plate.object->Parent() : plate.object.Get();
        bool isOverPlate = false, isOverText = false;       // what lies below the plate hides nothing of what lies above
        for (auto& painted : scope->FindAll<Painted>()) {
            isOverText |= painted.Get() == &text;
            if (auto* image = dynamic_cast<Image*>(painted.Get()); image && isOverPlate) Add(*image, box, isOverText);
            isOverPlate |= painted.Get() == &plate;
        }
    }

private:
    void Add(const Image& image, Rect box, bool isOverText)
    {
        auto* known = TextPlate::Of(image);
        if (known && known->ink.empty()) return;            // nobody knows where it is opaque
        bool isWhole = image.kind == Image::Kind::Simple || image.kind == Image::Kind::Filled;
        if (!image.IsEnabled() || image.color.a < (image.sprite ? 0.1f : 0.3f) || IsAbove(*text.object, *image.object) || IsHidden(image)) return;
        if (image.sprite && isWhole && !known) return;      // nobody knows where it is opaque
        auto fromText = image.object->ToWorld().Inverse() * space;
        if (!Overlap(Seen(box, fromText), image.Area())) return;
        bool covers = known && !IsAbove(*image.object, *text.object) && !IsOnOtherControl(image) && SizeOf(image) <= 0.8f * SizeOf(plate);
        auto own = text.Area();
        if (covers && !isOverText) covers = !known->HasInkAt(image, fromText * own.Middle());     // a plate, too
        auto& sheet = all.emplace_back(Sheet{image, known, covers, fromText, {}});
        for (auto* o = image.object->Parent(); o; o = o->Parent())
            if (o->Get<Mask>()) sheet.masks.push_back({o->ToWorld().Inverse() * space, o->Area()});
    }

    bool IsHidden(const Image& image) const
    {
        for (auto* o = image.object.Get(); o && o != scope; o = o->Parent())
            if (o->alpha < 0.1f) return true;
        return false;
    }

    bool IsOnOtherControl(const Image& image) const
    {
        auto own = text.object->Above<Selectable>(), other = image.object->Above<Selectable>();
        return own && other && own != other && !IsAbove(*other->object, *own->object);
    }

    const Text& text;
    const Image& plate;
    Transform space;
    Object* scope;
};

}

TextCovers::TextCovers(const Text& text, const Image& plate, Rect box) : box(box)
{
    auto sheets = Sheets(text, plate, box).all;
    if (std::none_of(sheets.begin(), sheets.end(), [](auto& sheet) { return sheet.covers; })) return;
    auto isCoveredAt = [&](Vec3 place) {
        auto top = std::find_if(sheets.rbegin(), sheets.rend(), [&](auto& sheet) { return sheet.ShowsAt(place); });
        return top != sheets.rend() && top->covers;
    };
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column)
            for (Vec3 part : {Vec3{0.5f, 0.5f}, {0.2f, 0.2f}, {0.8f, 0.2f}, {0.2f, 0.8f}, {0.8f, 0.8f}}) {
                auto cell = Cells(column, row, column + 1, row + 1);
                isCovered[row * columns + column] |= isCoveredAt({cell.x + cell.width * part.x, cell.y + cell.height * part.y});
            }
}

Rect TextCovers::Cells(int left, int low, int right, int top) const
{
    float width = box.width / columns, height = box.height / rows;
    return {box.x + width * float(left), box.y + height * float(low), width * float(right - left), height * float(top - low)};
}

bool TextCovers::LeaveFree(Rect ink) const
{
    float aside = std::min(0.02f * ink.width, 3.0f), above = std::min(0.12f * ink.height, 5.0f);
    Rect core{ink.x + aside, ink.y + above, ink.width - 2 * aside, ink.height - 2 * above};
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column)
            if (isCovered[row * columns + column] && Overlap(Cells(column, row, column + 1, row + 1), core)) return false;
    return true;
}

bool TextCovers::IsFree(int column, int low, int top) const
{
    for (int row = low; row < top; ++row)
        if (isCovered[row * columns + column]) return false;
    return true;
}

std::optional<Rect> TextCovers::LargestGap(float textSize) const
{
    int fewest = std::clamp(int(std::ceil(std::min(box.height, textSize) * 0.7f * rows / box.height - 0.01f)), 1, rows), most = 0;
    auto offCentre = [&](Rect r) { return std::abs(r.x + r.width / 2 - box.x - box.width / 2); };
    Rect best;
    for (int low = 0; low + fewest <= rows; ++low)
        for (int top = low + fewest; top <= rows; ++top)
            for (int left = 0, right; left < columns; left = right + 1) {
                for (right = left; right < columns && IsFree(right, low, top); ++right) {}
                int count = (right - left) * (top - low);
                auto gap = Cells(left, low, right, top);
                if (count > most || (count > 0 && count == most && offCentre(gap) < offCentre(best))) most = count, best = gap;
            }
    if (most == 0 || best.width < std::min(1.5f * textSize, box.width)) return {};
    return best;
}
