/*
 * Draws the pieces of a sheet into the given parts of the frame buffer with OpenGL ES. For each
 * part, Look goes from front to back and keeps the triangles that aren't hidden, and Gather joins
 * the resulting strips into batches. Print then lines up the indices batch by batch, uploads
 * everything at once and lets Draw make the calls from back to front. Strips point into triangles,
 * while the calls count in order, and both number the same corners: those of the sheet, then those
 * added here. A piece that fades as one gets a batch of its own and a veil over it.
 */
#include "kit/draw/printer.h"
#include "kit/draw/texture.h"
#include "kit/files/pack.h"
#include "kit/kit.h"
#include <GLES3/gl3.h>

void Printer::Print(const Sheet& sheet, const std::vector<Box>& parts, int width, int height, Color ground)
{
    // The sheet's corners come first and keep their numbers, so its indices stay valid while new
    // corners are added behind them.
    corners = sheet.corners;
    triangles.clear(), order.clear(), batches.clear();
    for (auto& part : parts) Look(sheet, part), Gather(part);
    // Look wrote the triangles from front to back. Here those of one batch come to lie side by
    // side, so that one call can draw them.
    for (auto& batch : batches)
        for (auto& strip : batch.strips)
            order.insert(order.end(), triangles.begin() + long(strip.first), triangles.begin() + long(strip.first + strip.count));
    // The veils come after all strips, so that first below can simply run on through the strips.
    for (auto& batch : batches)
        if (batch.like->fade < 1) AddVeil(sheet, batch);

    Prepare();
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(corners.size() * sizeof corners[0]), corners.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(order.size() * sizeof order[0]), order.data(), GL_STREAM_DRAW);
    glViewport(0, 0, width, height);
    glDisable(GL_DEPTH_TEST);
    glEnable(GL_SCISSOR_TEST);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glClearColor(ground.r, ground.g, ground.b, ground.a);
    size_t first = 0;
    auto batch = batches.begin();
    for (auto& part : parts) {
        // The scissor also limits glClear, so what lies outside the parts stays as it was. Draw
        // narrows it, so each part sets it again.
        glScissor(part.left, part.bottom, part.right - part.left, part.top - part.bottom);
        glClear(GL_COLOR_BUFFER_BIT);
        bool wasUpright = false;
        for (; batch != batches.end() && batch->part == part; ++batch) {
            // The software has a fast way for upright pictures, as long as it knows of nothing else on the same tile. Work that
            // it has not finished would take 20 MB.
            bool isUpright = IsSoftware() && AreUprightPictures(*batch);
            // True only at the step from an upright batch to another kind, and before that one is
            // drawn.
            if (std::exchange(wasUpright, isUpright) && !isUpright) glFinish();
            size_t count = 0;
            for (auto& strip : batch->strips) count += strip.count;
            Draw(sheet, *batch, first, count, width, height);
            // Moves on even when Draw returned early because nothing was open; the indices are
            // there all the same.
            first += count;
        }
    }
}

// ---- what is seen

/// From front to back, so that it is known what each piece lies under.
void Printer::Look(const Sheet& sheet, Box part)
{
    tile = IsSoftware() ? 16 : 64;                  // there each pixel is dearer than a look at a tile
    tileLeft = part.left / tile, tileBottom = part.bottom / tile;
    // The right edge is not part of it, hence the - 1. With tiles of 64, a part from 100 to 300
    // reaches from tile 1 to tile 4, so 4 tiles; one that ends at 256 stops at tile 3.
    tilesWide = (part.right - 1) / tile - tileLeft + 1, tilesHigh = (part.top - 1) / tile - tileBottom + 1;
    covered.assign(size_t(tilesWide) * size_t(tilesHigh), false);
    strips.clear();
    for (size_t i = sheet.pieces.size(); i-- > 0;) {
        auto& piece = sheet.pieces[i];
        if (!piece.box.Touches(part)) continue;
        Strip strip{&piece, triangles.size(), 0};
        auto* own = &sheet.triangles[piece.firstIndex];
        // Only pieces without a material, made of 1 to 9 rectangles and larger than 8192 pixels,
        // are looked at tile by tile. Others are taken whole and hide nothing.
        bool mayBeCut = !piece.material && piece.indices % 6 == 0 && piece.indices <= 6 * 9 && piece.box.Area() > 8192;
        for (std::uint32_t at = 0; at < piece.indices; at += mayBeCut ? 6 : piece.indices)
            if (!mayBeCut || !AddVisible(sheet, piece, own + at, part))
                triangles.insert(triangles.end(), own + at, own + at + (mayBeCut ? 6 : piece.indices));
        for (auto at : newlyCovered) covered[at] = true;                // from now on: a piece does not hide itself
        newlyCovered.clear();
        strip.count = triangles.size() - strip.first;
        if (strip.count) strips.push_back(strip);
    }
    // Back to the order of drawing, from back to front.
    std::reverse(strips.begin(), strips.end());
}

