#include "kit/draw/texture.h"
#include "kit/draw/window.h"
#include <GLES3/gl3.h>
#include <algorithm>
#include <cstring>
#include <utility>

Texture::Texture(Pixels kept) : pixels(std::move(kept)), width(pixels.width), height(pixels.height), dirtyTo(pixels.height) {}

std::shared_ptr<Texture> Texture::OfBytes(int width, int height)
{
    auto texture = std::make_shared<Texture>(Loader());
    texture->width = width, texture->height = height;
    texture->bytes.resize(size_t(width) * height);
    texture->dirtyTo = height;
    return texture;
}

Texture::~Texture()
{
    if (name && Window::IsOpen() && generation == Window::Generation()) glDeleteTextures(1, &name);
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
    ++changes;
}

void Texture::WriteBytes(const std::uint8_t* from, int partWidth, int partHeight, int x, int y)
{
    for (int row = 0; row < partHeight; ++row) std::memcpy(&bytes[size_t(y + row) * width + x], from + size_t(row) * partWidth, partWidth);
    dirtyFrom = dirtyFrom < dirtyTo ? std::min(dirtyFrom, y) : y;
    dirtyTo = std::max(dirtyTo, y + partHeight);
    ++changes;
}

void Texture::Bind()
{
    if (std::exchange(generation, Window::Generation()) != Window::Generation()) name = 0;
    if (!name && !failed) Upload();
    glBindTexture(GL_TEXTURE_2D, name);
    if (dirtyFrom < dirtyTo) Send(dirtyFrom, dirtyTo), dirtyFrom = dirtyTo = 0;
}

/// Colours are multiplied by their alpha: edges then blend without a fringe.
static std::vector<std::uint8_t> Multiplied(const Pixels& pixels, int from, int to)
{
    std::vector<std::uint8_t> out(pixels.At(0, from), pixels.At(0, from) + size_t(to - from) * pixels.width * 4);
    for (size_t i = 0; i < out.size(); i += 4) {
        unsigned alpha = out[i + 3];
        if (alpha == 255) continue;
        for (size_t c = i; c < i + 3; ++c) out[c] = std::uint8_t((out[c] * alpha + 127) / 255);
    }
    return out;
}

void Texture::Upload()
{
    Pixels loaded;
    if (loader) {
        auto read = loader();
        failed = !read;
        if (read) loaded = std::move(*read), width = loaded.width, height = loaded.height;
    }
    if (failed) return;
    glGenTextures(1, &name);
    glBindTexture(GL_TEXTURE_2D, name);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    auto first = loader ? Multiplied(loaded, 0, height) : std::vector<std::uint8_t>();
    bool coloured = bytes.empty();
    glTexImage2D(GL_TEXTURE_2D, 0, coloured ? GL_RGBA8 : GL_R8, width, height, 0, coloured ? GL_RGBA : GL_RED, GL_UNSIGNED_BYTE, first.empty() ? nullptr : first.data());
    dirtyFrom = 0, dirtyTo = loader ? 0 : height;
}

void Texture::Send(int from, int to)
{
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    if (bytes.empty())
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, from, width, to - from, GL_RGBA, GL_UNSIGNED_BYTE, Multiplied(pixels, from, to).data());
    else
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, from, width, to - from, GL_RED, GL_UNSIGNED_BYTE, &bytes[size_t(from) * width]);
}
