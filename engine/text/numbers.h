#pragma once

#include <charconv>
#include <cmath>
#include <concepts>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <system_error>
#include <type_traits>

namespace engine {

// Conversions between numbers and text for data that is stored or sent. They are the same in every
// culture. To format numbers for the player, use engine/text/culture.h.

// Writes up to 17 significant digits, enough to read any double back exactly: 0.1 gives
// "0.10000000000000001". Special values become "NaN", "Infinity" and "-Infinity".
std::string FormatRoundTrip(double value);

// Writes the fewest digits that read back as the same value. Only very large and very small values
// get an exponent: "0.1", "1500000", "1E+15", "1E-05".
std::string FormatShortest(double value);
std::string FormatShortest(float value);

enum class NumberStyle {
  // Allows a leading sign, a decimal point, an exponent, and white space around the number.
  Plain,
  // Also allows a trailing sign, parentheses for a negative value, the currency symbol "¤", and
  // commas between digits.
  Permissive
};

// Returns nullopt if the text is not a number. "NaN", "Infinity" and "-Infinity" are accepted in
// any letter case. A number that is too large for a double becomes an infinity.
std::optional<double> TryParseReal(std::string_view text, NumberStyle style = NumberStyle::Plain);

// Removes the white space that may surround a stored number.
std::string_view TrimNumber(std::string_view text);

// Reads a decimal integer with an optional sign and white space around it. Returns nullopt if the
// text is not an integer or the value does not fit.
template <std::integral Integer>
std::optional<Integer> TryParseInteger(std::string_view text) {
  text = TrimNumber(text);
  if (text.starts_with('+')) {
    text.remove_prefix(1);
    if (text.starts_with('-')) {
      return std::nullopt;
    }
  }
  Integer value = 0;
  const char* const end = text.data() + text.size();
  const auto [stop, error] = std::from_chars(text.data(), end, value);
  if (error != std::errc() || stop != end) {
    return std::nullopt;
  }
  return value;
}

// Use this for every conversion from a real number to an integer: it drops the fraction and clamps
// to the integer's range. NaN becomes 0.
template <std::integral Integer, std::floating_point Real>
constexpr Integer SaturatingCast(Real value) {
  using Limits = std::numeric_limits<Integer>;
  // The maximum plus 1. This is a power of two, which a Real holds exactly, while the maximum
  // itself may be rounded.
  constexpr Real beyond = static_cast<Real>(Limits::max() / 2 + 1) * 2;
  if (value != value) {
    return 0;
  }
  if (value >= beyond) {
    return Limits::max();
  }
  if (value <= static_cast<Real>(Limits::min())) {
    return Limits::min();
  }
  return static_cast<Integer>(value);
}

// Rounds to the nearest integer. If two integers are equally near, returns the even one: 2.5 gives
// 2, 3.5 gives 4.
template <std::floating_point Real>
Real RoundHalfToEven(Real value) {
  return std::nearbyint(value);
}

// Rounds to the nearest integer. If two integers are equally near, returns the one farther from
// zero: 2.5 gives 3, -2.5 gives -3.
template <std::floating_point Real>
Real RoundHalfAwayFromZero(Real value) {
  return std::round(value);
}

}  // namespace engine
