#pragma once

#include <map>
#include <vector>

#include "engine/animation/clip_player.h"
#include "framework/ui/binding/controls/ui_interactable_populator.h"

namespace Brumbold::Ui {

// Reports clicks and holds of a button to the button's data node, which raises the events for them.
// Also reports the back key if the node's backButtonMode asks for it.
//
// The back key only works while nothing covers the centre of the button, so that only the topmost
// panel reacts to it.
class UiButtonPopulator : public BoundPopulator<UiDataStorageNodeButton, UiInteractablePopulator>,
                          public engine::IPointerDownHandler,
                          public engine::IPointerUpHandler {
 public:
  static void Describe(engine::TypeBuilder<UiButtonPopulator>& type);

  // Returns the object that a press on the centre of `object` would hit, or an empty reference if
  // there is none.
  static engine::Ref<engine::SceneObject> FindTopmost(const engine::SceneObject& object);

  bool HasButtonData() const { return static_cast<bool>(node_); }
  const engine::Ref<engine::Button>& GetButtonComponent() const { return button_; }
  void SetButtonComponent(const engine::Ref<engine::Button>& button) { button_ = button; }

  void OnEnabled() override;
  void OnPointerDown(engine::PointerEventData& data) override;
  void OnPointerUp(engine::PointerEventData& data) override;
  void OnPointerClick(engine::PointerEventData& data) override;

 protected:
  bool Setup() override;
  void Initialise() override;
  void Feedback() override;

 private:
  using Animation = UiDataStorageNodeButton::Animation;
  enum class ClickState { PressedUp = 0, PressedDown = 1, Clicked = 2 };

  void StopHoldTimer() { holdStartTime_.reset(); }
  bool IsAccidentalSwipe(const engine::PointerEventData& data) const;
  void HandleClickState(ClickState state, engine::PointerEventData* data);
  // Lets the back key press the button, if the data node allows it. Returns whether the key pressed
  // or released the button in this frame.
  bool HandleBackKey();
  // Whether a press on the centre of the button would reach the button.
  bool IsCentreUncovered() const;
  void CheckHold();
  void CheckMultiTouch();

  void LoadAnimations();
  void StartAnimation();
  void StopAnimation();

  bool multiTouchCancelsButtonInteraction_ = false;
  // Whether to ignore quick swipes that happen to end on the button.
  bool preventAccidentalSwipeTouch_ = false;
  float accidentalSwipeMaxTime_ = 0.25f;
  float accidentalSwipeMinDistance_ = 10;
  // How long the player must press the button for a hold, in seconds. 0 disables holding.
  float holdDownDuration_ = 0;
  engine::Ref<engine::ClipPlayer> animationBehaviour_;

  std::map<Animation, engine::Ref<engine::AnimationClip>> animationMap_;
  FloatValue holdDuration_;
  // The presses, releases and clicks since the last Feedback call.
  std::vector<ClickState> clickStates_;
  // True from a press of the button until all fingers are lifted.
  bool hasBeenTouchedDown_ = false;
  // Whether to ignore the current press, because a second finger has touched the screen.
  bool isPressCancelled_ = false;
  // The game time at which the last press began.
  double timeOnTouchDown_ = 0;
  // When the current press began, to detect a hold. Empty if the button isn't pressed, or if the
  // hold has already been reported.
  std::optional<double> holdStartTime_;
  // Whether the last press has been reported as a hold. If so, the click at its end is ignored.
  bool isHoldReported_ = false;
  // True while the back key presses the button.
  bool isBackKeyDown_ = false;
};

}  // namespace Brumbold::Ui
