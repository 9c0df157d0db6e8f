/*
 * Prepares the lookup data of two editor attributes when they are constructed. One maps
 * enumeration names to their positions, the other turns a set of allowed kinds of characters into
 * a regular expression that finds a forbidden one.
 */
#include "framework/persistence/values/editor_attributes.h"

#include <utility>

#include "engine/text/text.h"

namespace Brumbold {

EnumerationStringAttribute::EnumerationStringAttribute(const engine::EnumerationTable& type,
                                                       bool caseInsensitive,
                                                       std::string overrideLabel)
    : LabelAttribute{std::move(overrideLabel)},
      names(type.GetNames()),
      caseInsensitive(caseInsensitive) {
  // The index is the position in `names`, not the value of the enumeration. `emplace` keeps the
  // first entry, so if case is ignored and the names are "Low" and "LOW", both are found as 0.
  for (std::size_t index = 0; index < names.size(); ++index) {
    indexMap.emplace(caseInsensitive ? engine::ToLower(names[index]) : std::string(names[index]),
                     static_cast<int>(index));
  }
}

// The name must be converted in the same way as the keys of indexMap, or the lookup would miss.
// Returns nothing for an unknown name.
std::optional<int> EnumerationStringAttribute::TryGetIndex(std::string_view name) const {
  const auto found = indexMap.find(caseInsensitive ? engine::ToLower(name) : std::string(name));
  return found == indexMap.end() ? std::nullopt : std::optional(found->second);
}

IdentifierStringAttribute::IdentifierStringAttribute(std::string forbiddenRegex,
                                                     std::string overrideLabel)
    : LabelAttribute{std::move(overrideLabel)}, regex(std::move(forbiddenRegex)) {
}

// With letters and hyphens allowed, the result is "[^a-zA-Z-]", which matches the space in "my
// name".
IdentifierStringAttribute::IdentifierStringAttribute(const Allowed& allowed,
                                                     std::string overrideLabel)
    : LabelAttribute{std::move(overrideLabel)}, regex("[^") {
  // The regular expression matches characters that aren't allowed. The hyphen comes last, because
  // it would stand for a range between two other characters.
  for (const auto& [isAllowed, characters] :
       {std::pair(allowed.letter, "a-zA-Z"), std::pair(allowed.digit, "0-9"),
        std::pair(allowed.space, " "), std::pair(allowed.underscore, "_"),
        std::pair(allowed.tilde, "~"), std::pair(allowed.hyphen, "-")}) {
    if (isAllowed) {
      regex += characters;
    }
  }
  regex += "]";
}

}  // namespace Brumbold