/// Whether four corners with two triangles are a rectangle along the edges of the screen, and show one of the texture.
static bool IsUpright(const std::vector<Sheet::Corner>& corners, const std::uint32_t* quad)
{
    // The indices run 0, 1, 2, 0, 2, 3 from the lower left corner around, so the fourth corner
    // stands at quad[5]. A mirrored picture does not count as upright.
    auto &a = corners[quad[0]], &b = corners[quad[1]], &c = corners[quad[2]], &d = corners[quad[5]];
    return a.y == b.y && b.x == c.x && c.y == d.y && d.x == a.x && a.x < b.x && a.y < d.y && quad[3] == quad[0] && quad[4] == quad[2]
        && a.v == b.v && b.u == c.u && c.v == d.v && d.u == a.u && a.u <= b.u && a.v <= d.v;
}

/// Of a rectangle only those tiles where the picture isn't clear and nothing opaque lies on it. False when it is no rectangle.
bool Printer::AddVisible(const Sheet& sheet, const Sheet::Piece& piece, const std::uint32_t* quad, Box part)
{
    // Copies, because corners grows below and may move in memory.
    auto a = corners[quad[0]], b = corners[quad[1]], c = corners[quad[2]], d = corners[quad[5]];
    // The new corners all take the colour of a, so a rectangle with a gradient can't be cut.
    if (!IsUpright(corners, quad) || a.color != b.color || a.color != c.color || a.color != d.color) return false;

    // The top byte of the colour is alpha. A cut with a shape may let through what lies behind, so
    // nothing under it counts as covered.
    bool isOpaque = a.color >> 24 == 255 && piece.fade == 1 && sheet.Shaped(piece.cut) < 0;
    Box open = sheet.Opening(piece.cut).Within(part);
    seen.clear();
    auto add = [&](float left, float right, float bottom, float top) {          // on top of the same of the row below, if it can be
        // Comparing floats exactly works here: the top of one row and the bottom of the next come
        // from the same product.
        auto below = std::find_if(seen.begin(), seen.end(), [&](auto& o) { return o.left == left && o.right == right && o.top == bottom; });
        if (below == seen.end()) seen.push_back({left, right, bottom, top});
        else below->top = top;
    };
    auto tileOf = [this](float pixel) { return int(std::floor(pixel / float(tile))); };
    int firstRow = std::max(tileOf(a.y), tileBottom), lastRow = std::min(tileOf(d.y), tileBottom + tilesHigh - 1);
    int firstColumn = std::max(tileOf(a.x), tileLeft), lastColumn = std::min(tileOf(b.x), tileLeft + tilesWide - 1);
    for (int row = firstRow; row <= lastRow; ++row) {
        float bottom = std::max(float(row * tile), a.y), top = std::min(float((row + 1) * tile), d.y), runFrom = 0, runTo = -1;
        for (int column = firstColumn; column <= lastColumn; ++column) {
            size_t at = size_t(row - tileBottom) * size_t(tilesWide) + size_t(column - tileLeft);
            bool isCovered = covered[at];
            float left = std::max(float(column * tile), a.x), right = std::min(float((column + 1) * tile), b.x);
            auto ink = Texture::Ink::Solid;
            // Asks only about the bit of texture that falls on this tile. For a rectangle from 0
            // to 256 with u from 0 to 1, the tile from 64 to 128 asks for 0.25 to 0.5.
            if (piece.texture && !isCovered)
                ink = piece.texture->InkWithin(std::lerp(a.u, b.u, (left - a.x) / (b.x - a.x)), std::lerp(a.v, d.v, (bottom - a.y) / (d.y - a.y)),
                                               std::lerp(a.u, b.u, (right - a.x) / (b.x - a.x)), std::lerp(a.v, d.v, (top - a.y) / (d.y - a.y)));
            bool isSeen = !isCovered && ink != Texture::Ink::Clear && left < right && bottom < top;
            // A tile that doesn't follow on the run begins a new one. From 10 to 200 with tiles of
            // 64 and the second one covered, the first run is 10 to 64; at 128 it is put away, and
            // the next grows from 128 to 200.
            if (isSeen && runTo != left) {
                if (runTo > runFrom) add(runFrom, runTo, bottom, top);
                runFrom = left;
            }
            if (isSeen) runTo = right;
            if (!isSeen || !isOpaque || ink != Texture::Ink::Solid) continue;
            // A tile counts as covered only if the rectangle and the opening fill all of it that
            // lies in the part. A sliver left free would otherwise lose what lies behind it.
            Box whole = Box{column * tile, row * tile, (column + 1) * tile, (row + 1) * tile}.Within(part);
            if (whole.Within(open) == whole && a.x <= float(whole.left) && b.x >= float(whole.right)
                && a.y <= float(whole.bottom) && d.y >= float(whole.top)) newlyCovered.push_back(at);
        }
        if (runTo > runFrom) add(runFrom, runTo, bottom, top);
    }
    for (auto& [left, right, bottom, top] : seen) {
        auto first = std::uint32_t(corners.size());
        auto corner = [&](float x, float y) {
            float across = (x - a.x) / (b.x - a.x), up = (y - a.y) / (d.y - a.y);
            // The texture place is worked out from the whole rectangle, so the picture doesn't
            // shift where it is cut. Extra stays empty, as pieces with a material don't get here.
            corners.push_back({x, y, std::lerp(a.u, b.u, across), std::lerp(a.v, d.v, up), a.color, {}});
        };
        corner(left, bottom), corner(right, bottom), corner(right, top), corner(left, top);
        for (std::uint32_t corner : {0, 1, 2, 0, 2, 3}) triangles.push_back(first + corner);
    }
    return true;
}

