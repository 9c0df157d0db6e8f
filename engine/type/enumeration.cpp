#include "engine/type/enumeration.h"

#include <algorithm>

#include "engine/text/numbers.h"
#include "engine/text/text.h"

namespace engine {

void EnumerationTable::SplitNames(std::string_view names) {
  for (const std::string_view name : Split(names, ',')) {
    names_.push_back(Trim(name));
  }
}

std::string_view EnumerationTable::FindName(std::int64_t value) const {
  // Fast path: the values of most enumerations count up from 0.
  if (value >= 0 && value < static_cast<std::int64_t>(values_.size()) &&
      values_[static_cast<std::size_t>(value)] == value) {
    return names_[static_cast<std::size_t>(value)];
  }
  const auto found = std::find(values_.begin(), values_.end(), value);
  return found != values_.end() ? names_[static_cast<std::size_t>(found - values_.begin())]
                                : std::string_view();
}

std::string EnumerationTable::Format(std::int64_t value) const {
  if (const std::string_view name = FindName(value); !name.empty()) {
    return std::string(name);
  }
  if (kind_ == EnumerationKind::Flags && value != 0) {
    // Try the names of combined flags before those of the single flags that they contain.
    std::vector<std::size_t> order(values_.size());
    for (std::size_t index = 0; index < order.size(); ++index) {
      order[index] = index;
    }
    std::stable_sort(order.begin(), order.end(), [this](std::size_t left, std::size_t right) {
      return static_cast<std::uint64_t>(values_[left]) > static_cast<std::uint64_t>(values_[right]);
    });
    std::int64_t rest = value;
    std::string text;
    for (const std::size_t index : order) {
      const std::int64_t bits = values_[index];
      if (bits != 0 && (rest & bits) == bits) {
        rest &= ~bits;
        text = std::string(names_[index]) + (text.empty() ? "" : ", ") + text;
      }
    }
    if (rest == 0) {
      return text;
    }
  }
  return isSigned_ ? std::to_string(value) : std::to_string(static_cast<std::uint64_t>(value));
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
    combined |= *value;
  }
  return combined;
}

std::optional<std::int64_t> EnumerationTable::ParseOne(std::string_view text,
                                                       LetterCase letterCase) const {
  for (std::size_t index = 0; index < names_.size(); ++index) {
    if (names_[index] == text) {
      return values_[index];
    }
  }
  if (letterCase == LetterCase::Ignored) {
    for (std::size_t index = 0; index < names_.size(); ++index) {
      if (EqualsIgnoringCase(names_[index], text)) {
        return values_[index];
      }
    }
  }
  if (isSigned_) {
    const std::optional<std::int64_t> value = TryParseInteger<std::int64_t>(text);
    return value && Fits(*value) ? value : std::nullopt;
  }
  const std::optional<std::uint64_t> value = TryParseInteger<std::uint64_t>(text);
  return value && *value <= largest_ ? std::optional(static_cast<std::int64_t>(*value))
                                     : std::nullopt;
}

bool EnumerationTable::Fits(std::int64_t value) const {
  return isSigned_ ? value >= smallest_ && value <= static_cast<std::int64_t>(largest_)
                   : static_cast<std::uint64_t>(value) <= largest_;
}

}  // namespace engine
