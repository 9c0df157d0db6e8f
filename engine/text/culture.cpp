#include "engine/text/culture.h"

#include <unicode/calendar.h>
#include <unicode/coll.h>
#include <unicode/dcfmtsym.h>
#include <unicode/gregocal.h>
#include <unicode/numberformatter.h>
#include <unicode/smpdtfmt.h>
#include <unicode/timezone.h>

#include <algorithm>
#include <cmath>
#include <mutex>
#include <optional>
#include <set>
#include <unordered_map>
#include <vector>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/text/format_pattern.h"
#include "engine/text/numbers.h"
#include "engine/text/text.h"

namespace engine {
namespace {

using icu::UnicodeString;
using icu::number::IntegerWidth;
using icu::number::LocalizedNumberFormatter;
using icu::number::Precision;

void ThrowIfFailed(UErrorCode status, std::string_view what) {
  if (U_FAILURE(status)) {
    throw FormatError(std::string(what) + ": " + u_errorName(status));
  }
}

std::string ToText(const UnicodeString& text) {
  std::string result;
  text.toUTF8String(result);
  return result;
}

UnicodeString FromText(std::string_view text) {
  return UnicodeString::fromUTF8(icu::StringPiece(text.data(), static_cast<int>(text.size())));
}

// One section of a number format: how to write the digits, and the text around them.
struct NumberForm {
  std::string prefix;
  LocalizedNumberFormatter digits;
  std::string suffix;
  // False if this part of the format has no digits, only text.
  bool hasDigits = true;
  // Whether no digits are shown for 0, as in the format "#".
  bool hidesZero = false;

  bool IsEmpty() const { return !hasDigits && prefix.empty(); }
};

// The sections of a format: one for all values, or separate ones for positive, negative and zero
// values, in this order.
using NumberForms = std::vector<NumberForm>;

LocalizedNumberFormatter CreateDigitFormatter(const icu::Locale& locale) {
  return icu::number::NumberFormatter::withLocale(locale)
      .roundingMode(UNUM_ROUND_HALFUP)
      .sign(UNUM_SIGN_NEVER);
}

// Writes integers, with zeros in front if they have fewer digits.
NumberForm MakeIntegerForm(const icu::Locale& locale, int minDigits) {
  return {.digits = CreateDigitFormatter(locale)
                        .precision(Precision::integer())
                        .integerWidth(IntegerWidth::zeroFillTo(minDigits))
                        .grouping(UNUM_GROUPING_OFF)};
}

// Reads a format that consists of a letter and an optional number, such as "N" or "N1". Returns
// nullopt for other formats. Throws FormatError if the letter is unknown.
std::optional<NumberForms> ReadStandardNumberFormat(const icu::Locale& locale,
                                                    std::string_view format) {
  if (format.empty() || format.size() > 3) {
    return std::nullopt;
  }
  const char kind = ToUpper(format.substr(0, 1)).front();
  const bool isLetter = kind >= 'A' && kind <= 'Z';
  const bool hasNumber = format.size() > 1;
  const std::optional<unsigned> number = TryParseInteger<unsigned>(format.substr(1));
  if (!isLetter || (hasNumber && !number)) {
    return std::nullopt;
  }
  // D: an integer. F: a number with decimals. N: the same with thousands separators. P: a
  // percentage.
  if (std::string_view("DFNP").find(kind) == std::string_view::npos) {
    throw FormatError("Unknown number format: " + std::string(format));
  }
  if (kind == 'D') {
    const int minDigits = std::max(static_cast<int>(number.value_or(1)), 1);
    return NumberForms{MakeIntegerForm(locale, minDigits)};
  }
  const int decimals = static_cast<int>(number.value_or(2));
  LocalizedNumberFormatter digits =
      CreateDigitFormatter(locale)
          .precision(Precision::fixedFraction(decimals))
          .grouping(kind == 'F' ? UNUM_GROUPING_OFF : UNUM_GROUPING_ON_ALIGNED);
  if (kind == 'P') {
    digits = digits.unit(icu::NoUnit::percent()).scale(icu::number::Scale::powerOfTen(2));
  }
  return NumberForms{{.digits = digits}};
}

// Collects one section of a number format while it is being parsed. Semicolons separate the
// sections for positive, negative and zero values.
struct NumberSection {
  std::string prefix;
  std::string suffix;
  int minIntegerDigits = 0;
  int minDecimals = 0;
  int maxDecimals = 0;
  bool hasDigits = false;
  bool hasPoint = false;
  bool hasGroups = false;
  bool isPercentage = false;

