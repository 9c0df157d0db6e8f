/*
 * Converts enumeration values to text and back with two parallel lists, names_ and values_, where
 * one index stands for one entry. Values of unsigned enumerations are also held as std::int64_t
 * with the same bits, so isSigned_ decides how to print, read and compare them. Formatting tries a
 * name, then a combination of flags, then the number. Parsing tries names before numbers, so it
 * can read each of these forms.
 */
#include "engine/type/enumeration.h"

#include <algorithm>
#include <numeric>

#include "engine/text/numbers.h"
#include "engine/text/text.h"

namespace engine {

void EnumerationTable::SplitNames(std::string_view names) {
  for (const std::string_view name : Split(names, ',')) {
    // The order must match values_, because lookups use the same index for both.
    names_.push_back(Trim(name));
  }
}

std::string_view EnumerationTable::FindName(std::int64_t value) const {
  // Fast path: the values of most enumerations count up from 0.
  const std::size_t likelyIndex = static_cast<std::size_t>(value);
  // A negative value becomes a huge index and fails the first test. The second test confirms the
  // guess, for example when the values have gaps.
  if (likelyIndex < values_.size() && values_[likelyIndex] == value) {
    return names_[likelyIndex];
  }
  const auto found = std::find(values_.begin(), values_.end(), value);
  if (found == values_.end()) {
    return {};
  }
  return names_[static_cast<std::size_t>(found - values_.begin())];
}

std::string EnumerationTable::Format(std::int64_t value) const {
  const std::string_view name = FindName(value);
  if (!name.empty()) {
    return std::string(name);
  }
  if (kind_ == EnumerationKind::Flags) {
    if (const std::optional<std::string> flags = FormatFlags(value)) {
      return *flags;
    }
  }
  return isSigned_ ? std::to_string(value) : std::to_string(static_cast<std::uint64_t>(value));
}

std::optional<std::string> EnumerationTable::FormatFlags(std::int64_t value) const {
  // Try the highest values first. This way, the name of combined flags comes before those of the
  // single flags that it contains.
  std::vector<std::size_t> order(values_.size());
  std::iota(order.begin(), order.end(), std::size_t{0});
  // Comparing as unsigned puts a flag in the top bit first, although it is negative here. The sort
  // is stable, so of two names for one value the first is used.
  std::stable_sort(order.begin(), order.end(), [this](std::size_t left, std::size_t right) {
    return static_cast<std::uint64_t>(values_[left]) > static_cast<std::uint64_t>(values_[right]);
  });

  std::vector<std::string_view> names;
  std::int64_t rest = value;
  for (const std::size_t index : order) {
    const std::int64_t bits = values_[index];
    // With Read = 1, Write = 2, ReadWrite = 3 and Run = 4, the value 7 takes Run, leaving 3, then
    // ReadWrite, leaving 0. Write and Read no longer match, and the result is "ReadWrite, Run".
    if (bits != 0 && (rest & bits) == bits) {
      rest &= ~bits;
      names.push_back(names_[index]);
    }
  }
  // Bits without a name, or a 0 without a name, make Format write the number instead of an
  // incomplete list.
  if (rest != 0 || names.empty()) {
    return std::nullopt;
  }
  // List the names from the lowest value to the highest.
  std::reverse(names.begin(), names.end());
  return Join(names, ", ");
}

std::optional<std::int64_t> EnumerationTable::Parse(std::string_view text,
                                                    LetterCase letterCase) const {
  if (kind_ == EnumerationKind::Single) {
    return ParseOne(Trim(text), letterCase);
  }
  std::int64_t combined = 0;
  for (const std::string_view part : Split(text, ',')) {
    const std::optional<std::int64_t> value = ParseOne(Trim(part), letterCase);
    if (!value) {
      return std::nullopt;
    }
    // Names and numbers can be mixed: with Read = 1, "Read, 4" gives 5. One unreadable part
    // rejects the whole text.
    combined |= *value;
  }
  return combined;
}

std::optional<std::int64_t> EnumerationTable::ParseOne(std::string_view text,
                                                       LetterCase letterCase) const {
  const std::optional<std::int64_t> named = ParseName(text, letterCase);
  return named ? named : ParseNumber(text);
}

std::optional<std::int64_t> EnumerationTable::ParseName(std::string_view text,
                                                        LetterCase letterCase) const {
  // Look for an exact match first, because two names may differ only in letter case.
  for (std::size_t index = 0; index < names_.size(); ++index) {
    if (names_[index] == text) {
      return values_[index];
    }
  }
  if (letterCase == LetterCase::Exact) {
    return std::nullopt;
  }
  for (std::size_t index = 0; index < names_.size(); ++index) {
    if (EqualsIgnoringCase(names_[index], text)) {
      return values_[index];
    }
  }
  return std::nullopt;
}

std::optional<std::int64_t> EnumerationTable::ParseNumber(std::string_view text) const {
  std::optional<std::int64_t> value;
  if (isSigned_) {
    value = TryParseInteger<std::int64_t>(text);
  } else if (const auto parsed = TryParseInteger<std::uint64_t>(text)) {
    // Keeps the bits, so values above the signed maximum become negative. Fits and Format cast
    // them back.
    value = static_cast<std::int64_t>(*parsed);
  }
  // Rejects numbers that the enumeration's range can't hold, such as 200 where the largest value
  // is 127.
  if (!value || !Fits(*value)) {
    return std::nullopt;
  }
  return value;
}

bool EnumerationTable::Fits(std::int64_t value) const {
  if (isSigned_) {
    return value >= smallest_ && value <= static_cast<std::int64_t>(largest_);
  }
  return static_cast<std::uint64_t>(value) <= largest_;
}

}  // namespace engine
