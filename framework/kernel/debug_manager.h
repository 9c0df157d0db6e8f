#pragma once

#include <cstdint>
#include <string>

#include "framework/kernel/manager.h"

namespace Brumbold {

// Stands for the debug menu, which this build does not have. Classes mark the properties that the
// menu would offer all the same, so they can be found and set by their names.
class DebugManager final : public Manager {
 public:
  ENGINE_BASES(DebugManager, Manager);

  enum class OptionFlag { None = 0, HideValue = 1, UseSubOption = 2, CloseWhenPressed = 4 };

  // Offers a property in the menu.
  struct OptionAttribute {
    // The way through the menu, its levels separated by "/".
    std::string name;
    OptionFlag flags = OptionFlag::None;
    // Shown in place of the value while a boolean property is true.
    std::string toggleName;
    std::string displayFormat;
    std::int32_t order = 0;
  };
  // The limits of an option that is a number.
  struct RangeAttribute {
    float minimum;
    float maximum;
  };
  // Has an option typed in.
  struct EditFieldAttribute {
    std::string title;
    std::int32_t maximumCharacters;
  };

  // The menu offers the marked properties of registered objects.
  void RegisterObject(const engine::Ref<engine::Object>& /*debugObject*/,
                      const std::string& /*debugObjectName*/) {}
  void UnregisterObject(const engine::Ref<engine::Object>& /*debugObject*/) {}

  // What the menu has to do when a debug setting wipes the game or ends it.
  void CompleteReset() {}
  void Quit() {}

  // The menu's heading, and what a test build shows over everything.
  std::string title;
  std::string customWatermark;
};

}  // namespace Brumbold
