#pragma once
#include "kit/draw/painter.h"

/// The programs of the graphics card, each made when first used.
namespace Shaders {

enum Attribute { Place, TextureAt, Tint, Extra };

/// Where in a mask's picture a pixel lies: its place and 1, times these, go from 0 to 1 over the part at uv.
struct MaskPlace { float x[3], y[3]; Rect uv; };
constexpr size_t firstMask = 1, mostMasks = 15;     // there are 16 texture units; the picture is at 0

/// Each has several forms, so that none does more than it must; one for each number of masks, too.
enum Form {
    Plain = 1,                                      // no corner has a colour or alpha of its own
    Bare = 2,                                       // there is no picture
};

/// Puts one to use for a picture of this size, with the material's values. An unknown name counts as the usual one.
void Use(const Material& material, int form, std::span<const MaskPlace> masks, float width, float height);
void Forget();                                      // the card has lost them

}
