#include "framework/ui/binding/selectors/leaving_element.h"

#include "engine/tweens/property_tweens.h"
#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void LeavingElement::Describe(engine::TypeBuilder<LeavingElement>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(LeavingElement, window_, duration_, smallest_);
}
ENGINE_REGISTER_TYPE(LeavingElement);

void LeavingElement::SetShown(const engine::Ref<engine::SceneObject>& object, bool shown) {
  const engine::Ref<LeavingElement> leaving = object->GetComponent<LeavingElement>();
  if (!leaving || !object->IsActiveInHierarchy()) {
    // There is no animation, or nobody could see it.
    object->SetActive(shown);
  } else if (shown) {
    leaving->CancelLeaving();
  } else {
    leaving->StartLeaving();
  }
}

void LeavingElement::OnDisabled() {
  if (isLeaving_) {
    CancelLeaving();
    // If a parent was deactivated while this object was fading out, deactivate the object too, so
    // that it doesn't reappear with its parent.
    GetSceneObject()->SetActive(false);
  }
}

void LeavingElement::StartLeaving() {
  if (isLeaving_) {
    return;
  }
  isLeaving_ = true;
  const auto group = GetComponent<engine::CanvasGroup>();
  group->SetBlocksRaycasts(false);
  engine::FadeTo(group, 0, duration_).InRealTime().Then([this] {
    // This calls OnDisabled, which restores the object's normal look for the next time.
    GetSceneObject()->SetActive(false);
  });
  engine::ScaleTo(window_, glm::vec3(smallest_), duration_).InRealTime();
}

void LeavingElement::CancelLeaving() {
  if (!isLeaving_) {
    return;
  }
  isLeaving_ = false;
  const auto group = GetComponent<engine::CanvasGroup>();
  engine::StopTweens(group);
  engine::StopTweens(window_);
  group->SetBlocksRaycasts(true);
  group->SetAlpha(1);
  window_->SetLocalScale(glm::vec3(1));
}

}  // namespace Brumbold::Ui
