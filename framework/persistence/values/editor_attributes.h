#pragma once

#include <any>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/type/enumeration.h"

// Attributes that tell an editor how to show a stored member. The running game doesn't use them.
namespace Brumbold {

// Gives the member another label in the editor.
struct LabelAttribute {
  std::string label;
};

// Marks a string that must be one of an enumeration's names.
struct EnumerationStringAttribute : LabelAttribute {
  EnumerationStringAttribute(const engine::EnumerationTable& type, bool caseInsensitive,
                             std::string overrideLabel = {});

  // Returns the index of the name in `names`.
  std::optional<int> TryGetIndex(std::string_view name) const;

  std::vector<std::string_view> names;
  // The index of each name. The names are in lower case if caseInsensitive is true.
  std::unordered_map<std::string, int> indexMap;
  bool caseInsensitive;
};

// Marks a string that may contain only certain characters.
struct IdentifierStringAttribute : LabelAttribute {
  struct Allowed {
    bool letter = false;
    bool digit = false;
    bool hyphen = false;
    bool underscore = false;
    bool space = false;
    bool tilde = false;
  };

  IdentifierStringAttribute(std::string forbiddenRegex, std::string overrideLabel = {});
  IdentifierStringAttribute(const Allowed& allowed, std::string overrideLabel = {});

  // Matches a single character that isn't allowed.
  std::string regex;
};

// Marks an enumeration that is edited as a set of flags.
struct EnumerationFlagsAttribute {};

// Disables the member in the editor while the property called `property` has the value `value`.
struct DisabledInInspectorAttribute {
  std::string property;
  std::any value;
  bool inverted = false;
  bool absolute = false;
};

struct ReadOnlyInInspectorAttribute {
  bool allowPlayingScene = false;
};

// Marks an integer that is the number of a scene object's layer.
struct LayerAttribute {};

// Marks a class of which the editor shows only the field called `fieldName`.
struct SingleFieldClassAttribute {
  std::string fieldName;
};

// Marks a reference to a data asset that is stored inside the referring object, not in its own
// file.
struct EmbeddedDataAssetAttribute {};

}  // namespace Brumbold
