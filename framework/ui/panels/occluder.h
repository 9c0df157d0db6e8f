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

  // Returns the product of the alpha values of all canvas groups on the object and its parents.
  float GetAlpha() const;
  // Sets `area` to the part of the screen that the image hides, in pixels. If the image hides
  // nothing, returns false and sets `area` to an empty rectangle.
  bool GetOccludedArea(engine::Rectangle& area) const;

  void OnEnabled() override;
  void OnParentChanged() override;
  void OnCanvasGroupChanged() override;

 private:
  engine::Ref<engine::Image> image_;
  // The name of a material property that also fades the image. Usually empty.
  std::string imageAlphaShaderProperty_;
  std::vector<engine::Ref<engine::CanvasGroup>> canvasGroupList_;
};

}  // namespace Brumbold::Ui
