#pragma once

#include <vector>

#include "engine/scene/component.h"
#include "engine/ui/image.h"

namespace Brumbold {

// Shows graphics while the toggle on the same object is on.
class ToggleGraphics final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<ToggleGraphics>& type);

  void OnValueChanged(bool isOn);

  void OnCreated() override;

 private:
  std::vector<engine::Ref<engine::Graphic>> graphic_;
};

}  // namespace Brumbold
