#pragma once

#include <string>

#include "engine/animation/clip_player.h"
#include "engine/base/event.h"
#include "engine/ui/image.h"
#include "engine/ui/text_graphic.h"
#include "game/idle/scene_controllers.h"

namespace Game {

// Floats above whoever it was placed below and shows how far his waiting or doing has come, and
// what he has paid. All meters stand side by side below one object, "Progress Meters", and follow
// their owners.
class ProgressMeter final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<ProgressMeter>& type);

  // Faces the stadium's camera from now on; without this call the meter keeps its authored turn.
  void OnInitialise(const engine::Ref<IdleGame>& game);

  // From 0 to 1. Small changes are left out, except near the end.
  float GetProgress() const;
  void SetProgress(float progress);
  // The meter is shown while it is both.
  void SetActive(bool active);
  bool IsActive() const { return active_; }
  void SetVisible(bool visible);
  bool IsVisible() const { return visible_; }
  // Above the usual height.
  void SetExtraOffset(float offset) { extraOffset_ = offset; }
  float GetExtraOffset() const { return extraOffset_; }

  void CollectMoney(const std::string& amount);
  // All meters at once.
  static void ToggleProgressHolder(bool shown);

  void OnCreated() override;
  void OnEnabled() override;
  void OnLateFrame() override;
  void OnDestroyed() override;

 private:
  void RefreshRotation();
  void RefreshShown();

  engine::Ref<engine::SceneObject> background_;
  engine::Ref<engine::Image> progressImage_;
  engine::Ref<engine::ClipPlayer> animation_;
  engine::Ref<engine::TextGraphic> coins_;
  engine::Ref<engine::TextGraphic> coinsShadow_;
  // Appears on the ground below the owner when he pays.
  engine::Ref<engine::SceneObject> coinsEffect_;
  float extraOffset_ = 0;

  engine::Ref<engine::Transform> owner_;
  float height_ = 0;
  bool active_ = true;
  bool visible_ = true;
  engine::Ref<IDragCameraController> camera_;
  engine::Subscription cameraTurns_;
};

}  // namespace Game
