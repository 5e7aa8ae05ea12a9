/*
 * Sizes and places objects by their children, their text or their parent. Enabled components
 * gather in one list; ArrangeAll drops the inactive ones, sorts the rest by depth, then runs
 * Measure from the deepest up and Place from the top down. So inner fitters have set their sizes
 * before outer ones ask for them, and a parent is settled before what lies in it is placed.
 * LayoutGroup uses the same table to tell its wishes and to place its children.
 */
#include "kit/ui/arrange.h"
#include "kit/kit.h"

REGISTER(LayoutGroup)
REGISTER(ContentFitter)
REGISTER(AspectFitter)

static std::vector<Ref<Arranging>> all;

void Arranging::WhenEnabled()
{
    World::layout = ArrangeAll;
    // Searched first, for a component switched off and on again between two runs is still in the
    // list and would be arranged twice.
    if (std::find(all.begin(), all.end(), Ref<Arranging>(this)) == all.end()) all.push_back(this);
}

static int Depth(const Object& object) { return object.Parent() ? Depth(*object.Parent()) + 1 : 0; }

void Arranging::ArrangeAll()
{
    std::erase_if(all, [](auto& part) { return !part || !part->IsActive(); });
    static std::vector<std::pair<int, Ref<Arranging>>> order;
    order.clear();
    for (auto& part : all) order.emplace_back(Depth(*part->object), part);
    std::stable_sort(order.begin(), order.end(), [](auto& a, auto& b) { return a.first < b.first; });
    for (auto part = order.rbegin(); part != order.rend(); ++part) Guard(*part->second, [&] { part->second->Measure(); });
    for (auto& [depth, part] : order) Guard(*part, [&] { part->Place(); });
}

// ---- groups

void LayoutGroup::Bind(Binder& b)
{
    b("kind", kind)("spacing", spacing)("padding", padding)("align", align)("columns", columns)("cell", cell);
}

struct LayoutGroup::Table {
    std::vector<Object*> things;
    std::vector<float> widths, heights;             // of the columns and rows
    Vec3 size;                                      // of all, without padding
};

/// Mirrored or not.
static Vec3 RoomOf(const Object& thing)
{
    Vec3 size = thing.FullSize() * thing.scale;
    return {std::abs(size.x), std::abs(size.y)};
}

LayoutGroup::Table LayoutGroup::Lay() const
{
    Table table;
    for (auto& child : object->Children())
        if (child->IsShown()) table.things.push_back(child.get());
    int count = int(table.things.size());
    // Nothing to lay: the table stays without columns, and std::clamp below needs a count of at
    // least 1.
    if (!count) return table;
    float room = object->FullSize().x - padding[0] - padding[2], step = cell.x + spacing.x;
    // A row of n cells has n - 1 gaps, so one gap is added to the room: 320 units with cells of
    // 100 and gaps of 10 give 330.01 / 110, thus 3 columns. The 0.01 makes up for rounding. With a
    // step of zero or less, all go in one row.
    int fitting = columns > 0 ? columns : step > 0 ? int((room + spacing.x + 0.01f) / step) : count;
    int across = kind == Kind::Row ? count : kind == Kind::Column ? 1 : std::clamp(fitting, 1, count);
    // Rows are rounded up: 7 things in 3 columns need (7 + 2) / 3 = 3.
    table.widths.resize(across), table.heights.resize((count + across - 1) / across);
    for (int i = 0; i < count; ++i) {
        Vec3 size = kind == Kind::Grid ? cell : RoomOf(*table.things[i]);
        table.widths[i % across] = std::max(table.widths[i % across], size.x);
        table.heights[i / across] = std::max(table.heights[i / across], size.y);
    }
    for (float width : table.widths) table.size.x += width;
    for (float height : table.heights) table.size.y += height;
    table.size = table.size + Vec3{spacing.x * (table.widths.size() - 1), spacing.y * (table.heights.size() - 1)};
    return table;
}

Vec3 LayoutGroup::Preferred() const { return Lay().size + Vec3{padding[0] + padding[2], padding[1] + padding[3]}; }

void LayoutGroup::Place()
{
    auto table = Lay();
    Vec3 size = object->FullSize(), spare = size - table.size - Vec3{padding[0] + padding[2], padding[1] + padding[3]};
    // Alignments count row by row, three to each: 5 gives 5 % 3 / 2 = 1, fully right, and 5 / 3 /
    // 2 = 0.5, halfway down.
    float toRight = int(align) % 3 / 2.0f, down = int(align) / 3 / 2.0f;
    float left = -object->pivot.x * size.x + padding[0] + spare.x * toRight, top = (1 - object->pivot.y) * size.y - padding[3] - spare.y * down;
    size_t across = table.widths.size();
    float x = left;
    for (size_t i = 0; i < table.things.size(); ++i) {
        Object& thing = *table.things[i];
        size_t column = i % across, row = i / across;
        if (kind == Kind::Grid && !(thing.FullSize() == cell)) thing.size = thing.size + cell - thing.FullSize();
        Vec3 own = RoomOf(thing), gap = Vec3{table.widths[column], table.heights[row]} - own;
        // Mirrored, a thing has its pivot as far from its left edge as it was from the right: 0.25
        // becomes 0.75.
        float pivot = thing.scale.x < 0 ? 1 - thing.pivot.x : thing.pivot.x;
        Vec3 place{x + gap.x * toRight + own.x * pivot, top - gap.y * down - own.y * (1 - thing.pivot.y), thing.LocalPosition().z};
        if (!(thing.LocalPosition() == place)) thing.SetLocalPosition(place);
        x += table.widths[column] + spacing.x;
        if (column + 1 == across) x = left, top -= table.heights[row] + spacing.y;
    }
}

// ---- fitters

void ContentFitter::Bind(Binder& b) { b("width", width)("height", height); }

void ContentFitter::Measure()
{
    Vec3 wanted = object->FullSize();
    if (auto group = object->Get<LayoutGroup>()) wanted = group->Preferred();
    else if (auto text = object->Get<Text>()) {
        // Width comes first, since the height of a text that wraps depends on it.
        if (width) wanted.x = text->PreferredWidth();
        wanted.y = TextLayout::PreferredHeight(text->text, *text, wanted.x);
    }
    Vec3 change = wanted - object->FullSize();
    if (width && std::abs(change.x) > 0.01f) object->size.x += change.x;
    if (height && std::abs(change.y) > 0.01f) object->size.y += change.y;
}

void AspectFitter::Bind(Binder& b) { b("mode", mode)("ratio", ratio); }

void AspectFitter::Place()
{
    if (ratio <= 0) return;
    Vec3 size = object->FullSize(), room = object->Parent()->FullSize();
    if (mode == Mode::HeightFollows) size.y = size.x / ratio;
    if (mode == Mode::WidthFollows) size.x = size.y * ratio;
    // In a room of 400 by 300 with a ratio of 2, fitting takes min(400, 600) and gives 400 by 200;
    // covering takes max(400, 600) and gives 600 by 300.
    if (mode == Mode::FitsInParent) size.x = std::min(room.x, room.y * ratio), size.y = size.x / ratio;
    if (mode == Mode::CoversParent) size.x = std::max(room.x, room.y * ratio), size.y = size.x / ratio;
    if (!(size == object->FullSize())) object->size = object->size + size - object->FullSize();
}
