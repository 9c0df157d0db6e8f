#include "engine/text/time_span.h"

#include <charconv>
#include <cmath>

#include "engine/base/errors.h"
#include "engine/text/format_pattern.h"
#include "engine/text/numbers.h"

namespace engine {
namespace {

constexpr int fractionDigits = 7;
constexpr std::uint64_t maxDays = std::numeric_limits<std::int64_t>::max() / TimeSpan::ticksPerDay;

[[noreturn]] void ThrowOverflow() {
  throw OverflowError("The duration is too long or too short");
}

// Returns the absolute value. It is unsigned, because the absolute value of the smallest int64_t
// does not fit into an int64_t.
std::uint64_t Magnitude(std::int64_t ticks) {
  return ticks < 0 ? 0 - static_cast<std::uint64_t>(ticks) : static_cast<std::uint64_t>(ticks);
}

std::string Pad(std::uint64_t value, std::size_t width) {
  std::string text = std::to_string(value);
  if (text.size() < width) {
    text.insert(0, width - text.size(), '0');
  }
  return text;
}

// Removes the number at the start of the text and returns it. Returns nullopt if it has more than
// `maxDigits` digits.
std::optional<std::uint64_t> TakeNumber(std::string_view& text, std::size_t maxDigits) {
  std::uint64_t value = 0;
  const auto [stop, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  const auto length = static_cast<std::size_t>(stop - text.data());
  if (error != std::errc() || length > maxDigits) {
    return std::nullopt;
  }
  text.remove_prefix(length);
  return value;
}

bool TakeCharacter(std::string_view& text, char character) {
  if (!text.starts_with(character)) {
    return false;
  }
  text.remove_prefix(1);
  return true;
}

// Removes the digits of a fraction of a second from the start of the text. Returns the fraction in
// ticks, or nullopt if there are no digits or too many.
std::optional<std::uint64_t> TakeFraction(std::string_view& text) {
  const std::size_t lengthBefore = text.size();
  const std::optional<std::uint64_t> digits = TakeNumber(text, fractionDigits);
  if (!digits) {
    return std::nullopt;
  }
  // Add the zeros that may be missing at the end: "25" is the same fraction as "2500000".
  std::uint64_t ticks = *digits;
  for (std::size_t count = lengthBefore - text.size(); count < fractionDigits; ++count) {
    ticks *= 10;
  }
  return ticks;
}

// Formats the fraction of the second with `count` digits. The letter "F" leaves out zeros at the
// end, "f" does not. Returns nullopt if there are too many digits.
std::optional<std::string> FormatFraction(std::uint64_t ticks, char letter, std::size_t count) {
  if (count > fractionDigits) {
    return std::nullopt;
  }
  std::string fraction = Pad(ticks % TimeSpan::ticksPerSecond, fractionDigits).substr(0, count);
  if (letter == 'F') {
    const std::size_t lengthWithoutZeros = fraction.find_last_not_of('0') + 1;
    fraction.resize(lengthWithoutZeros);
  }
  return fraction;
}

// Formats one part of a duration. `count` is how often the pattern repeats the letter. Returns
// nullopt if the letter is unknown or repeated too often.
std::optional<std::string> FormatPart(std::uint64_t ticks, char letter, std::size_t count) {
  std::size_t maxCount = 2;
  std::uint64_t value = 0;
  switch (letter) {
    case 'd':
      maxCount = 8;
      value = ticks / TimeSpan::ticksPerDay;
      break;
    case 'h':
      value = ticks / TimeSpan::ticksPerHour % 24;
      break;
    case 'm':
      value = ticks / TimeSpan::ticksPerMinute % 60;
      break;
    case 's':
      value = ticks / TimeSpan::ticksPerSecond % 60;
      break;
    case 'f':
    case 'F':
      return FormatFraction(ticks, letter, count);
    default:
      return std::nullopt;
  }
  if (count > maxCount) {
    return std::nullopt;
  }
  return Pad(value, count);
}

}  // namespace

TimeSpan TimeSpan::FromMilliseconds(std::int64_t milliseconds) {
  std::int64_t ticks = 0;
  if (__builtin_mul_overflow(milliseconds, ticksPerMillisecond, &ticks)) {
    ThrowOverflow();
  }
  return TimeSpan(ticks);
}

TimeSpan TimeSpan::FromSeconds(double seconds) {
  if (std::isnan(seconds)) {
    throw ArgumentError("NaN cannot be converted to a duration");
  }
  // Durations that are given in seconds are only as precise as a millisecond.
  const double milliseconds = RoundHalfAwayFromZero(seconds * 1000);
  constexpr auto limit =
      static_cast<double>(std::numeric_limits<std::int64_t>::max() / ticksPerMillisecond);
  if (std::abs(milliseconds) > limit) {
    ThrowOverflow();
  }
  return FromMilliseconds(static_cast<std::int64_t>(milliseconds));
}

TimeSpan TimeSpan::operator+(TimeSpan other) const {
  std::int64_t ticks = 0;
  if (__builtin_add_overflow(ticks_, other.ticks_, &ticks)) {
    ThrowOverflow();
  }
  return TimeSpan(ticks);
}

TimeSpan TimeSpan::operator-(TimeSpan other) const {
  std::int64_t ticks = 0;
  if (__builtin_sub_overflow(ticks_, other.ticks_, &ticks)) {
    ThrowOverflow();
  }
  return TimeSpan(ticks);
}

TimeSpan TimeSpan::operator-() const {
  return TimeSpan() - *this;
}

std::string TimeSpan::ToString() const {
  const std::uint64_t ticks = Magnitude(ticks_);
  std::string text = ticks_ < 0 ? "-" : "";
  if (ticks >= ticksPerDay) {
    text += std::to_string(ticks / ticksPerDay) + '.';
  }
  text += Pad(ticks / ticksPerHour % 24, 2) + ':' + Pad(ticks / ticksPerMinute % 60, 2) + ':' +
          Pad(ticks / ticksPerSecond % 60, 2);
  if (const std::uint64_t fraction = ticks % ticksPerSecond; fraction != 0) {
    text += '.' + Pad(fraction, fractionDigits);
  }
  return text;
}

std::string TimeSpan::Format(std::string_view pattern) const {
  if (pattern.empty()) {
    return ToString();
  }
  const std::uint64_t ticks = Magnitude(ticks_);
  std::string text;
  for (const FormatToken& token : ReadFormatPattern(pattern)) {
    const char letter = token.Symbol();
    if (letter == '\0') {
      text += token.text;
      continue;
    }
    const std::optional<std::string> part = FormatPart(ticks, letter, token.text.size());
    if (!part) {
      throw FormatError("Unknown duration format: " + std::string(pattern));
    }
    text += *part;
  }
  return text;
}

std::optional<TimeSpan> TimeSpan::TryParse(std::string_view text) {
  text = TrimNumber(text);
  const bool negative = TakeCharacter(text, '-');
  std::optional<std::uint64_t> days = 0;
  std::optional<std::uint64_t> hours = TakeNumber(text, 8);
  // The first number means days if it stands alone or before a ".".
  if (text.empty() || text.front() == '.') {
    days = hours;
    hours = 0;
    if (TakeCharacter(text, '.')) {
      hours = TakeNumber(text, 2);
      // Refuse "1.2", which looks like a fraction of a day. Minutes must follow.
      if (text.empty()) {
        return std::nullopt;
      }
    }
  }
  std::optional<std::uint64_t> minutes = 0;
  std::optional<std::uint64_t> seconds = 0;
  std::optional<std::uint64_t> fraction = 0;
  if (TakeCharacter(text, ':')) {
    minutes = TakeNumber(text, 2);
    if (TakeCharacter(text, ':')) {
      seconds = TakeNumber(text, 2);
      if (TakeCharacter(text, '.')) {
        fraction = TakeFraction(text);
      }
    }
  }
  if (!text.empty() || !days || !hours || !minutes || !seconds || !fraction) {
    return std::nullopt;
  }
  if (*days > maxDays || *hours > 23 || *minutes > 59 || *seconds > 59) {
    return std::nullopt;
  }
  const std::uint64_t ticks = *days * ticksPerDay + *hours * ticksPerHour +
                              *minutes * ticksPerMinute + *seconds * ticksPerSecond + *fraction;
  // There is one more negative value than positive ones.
  constexpr auto largest = static_cast<std::uint64_t>(std::numeric_limits<std::int64_t>::max());
  if (ticks > largest + (negative ? 1 : 0)) {
    return std::nullopt;
  }
  return TimeSpan(static_cast<std::int64_t>(negative ? 0 - ticks : ticks));
}

}  // namespace engine
