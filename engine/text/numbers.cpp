#include "engine/text/numbers.h"

#include <algorithm>
#include <array>

#include "engine/text/text.h"

namespace engine {
namespace {

constexpr std::string_view whiteSpace = " \t\n\v\f\r";
constexpr std::string_view currencySymbol = "\u00a4";

// Large enough for any double in the formats used here.
using NumberBuffer = std::array<char, 64>;

std::string_view FormatNonFinite(double value) {
  return std::isnan(value) ? "NaN" : value > 0 ? "Infinity" : "-Infinity";
}

std::string WithUpperCaseExponent(const char* begin, const char* end) {
  std::string text(begin, end);
  std::replace(text.begin(), text.end(), 'e', 'E');
  return text;
}

template <typename Real>
std::string FormatShortestReal(Real value, int plainDigits) {
  if (!std::isfinite(value)) {
    return std::string(FormatNonFinite(value));
  }
  NumberBuffer buffer;
  char* const limit = buffer.data() + buffer.size();
  const char* const end =
      std::to_chars(buffer.data(), limit, value, std::chars_format::scientific).ptr;
  const char* const mark = std::find(static_cast<const char*>(buffer.data()), end, 'e');
  const int digits =
      static_cast<int>(std::count_if(static_cast<const char*>(buffer.data()), mark, IsDigit));
  int exponent = 0;
  std::from_chars(mark + (mark[1] == '+' ? 2 : 1), end, exponent);
  if (exponent < -4 || exponent >= std::max(digits, plainDigits)) {
    return WithUpperCaseExponent(buffer.data(), end);
  }
  return std::string(buffer.data(),
                     std::to_chars(buffer.data(), limit, value, std::chars_format::fixed).ptr);
}

bool TakePrefix(std::string_view& text, std::string_view expected) {
  if (!text.starts_with(expected)) {
    return false;
  }
  text.remove_prefix(expected.size());
  return true;
}

void SkipWhiteSpace(std::string_view& text) {
  text.remove_prefix(std::min(text.find_first_not_of(whiteSpace), text.size()));
}

// A number without thousands separators, in the form that std::from_chars reads.
struct PlainNumber {
  std::string text;
  // The order of magnitude of the value: 3 for 123, -2 for 0.00123. If the value does not fit a
  // double, this tells whether it is too large (positive) or too close to 0.
  std::int64_t magnitude = 0;
  bool hasDigits = false;
};

PlainNumber TakeDigits(std::string_view& text, NumberStyle style) {
  PlainNumber number;
  bool pointSeen = false;
  bool counts = false;
  for (; !text.empty(); text.remove_prefix(1)) {
    const char character = text.front();
    if (IsDigit(character)) {
      number.hasDigits = true;
      counts = counts || character != '0';
      if (counts && !pointSeen) {
        ++number.magnitude;
      } else if (!counts && pointSeen) {
        --number.magnitude;
      }
      number.text += character;
    } else if (character == '.' && !pointSeen) {
      pointSeen = true;
      number.text += character;
    } else if (character != ',' || style != NumberStyle::Permissive || !number.hasDigits ||
               pointSeen) {
      break;
    }
  }
  return number;
}

void TakeExponent(std::string_view& text, PlainNumber& number) {
  if (text.empty() || (text.front() != 'e' && text.front() != 'E')) {
    return;
  }
  std::size_t length = 1;
  const bool negative = length < text.size() && text[length] == '-';
  if (length < text.size() && (text[length] == '+' || text[length] == '-')) {
    ++length;
  }
  if (length == text.size() || !IsDigit(text[length])) {
    return;
  }
  std::int64_t exponent = 0;
  for (; length < text.size() && IsDigit(text[length]); ++length) {
    exponent = std::min<std::int64_t>(exponent * 10 + (text[length] - '0'), 1'000'000'000'000);
  }
  number.magnitude += negative ? -exponent : exponent;
  number.text += 'e';
  number.text += std::to_string(negative ? -exponent : exponent);
  text.remove_prefix(length);
}

double Convert(const PlainNumber& number) {
  double value = 0;
  const char* const begin = number.text.data();
  if (std::from_chars(begin, begin + number.text.size(), value).ec ==
      std::errc::result_out_of_range) {
    return number.magnitude > 0 ? std::numeric_limits<double>::infinity() : 0.0;
  }
  return value;
}

std::optional<double> ReadNonFinite(std::string_view text) {
  const bool negative = text.starts_with('-');
  if (negative || text.starts_with('+')) {
    text.remove_prefix(1);
  }
  if (EqualsIgnoringCase(text, "NaN")) {
    return std::numeric_limits<double>::quiet_NaN();
  }
  if (EqualsIgnoringCase(text, "Infinity")) {
    return negative ? -std::numeric_limits<double>::infinity()
                    : std::numeric_limits<double>::infinity();
  }
  return std::nullopt;
}

}  // namespace

std::string FormatRoundTrip(double value) {
  if (!std::isfinite(value)) {
    return std::string(FormatNonFinite(value));
  }
  NumberBuffer buffer;
  return WithUpperCaseExponent(buffer.data(),
                               std::to_chars(buffer.data(), buffer.data() + buffer.size(), value,
                                             std::chars_format::general, 17)
                                   .ptr);
}

std::string FormatShortest(double value) {
  return FormatShortestReal(value, 15);
}

std::string FormatShortest(float value) {
  return FormatShortestReal(value, 7);
}

std::string_view TrimNumber(std::string_view text) {
  return Trim(text, whiteSpace);
}

std::optional<double> TryParseReal(std::string_view text, NumberStyle style) {
  text = TrimNumber(text);
  if (const std::optional<double> nonFinite = ReadNonFinite(text)) {
    return nonFinite;
  }

  const bool permissive = style == NumberStyle::Permissive;
  bool hasSign = false;
  bool negative = false;
  bool inParentheses = false;
  bool hasCurrency = false;
  const auto takeSign = [&] {
    if (hasSign || text.empty() || (text.front() != '-' && text.front() != '+')) {
      return false;
    }
    hasSign = true;
    negative = text.front() == '-';
    text.remove_prefix(1);
    return true;
  };
  const auto takeCurrency = [&] {
    if (!permissive || hasCurrency || !TakePrefix(text, currencySymbol)) {
      return false;
    }
    return hasCurrency = true;
  };

  while (true) {
    // White space isn't allowed between a sign and the number, as in "- 5", unless a currency
    // symbol has been read.
    if (!hasSign || hasCurrency) {
      SkipWhiteSpace(text);
    }
    if (permissive && !hasSign && TakePrefix(text, "(")) {
      hasSign = negative = inParentheses = true;
    } else if (!takeSign() && !takeCurrency()) {
      break;
    }
  }

  PlainNumber number = TakeDigits(text, style);
  if (!number.hasDigits) {
    return std::nullopt;
  }
  TakeExponent(text, number);

  while (permissive) {
    SkipWhiteSpace(text);
    if (inParentheses && TakePrefix(text, ")")) {
      inParentheses = false;
    } else if (!takeSign() && !takeCurrency()) {
      break;
    }
  }
  if (inParentheses || !text.empty()) {
    return std::nullopt;
  }
  const double value = Convert(number);
  return negative ? -value : value;
}

}  // namespace engine
