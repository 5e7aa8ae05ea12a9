#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// A picture in memory: 8-bit straight RGBA, rows from the bottom, exactly the bytes that were read or drawn.
struct Pixels {
    int width = 0, height = 0;
    std::vector<std::uint8_t> rgba;

    Pixels() = default;
    Pixels(int width, int height) : width(width), height(height), rgba(size_t(width) * height * 4) {}
    std::uint8_t* At(int x, int y) { return &rgba[(size_t(y) * width + x) * 4]; }
    const std::uint8_t* At(int x, int y) const { return &rgba[(size_t(y) * width + x) * 4]; }
};

/// PNG, JPEG or WebP; none when the bytes are damaged.
[[nodiscard]] std::optional<Pixels> DecodePicture(std::string_view bytes);
std::string EncodePng(const Pixels& pixels);
std::string EncodeJpeg(const Pixels& pixels, int quality = 90);
