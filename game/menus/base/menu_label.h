#pragma once

#include <string>

#include "engine/scene/component.h"

namespace Game {

// A fixed text of a menu, in the player's language.
class MenuLabel final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<MenuLabel>& type);

  // Called by the menu when the language changes. Labels that are enabled later refresh themselves.
  void Refresh();

  void OnEnabled() override { Refresh(); }

 private:
  std::string key_;
  std::string sheet_ = "idle";
};

}  // namespace Game
