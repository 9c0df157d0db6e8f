#pragma once

#include "engine/scene/component.h"
#include "engine/ui/graphic.h"

namespace engine {

// Fades its scene object and everything below it, and can make them ignore touches and clicks.
// After a change that may enable or disable controls, calls OnCanvasGroupChanged on all components
// on the object and below it.
class CanvasGroup final : public Component, public RaycastFilter {
 public:
  static void Describe(TypeBuilder<CanvasGroup>& type);

  // Values outside of 0..1 are not clamped.
  float GetAlpha() const { return alpha_; }
  void SetAlpha(float alpha);
  // Whether buttons and other controls react to the player.
  bool IsInteractable() const { return interactable_; }
  void SetInteractable(bool interactable);
  // Whether the group's graphics receive touches. If not, touches reach what is behind them.
  bool BlocksRaycasts() const { return blocksRaycasts_; }
  void SetBlocksRaycasts(bool blocks);
  // Whether the canvas groups above this one have no effect here.
  bool IgnoresParentGroups() const { return ignoreParentGroups_; }
  void SetIgnoresParentGroups(bool ignores);

  bool IsRaycastLocationValid(const glm::vec2&, const Ref<Camera>&) const override {
    return blocksRaycasts_;
  }

  // The combined values of all canvas groups that affect the object.
  static float GetAlphaAt(const SceneObject& object);
  static bool IsInteractableAt(const SceneObject& object);

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void NotifyTree() const;

  float alpha_ = 1;
  bool interactable_ = true;
  bool blocksRaycasts_ = true;
  bool ignoreParentGroups_ = false;
};

}  // namespace engine