// ---- what goes together

/// A piece may be drawn earlier than its place in the row, past those that it does not touch.
void Printer::Gather(Box part)
{
    // A piece that fades never joins another, because its veil has to lie over it alone. Materials
    // may be the same object or equal in content.
    auto goTogether = [](const Sheet::Piece& a, const Sheet::Piece& b) {
        return a.fade == 1 && b.fade == 1 && a.texture == b.texture && a.cut == b.cut
            && (a.material == b.material || (a.material && b.material && *a.material == *b.material));
    };
    // Batches of earlier parts are out of reach, since each part is drawn within its own scissor.
    size_t first = batches.size();
    for (auto& strip : strips) {
        auto& piece = *strip.piece;
        Batch* joined = nullptr;
        // Looks back over at most 16 batches. If A and C share a texture and B between them has
        // another, C joins A when it doesn't touch B; when it does, it needs a new batch, or B
        // would cover it.
        for (size_t i = batches.size(); i-- > first && batches.size() - i <= 16;) {
            // Asked before touching: within a batch the strips keep their order, so a piece may
            // overlap the batch that it joins.
            if (goTogether(*batches[i].like, piece)) joined = &batches[i];
            if (joined || batches[i].box.Touches(piece.box)) break;
        }
        if (!joined) joined = &batches.emplace_back(Batch{&piece, {}, part, {}});
        joined->box = joined->box.With(piece.box);
        joined->strips.push_back(strip);
    }
}

