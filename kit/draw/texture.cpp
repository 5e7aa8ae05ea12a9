#include "kit/draw/texture.h"
#include "kit/draw/window.h"
#include "kit/files/pack.h"
#include "kit/ui/screen.h"
#include <GLES3/gl3.h>
#include <GLES2/gl2ext.h>
#include <algorithm>
#include <cstring>
#include <utility>

/// How it is drawn larger or smaller, and at its edges.
static void SetEdges(int whenSmaller)
{
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, whenSmaller);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}

Texture::Texture(Pixels kept) : pixels(std::move(kept)), width(pixels.width), height(pixels.height), dirtyTo(pixels.height) {}

std::shared_ptr<Texture> Texture::OfHalves(int width, int height)
{
    auto texture = std::make_shared<Texture>(Loader());
    texture->width = width, texture->height = height;
    texture->halves.resize(size_t(width) * height);
    texture->dirtyTo = height;
    return texture;
}

std::shared_ptr<Texture> Texture::OnCard(unsigned name, int width, int height)
{
    auto texture = std::make_shared<Texture>([] { return std::nullopt; });          // once lost it is gone
    texture->name = name, texture->width = width, texture->height = height;
    texture->generation = Window::Generation(), texture->isForLarge = Screen::IsLarge();
    glBindTexture(GL_TEXTURE_2D, name);
    SetEdges(GL_LINEAR);
    return texture;
}

Texture::~Texture() { Drop(); }

void Texture::Drop()
{
    if (name && Window::IsOpen() && generation == Window::Generation()) glDeleteTextures(1, &name);
    name = 0;
    std::erase(loaded, this);
}

int Texture::DropUnseen(size_t enough)
{
    size_t all = 0, before = loaded.size();
    for (auto* other : loaded) all += size_t(other->width) * size_t(other->height);
    std::sort(loaded.begin(), loaded.end(), [](auto* a, auto* b) { return a->seen > b->seen; });
    while (all > enough && !loaded.empty() && loaded.back()->seen < sights) {
        all -= size_t(loaded.back()->width) * size_t(loaded.back()->height);
        loaded.back()->Drop();
    }
    return int(before - loaded.size());
}

Pixels Texture::Read() const
{
    if (!loader) return pixels;
    return loader().value_or(Pixels());
}

void Texture::Write(const Pixels& part, int x, int y)
{
    int from = std::max(0, -x), to = std::min(part.width, width - x);
    for (int row = std::max(0, -y); row < std::min(part.height, height - y) && from < to; ++row)
        std::memcpy(pixels.At(x + from, y + row), part.At(from, row), size_t(to - from) * 4);
    dirtyFrom = dirtyFrom < dirtyTo ? std::min(dirtyFrom, std::max(0, y)) : std::max(0, y);
    dirtyTo = std::max(dirtyTo, std::min(height, y + part.height));
    state = ++states;
}

void Texture::AddHalves(const std::uint16_t* from, int partWidth, int partHeight, int x, int y)
{
    for (int row = 0; row < partHeight; ++row) std::copy_n(from + size_t(row) * partWidth, partWidth, &halves[size_t(y + row) * width + x]);
    dirtyFrom = dirtyFrom < dirtyTo ? std::min(dirtyFrom, y) : y;
    dirtyTo = std::max(dirtyTo, y + partHeight);
}

void Texture::Grow(int toHeight)
{
    height = toHeight;
    halves.resize(size_t(width) * height);
    Drop();                                         // it is sent anew
}

void Texture::Bind()
{
    if (generation != Window::Generation() || (loader && isForLarge != Screen::IsLarge())) Drop();
    generation = Window::Generation(), isForLarge = Screen::IsLarge();
    if (!name) Upload();
    glBindTexture(GL_TEXTURE_2D, name);
    if (dirtyFrom < dirtyTo) Send(dirtyFrom, dirtyTo), dirtyFrom = dirtyTo = 0;
}

/// Colours are multiplied by their alpha, so that edges blend without a fringe, and stand in the card's order.
static void Prepare(const std::uint8_t* from, std::uint8_t* to, size_t bytes)
{
    int red = ColorOrder() == GL_RGBA ? 0 : 2;
    auto times = [](unsigned color, unsigned alpha) { return std::uint8_t((color * alpha + 128 + ((color * alpha + 128) >> 8)) >> 8); };
    for (size_t i = 0; i < bytes; i += 4) {
        std::uint8_t r = from[i], g = from[i + 1], b = from[i + 2], alpha = from[i + 3];
        to[i + red] = times(r, alpha), to[i + 1] = times(g, alpha), to[i + 2 - red] = times(b, alpha), to[i + 3] = alpha;
    }
}

bool IsSoftware()
{
    static int asked = 0;
    static bool is = false;
    if (std::exchange(asked, Window::Generation()) != Window::Generation())
        is = std::string_view(reinterpret_cast<const char*>(glGetString(GL_RENDERER))).starts_with("llvmpipe");
    return is;
}

