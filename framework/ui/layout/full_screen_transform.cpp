#include "framework/ui/layout/full_screen_transform.h"

#include "engine/maths/rotation.h"
#include "engine/type/type_builder.h"
#include "framework/utilities/maths/vector_extensions.h"

namespace Brumbold::Ui {

void FullScreenTransform::Describe(engine::TypeBuilder<FullScreenTransform>& type) {
  type.Base<Component>();
  type.Base<ILayoutSelfController>();
  ENGINE_MEMBERS(FullScreenTransform, canvas_);
}
ENGINE_REGISTER_TYPE(FullScreenTransform);

engine::Ref<engine::Canvas> FullScreenTransform::GetRootCanvas() const {
  return canvas_ ? canvas_->GetRootCanvas() : nullptr;
}

void FullScreenTransform::Adjust() {
  const engine::Ref<engine::Canvas> root = GetRootCanvas();
  const engine::Ref<engine::RectTransform> element = GetTransform().As<engine::RectTransform>();
  if (!IsActiveAndEnabled() || !root || !element) {
    return;
  }
  const glm::vec2 size = root->GetPixelRectangle().Size();
  element->SetAnchorMin(glm::vec2(0.5f));
  element->SetAnchorMax(glm::vec2(0.5f));
  element->SetPivot(glm::vec2(0.5f));
  element->SetSizeDelta(size / root->GetScaleFactor());

  // The setters above ignore unchanged values. Those below always update everything below the
  // element, so only call them if the value has changed. Compare the position approximately,
  // because it has rounding errors.
  const glm::vec3 position(size / 2.0f, 0);
  if (!Vector3Extensions::Approximately(element->GetPosition(), position)) {
    element->SetPosition(position);
  }
  if (element->GetRotation() != engine::noRotation) {
    element->SetRotation(engine::noRotation);
  }
  // Give the element the same scale as the root canvas, whatever the scale of its parent.
  glm::vec3 scale = root->GetTransform()->GetLocalScale();
  if (const engine::Ref<engine::Transform> parent = element->GetParent()) {
    const glm::vec3 parentScale = parent->GetScale();
    for (int axis = 0; axis < 3; ++axis) {
      // Avoid dividing by zero. A parent with a scale of 0 is invisible anyway.
      scale[axis] = parentScale[axis] != 0 ? scale[axis] / parentScale[axis] : 0;
    }
  }
  if (element->GetLocalScale() != scale) {
    element->SetLocalScale(scale);
  }
}

}  // namespace Brumbold::Ui
