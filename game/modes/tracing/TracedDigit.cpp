#include "game/modes/tracing/TracedDigit.h"
#include "game/content/AssetBundleManager.h"
#include "game/frame/gamePlaySound.h"
#include "kit/files/pack.h"

REGISTER(TracedDigit)

void TracedDigit::Bind(Binder& b)
{
    b("border", border)("shape", shape)("model", model)("lit", lit)("dots", dots)("dot", dot);
}

// ---- its pictures

namespace {

struct Pictures {
    std::optional<std::string_view> layout, traced;
    Sprite border, shape, gloss;
};

/// Plain digits ship with the game, those of other scripts come with their language.
Pictures PicturesOf(const std::string& digit)
{
    if (digit.size() == 1) {
        auto name = "digits/digit_" + digit;
        return {Assets::Read("digits/" + digit + "_layout.json"), Assets::Read(name + "_trace.png"),
                Assets::FindSprite(name + "_border"), Assets::FindSprite(name), Assets::FindSprite(name + "_gloss")};
    }
    auto& pack = AssetBundleManager::downloadedBundle;
    if (!pack) return {};
    auto sprite = [&](const char* form) {
        auto bytes = pack->Read(digit + form);
        auto pixels = bytes ? DecodePicture(*bytes) : std::nullopt;
        return pixels ? MakeSprite(digit + form, *std::move(pixels)) : Sprite();
    };
    return {pack->Read(digit + "_layout.json"), pack->Read(digit + ".bytes"), sprite("-Border.bytes"), sprite("-Shape.bytes"),
        sprite("-Gloss.bytes")};
}

}

bool TracedDigit::Load(const std::string& digit, Sprite pattern, std::optional<float> reachOfNumber)
{
    auto pictures = PicturesOf(digit);
    auto read = pictures.layout ? ReadLayout(*pictures.layout, reachOfNumber) : std::nullopt;
    auto traced = pictures.traced ? DecodePicture(*pictures.traced) : std::nullopt;
    layout = std::move(read).value_or(DigitLayout());
    if (!read || !traced || !FindStrokes(*traced) || !pictures.border.picture || !pictures.shape.picture) {
        Log::Fail("The digit " + digit + " cannot be written: its picture or its layout is missing or damaged");
        return false;
    }
    border->sprite = pictures.border, shape->shape = pictures.shape;
    shape->object->size = {float(width), float(height)};
    size = {float(width + 40), float(height + 40)};
    border->object->size = size + (digit.size() == 1 ? Vec3{0, 8} : Vec3());        // the plain ones have a foot
    border->object->position.y = digit.size() == 1 ? -4 : 0;

    light.assign(owners.size(), 0);
    CutPattern(pattern, pictures.gloss);
    return true;
}

void TracedDigit::CutPattern(const Sprite& pattern, const Sprite& gloss)
{
    static constexpr int most = 44, seam = 2;              // they overlap, or what lies behind would shine through between them
    for (auto& piece : pieces) piece.object->Destroy();
    pieces.clear();
    for (int y = 0; y < height; y += most)
        for (int x = 0; x < width; x += most) {
            int wide = std::min(most + seam, width - x), high = std::min(most + seam, height - y);
            auto& piece = Copy(*lit, *lit->Parent());
            piece.SetOrder(lit->Order());                   // the dots stay in front
            piece.size = {float(wide), float(high)};
            piece.position = Vec3{x + (wide - width) / 2.0f, y + (high - height) / 2.0f};
            for (auto& part : piece.Children()) part->position = piece.position * -1, part->size = {float(width), float(height)};
            piece.Get<Mask>("Shape")->shape = shape->shape;
            piece.Get<Image>("Shape/Pattern")->sprite = pattern;
            piece.Get<Image>("Gloss")->sprite = gloss;
            auto& own = piece.Get<Mask>()->shape = MakeSprite("light", Pixels(wide, high));
            pieces.push_back({x, y, wide, high, piece, own.picture->texture});
        }
}

/// Each stroke has a colour of its own: one less red than the stroke before. The soft rim of the digit goes with the nearest.
bool TracedDigit::FindStrokes(const Pixels& traced)
{
    width = traced.width, height = traced.height;
    owners.assign(size_t(width) * height, 0);
    auto [x, y, z] = layout.strokes.front().start + Vec3{width / 2.0f, height / 2.0f};
    if (x < 0 || y < 0 || x >= width || y >= height) return false;
    const auto* first = traced.At(int(x), int(y));
    for (size_t i = 0; i < owners.size(); ++i) {
        const auto* pixel = &traced.rgba[i * 4];
        int stroke = first[0] - pixel[0] + 1;
        if (pixel[3] && std::equal(pixel + 1, pixel + 4, first + 1) && stroke >= 1 && stroke <= int(layout.strokes.size()))
            owners[i] = std::uint8_t(stroke);
    }
    for (int rim = 0; rim < 2; ++rim) {
        auto before = owners;
        for (int at = width + 1; at < int(owners.size()) - width - 1; ++at)
            for (int beside : {-1, 1, -width, width})
                if (!owners[at]) owners[at] = before[at + beside];
    }
    return true;
}

void TracedDigit::ShowModel(bool on)
{
    border->object->Show(on);
    model->Show(on);
    dot->Get<Image>()->sprite = Assets::FindSprite(on ? "tracing/dot" : "tracing/dot_dark");
}

// ---- what is uncovered