  // `format` is the whole format, for error messages.
  void Add(const FormatToken& token, std::string_view format) {
    const int count = static_cast<int>(token.text.size());
    const bool isZero = token.Symbol() == '0';
    switch (token.Symbol()) {
      case '0':
      case '#':
        if (!suffix.empty()) {
          throw FormatError("Text between the digits of the number format: " + std::string(format));
        }
        hasDigits = true;
        // Digits between a "0" and the decimal point are always shown, even if the format has "#"
        // for them.
        if (hasPoint) {
          maxDecimals += count;
          if (isZero) {
            minDecimals = maxDecimals;
          }
        } else if (isZero || minIntegerDigits > 0) {
          minIntegerDigits += count;
        }
        break;
      case '.':
        hasPoint = true;
        break;
      case ',':
        hasGroups = true;
        break;
      case '%':
        isPercentage = true;
        // The percent sign is also part of the text around the digits.
        [[fallthrough]];
      default:
        (hasDigits || hasPoint ? suffix : prefix) += token.text;
    }
  }

  NumberForm Make(const icu::Locale& locale) const {
    LocalizedNumberFormatter digits =
        CreateDigitFormatter(locale)
            .precision(Precision::minMaxFraction(minDecimals, maxDecimals))
            .integerWidth(IntegerWidth::zeroFillTo(minIntegerDigits))
            .grouping(hasGroups ? UNUM_GROUPING_ON_ALIGNED : UNUM_GROUPING_OFF);
    if (isPercentage) {
      digits = digits.scale(icu::number::Scale::powerOfTen(2));
    }
    return {.prefix = prefix,
            .digits = digits,
            .suffix = suffix,
            .hasDigits = hasDigits,
            .hidesZero = minIntegerDigits == 0 && minDecimals == 0};
  }
};

NumberForms ReadNumberFormat(const icu::Locale& locale, std::string_view format) {
  if (std::optional<NumberForms> standard = ReadStandardNumberFormat(locale, format)) {
    return *std::move(standard);
  }
  std::vector<NumberSection> sections(1);
  for (const FormatToken& token : ReadFormatPattern(format)) {
    if (token.Symbol() == ';') {
      // A token contains all semicolons in a row, and each of them starts a section.
      sections.resize(sections.size() + token.text.size());
    } else {
      sections.back().Add(token, format);
    }
  }
  if (sections.size() > 3) {
    throw FormatError("Too many sections in the number format: " + std::string(format));
  }
  NumberForms forms;
  for (const NumberSection& section : sections) {
    forms.push_back(section.Make(locale));
  }
  return forms;
}

// Translates a date pattern into ICU's own pattern letters. "%" only marks a single letter as a
// pattern, as in "%h", so it is left out.
std::string TranslateDatePattern(std::string_view format) {
  static const std::unordered_map<std::string_view, std::string_view> symbols = {
      {"d", "d"},     {"dd", "dd"},     {"ddd", "EEE"}, {"dddd", "EEEE"}, {"M", "M"}, {"MM", "MM"},
      {"MMM", "MMM"}, {"MMMM", "MMMM"}, {"yy", "yy"},   {"yyyy", "yyyy"}, {"H", "H"}, {"HH", "HH"},
      {"h", "h"},     {"hh", "hh"},     {"m", "m"},     {"mm", "mm"},     {"s", "s"}, {"ss", "ss"},
      {"f", "S"},     {"ff", "SS"},     {"fff", "SSS"}, {"tt", "a"},      {"%", ""}};
  std::string pattern;
  for (const FormatToken& token : ReadFormatPattern(format)) {
    const char symbol = token.Symbol();
    if (symbol == '\0') {
      // ICU expects literal text in quotes, and quotes within it twice.
      pattern += '\'' + Replace(token.text, "'", "''") + '\'';
      continue;
    }
    const auto found = symbols.find(token.text);
    const bool isLetter = (symbol >= 'a' && symbol <= 'z') || (symbol >= 'A' && symbol <= 'Z');
    if (found != symbols.end()) {
      pattern += found->second;
    } else if (isLetter) {
      throw FormatError("Unknown date format: " + std::string(format));
    } else {
      pattern += token.text;
    }
  }
  return pattern;
}

bool IsKnownLanguage(const icu::Locale& locale) {
  static const std::set<std::string, std::less<>> languages = [] {
    std::set<std::string, std::less<>> known;
    std::int32_t count = 0;
    const icu::Locale* const locales = icu::Locale::getAvailableLocales(count);
    for (std::int32_t index = 0; index < count; ++index) {
      known.insert(locales[index].getLanguage());
    }
    return known;
  }();
  return languages.contains(std::string_view(locale.getLanguage()));
}

// Returns a locale without a language if the name is malformed.
icu::Locale ReadLocale(std::string_view name) {
  UErrorCode status = U_ZERO_ERROR;
  icu::Locale locale = icu::Locale::forLanguageTag(
      icu::StringPiece(name.data(), static_cast<int>(name.size())), status);
  // Replace old language codes, which devices still report, such as "iw" for Hebrew.
  locale.canonicalize(status);
  return U_SUCCESS(status) ? locale : icu::Locale::getRoot();
}

// Chooses the section of the format for this value. If there is none for negative values or for
// zero, uses the first section.
const NumberForm& ChooseForm(const NumberForms& forms, double value) {
  const auto hasForm = [&forms](std::size_t index) {
    return index < forms.size() && !forms[index].IsEmpty();
  };
  if (value < 0 && hasForm(1)) {
    return forms[1];
  }
  if (value == 0 && hasForm(2)) {
    return forms[2];
  }
  return forms[0];
}

struct CurrentCulture {
  const Culture* culture = Culture::Find("en-US");
};

}  // namespace

struct Culture::Implementation {
  icu::Locale locale;
  std::string shortDate;
  std::string longDate;
  std::string shortTime;
  std::string longTime;
  std::unique_ptr<icu::Collator> collator;

