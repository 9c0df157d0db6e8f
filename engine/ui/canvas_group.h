#pragma once

#include "engine/scene/component.h"
#include "engine/ui/graphic.h"

namespace engine {

// Fades and blocks everything below its object at once. Its changes reach the components below by
// OnCanvasGroupChanged.
class CanvasGroup final : public Component, public RaycastFilter {
 public:
  static void Describe(TypeBuilder<CanvasGroup>& type);

  // Kept as it is set, also outside 0..1.
  float GetAlpha() const { return alpha_; }
  void SetAlpha(float alpha);
  // Whether buttons and other controls below answer.
  bool IsInteractable() const { return interactable_; }
  void SetInteractable(bool interactable);
  // Whether graphics below take touches.
  bool BlocksRaycasts() const { return blocksRaycasts_; }
  void SetBlocksRaycasts(bool blocks);
  // Leaves out the groups above.
  bool IgnoresParentGroups() const { return ignoreParentGroups_; }
  void SetIgnoresParentGroups(bool ignores);

  bool IsRaycastLocationValid(const glm::vec2&, const Ref<Camera>&) const override {
    return blocksRaycasts_;
  }

  // Of all groups that reach the object.
  static float GetAlphaAt(const SceneObject& object);
  static bool IsInteractableAt(const SceneObject& object);

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void Announce() const;

  float alpha_ = 1;
  bool interactable_ = true;
  bool blocksRaycasts_ = true;
  bool ignoreParentGroups_ = false;
};

}  // namespace engine
