#pragma once

#include <string>
#include <vector>

#include "engine/maths/geometry.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/image.h"

namespace Brumbold::Ui {

// Marks an image that hides the game world behind it while it is fully opaque.
class Occluder final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<Occluder>& type);

  // Of all canvas groups on the object and above it.
  float GetAlpha() const;
  // The hidden part of the screen, in pixels. False, and an empty area, while nothing is hidden.
  bool GetOccludedArea(engine::Rectangle& area) const;

  void OnEnabled() override;
  void OnParentChanged() override;
  void OnCanvasGroupChanged() override;

 private:
  engine::Ref<engine::Image> image_;
  // The name of the material's value that fades the image as well; usually empty.
  std::string imageAlphaShaderProperty_;
  std::vector<engine::Ref<engine::CanvasGroup>> canvasGroupList_;
};

}  // namespace Brumbold::Ui
