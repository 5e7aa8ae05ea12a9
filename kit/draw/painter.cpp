/*
 * Builds meshes for pictures and hands them to the Mesh that a derived painter provides. Draw is
 * the way in: AddPicture makes a quad of the part that has ink, and SoftenEdges adds a fading rim
 * if the picture fills its frame and is not drawn straight.
 */
#include "kit/draw/painter.h"
#include "kit/files/pack.h"
#include "kit/kit.h"

float Material::Phase() const
{
    auto speed = numbers.find("speed");
    // Waves repeat after a full turn; the remainder keeps the number small enough for a float to
    // stay exact.
    return speed == numbers.end() ? 0 : float(std::fmod(speed->second * Clock::Now(), 2 * 3.141592653589793));
}

void MeshBuilder::AddQuad(const Vertex& a, const Vertex& b, const Vertex& c, const Vertex& d)
{
    auto first = corners.size();
    if (first > 65000) return;                      // no index leads there
    corners.insert(corners.end(), {a, b, c, d});
    for (size_t corner : {0, 1, 2, 0, 2, 3}) triangles.push_back(std::uint16_t(first + corner));
}

/// Only what the texture holds of it is drawn: the rim that was cut off is clear.
void MeshBuilder::AddPicture(const Picture& picture, Rect where, Color color, Rect part)
{
    auto& size = picture.size;
    auto &ink = picture.inked, &uv = picture.uv;
    // Ink from 10 to 90 in a picture 100 wide becomes 0.1 to 0.9; on a rectangle 200 wide it is
    // drawn from 20 to 180.
    float inkLeft = ink.x / size.x, inkWidth = ink.width / size.x, inkBottom = ink.y / size.y, inkHeight = ink.height / size.y;
    float left = std::max(part.x, inkLeft), right = std::min(part.x + part.width, inkLeft + inkWidth);
    float bottom = std::max(part.y, inkBottom), top = std::min(part.y + part.height, inkBottom + inkHeight);
    if (left >= right || bottom >= top) return;
    auto corner = [&](float x, float y) {           // fractions of the whole
        return Vertex{{where.x + (x - part.x) / part.width * where.width, where.y + (y - part.y) / part.height * where.height},
                      uv.x + (x - inkLeft) / inkWidth * uv.width, uv.y + (y - inkBottom) / inkHeight * uv.height, color, {x, y}};
    };
    AddQuad(corner(left, bottom), corner(right, bottom), corner(right, top), corner(left, top));
}

void MeshBuilder::SoftenEdges(float x, float y)
{
    // Needs the quad's corners at 0 to 3 and nothing after them. Each moves inwards, and a clear
    // twin outside it becomes corner 4 to 7; two triangles a side join them.
    for (int i = 0; i < 4; ++i) {
        Vec3 half{i == 1 || i == 2 ? x : -x, i > 1 ? y : -y};
        auto outer = corners[size_t(i)];
        outer.place = outer.place + half, outer.color.a = 0;
        corners[size_t(i)].place = outer.place - half * 2;
        corners.push_back(outer);
        int next = (i + 1) % 4;
        for (int corner : {4 + i, 4 + next, next, 4 + i, next, i}) triangles.push_back(std::uint16_t(corner));
    }
}

void Painter::Draw(const Picture& picture, Rect where, Color color, const Material* material)
{
    static MeshBuilder mesh;
    mesh.Clear();
    mesh.AddPicture(picture, where, color);
    bool isFull = picture.inked.width > picture.size.x - 1 && picture.inked.height > picture.size.y - 1;
    if (isFull && !toWorld.IsStraight()) {          // it has no soft rim of its own, and would end in steps
        float x = toWorld.x.Length(), y = toWorld.y.Length(), half = std::max(x, y) / pixelsPerUnit / 2;
        // At 100 pixels a unit and no scaling, half is 0.005, so the fade is one pixel wide. The
        // limit keeps the inner corners of tiny pictures from crossing.
        mesh.SoftenEdges(std::min(half / x, where.width / 2), std::min(half / y, where.height / 2));
    }
    Mesh(picture.texture, mesh, material);
}
