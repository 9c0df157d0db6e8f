#include "framework/ui/widgets/skew_image.h"

#include <algorithm>

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void SkewImage::Describe(engine::TypeBuilder<SkewImage>& type) {
  type.Base<Image>();
  const auto add = [&type]<typename Value>(const char* name, Value SkewImage::*member) {
    type.Property(
        name, [member](const SkewImage& image) { return image.*member; },
        [member](SkewImage& image, const Value& value) { image.Change(image.*member, value); });
  };
  add("skewingMode", &SkewImage::skewingMode_);
  add("uniformSide", &SkewImage::uniformSide_);
  add("skewAngle", &SkewImage::skewAngle_);
}
ENGINE_REGISTER_TYPE(SkewImage);

void SkewImage::PopulateMesh(engine::UiMesh& mesh) {
  Image::PopulateMesh(mesh);
  if (mesh.indices.empty() ||
      (skewingMode_ != SkewMode::Horizontal && skewingMode_ != SkewMode::Vertical)) {
    return;
  }
  // Vertices move along the skewed axis. How far depends on their position on the other axis.
  const int skewedAxis = skewingMode_ == SkewMode::Horizontal ? 0 : 1;
  const int otherAxis = 1 - skewedAxis;
  const auto [lowest, highest] = std::ranges::minmax_element(
      mesh.vertices, {},
      [otherAxis](const engine::UiVertex& vertex) { return vertex.position[otherAxis]; });
  const float min = lowest->position[otherAxis];
  const float max = highest->position[otherAxis];
  if (min == max) {
    return;
  }
  const float skewFactor = skewAngle_ / maxSkewAngle *
                           GetRectTransform()->GetRectangle().Size()[skewedAxis] / (max - min);
  for (engine::UiVertex& vertex : mesh.vertices) {
    vertex.position[skewedAxis] += skewFactor * GetDistance(vertex.position[otherAxis], min, max);
  }
}

float SkewImage::GetDistance(float position, float min, float max) const {
  // These formulas expect the pivot in the centre of the image, so that min is -max.
  switch (uniformSide_) {
    case UniformSide::Center:
      // The average of the vertex's position and that of the image's nearest side.
      return (position > 0 ? max + position : min + position) * 0.5f;
    case UniformSide::SideOne:
      return max - position;
    case UniformSide::SideTwo:
      return max + position;
  }
  throw engine::NotImplementedError("No such state was found: " +
                                    engine::GetEnumerationName(uniformSide_));
}

}  // namespace Brumbold::Ui