bool Printer::AreUprightPictures(const Batch& batch) const
{
    if (batch.like->material || batch.like->fade < 1) return false;
    // Strips count in triangles, not in order.
    for (auto& strip : batch.strips)
        for (size_t at = 0; at < strip.count; at += 6)
            if (strip.count % 6 || !IsUpright(corners, &triangles[strip.first + at])) return false;
    return true;
}

// ---- drawing

/// From a pixel back to the cut's rectangle, and there to the part that its picture holds.
static Shaders::MaskPlace PlaceOf(const Sheet& sheet, const Cut& cut)
{
    Rect area = cut.area, uv{0, 0, 1, 1};
    if (auto* picture = cut.shape.picture.get()) {
        float x = area.width / picture->size.x, y = area.height / picture->size.y;
        // The uv covers only the inked part of the picture, so the area shrinks to the same part.
        // With a picture 100 wide on an area of 200, ink from 10 to 90 gives an area that begins
        // 20 further right and is 160 wide.
        area = {area.x + picture->inked.x * x, area.y + picture->inked.y * y, picture->inked.width * x, picture->inked.height * y};
        uv = picture->uv;
    }
    Vec3 zero = sheet.ToPixel(cut.toWorld * Vec3{area.x, area.y});
    Vec3 x = sheet.ToPixel(cut.toWorld * Vec3{area.x + area.width, area.y}) - zero,
        y = sheet.ToPixel(cut.toWorld * Vec3{area.x, area.y + area.height}) - zero;
    // The determinant of the two edges, by which the inverse is divided. With the corner at 100,
    // 50 and edges of 200 across and 100 up, the first row is 0.005, 0, -0.5, so a pixel at x 200
    // lies at 0.5, halfway across.
    float turn = x.x * y.y - x.y * y.x;
    return {{y.y / turn, -y.x / turn, (y.x * zero.y - y.y * zero.x) / turn}, {-x.y / turn, x.x / turn, (x.y * zero.x - x.x * zero.y) / turn}, uv};
}

static const std::shared_ptr<Texture>& White()
{
    // One opaque white pixel, made at first use, for cuts whose shape has no picture.
    static const auto white = [] {
        Pixels one(1, 1);
        one.rgba.assign(4, 255);
        return std::make_shared<Texture>(std::move(one));
    }();
    return white;
}

/// Where something may be drawn of it.
Box Printer::Opening(const Sheet& sheet, const Batch& batch)
{
    Box open = sheet.Opening(batch.like->cut).Within(batch.part);
    // What fades needs no more than its own box, which keeps the copy in Draw small.
    return batch.like->fade < 1 ? open.Within(batch.box) : open;
}

/// What fades as one is drawn opaque; then what lay behind it comes over it, as thick as it has faded.
void Printer::AddVeil(const Sheet& sheet, Batch& batch)
{
    // Draw copies exactly this same box, so the texture from 0 to 1 fits on it pixel for pixel.
    Box open = Opening(sheet, batch);
    auto first = std::uint32_t(corners.size());
    batch.veil = order.size();
    for (auto [x, y] : {std::pair(0, 0), {1, 0}, {1, 1}, {0, 1}})
        corners.push_back({float(x ? open.right : open.left), float(y ? open.top : open.bottom), float(x), float(y), ~0u, {}});
    for (std::uint32_t corner : {0, 1, 2, 0, 2, 3}) order.push_back(first + corner);
}

