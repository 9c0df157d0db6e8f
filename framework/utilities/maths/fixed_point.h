#pragma once

#include <concepts>
#include <cstdint>
#include <string>

#include "engine/text/culture.h"
#include "engine/text/numbers.h"

namespace Brumbold::Maths {

// A type with a constant number `value`, such as std::integral_constant<int, 8>.
template <typename TLiteral, typename TType>
concept ILiteralNumeric = requires {
  { TLiteral::value } -> std::convertible_to<TType>;
};
template <typename TLiteral>
concept ILiteralInteger = ILiteralNumeric<TLiteral, int>;

// A fixed-point number of any size.
template <typename TNumber>
concept IFixedPoint = requires(const TNumber& number) {
  { number.ToFloat() } -> std::same_as<float>;
  { number.ToDouble() } -> std::same_as<double>;
};

// A fixed-point number. TNumBitsFraction is the number of fractional bits. Floating-point values
// are truncated, not rounded to the nearest.
template <ILiteralInteger TNumBitsFraction, std::signed_integral TStored>
class FixedPoint {
 public:
  static constexpr int numBitsFraction = TNumBitsFraction::value;
  static_assert(numBitsFraction >= 0 && numBitsFraction <= 30);
  static constexpr float fractionScale = static_cast<float>(std::int32_t{1} << numBitsFraction);
  static constexpr float oneOverFractionScale = 1 / fractionScale;

  explicit constexpr FixedPoint(float newValue) : value_(Store(fractionScale * newValue)) {}
  explicit constexpr FixedPoint(double newValue)
      : value_(Store(static_cast<double>(fractionScale) * newValue)) {}

  constexpr TStored GetValue() const { return value_; }
  constexpr float ToFloat() const { return oneOverFractionScale * static_cast<float>(value_); }
  constexpr double ToDouble() const {
    return static_cast<double>(value_) * static_cast<double>(oneOverFractionScale);
  }
  // With three decimal places, formatted for the current culture.
  std::string ToString() const {
    return engine::Culture::GetCurrent().FormatNumber(ToFloat(), "N3");
  }

 private:
  // Only clamps to the range of a 32-bit integer. If TStored is smaller, values outside its range
  // wrap around.
  template <std::floating_point TReal>
  static constexpr TStored Store(TReal scaled) {
    return static_cast<TStored>(engine::SaturatingCast<std::int32_t>(scaled));
  }

  TStored value_;
};

template <ILiteralInteger TNumBitsFraction>
using FixedPoint16 = FixedPoint<TNumBitsFraction, std::int16_t>;
template <ILiteralInteger TNumBitsFraction>
using FixedPoint32 = FixedPoint<TNumBitsFraction, std::int32_t>;

}  // namespace Brumbold::Maths
