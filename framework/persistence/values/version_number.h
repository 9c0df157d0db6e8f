#pragma once

#include <compare>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Brumbold {

// A dotted version, "1.4.2", the most significant part first. Missing parts count as 0, so 1.2 and
// 1.2.0 are equal.
class VersionNumber {
 public:
  // The version 0.
  VersionNumber() : VersionNumber(0) {}
  explicit VersionNumber(std::int32_t value) : valueList_{value} {}
  // Throws ArgumentError if the text isn't a version.
  explicit VersionNumber(std::string_view stringValue);
  // Appends a part: 1.4 and 2 give 1.4.2.
  VersionNumber(const VersionNumber& other, std::int32_t revision);

  static VersionNumber Zero() { return VersionNumber(); }
  static std::optional<VersionNumber> TryParse(std::string_view stringValue);

  // Appends zeros until there are `length` parts. Never shortens the version.
  std::string ToString(int length = 0) const;
  int Length() const { return static_cast<int>(valueList_.size()); }

  std::weak_ordering operator<=>(const VersionNumber& other) const;
  bool operator==(const VersionNumber& other) const { return (*this <=> other) == 0; }

  // These functions add to the last part of the version, or subtract from it.
  static VersionNumber Modified(const VersionNumber& versionNumber, std::int32_t value);
  VersionNumber operator+(std::int32_t value) const { return Modified(*this, value); }
  VersionNumber operator-(std::int32_t value) const;
  VersionNumber& operator++() { return *this = *this + 1; }
  VersionNumber& operator--() { return *this = *this - 1; }

  // Removes the last part and increases the one before it: 1.4.2 gives 1.5. A version with only one
  // part is returned unchanged.
  VersionNumber Rounded() const;

  // Whether this version begins with all parts of outerVersion and has more parts: 1.4.2 is a
  // sub-version of 1.4.
  bool IsSubVersion(const VersionNumber& outerVersion) const;
  // Replaces the beginning of a sub-version: with 1.4 and 2.0, 1.4.7 becomes 2.0.7. Returns any
  // other version unchanged.
  VersionNumber ReplaceOuter(const VersionNumber& fromOuterVersion,
                             const VersionNumber& toOuterVersion) const;

 private:
  friend struct std::hash<VersionNumber>;

  // Never empty.
  std::vector<std::int32_t> valueList_;
};

}  // namespace Brumbold

template <>
struct std::hash<Brumbold::VersionNumber> {
  std::size_t operator()(const Brumbold::VersionNumber& versionNumber) const;
};
