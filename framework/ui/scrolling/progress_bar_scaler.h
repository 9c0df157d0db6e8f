#pragma once

#include "engine/ui/rect_transform.h"
#include "framework/kernel/engine_behaviour.h"

namespace Brumbold::Ui {

// Marks a UI component that belongs to the framework, not to the engine.
class ICustomUiComponent {
 public:
  virtual ~ICustomUiComponent() = default;
};

// Resizes a bar that starts at one edge of its parent.
class ProgressBarScaler final : public EngineBehaviour, public ICustomUiComponent {
 public:
  static void Describe(engine::TypeBuilder<ProgressBarScaler>& type);

  // `progress` runs from 0 to 1. minimumScale and maximumScale are the bar's size at progress 0 and
  // 1, as fractions of the parent's size. These members are read in every frame.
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
  // The bar's distances from the edges of its parent, as fractions of the parent's size.
  glm::vec2 lowerInset_{0};
  glm::vec2 upperInset_{0};
};

}  // namespace Brumbold::Ui
