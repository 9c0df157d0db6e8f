#pragma once

#include <vector>

#include "engine/ui/graphic.h"

namespace Brumbold::Ui {

// An invisible element that catches touches, except within its holes.
class NonDrawingGraphic final : public engine::Graphic {
 public:
  static void Describe(engine::TypeBuilder<NonDrawingGraphic>& type);

  void AddHole(const engine::Ref<engine::RectTransform>& hole) { holeList_.push_back(hole); }
  void RemoveHole(const engine::Ref<engine::RectTransform>& hole) { std::erase(holeList_, hole); }

  // Nothing is drawn, so there is nothing to update.
  void SetVerticesDirty() override {}
  void SetMaterialDirty() override {}

  bool Raycast(const glm::vec2& screenPoint,
               const engine::Ref<engine::Camera>& eventCamera) const override;

 private:
  std::vector<engine::Ref<engine::RectTransform>> holeList_;
};

}  // namespace Brumbold::Ui
