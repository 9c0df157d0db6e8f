#pragma once

#include <string>

#include "engine/maths/colour.h"
#include "engine/ui/text_graphic.h"

namespace Game {

// Shows the name of an area of the stadium that the player must unlock before they can buy
// something else, and whether they have unlocked it.
class UiAreaPopupDependency final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<UiAreaPopupDependency>& type);

  void SetArea(const std::string& area, bool locked);
  void SetArea(const std::string& area, bool locked, const engine::Colour& colour);

 private:
  engine::Ref<engine::Graphic> background_;
  engine::Ref<engine::TextGraphic> areaName_;
  engine::Ref<engine::Graphic> check_;
  engine::Ref<engine::Graphic> padlock_;
  engine::Colour lockedColor_ = engine::white;
  engine::Colour unlockedColor_ = engine::white;
};

}  // namespace Game
