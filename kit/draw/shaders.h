#pragma once
#include "kit/draw/painter.h"

/// The programs of the graphics card, each made when first used.
namespace Shaders {

enum Attribute { Place, TextureAt, Tint, Extra };

/// Puts one to use for a picture of this size, with the material's values. An unknown name counts as the usual one.
void Use(const Material& material, float width, float height);
/// Where in a mask's picture a pixel lies: u and v are sums of its place and 1, times these. None: no mask.
void CutTo(const float (*pixelToMask)[3]);
void Forget();                                      // the card has lost them

}
