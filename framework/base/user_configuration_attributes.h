#pragma once

#include <cstdint>
#include <string>
#include <utility>

namespace Brumbold::Configuration {

// Marks a setting that each developer can change for themselves in the authoring tool, which edits
// the game's data.
struct UserConfigurationDataAttribute {
  explicit UserConfigurationDataAttribute(std::string dataKey, std::string name = {},
                                          std::int32_t priority = 0)
      : key(std::move(dataKey)),
        displayName(name.empty() ? key : std::move(name)),
        displayPriority(priority) {}

  std::string key;
  std::string displayName;
  std::int32_t displayPriority;
};

// Marks a class whose members include settings marked with UserConfigurationDataAttribute.
struct UserConfigurationDataSetAttribute {
  std::string dataSetName;
};

}  // namespace Brumbold::Configuration
