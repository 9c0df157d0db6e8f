#pragma once

#include <any>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/type/enumeration.h"

// Marks on stored members that tell an editor how to show them. The running game only keeps them.
namespace Brumbold {

// Shown under another label.
struct LabelAttribute {
  std::string label;
};

// A text that is one of an enumeration's names.
struct EnumerationStringAttribute : LabelAttribute {
  EnumerationStringAttribute(const engine::EnumerationTable& type, bool caseInsensitive,
                             std::string overrideLabel = {});

  // The name's position among the members.
  std::optional<int> TryGetIndex(std::string_view name) const;

  std::vector<std::string_view> names;
  // By the name, in lower case when case does not matter.
  std::unordered_map<std::string, int> indexMap;
  bool caseInsensitive;
};

// A text of identifier characters only.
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

  // Matches one character that must not be there.
  std::string regex;
};

// An enumeration that is edited as a set of flags.
struct EnumerationFlagsAttribute {};

// Greyed out while another property has the given value.
struct DisabledInInspectorAttribute {
  std::string property;
  std::any value;
  bool inverted = false;
  bool absolute = false;
};

struct ReadOnlyInInspectorAttribute {
  bool allowPlayingScene = false;
};

// An integer that is the number of a layer.
struct LayerAttribute {};

// A class that is shown as its one named field.
struct SingleFieldClassAttribute {
  std::string fieldName;
};

// A data asset that is stored inside its owner.
struct EmbeddedDataAssetAttribute {};

}  // namespace Brumbold
