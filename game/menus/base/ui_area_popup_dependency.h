#pragma once

#include <string>

#include "engine/maths/colour.h"
#include "engine/ui/text_graphic.h"

namespace Game {

// A row with the name of a required area. It shows whether the player has unlocked the area.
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