  // Caches of parsed formats. The mutex guards both maps and also the use of the date formats,
  // which are not thread-safe.
  std::mutex mutex;
  std::unordered_map<std::string, NumberForms> numberFormats;
  std::unordered_map<std::string, std::unique_ptr<icu::SimpleDateFormat>> dateFormats;

  // Lock `mutex` before the call, and for as long as the result is used.
  const NumberForms& GetNumberForms(std::string_view format) {
    const std::string key(format);
    auto found = numberFormats.find(key);
    if (found == numberFormats.end()) {
      found = numberFormats.emplace(key, ReadNumberFormat(locale, format)).first;
    }
    return found->second;
  }

  std::string GetPattern(icu::DateFormat::EStyle date, icu::DateFormat::EStyle time) const {
    const std::unique_ptr<icu::DateFormat> format(
        icu::DateFormat::createDateTimeInstance(date, time, locale));
    const auto* const simple = dynamic_cast<const icu::SimpleDateFormat*>(format.get());
    if (simple == nullptr) {
      throw InvalidOperationError("The culture has no date patterns");
    }
    UnicodeString pattern;
    simple->toPattern(pattern);
    // The narrow space before "AM" is missing in many fonts.
    return Replace(ToText(pattern), "\u202f", " ");
  }

  std::string ReadDateFormat(std::string_view format) const {
    if (format.empty() || format == "G") {
      return shortDate + ' ' + longTime;
    }
    if (format == "g") {
      return shortDate + ' ' + shortTime;
    }
    if (format == "d") {
      return shortDate;
    }
    if (format == "D") {
      return longDate;
    }
    if (format == "t") {
      return shortTime;
    }
    if (format == "T") {
      return longTime;
    }
    if (format.size() == 1) {
      throw FormatError("Unknown date format: " + std::string(format));
    }
    return TranslateDatePattern(format);
  }

