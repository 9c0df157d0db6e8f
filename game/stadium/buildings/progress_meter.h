#pragma once

#include <string>

#include "engine/animation/clip_player.h"
#include "engine/base/event.h"
#include "engine/ui/image.h"
#include "engine/ui/text_graphic.h"
#include "game/idle/scene_controllers.h"

namespace Game {

// Floats above a fan and shows the progress of their wait or activity, and how much they pay. In
// the prefab, the meter is a child of its fan. At run time, all meters move to a common parent,
// "Progress Meters", and follow their fans from there.
class ProgressMeter final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<ProgressMeter>& type);

  // Makes the meter face the stadium's camera. Before this call, it has the rotation from its
  // prefab.
  void OnInitialise(const engine::Ref<IdleGame>& game);

  // From 0 to 1. SetProgress ignores small changes, except near the end.
  float GetProgress() const;
  void SetProgress(float progress);
  // The meter is only shown while it is both active and visible.
  void SetActive(bool active);
  bool IsActive() const { return active_; }
  void SetVisible(bool visible);
  bool IsVisible() const { return visible_; }
  // How far to raise the meter above its usual height.
  void SetExtraOffset(float offset) { extraOffset_ = offset; }
  float GetExtraOffset() const { return extraOffset_; }

  // Shows how much the fan has paid. The money itself is collected elsewhere.
  void CollectMoney(const std::string& amount);
  // Shows or hides the progress meters of all fans.
  static void ToggleProgressHolder(bool shown);

  void OnCreated() override;
  void OnEnabled() override;
  void OnLateFrame() override;
  void OnDestroyed() override;

 private:
  void RefreshRotation();
  void RefreshShown();
  void ShowAmount(const std::string& amount);
  void ShowCoinsOnGround();

  engine::Ref<engine::SceneObject> background_;
  engine::Ref<engine::Image> progressImage_;
  engine::Ref<engine::ClipPlayer> animation_;
  engine::Ref<engine::TextGraphic> coins_;
  engine::Ref<engine::TextGraphic> coinsShadow_;
  // Appears on the ground below the fan when they pay.
  engine::Ref<engine::SceneObject> coinsEffect_;
  float extraOffset_ = 0;

  engine::Ref<engine::Transform> owner_;
  float height_ = 0;
  bool active_ = true;
  bool visible_ = true;
  // Empty until OnInitialise. Until then, the meter keeps the rotation from its prefab.
  engine::Ref<IDragCameraController> camera_;
  engine::Subscription cameraTurns_;
};

}  // namespace Game
