#include "framework/utilities/ui/radial_layout_group.h"

#include <algorithm>

#include "engine/maths/rotation.h"
#include "engine/type/type_builder.h"

namespace Brumbold {

ENGINE_REGISTER_TYPE(RadialLayoutGroup);

void RadialLayoutGroup::Describe(engine::TypeBuilder<RadialLayoutGroup>& type) {
  type.Base<engine::LayoutGroup>();
  AddMember(type, "angle", &RadialLayoutGroup::angle_);
  AddMember(type, "angleOffset", &RadialLayoutGroup::angleOffset_);
  AddMember(type, "segmentRatio", &RadialLayoutGroup::segmentRatio_);
}

void RadialLayoutGroup::OnEnabled() {
  LayoutGroup::OnEnabled();
  Arrange();
}

void RadialLayoutGroup::Arrange() {
  const engine::SceneObject& group = *GetSceneObject();
  const float step = angle_ / static_cast<float>(GetSegmentCount());
  float childAngle = angleOffset_;
  for (std::size_t index = 0; index < group.GetChildCount(); ++index) {
    const engine::Ref<engine::SceneObject> child = group.GetChild(index);
    const engine::Ref<engine::RectTransform> spoke =
        child->GetTransform().As<engine::RectTransform>();
    if (!spoke || !child->IsActiveSelf()) {
      continue;
    }
    // Stretch the child from the centre to the top edge, then turn it around the centre. With a
    // ratio of 1, it is half as wide as the group.
    const float halfWidth = segmentRatio_ * 0.25f;
    spoke->SetAnchorMin({0.5f - halfWidth, 0.5f});
    spoke->SetAnchorMax({0.5f + halfWidth, 1});
    spoke->SetPivot({0.5f, 0});
    spoke->SetLocalPosition(glm::vec3(0));
    spoke->SetLocalRotation(engine::RotationFromEuler({0, 0, -childAngle}));
    childAngle += step;
  }
}

int RadialLayoutGroup::GetSegmentCount() const {
  const engine::SceneObject& group = *GetSceneObject();
  int activeChildren = 0;
  for (std::size_t index = 0; index < group.GetChildCount(); ++index) {
    if (group.GetChild(index)->IsActiveSelf()) {
      ++activeChildren;
    }
  }
  // A full circle also has a segment between the last child and the first.
  const int segments = angle_ >= 360 ? activeChildren : activeChildren - 1;
  return std::max(1, segments);
}

}  // namespace Brumbold