unsigned ColorOrder() { return IsSoftware() ? GL_BGRA_EXT : GL_RGBA; }

void Texture::Upload()
{
    Pixels fresh;
    if (loader) {
        DropUnseen(3 << 20);
        loaded.push_back(this);
        if (auto read = loader()) fresh = std::move(*read);
        else fresh = Pixels(1, 1);                 // nothing to see; the loader has said why
        width = fresh.width, height = fresh.height;
        FindInk(fresh);
        Prepare(fresh.rgba.data(), fresh.rgba.data(), fresh.rgba.size());
    }
    glGenTextures(1, &name);
    glBindTexture(GL_TEXTURE_2D, name);
    int smaller = IsSoftware() ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR_MIPMAP_LINEAR;          // mixing two sizes costs it half as much again
    SetEdges(shrinks ? smaller : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, shrinks ? 2 : 0);          // further down neighbours would run into each other
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    dirtyFrom = 0, dirtyTo = loader ? 0 : height;
    if (!halves.empty()) return glTexImage2D(GL_TEXTURE_2D, 0, GL_R16F, width, height, 0, GL_RED, GL_HALF_FLOAT, nullptr);
    auto order = ColorOrder(), stored = order == GL_RGBA ? GL_RGBA8 : order;
    glTexImage2D(GL_TEXTURE_2D, 0, GLint(stored), width, height, 0, order, GL_UNSIGNED_BYTE, loader ? fresh.rgba.data() : nullptr);
    if (shrinks) glGenerateMipmap(GL_TEXTURE_2D);
}

constexpr int block = 16;

void Texture::FindInk(const Pixels& pixels)
{
    int blocksWide = (width + block - 1) / block, blocksHigh = (height + block - 1) / block;
    ink.assign(size_t(blocksWide) * size_t(blocksHigh), Ink::Mixed);
    std::vector<std::uint8_t> lowest, highest;
    for (int row = 0; row < blocksHigh; ++row) {
        lowest.assign(size_t(blocksWide), 255), highest.assign(size_t(blocksWide), 0);
        for (int y = row * block; y < std::min(height, (row + 1) * block); ++y)
            for (int x = 0; x < width; ++x) {
                auto alpha = pixels.At(x, y)[3];
                auto &low = lowest[size_t(x / block)], &high = highest[size_t(x / block)];
                low = std::min(low, alpha), high = std::max(high, alpha);
            }
        for (size_t i = 0; i < lowest.size(); ++i)
            if (highest[i] == 0 || lowest[i] == 255) ink[size_t(row) * lowest.size() + i] = highest[i] == 0 ? Ink::Clear : Ink::Solid;
    }
}

/// A few pixels more on each side: neighbours are mixed in, and more of them in smaller copies.
Texture::Ink Texture::InkWithin(float left, float bottom, float right, float top) const
{
    if (ink.empty()) return Ink::Mixed;
    int blocksWide = (width + block - 1) / block, blocksHigh = (height + block - 1) / block, near = shrinks ? 8 : 1;
    auto at = [](float part, int whole, int more, int blocks) {
        return std::clamp(int(std::floor((part * float(whole) + float(more)) / block)), 0, blocks - 1);
    };
    int firstRow = at(bottom, height, -near, blocksHigh), lastRow = at(top, height, near, blocksHigh);
    int first = at(left, width, -near, blocksWide), last = at(right, width, near, blocksWide);
    auto found = ink[size_t(firstRow) * size_t(blocksWide) + size_t(first)];
    for (int row = firstRow; row <= lastRow; ++row)
        for (int column = first; column <= last; ++column)
            if (ink[size_t(row) * size_t(blocksWide) + size_t(column)] != found) return Ink::Mixed;
    return found;
}

void Texture::Send(int from, int to)
{
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    if (!halves.empty()) return glTexSubImage2D(GL_TEXTURE_2D, 0, 0, from, width, to - from, GL_RED, GL_HALF_FLOAT, &halves[size_t(from) * width]);
    std::vector<std::uint8_t> part(size_t(to - from) * width * 4);
    Prepare(pixels.At(0, from), part.data(), part.size());
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, from, width, to - from, ColorOrder(), GL_UNSIGNED_BYTE, part.data());
}

Sprite MakeSprite(const std::string& name, Pixels pixels) { return MakeSprite(name, std::make_shared<Texture>(std::move(pixels))); }

Sprite MakeSprite(const std::string& name, std::shared_ptr<Texture> texture)
{
    Vec3 size{float(texture->Width()), float(texture->Height())};
    return {name, std::make_shared<Picture>(Picture{.name = name, .size = size, .inked = {0, 0, size.x, size.y},
        .texture = texture, .uv = {0, 0, 1, 1}})};
}
