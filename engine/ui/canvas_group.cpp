/*
 * Combines the canvas groups on an object and its parents into one alpha and one interactable
 * state, worked out afresh for each query by walking up the tree. Changes are announced in two
 * directions: those that affect fading make the canvases above rebuild their item lists, and those
 * that affect interaction call a hook on the components below. Enabling, disabling and ignoring
 * parent groups can affect both, so they do both.
 */
#include "engine/ui/canvas_group.h"

#include "engine/scene/hook_calls.h"
#include "engine/type/type_builder.h"
#include "engine/ui/canvas.h"

namespace engine {

namespace {

// Calls the function for each enabled group that affects the object, from the object upwards.
template <typename Function>
void VisitGroups(const SceneObject& object, const Function& visit) {
  for (Ref<const SceneObject> at(&object); at; at = at->GetParent()) {
    // The walk includes the object's own group. A disabled group is skipped along with its setting
    // to ignore parents, so groups further up still count.
    const Ref<CanvasGroup> group = at->GetComponent<CanvasGroup>();
    if (group && group->IsEnabled()) {
      visit(*group);
      // Checked after the visit, because a group that ignores its parents still applies its own
      // values.
      if (group->IgnoresParentGroups()) {
        return;
      }
    }
  }
}

}  // namespace

void CanvasGroup::Describe(TypeBuilder<CanvasGroup>& type) {
  type.Base<Component>();
  type.Base<RaycastFilter>();
  type.Property("alpha", &CanvasGroup::GetAlpha, &CanvasGroup::SetAlpha);
  type.Property("interactable", &CanvasGroup::IsInteractable, &CanvasGroup::SetInteractable);
  type.Property("blocksRaycasts", &CanvasGroup::BlocksRaycasts, &CanvasGroup::SetBlocksRaycasts);
  type.Property("ignoreParentGroups", &CanvasGroup::IgnoresParentGroups,
                &CanvasGroup::SetIgnoresParentGroups);
}
ENGINE_REGISTER_TYPE(CanvasGroup);

void CanvasGroup::SetAlpha(float alpha) {
  if (alpha_ != alpha) {
    alpha_ = alpha;
    Canvas::MarkItemsDirtyAbove(*GetSceneObject());
  }
}

void CanvasGroup::SetInteractable(bool interactable) {
  if (interactable_ != interactable) {
    interactable_ = interactable;
    NotifyTree();
  }
}

void CanvasGroup::SetBlocksRaycasts(bool blocks) {
  // Needs no notification, because IsRaycastLocationValid reads the flag at each call.
  blocksRaycasts_ = blocks;
}

void CanvasGroup::SetIgnoresParentGroups(bool ignores) {
  if (ignoreParentGroups_ != ignores) {
    ignoreParentGroups_ = ignores;
    Canvas::MarkItemsDirtyAbove(*GetSceneObject());
    NotifyTree();
  }
}

float CanvasGroup::GetAlphaAt(const SceneObject& object) {
  float alpha = 1;
  // Alphas of 0.5 on the object and 0.5 on its parent give 0.25, or 0.5 if the object's group
  // ignores its parents. Without groups, the result is 1.
  VisitGroups(object, [&alpha](const CanvasGroup& group) { alpha *= group.alpha_; });
  return alpha;
}

bool CanvasGroup::IsInteractableAt(const SceneObject& object) {
  bool interactable = true;
  VisitGroups(object, [&interactable](const CanvasGroup& group) {
    interactable = interactable && group.interactable_;
  });
  return interactable;
}

void CanvasGroup::OnEnabled() {
  Canvas::MarkItemsDirtyAbove(*GetSceneObject());
  NotifyTree();
}

void CanvasGroup::OnDisabled() {
  Canvas::MarkItemsDirtyAbove(*GetSceneObject());
  NotifyTree();
}

void CanvasGroup::NotifyTree() const {
  // The setters are also called while the group is being loaded. OnEnabled notifies the tree
  // afterwards.
  if (!HasBeenCreated()) {
    return;
  }
  CallHookInTree(*GetSceneObject(), CanvasGroupHook,
                 [](Component& component) { component.OnCanvasGroupChanged(); });
}

}  // namespace engine
