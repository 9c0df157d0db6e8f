#pragma once

#include <glm/vec2.hpp>
#include <string>

#include "engine/animation/animator.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text_graphic.h"
#include "game/stadium/boosts/rv_scene_object.h"
#include "game/stadium/boosts/ui_timer_border.h"

namespace Game {

// The main screen's button for one power-up, a bonus that the player gets for watching a video.
// Shows how long the offer lasts, and then how long the power-up lasts.
class AdPowerUpButton final : public engine::Component, public IAdPowerUpButton {
 public:
  static void Describe(engine::TypeBuilder<AdPowerUpButton>& type);

  enum class Mode { Offer = 1, Timer = 2 };

  // Sets the button's power-up. Also finds the power-up's object in the stadium, such as the
  // investor's car. Some power-ups have none.
  void Setup(const engine::Ref<IdleGame>& game, RewardedVideoType type,
             const std::string& placementTag);

  RewardedVideoType GetPowerUpType() const override { return type_; }
  const std::string& GetPlacementTag() const { return placementTag_; }
  const engine::Ref<RVSceneObject>& GetRVSceneObject() const { return sceneObject_; }
  // A button can have both modes: Offer to show offers, and Timer to show the remaining time of
  // effects.
  bool HasMode(Mode mode) const;

  // `duration` can be infinite. If an effect is infinite or has no duration, the button shows the
  // amount instead of the remaining time.
  void ShowOffer(float duration);
  void ShowEffect(float duration, double amount, const std::string& prefix);
  void Deactivate();

  bool IsVisible() const;
  // Hiding the button also deactivates it.
  void SetVisible(bool visible);
  // Whether the animation that shows or hides the button is still playing.
  bool IsAnimating() const { return animating_; }
  bool IsEffectActive() const { return effectActive_; }

  float GetHeight() const { return container_->GetRectangle().height; }
  // Puts the button at the top of the buttons' stack.
  void MoveToTop();
  // Moves the button smoothly towards this height, which is 0 at the top of the stack. To be called
  // in each frame.
  void SlideTo(float height);

  float GetRemainingDuration() const;
  std::string GetRemainingTime() const;
  void ExtendTime(float extraSeconds) { duration_ += extraSeconds; }
  void SetTimeLeft(float secondsLeft) { activationTime_ = duration_ - secondsLeft; }
  // Pause and resume the countdown of the effect.
  void Pause();
  void Resume();

  // Called by events of the animation clips.
  void OnFullyShown() { animating_ = false; }
  void OnFullyHidden() { animating_ = false; }

  engine::Event<>& Clicked() { return GetComponent<engine::Button>()->Clicked(); }
  // Raised when the time of the button's offer or power-up is over. If the popup that offers the
  // video is open, the event waits until the popup is closed.
  engine::Event<>& Expired() { return expired_; }

  void OnCreated() override;
  void OnFrame() override;

 private:
  void Start(float duration);

  // A bit mask of Mode. Set in data files.
  int mode_ = 3;
  engine::Ref<UiTimerBorder> uiTimerBorder_;

  engine::Ref<IdleGame> game_;
  RewardedVideoType type_ = RewardedVideoType::Undefined;
  std::string placementTag_;
  engine::Ref<RVSceneObject> sceneObject_;
  engine::Ref<engine::RectTransform> container_;
  glm::vec2 velocity_{0, 0};
  engine::Ref<engine::Animator> animator_;
  engine::Ref<engine::TextGraphic> timeLabel_;

  // Seconds of game time since the offer or the effect began.
  float activationTime_ = 0;
  float duration_ = 0;
  bool effectActive_ = false;
  bool displayingValue_ = false;
  bool animating_ = false;
  engine::EventSource<> expired_;
};

}  // namespace Game
