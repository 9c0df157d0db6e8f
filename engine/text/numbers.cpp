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
  if (std::isnan(value)) {
    return "NaN";
  }
  return value > 0 ? "Infinity" : "-Infinity";
}

std::string WithUpperCaseExponent(const char* begin, const char* end) {
  std::string text(begin, end);
  std::replace(text.begin(), text.end(), 'e', 'E');
  return text;
}

// A large number is written without an exponent if it has at most `plainDigits` digits before the
// decimal point.
template <typename Real>
std::string FormatShortestReal(Real value, int plainDigits) {
  if (!std::isfinite(value)) {
    return std::string(FormatNonFinite(value));
  }
  NumberBuffer buffer;
  char* const begin = buffer.data();
  char* const limit = begin + buffer.size();
  // First write the number with an exponent, such as "1.5e+06", to find out how large it is.
  char* const end = std::to_chars(begin, limit, value, std::chars_format::scientific).ptr;
  char* const exponentMark = std::find(begin, end, 'e');
  const int digits = static_cast<int>(std::count_if(begin, exponentMark, IsDigit));
  // std::from_chars does not accept a plus sign.
  const char* const exponentStart = exponentMark + (exponentMark[1] == '+' ? 2 : 1);
  int exponent = 0;
  std::from_chars(exponentStart, end, exponent);
  // Use an exponent only to avoid many zeros: for numbers below 0.0001, and for large ones that
  // would end with zeros.
  const bool needsExponent = exponent < -4 || exponent >= std::max(digits, plainDigits);
  if (needsExponent) {
    return WithUpperCaseExponent(begin, end);
  }
  return std::string(begin, std::to_chars(begin, limit, value, std::chars_format::fixed).ptr);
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

// Returns the order of magnitude: 3 for "123", -2 for "0.00123".
std::int64_t GetMagnitude(std::string_view digits) {
  const std::size_t firstNonZero = digits.find_first_of("123456789");
  if (firstNonZero == std::string_view::npos) {
    return 0;
  }
  const auto start = static_cast<std::int64_t>(firstNonZero);
  const auto point = static_cast<std::int64_t>(std::min(digits.find('.'), digits.size()));
  const std::int64_t zerosAfterPoint = start - point - 1;
  return start < point ? point - start : -zerosAfterPoint;
}

// Removes the digits, the decimal point and the thousands separators at the start of the text.
PlainNumber TakeDigits(std::string_view& text, NumberStyle style) {
  PlainNumber number;
  bool afterPoint = false;
  for (; !text.empty(); text.remove_prefix(1)) {
    const char character = text.front();
    const bool canBeSeparator = style == NumberStyle::Permissive && number.hasDigits && !afterPoint;
    if (IsDigit(character)) {
      number.hasDigits = true;
      number.text += character;
    } else if (character == '.' && !afterPoint) {
      afterPoint = true;
      number.text += character;
    } else if (character == ',' && canBeSeparator) {
      continue;
    } else {
      break;
    }
  }
  number.magnitude = GetMagnitude(number.text);
  return number;
}

// Removes an exponent such as "e+5" from the start of the text, and adds it to the number. Does
// nothing if there is none.
void TakeExponent(std::string_view& text, PlainNumber& number) {
  if (text.empty() || (text.front() != 'e' && text.front() != 'E')) {
    return;
  }
  std::string_view rest = text.substr(1);
  const bool isNegative = rest.starts_with('-');
  if (isNegative || rest.starts_with('+')) {
    rest.remove_prefix(1);
  }
  if (rest.empty() || !IsDigit(rest.front())) {
    return;
  }
  // Limit the exponent so that it can't overflow. No double has one as large as this.
  constexpr std::int64_t maxExponent = 1'000'000'000'000;
  std::int64_t exponent = 0;
  for (; !rest.empty() && IsDigit(rest.front()); rest.remove_prefix(1)) {
    exponent = std::min(exponent * 10 + (rest.front() - '0'), maxExponent);
  }
  if (isNegative) {
    exponent = -exponent;
  }
  number.magnitude += exponent;
  number.text += 'e' + std::to_string(exponent);
  text = rest;
}

double ToDouble(const PlainNumber& number) {
  double value = 0;
  const char* const begin = number.text.data();
  const std::errc error = std::from_chars(begin, begin + number.text.size(), value).ec;
  if (error == std::errc::result_out_of_range) {
    // The value is either too large or too close to 0.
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
  constexpr int digits = 17;  // Enough to read any double back exactly.
  const char* const end = std::to_chars(buffer.data(), buffer.data() + buffer.size(), value,
                                        std::chars_format::general, digits)
                              .ptr;
  return WithUpperCaseExponent(buffer.data(), end);
}

std::string FormatShortest(double value) {
  constexpr int plainDigits = 15;
  return FormatShortestReal(value, plainDigits);
}

std::string FormatShortest(float value) {
  constexpr int plainDigits = 7;
  return FormatShortestReal(value, plainDigits);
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
    hasCurrency = true;
    return true;
  };

  // Read what may come before the digits, in any order: a sign or "(", and the currency symbol.
  while (true) {
    // White space isn't allowed between a sign and the number, as in "- 5", unless a currency
    // symbol has been read.
    if (!hasSign || hasCurrency) {
      SkipWhiteSpace(text);
    }
    if (permissive && !hasSign && TakePrefix(text, "(")) {
      inParentheses = true;
      // Parentheses replace the minus sign.
      hasSign = true;
      negative = true;
    } else if (!takeSign() && !takeCurrency()) {
      break;
    }
  }

  PlainNumber number = TakeDigits(text, style);
  if (!number.hasDigits) {
    return std::nullopt;
  }
  TakeExponent(text, number);

  // Read what may come after the digits, if it did not come before them.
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
  const double value = ToDouble(number);
  return negative ? -value : value;
}

}  // namespace engine
