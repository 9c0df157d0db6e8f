/*
 * Implements versions as a list of 32-bit parts. Comparing and hashing treat missing parts at the
 * end as zeros, whereas the sub-version functions compare the parts exactly as they are stored.
 * Arithmetic changes only the last part, and goes through a 64-bit check that throws instead of
 * wrapping around.
 */
#include "framework/persistence/values/version_number.h"

#include <algorithm>

#include "engine/base/errors.h"
#include "engine/text/numbers.h"
#include "engine/text/text.h"

namespace Brumbold {

namespace {

// Narrows the value and compares it with the original to detect a loss: 2147483648 becomes
// -2147483648, which differs, so it throws.
std::int32_t ToVersionPart(std::int64_t value) {
  const auto part = static_cast<std::int32_t>(value);
  if (part != value) {
    throw engine::OverflowError("The version number is out of range.");
  }
  return part;
}

}  // namespace

VersionNumber::VersionNumber(std::string_view stringValue) {
  std::optional<VersionNumber> parsed = TryParse(stringValue);
  if (!parsed) {
    throw engine::ArgumentError("Value: " + std::string(stringValue) +
                                ": is not a valid version number");
  }
  *this = std::move(*parsed);
}

VersionNumber::VersionNumber(const VersionNumber& other, std::int32_t revision)
    : valueList_(other.valueList_) {
  valueList_.push_back(revision);
}

// A single part that isn't an integer makes the whole text invalid: "1.x" gives nullopt, not 1.
std::optional<VersionNumber> VersionNumber::TryParse(std::string_view stringValue) {
  VersionNumber parsed;
  parsed.valueList_.clear();  // Removes the 0 of the default version.
  for (const std::string_view part : engine::Split(stringValue, '.')) {
    const auto value = engine::TryParseInteger<std::int32_t>(part);
    if (!value) {
      return std::nullopt;
    }
    parsed.valueList_.push_back(*value);
  }
  return parsed;
}

std::string VersionNumber::ToString(int length) const {
  std::string text;
  for (int index = 0; index < std::max(length, Length()); ++index) {
    if (index > 0) {
      text += '.';
    }
    text += index < Length() ? std::to_string(valueList_[static_cast<std::size_t>(index)]) : "0";
  }
  return text;
}

// Compares parts as numbers, so 1.2 comes before 1.10. The ordering is weak because equal versions
// can still differ in their text, like 1.2 and 1.2.0.
std::weak_ordering VersionNumber::operator<=>(const VersionNumber& other) const {
  const auto& left = valueList_;
  const auto& right = other.valueList_;
  for (std::size_t index = 0; index < std::max(left.size(), right.size()); ++index) {
    const std::int32_t leftPart = index < left.size() ? left[index] : 0;
    const std::int32_t rightPart = index < right.size() ? right[index] : 0;
    if (leftPart != rightPart) {
      return leftPart <=> rightPart;
    }
  }
  return std::weak_ordering::equivalent;
}

VersionNumber VersionNumber::Modified(const VersionNumber& versionNumber, std::int32_t value) {
  VersionNumber modified = versionNumber;
  std::int32_t& last = modified.valueList_.back();
  // Adds in 64 bits, because a 32-bit sum could overflow before the check sees it.
  last = ToVersionPart(std::int64_t{last} + value);
  return modified;
}

VersionNumber VersionNumber::operator-(std::int32_t value) const {
  // Negates in 64 bits, because -2147483648 has no positive counterpart in 32 bits. Subtracting
  // that value throws OverflowError.
  return Modified(*this, ToVersionPart(-std::int64_t{value}));
}

VersionNumber VersionNumber::Rounded() const {
  if (Length() < 2) {
    return *this;
  }
  // Always round up: 1.4.0 and 1.4.2 both become 1.5.
  VersionNumber outer = *this;
  // The length check above ensures that one part remains, which the addition needs as its last
  // part.
  outer.valueList_.pop_back();
  return outer + 1;
}

// The size check also keeps std::equal from reading past the end of this version. Zeros count
// here: 1.2.0 is a sub-version of 1.2, although the two are equal.
bool VersionNumber::IsSubVersion(const VersionNumber& outerVersion) const {
  const auto& outer = outerVersion.valueList_;
  return outer.size() < valueList_.size() &&
         std::equal(outer.begin(), outer.end(), valueList_.begin());
}

VersionNumber VersionNumber::ReplaceOuter(const VersionNumber& fromOuterVersion,
                                          const VersionNumber& toOuterVersion) const {
  if (!IsSubVersion(fromOuterVersion)) {
    return *this;
  }
  // Append the remaining parts of this version to the new beginning.
  VersionNumber replaced = toOuterVersion;
  // The new beginning may have a different number of parts: replacing 1.4 with 3 turns 1.4.7 into
  // 3.7.
  replaced.valueList_.insert(replaced.valueList_.end(),
                             valueList_.begin() + fromOuterVersion.Length(), valueList_.end());
  return replaced;
}

}  // namespace Brumbold

std::size_t std::hash<Brumbold::VersionNumber>::operator()(
    const Brumbold::VersionNumber& versionNumber) const {
  // Skip zeros at the end, because 1.2 and 1.2.0 are equal and need the same hash.
  std::size_t hash = 0;
  const auto& parts = versionNumber.valueList_;
  // Goes from the last part to the first, and the hash stays 0 until a part isn't zero. Both 1.2
  // and 1.2.0 give 2, then 2 * 31 + 1 = 63. Zeros further inside count: 1.0.2 gives 2, 62, 1923.
  for (auto part = parts.rbegin(); part != parts.rend(); ++part) {
    if (hash != 0 || *part != 0) {
      hash = hash * 31 + static_cast<std::uint32_t>(*part);
    }
  }
  return hash;
}
