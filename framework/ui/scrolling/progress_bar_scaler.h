#pragma once

#include "engine/ui/rect_transform.h"
#include "framework/kernel/engine_behaviour.h"

namespace Brumbold::Ui {

// The mark of a component that is no part of the engine's own user interface.
class ICustomUiComponent {
 public:
  virtual ~ICustomUiComponent() = default;
};

// Lets a bar grow from one edge of its parent.
class ProgressBarScaler final : public EngineBehaviour, public ICustomUiComponent {
 public:
  static void Describe(engine::TypeBuilder<ProgressBarScaler>& type);

  // The inputs, read in each frame. Progress runs from 0 to 1, and the scales are the shares of the
  // parent that the bar has at these ends.
  engine::RectangleEdge edge = engine::RectangleEdge::Left;
  float progress = 0;
  float minimumScale = 0;
  float maximumScale = 1;

  void OnStart() override;
  void OnFrame() override;

 private:
  void Initialise();

  engine::Ref<engine::RectTransform> localTransform_;
  engine::Ref<engine::RectTransform> parentTransform_;
  // The distances from the parent's edges, as shares of its size.
  glm::vec2 low_{0};
  glm::vec2 high_{0};
};

}  // namespace Brumbold::Ui