  std::unique_ptr<icu::SimpleDateFormat> MakeDateFormat(std::string_view format) const {
    UErrorCode status = U_ZERO_ERROR;
    auto made =
        std::make_unique<icu::SimpleDateFormat>(FromText(ReadDateFormat(format)), locale, status);
    ThrowIfFailed(status, "The date format is not valid");
    made->adoptTimeZone(icu::TimeZone::getGMT()->clone());
    // Use the Gregorian calendar for all dates. ICU would use the Julian one before 1582.
    std::unique_ptr<icu::Calendar> calendar(made->getCalendar()->clone());
    if (auto* const gregorian = dynamic_cast<icu::GregorianCalendar*>(calendar.get())) {
      constexpr UDate beforeAllDates = -1e15;
      gregorian->setGregorianChange(beforeAllDates, status);
      made->adoptCalendar(calendar.release());
    }
    return made;
  }
};

Culture::Culture(std::string name)
    : name_(std::move(name)), implementation_(std::make_unique<Implementation>()) {
  Implementation& own = *implementation_;
  UErrorCode status = U_ZERO_ERROR;
  own.locale = name_.empty() ? icu::Locale::getEnglish() : ReadLocale(name_);
  // Use the digits 0 to 9 in all cultures.
  own.locale.setKeywordValue("numbers", "latn", status);
  own.collator.reset(icu::Collator::createInstance(own.locale, status));
  const icu::DecimalFormatSymbols symbols(own.locale, status);
  ThrowIfFailed(status, "The culture is not available");
  decimalSeparator_ =
      ToText(symbols.getConstSymbol(icu::DecimalFormatSymbols::kDecimalSeparatorSymbol));
  // The invariant culture has no name, and fixed date formats.
  if (name_.empty()) {
    own.shortDate = "MM/dd/yyyy";
    own.longDate = "EEEE, dd MMMM yyyy";
    own.shortTime = "HH:mm";
    own.longTime = "HH:mm:ss";
    return;
  }
  using icu::DateFormat;
  own.shortDate = own.GetPattern(DateFormat::kShort, DateFormat::kNone);
  // Always write the year with four digits.
  if (own.shortDate.find("yyy") == std::string::npos) {
    own.shortDate = Replace(own.shortDate, "yy", "yyyy");
  }
  own.longDate = own.GetPattern(DateFormat::kFull, DateFormat::kNone);
  own.shortTime = own.GetPattern(DateFormat::kNone, DateFormat::kShort);
  own.longTime = own.GetPattern(DateFormat::kNone, DateFormat::kMedium);
}

Culture::~Culture() = default;

const Culture* Culture::Find(std::string_view name) {
  if (name.empty()) {
    return &GetInvariant();
  }
  static std::mutex mutex;
  // Never destroyed, because text may still be formatted while the process exits.
  static auto& cultures = *new std::unordered_map<std::string, std::unique_ptr<Culture>>();
  const std::lock_guard lock(mutex);
  const std::string key(name);
  if (const auto found = cultures.find(key); found != cultures.end()) {
    return found->second.get();
  }
  if (!IsKnownLanguage(ReadLocale(name))) {
    return nullptr;
  }
  return cultures.emplace(key, std::unique_ptr<Culture>(new Culture(key))).first->second.get();
}

const Culture& Culture::GetInvariant() {
  static const Culture& invariant = *new Culture(std::string());
  return invariant;
}

const Culture& Culture::GetCurrent() {
  return *GetService<CurrentCulture>().culture;
}

void Culture::SetCurrent(const Culture& culture) {
  GetService<CurrentCulture>().culture = &culture;
}

std::string Culture::FormatNumber(double value, std::string_view format) const {
  if (format.empty()) {
    return Replace(FormatShortest(value), ".", decimalSeparator_);
  }
  if (!std::isfinite(value)) {
    return FormatShortest(value);
  }
  const std::lock_guard lock(implementation_->mutex);
  const NumberForms& forms = implementation_->GetNumberForms(format);
  const NumberForm& form = ChooseForm(forms, value);
  UErrorCode status = U_ZERO_ERROR;
  std::string digits = ToText(form.digits.formatDouble(std::abs(value), status).toString(status));
  ThrowIfFailed(status, "The number cannot be formatted");
  const bool isRoundedToZero = digits.find_first_of("123456789") == std::string::npos;
  if (!form.hasDigits || (isRoundedToZero && form.hidesZero)) {
    digits.clear();
  }
  // A special form for negative values has its own sign, or parentheses instead.
  const bool needsMinus = value < 0 && !isRoundedToZero && &form == &forms[0];
  return (needsMinus ? "-" : "") + form.prefix + digits + form.suffix;
}

std::string Culture::FormatDate(DateTime date, std::string_view format) const {
  const std::lock_guard lock(implementation_->mutex);
  std::unique_ptr<icu::SimpleDateFormat>& dateFormat =
      implementation_->dateFormats[std::string(format)];
  if (dateFormat == nullptr) {
    dateFormat = implementation_->MakeDateFormat(format);
  }
  // Divide before subtracting, so that dates before 1970 are rounded down as well.
  const std::int64_t milliseconds =
      date.GetTicks() / TimeSpan::ticksPerMillisecond -
      DateTime::UnixEpoch().GetTicks() / TimeSpan::ticksPerMillisecond;
  UnicodeString text;
  dateFormat->format(static_cast<UDate>(milliseconds), text);
  return ToText(text);
}

std::string Culture::ToUpper(std::string_view text) const {
  return ToText(FromText(text).toUpper(implementation_->locale));
}

std::string Culture::ToLower(std::string_view text) const {
  return ToText(FromText(text).toLower(implementation_->locale));
}

int Culture::Compare(std::string_view left, std::string_view right) const {
  UErrorCode status = U_ZERO_ERROR;
  return implementation_->collator->compare(FromText(left), FromText(right), status);
}

}  // namespace engine
