#pragma once

#include <charconv>
#include <cmath>
#include <concepts>
#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <system_error>
#include <type_traits>

namespace engine {

// Numbers as text for everything that is stored or sent. Nothing here looks at the player's
// culture; what the player reads is formatted by engine/text/culture.h.

// Seventeen significant digits, enough to read any double back exactly: 0.1 gives
// "0.10000000000000001". The values that are no numbers are "NaN", "Infinity" and "-Infinity".
std::string FormatRoundTrip(double value);

// The fewest digits that read back as the same value, with an exponent only for very large and very
// small ones: "0.1", "1500000", "1E+15", "1E-05".
std::string FormatShortest(double value);
std::string FormatShortest(float value);

enum class NumberStyle {
  // A leading sign, digits with one decimal point, an exponent; white space around them.
  Plain,
  // Also a trailing sign, parentheses for a negative value, "," between digits and the invariant
  // currency symbol "¤".
  Permissive
};

// Empty when the text is no number. The texts that FormatRoundTrip writes for infinities and
// not-a-number are read in any letter case, and a number beyond a double's range is an infinity.
std::optional<double> TryParseReal(std::string_view text, NumberStyle style = NumberStyle::Plain);

// What counts as white space around stored numbers.
std::string_view TrimNumber(std::string_view text);

// A decimal integer with an optional sign and white space around it; empty when the text is none or
// the value does not fit.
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

// The one way from a real number to an integer: cuts the fraction off and stops at the integer's
// limits. Not-a-number gives 0.
template <std::integral Integer, std::floating_point Real>
constexpr Integer SaturatingCast(Real value) {
  using Limits = std::numeric_limits<Integer>;
  // The first value above the maximum is a power of two and so exact, unlike the maximum itself.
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

// 2.5 gives 2, 3.5 gives 4.
template <std::floating_point Real>
Real RoundHalfToEven(Real value) {
  return std::nearbyint(value);
}

// 2.5 gives 3, -2.5 gives -3.
template <std::floating_point Real>
Real RoundHalfAwayFromZero(Real value) {
  return std::round(value);
}

}  // namespace engine
