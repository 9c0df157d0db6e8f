#include "engine/maths/colour.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/maths/interpolation.h"

namespace engine {

namespace {

std::uint8_t ToByte(float channel) {
  return static_cast<std::uint8_t>(std::nearbyint(Clamp01(channel) * 255));
}

std::optional<std::uint8_t> ReadHexByte(std::string_view digits) {
  std::uint8_t value = 0;
  const char* const end = digits.data() + digits.size();
  const auto [stop, error] = std::from_chars(digits.data(), end, value, 16);
  if (error != std::errc() || stop != end) {
    return std::nullopt;
  }
  return value;
}

}  // namespace

Colour Lerp(const Colour& from, const Colour& to, float fraction) {
  return LerpUnclamped(from, to, Clamp01(fraction));
}

Colour LerpUnclamped(const Colour& from, const Colour& to, float fraction) {
  return {LerpUnclamped(from.red, to.red, fraction), LerpUnclamped(from.green, to.green, fraction),
          LerpUnclamped(from.blue, to.blue, fraction),
          LerpUnclamped(from.alpha, to.alpha, fraction)};
}

ByteColour ToBytes(const Colour& colour) {
  return {ToByte(colour.red), ToByte(colour.green), ToByte(colour.blue), ToByte(colour.alpha)};
}

Colour FromBytes(const ByteColour& colour) {
  return {static_cast<float>(colour.red) / 255, static_cast<float>(colour.green) / 255,
          static_cast<float>(colour.blue) / 255, static_cast<float>(colour.alpha) / 255};
}

std::optional<ByteColour> TryParseColour(std::string_view text) {
  constexpr std::size_t opaqueSize = std::string_view("#rrggbb").size();
  constexpr std::size_t sizeWithAlpha = std::string_view("#rrggbbaa").size();
  if (!text.starts_with('#') || (text.size() != opaqueSize && text.size() != sizeWithAlpha)) {
    return std::nullopt;
  }
  const auto red = ReadHexByte(text.substr(1, 2));
  const auto green = ReadHexByte(text.substr(3, 2));
  const auto blue = ReadHexByte(text.substr(5, 2));
  const auto alpha =
      text.size() == sizeWithAlpha ? ReadHexByte(text.substr(7, 2)) : std::uint8_t{255};
  if (!red || !green || !blue || !alpha) {
    return std::nullopt;
  }
  return ByteColour{*red, *green, *blue, *alpha};
}

HueSaturationValue ToHueSaturationValue(const Colour& colour) {
  const float value = std::max({colour.red, colour.green, colour.blue});
  const float range = value - std::min({colour.red, colour.green, colour.blue});
  if (!(value > 0) || range == 0) {
    return {0, 0, value};  // Black and grey have no hue.
  }
  // The hue in sixths of the colour circle: red is at 0, green at 2 and blue at 4.
  float sixths;
  if (value == colour.red) {
    sixths = (colour.green - colour.blue) / range;
  } else if (value == colour.green) {
    sixths = 2 + (colour.blue - colour.red) / range;
  } else {
    sixths = 4 + (colour.red - colour.green) / range;
  }
  if (sixths < 0) {
    sixths += 6;
  }
  return {sixths / 6, range / value, value};
}

Colour FromHueSaturationValue(const HueSaturationValue& colour) {
  // Around the colour circle, each channel is at its maximum for a third of the way, at its minimum
  // for another third, and changes evenly in between.
  const auto channel = [&colour](float offset) {
    const float sixths = Repeat(offset + colour.hue * 6, 6);
    // 1 from 1 to 3 sixths, where the channel is at its minimum, and 0 from 4 to 6 sixths, where it
    // is at its maximum.
    const float reduction = Clamp01(std::min(sixths, 4 - sixths));
    return colour.value - colour.value * colour.saturation * reduction;
  };
  // The middle of the maximum is at 5 sixths. With these offsets, red reaches it at a hue of 0
  // sixths, green at 2 and blue at 4.
  return {channel(5), channel(3), channel(1), 1};
}

}  // namespace engine
