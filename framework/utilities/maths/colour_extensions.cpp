/*
 * Averages, recolours and edits colours with free functions that return new values and leave their
 * arguments alone. ProcessColor picks the operation by its mode: the arithmetic modes work on red,
 * green and blue directly. The property modes read one value from the second colour with Hue, Sat
 * or Val, and write it into the base with the matching setter. These setters convert to hue,
 * saturation and value, replace one field and convert back.
 */
#include "framework/utilities/maths/colour_extensions.h"

using engine::Colour;
using engine::HueSaturationValue;

namespace Brumbold {

Colour ExtensionMethods::Mix(const Colour& colour, const std::vector<Colour>& operands) {
  // The running sum may go far above 1. Only the division at the end brings it back into the range
  // of the inputs.
  Colour sum = colour;
  for (const Colour& operand : operands) {
    sum.red += operand.red;
    sum.green += operand.green;
    sum.blue += operand.blue;
    sum.alpha += operand.alpha;
  }
  // The extra 1 counts `colour` itself, so an empty list returns the colour unchanged instead of
  // dividing by zero. For red 0.2 with operands 0.4 and 0.9, the result is 1.5 / 3 = 0.5.
  const float count = static_cast<float>(operands.size() + 1);
  return {sum.red / count, sum.green / count, sum.blue / count, sum.alpha / count};
}

Colour ExtensionMethods::ToAlpha(const Colour& colour, float alpha) {
  return {colour.red, colour.green, colour.blue, alpha};
}

engine::Ref<engine::Texture> ExtensionMethods::ToTex(const Colour& colour) {
  const engine::Ref<engine::Texture> texture = engine::CreateDataAsset<engine::Texture>();
  // The vector holds one entry for each of the 2 * 2 pixels, so change the size and the count
  // together.
  texture->SetPixels(2, 2, std::vector(4, engine::ToBytes(colour)));
  return texture;
}

Colour ExtensionMethods::ProcessColor(const Colour& baseColor, const Colour& opColor,
                                      ColorMode mode) {
  const float alpha = baseColor.alpha;
  switch (mode) {
    case ColorMode::Replace:
      return ToAlpha(opColor, alpha);
    case ColorMode::Add:
      return {baseColor.red + opColor.red, baseColor.green + opColor.green,
              baseColor.blue + opColor.blue, alpha};
    case ColorMode::Subtract:
      return {baseColor.red - opColor.red, baseColor.green - opColor.green,
              baseColor.blue - opColor.blue, alpha};
    case ColorMode::Multiply:
      return {baseColor.red * opColor.red, baseColor.green * opColor.green,
              baseColor.blue * opColor.blue, alpha};
    case ColorMode::Divide:
      return {baseColor.red / opColor.red, baseColor.green / opColor.green,
              baseColor.blue / opColor.blue, alpha};
    case ColorMode::Hue:
      // The setters return an opaque colour, so ToAlpha must put the base's alpha back afterwards.
      return ToAlpha(SetHue(baseColor, Hue(opColor)), alpha);
    case ColorMode::Saturation:
      return ToAlpha(SetSat(baseColor, Sat(opColor)), alpha);
    case ColorMode::Lightness:
      return ToAlpha(SetVal(baseColor, Val(opColor)), alpha);
  }
  // Reached only if `mode` holds a number without an enumerator, for example after a cast.
  return baseColor;
}

float ExtensionMethods::Hue(const Colour& colour) {
  return engine::ToHueSaturationValue(colour).hue;
}

float ExtensionMethods::Sat(const Colour& colour) {
  return engine::ToHueSaturationValue(colour).saturation;
}

float ExtensionMethods::Val(const Colour& colour) {
  return engine::ToHueSaturationValue(colour).value;
}

Colour ExtensionMethods::SetHue(const Colour& colour, float hue) {
  HueSaturationValue changed = engine::ToHueSaturationValue(colour);
  changed.hue = hue;
  return engine::FromHueSaturationValue(changed);
}

Colour ExtensionMethods::SetSat(const Colour& colour, float saturation) {
  HueSaturationValue changed = engine::ToHueSaturationValue(colour);
  changed.saturation = saturation;
  return engine::FromHueSaturationValue(changed);
}

Colour ExtensionMethods::SetVal(const Colour& colour, float value) {
  HueSaturationValue changed = engine::ToHueSaturationValue(colour);
  changed.value = value;
  return engine::FromHueSaturationValue(changed);
}

}  // namespace Brumbold
