#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace engine {

enum class EnumerationKind { Single, Flags };
enum class LetterCase { Exact, Ignored };

// The names and values of one enumeration, in the order of their declaration. Values are passed as
// int64_t. For an enumeration based on uint64_t, the bits stay the same, but large values become
// negative.
class EnumerationTable {
 public:
  // `names` is the text of the declaration: "First, Second".
  template <typename Enumeration>
  EnumerationTable(EnumerationKind kind, std::string_view names,
                   std::initializer_list<Enumeration> values)
      : kind_(kind),
        isSigned_(std::is_signed_v<std::underlying_type_t<Enumeration>>),
        smallest_(static_cast<std::int64_t>(
            std::numeric_limits<std::underlying_type_t<Enumeration>>::min())),
        largest_(static_cast<std::uint64_t>(
            std::numeric_limits<std::underlying_type_t<Enumeration>>::max())) {
    for (const Enumeration value : values) {
      values_.push_back(static_cast<std::int64_t>(value));
    }
    SplitNames(names);
  }

  const std::vector<std::string_view>& GetNames() const { return names_; }
  const std::vector<std::int64_t>& GetValues() const { return values_; }
  bool IsSigned() const { return isSigned_; }
  // Whether the value fits into the enumeration's underlying type, even if no enumerator has this
  // value.
  bool Fits(std::int64_t value) const;

  // Empty if no enumerator has exactly this value.
  std::string_view FindName(std::int64_t value) const;
  // Returns the enumerator's name, or "First, Second" for combined flags, or else the decimal
  // value.
  std::string Format(std::int64_t value) const;
  // The reverse of Format; white space around names is allowed.
  std::optional<std::int64_t> Parse(std::string_view text,
                                    LetterCase letterCase = LetterCase::Exact) const;

 private:
  void SplitNames(std::string_view names);
  // Returns "First, Second", or nullopt if the flags can't be combined to this value.
  std::optional<std::string> FormatFlags(std::int64_t value) const;
  // Parses a single name or number.
  std::optional<std::int64_t> ParseOne(std::string_view text, LetterCase letterCase) const;
  std::optional<std::int64_t> ParseName(std::string_view text, LetterCase letterCase) const;
  std::optional<std::int64_t> ParseNumber(std::string_view text) const;

  EnumerationKind kind_;
  bool isSigned_;
  std::int64_t smallest_;
  std::uint64_t largest_;
  std::vector<std::string_view> names_;
  std::vector<std::int64_t> values_;
};

template <typename Enumeration>
concept NamedEnumeration = std::is_enum_v<Enumeration> && requires(Enumeration value) {
  { DescribeEnumeration(value) } -> std::same_as<const EnumerationTable&>;
};

template <typename Enumeration>
const EnumerationTable& GetEnumerationTable() {
  static_assert(NamedEnumeration<Enumeration>,
                "Declare the enumeration's names with ENGINE_ENUMERATION after its definition.");
  return DescribeEnumeration(Enumeration{});
}

template <typename Enumeration>
requires std::is_enum_v<Enumeration> std::string GetEnumerationName(Enumeration value) {
  return GetEnumerationTable<Enumeration>().Format(static_cast<std::int64_t>(value));
}

template <typename Enumeration>
std::optional<Enumeration> ParseEnumeration(std::string_view text,
                                            LetterCase letterCase = LetterCase::Exact) {
  const std::optional<std::int64_t> value =
      GetEnumerationTable<Enumeration>().Parse(text, letterCase);
  return value ? std::optional(static_cast<Enumeration>(*value)) : std::nullopt;
}

template <typename Enumeration>
const std::vector<std::string_view>& GetEnumerationNames() {
  return GetEnumerationTable<Enumeration>().GetNames();
}

template <typename Enumeration>
const std::vector<Enumeration>& GetEnumerationValues() {
  static const std::vector<Enumeration> values = [] {
    std::vector<Enumeration> all;
    for (const std::int64_t value : GetEnumerationTable<Enumeration>().GetValues()) {
      all.push_back(static_cast<Enumeration>(value));
    }
    return all;
  }();
  return values;
}

}  // namespace engine

// Gives an enumeration its names: ENGINE_ENUMERATION(SceneManager::State, Idle, Loading). Put it in
// the same header, in the namespace that contains the enumeration or its class.
#define ENGINE_ENUMERATION(Enumeration, ...) \
  inline ENGINE_DESCRIBE_ENUMERATION(Enumeration, ::engine::EnumerationKind::Single, __VA_ARGS__)

// Like ENGINE_ENUMERATION, but for a .cpp file, so that few files are recompiled after a new
// enumerator is added. The header only declares the type (enum class Card : int) and its
// DescribeEnumeration.
#define ENGINE_ENUMERATION_IN_SOURCE(Enumeration, ...) \
  ENGINE_DESCRIBE_ENUMERATION(Enumeration, ::engine::EnumerationKind::Single, __VA_ARGS__)

// For an enumeration whose values can be combined as bit flags.
#define ENGINE_FLAGS(Enumeration, ...) \
  inline ENGINE_DESCRIBE_ENUMERATION(Enumeration, ::engine::EnumerationKind::Flags, __VA_ARGS__)

#define ENGINE_DESCRIBE_ENUMERATION(Enumeration, kind, ...)                               \
  const ::engine::EnumerationTable& DescribeEnumeration(Enumeration) {                    \
    static const ::engine::EnumerationTable enumerationTable_ = [] {                      \
      constexpr auto enumerationKind_ = kind;                                             \
      using enum Enumeration;                                                             \
      return ::engine::EnumerationTable(enumerationKind_, #__VA_ARGS__,                   \
                                        std::initializer_list<Enumeration>{__VA_ARGS__}); \
    }();                                                                                  \
    return enumerationTable_;                                                             \
  }                                                                                       \
  static_assert(::engine::NamedEnumeration<Enumeration>,                                  \
                "ENGINE_ENUMERATION must stand in the enumeration's own namespace.")
