#pragma once
#include "kit/draw/pixels.h"

/// The digits of the child's language as pictures, for games that paint or fill them. They come with its voice.
namespace OwnDigits {

/// Games show them, and all ten are here.
bool AreShown();
bool AreHere(const std::string& form = "-Shape.bytes");     // "_layout.json" says how they are written
std::string Of(char digit);                                 // "३"
/// White where the digit is, with so much room around it.
Pixels ShapeOf(char digit, int room = 0);
/// How much of each pixel the shape covers once it has grown by so much on all sides, 0 to 255.
std::vector<std::uint8_t> Grown(const Pixels& shape, int by);

}
