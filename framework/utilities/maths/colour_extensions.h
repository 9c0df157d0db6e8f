#pragma once

#include <vector>

#include "engine/maths/colour.h"
#include "engine/pictures/texture.h"

namespace Brumbold::ExtensionMethods {

enum class ColorMode {
  Replace = 0,
  Add = 1,
  Subtract = 2,
  Multiply = 3,
  Divide = 4,
  Hue = 5,
  Saturation = 6,
  Lightness = 7
};

// Returns the average of `colour` and all operands, including their alpha.
engine::Colour Mix(const engine::Colour& colour, const std::vector<engine::Colour>& operands);

engine::Colour ToAlpha(const engine::Colour& colour, float alpha);

// Returns a new texture of 2 by 2 pixels. The caller owns it.
engine::Ref<engine::Texture> ToTex(const engine::Colour& colour);

// Changes baseColor, but keeps its alpha. Add, Subtract, Multiply and Divide calculate with each
// channel, and the result may be outside 0..1. Hue, Saturation and Lightness copy this one property
// from opColor.
engine::Colour ProcessColor(const engine::Colour& baseColor, const engine::Colour& opColor,
                            ColorMode mode);

float Hue(const engine::Colour& colour);
float Sat(const engine::Colour& colour);
float Val(const engine::Colour& colour);

// The result is always opaque.
engine::Colour SetHue(const engine::Colour& colour, float hue);
engine::Colour SetSat(const engine::Colour& colour, float saturation);
engine::Colour SetVal(const engine::Colour& colour, float value);

}  // namespace Brumbold::ExtensionMethods
