#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

namespace engine {

// The channels are from 0 to 1, but the result of a calculation may be outside this range.
struct Colour {
  float red = 0;
  float green = 0;
  float blue = 0;
  float alpha = 1;

  bool operator==(const Colour&) const = default;
};

inline constexpr Colour white{1, 1, 1, 1};
inline constexpr Colour black{0, 0, 0, 1};
inline constexpr Colour transparent{0, 0, 0, 0};

// Clamps the fraction to 0..1.
Colour Lerp(const Colour& from, const Colour& to, float fraction);
Colour LerpUnclamped(const Colour& from, const Colour& to, float fraction);

// A colour with 8 bits per channel, as in meshes and textures.
struct ByteColour {
  std::uint8_t red = 0;
  std::uint8_t green = 0;
  std::uint8_t blue = 0;
  std::uint8_t alpha = 255;

  bool operator==(const ByteColour&) const = default;
};

// Clamps the channels to 0..1.
ByteColour ToBytes(const Colour& colour);
Colour FromBytes(const ByteColour& colour);

// Reads "#rrggbb" or "#rrggbbaa", as in data files and markup. Returns nullopt for any other text.
std::optional<ByteColour> TryParseColour(std::string_view text);

// All values are from 0 to 1. The hue is the position on the colour circle, with red at both 0 and
// 1.
struct HueSaturationValue {
  float hue = 0;
  float saturation = 0;
  float value = 0;
};

// Grey has the hue 0.
HueSaturationValue ToHueSaturationValue(const Colour& colour);
Colour FromHueSaturationValue(const HueSaturationValue& colour);

}  // namespace engine