void Printer::Draw(const Sheet& sheet, const Batch& batch, size_t first, size_t count, int width, int height)
{
    static const Material usual;
    auto& like = *batch.like;
    Box open = Opening(sheet, batch);
    if (like.fade < 1) {
        // A copy of negative size would be an error in OpenGL.
        if (open.IsEmpty()) return;
        if (!behind) glGenTextures(1, &behind);
        glActiveTexture(GL_TEXTURE0), glBindTexture(GL_TEXTURE_2D, behind);
        // The usual filter for shrinking wants mipmaps, and without them the texture would count
        // as incomplete.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST), glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
        // Has to happen before the batch is drawn, while the frame buffer still shows what lies
        // behind it.
        glCopyTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, open.left, open.bottom, open.right - open.left, open.top - open.bottom, 0);
    }
    // OpenGL refuses a negative size; with 0 nothing is drawn.
    glScissor(open.left, open.bottom, std::max(0, open.right - open.left), std::max(0, open.top - open.bottom));
    masks.clear();
    // From the innermost cut with a shape outward, each on a texture unit of its own, up to
    // mostMasks.
    for (int cut = sheet.Shaped(like.cut); cut >= 0 && masks.size() < Shaders::mostMasks; cut = sheet.Shaped(sheet.cuts[cut].outer)) {
        auto& picture = sheet.cuts[cut].shape.picture;
        glActiveTexture(GLenum(GL_TEXTURE0 + Shaders::firstMask + masks.size())), (picture ? picture->texture : White())->Bind();
        masks.push_back(PlaceOf(sheet, sheet.cuts[cut]));
    }
    // One strip that isn't plain is enough for the whole batch to need the fuller form.
    bool isPlain = std::all_of(batch.strips.begin(), batch.strips.end(), [](auto& strip) { return strip.piece->isPlain; });
    int form = isPlain * Shaders::Plain | !like.texture * Shaders::Bare;
    Shaders::Use(like.material ? *like.material : usual, form, masks, float(width), float(height));
    // The masks may have left another unit active, so the first one is chosen again.
    if (like.texture) glActiveTexture(GL_TEXTURE0), like.texture->Bind();
    glDrawElements(GL_TRIANGLES, GLsizei(count), GL_UNSIGNED_INT, reinterpret_cast<void*>(first * sizeof order[0]));
    if (like.fade == 1) return;
    Shaders::Use(usual, Shaders::Plain, {}, float(width), float(height));
    glActiveTexture(GL_TEXTURE0), glBindTexture(GL_TEXTURE_2D, behind);
    // At fade 0.3 the result is 0.7 of the copy and 0.3 of what was just drawn. Where the batch
    // drew nothing both are the same, so the veil leaves no trace there.
    glBlendColor(0, 0, 0, 1 - like.fade), glBlendFunc(GL_CONSTANT_ALPHA, GL_ONE_MINUS_CONSTANT_ALPHA);
    glDrawElements(GL_TRIANGLES, 6, GL_UNSIGNED_INT, reinterpret_cast<void*>(batch.veil * sizeof order[0]));
    // Print sets the blending only once, so the next batch relies on finding it as it was.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

void Printer::Prepare()
{
    // Zero at first and again after Forget; then everything is made anew.
    if (!layout) {
        glGenVertexArrays(1, &layout);
        glGenBuffers(1, &cornersBuffer);
        glGenBuffers(1, &trianglesBuffer);
        // The layout has to be bound first, because it remembers the buffer of indices and the
        // attributes set below.
        glBindVertexArray(layout);
        glBindBuffer(GL_ARRAY_BUFFER, cornersBuffer);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, trianglesBuffer);
        auto attribute = [](GLuint which, int count, GLenum type, bool fraction, size_t at) {
            glEnableVertexAttribArray(which);
            glVertexAttribPointer(which, count, type, fraction, sizeof(Sheet::Corner), reinterpret_cast<void*>(at));
        };
        attribute(Shaders::Place, 2, GL_FLOAT, false, offsetof(Sheet::Corner, x));
        attribute(Shaders::TextureAt, 2, GL_FLOAT, false, offsetof(Sheet::Corner, u));
        // As fractions: a byte of 255 arrives as 1.
        attribute(Shaders::Tint, 4, GL_UNSIGNED_BYTE, true, offsetof(Sheet::Corner, color));
        attribute(Shaders::Extra, 3, GL_FLOAT, false, offsetof(Sheet::Corner, extra));
    }
    glBindVertexArray(layout);
    // The layout does not remember this binding, and Print's upload of the corners goes to
    // whatever is bound here.
    glBindBuffer(GL_ARRAY_BUFFER, cornersBuffer);
}