void TracedDigit::Uncover(Vec3 middle, float radius)
{
    middle = middle + Vec3{width / 2.0f, height / 2.0f};
    int left = std::max(0, int(middle.x - radius - 1)), right = std::min(width, int(middle.x + radius + 2));
    int bottom = std::max(0, int(middle.y - radius - 1)), top = std::min(height, int(middle.y + radius + 2));
    int newLeft = right, newRight = left, newBottom = top, newTop = bottom;
    for (int y = bottom; y < top; ++y)
        for (int x = left; x < right; ++x) {
            size_t at = size_t(y) * width + x;
            if (owners[at] != current + 1 || light[at] == 255) continue;
            float inside = radius + 0.5f - std::hypot(x + 0.5f - middle.x, y + 0.5f - middle.y);
            auto now = std::uint8_t(255 * std::clamp(inside, 0.0f, 1.0f));
            if (now <= light[at]) continue;
            light[at] = now;
            newLeft = std::min(newLeft, x), newRight = std::max(newRight, x + 1), newBottom = std::min(newBottom, y),
                newTop = std::max(newTop, y + 1);
        }
    Show(newLeft, newBottom, newRight, newTop);
}

void TracedDigit::FillStroke(std::uint8_t with)
{
    for (size_t i = 0; i < owners.size(); ++i)
        if (owners[i] == current + 1) light[i] = with;
    Show(0, 0, width, height);
}

void TracedDigit::Show(int left, int bottom, int right, int top)
{
    for (auto& piece : pieces) {
        int x = std::max(left, piece.x), endX = std::min(right, piece.x + piece.width), y = std::max(bottom, piece.y),
            endY = std::min(top, piece.y + piece.height);
        if (x >= endX || y >= endY) continue;
        Pixels part(endX - x, endY - y);
        std::fill(part.rgba.begin(), part.rgba.end(), 255);
        for (int row = y; row < endY; ++row)
            for (int column = x; column < endX; ++column) part.At(column - x, row - y)[3] = light[size_t(row) * width + column];
        piece.shape->Write(part, x - piece.x, y - piece.y);
        piece.object->Show();
    }
}

bool TracedDigit::IsUncovered(Vec3 place) const
{
    int x = int(place.x + width / 2.0f), y = int(place.y + height / 2.0f);
    return x >= 0 && y >= 0 && x < width && y < height && light[size_t(y) * width + x] >= 128;
}

// ---- a stroke

void TracedDigit::Begin(int stroke)
{
    current = stroke;
    begun = atEnd = false;
    furthest = uncovered = 0;
    reach = Current().reach;
    reached = Current().start;
}

bool TracedDigit::Follow(Vec3 finger)
{
    auto& stroke = Current();
    if (!begun) {
        if ((finger - stroke.start).Length() > 2 * reach) return false;
        begun = true;
        finger = stroke.start;
        Uncover(finger, reach);
    }
    auto& path = stroke.path;
    size_t ahead = path.size() < 200 ? 50 : path.size() / 4, found = path.size();
    float nearest = 2 * reach;
    for (size_t i = furthest; i < std::min(furthest + ahead, path.size()); ++i)
        if (float distance = (path[i] - finger).Length(); distance < nearest) nearest = distance, found = i;
    if (found == path.size()) return false;

    furthest = found;
    reached = path[found];
    for (; uncovered <= furthest; ++uncovered) {
        Uncover(path[uncovered], stroke.ReachAt(path[uncovered]));
        HideDotsNear(path[uncovered]);
    }
    for (auto& zone : stroke.zones)
        if ((zone.middle - reached).Length() <= reach) { reach = zone.reach; break; }
    atEnd = 2 * float(path.size() - furthest) <= 2 * reach;         // along the way: an 8 passes its end long before
    return true;
}

/// The finger has come to the end, and has left out almost nothing.
bool TracedDigit::IsWritten() const
{
    auto& path = Current().path;
    auto done = std::count_if(path.begin(), path.end(), [this](Vec3 point) { return IsUncovered(point); });
    return atEnd && size_t(done) * 100 / path.size() > 90;
}

void TracedDigit::Complete()
{
    FillStroke(255);
    RemoveDots();
}

void TracedDigit::WipeBack()
{
    FillStroke(0);
    Begin(current);
    ShowAllDots();
}

// ---- dots

void TracedDigit::RemoveDots()
{
    for (auto& old : dots->Children()) old->Destroy();
}

Routine TracedDigit::ShowDots(Clip sound)
{
    for (Vec3 place : Current().dots) {
        co_await Seconds(0.035f);
        PlayBeside(*this, sound);
        auto& shown = Copy(*dot, *dots);
        shown.position = place;
        shown.Show();
        shown.scale = {0.2f, 0.2f, 1};
        Scale(shown, {1, 1, 1}, 0.3f).By(OutBackBy(3));
    }
}

void TracedDigit::ShowAllDots()
{
    for (auto& shown : dots->Children()) shown->Show();
}

void TracedDigit::HideDotsNear(Vec3 place)
{
    for (auto& shown : dots->Children())
        if (shown->IsShown() && (shown->position - place).Length() < reach) shown->Hide();
}

std::vector<Vec3> TracedDigit::WayInWorld() const
{
    std::vector<Vec3> places;
    if (IsBegun()) places.push_back(Reached());
    for (auto& shown : dots->Children())
        if (shown->IsShown()) places.push_back(shown->position);
    if (IsBegun()) places.push_back(Current().end);
    for (Vec3& place : places) place = object->ToWorld() * place;
    return places;
}

/// It hops and leans, once to each side.
void TracedDigit::Dance(float after)
{
    Sequence dancing(object);
    dancing.Pause(after);
    for (float side : {4, -4}) {
        dancing.Next(Move(object, {Same, 16}, 0.2f)).With(Rotate(object, {0, 0, side}, 0.2f));
        dancing.Next(Move(object, {Same, 0}, 0.2f).By(InQuad)).With(Rotate(object, {}, 0.2f));
    }
}
