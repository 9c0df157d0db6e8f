#include "framework/utilities/ui/radial_layout_group.h"

#include <algorithm>

#include "engine/maths/rotation.h"
#include "engine/type/type_builder.h"

namespace Brumbold {

ENGINE_REGISTER_TYPE(RadialLayoutGroup);

void RadialLayoutGroup::Describe(engine::TypeBuilder<RadialLayoutGroup>& type) {
  type.Base<engine::LayoutGroup>();
  type.Member("angle", &RadialLayoutGroup::angle);
  type.Member("angleOffset", &RadialLayoutGroup::angleOffset);
  type.Member("segmentRatio", &RadialLayoutGroup::segmentRatio);
}

void RadialLayoutGroup::Arrange() {
  const engine::SceneObject& group = *GetSceneObject();
  const float step = angle / static_cast<float>(GetSegmentCount());
  float childAngle = angleOffset;
  for (std::size_t index = 0; index < group.GetChildCount(); ++index) {
    const engine::Ref<engine::SceneObject> child = group.GetChild(index);
    const engine::Ref<engine::RectTransform> spoke =
        child->GetTransform().As<engine::RectTransform>();
    if (!spoke || !child->IsActiveSelf()) {
      continue;
    }
    spoke->SetAnchorMin({0.5f - segmentRatio * 0.25f, 0.5f});
    spoke->SetAnchorMax({0.5f + segmentRatio * 0.25f, 1});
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
    activeChildren += group.GetChild(index)->IsActiveSelf() ? 1 : 0;
  }
  return std::max(1, angle >= 360 ? activeChildren : activeChildren - 1);
}

}  // namespace Brumbold
