#pragma once

#include <cstdint>
#include <string>

#include "framework/kernel/manager.h"

namespace Brumbold {

// A placeholder for the debug menu, which this build doesn't have. Classes still mark the
// properties that the menu would offer, but the marks have no effect.
class DebugManager final : public Manager {
 public:
  ENGINE_BASES(DebugManager, Manager);

  enum class OptionFlag { None = 0, HideValue = 1, UseSubOption = 2, CloseWhenPressed = 4 };

  // Marks a property that the debug menu should offer.
  struct OptionAttribute {
    // The property's path in the debug menu, with "/" between the levels.
    std::string name;
    OptionFlag flags = OptionFlag::None;
    // Shown in place of the value while a boolean property is true.
    std::string toggleName;
    std::string displayFormat;
    std::int32_t order = 0;
  };
  // The limits of a numeric option.
  struct RangeAttribute {
    float minimum;
    float maximum;
  };
  // Shows a text field for the option.
  struct EditFieldAttribute {
    std::string title;
    std::int32_t maximumCharacters;
  };

  // Would add the marked properties of the object to the debug menu. Does nothing, because this
  // build has no such menu.
  void RegisterObject(const engine::Ref<engine::Object>& /*debugObject*/,
                      const std::string& /*debugObjectName*/) {}
  void UnregisterObject(const engine::Ref<engine::Object>& /*debugObject*/) {}

  // Debug settings call these functions to reset or quit the game. They do nothing in this build.
  void CompleteReset() {}
  void Quit() {}

  // `title` would be the debug menu's heading. `customWatermark` would be a text on top of
  // everything else in test builds.
  std::string title;
  std::string customWatermark;
};

}  // namespace Brumbold
