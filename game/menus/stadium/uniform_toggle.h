#pragma once

#include "engine/ui/controls/toggle.h"
#include "framework/ui/widgets/brumbold_image.h"

namespace Game {

class InfoMenu;

// One of the uniforms that the home team can wear.
class UniformToggle final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<UniformToggle>& type);

  void Setup(const engine::Ref<InfoMenu>& menu, int index);
  // Switches the toggle on. Informs the menu even if it was already on.
  void SetOn();

 private:
  engine::Ref<Brumbold::Ui::BrumboldImage> icon_;

  engine::Ref<InfoMenu> menu_;
  int index_ = 0;
  engine::Ref<engine::Toggle> toggle_;
  engine::Subscription changes_;
};

}  // namespace Game
