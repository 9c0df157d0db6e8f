#pragma once

#include <map>
#include <vector>

#include "engine/animation/clip_player.h"
#include "framework/ui/binding/controls/ui_interactable_populator.h"

namespace Brumbold::Ui {

// Presses a button's node: by the pointer, by the back key where the node wants that, and by
// holding.
//
// A press by the back key goes to a button only when nothing covers its middle, so that of several
// panels the topmost one answers.
class UiButtonPopulator : public BoundPopulator<UiDataStorageNodeButton, UiInteractablePopulator>,
                          public engine::IPointerDownHandler,
                          public engine::IPointerUpHandler {
 public:
  static void Describe(engine::TypeBuilder<UiButtonPopulator>& type);

  // What a press on the element's middle would meet; empty for nothing.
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

  void EndHold() { pressedTime_.reset(); }
  bool IsAccidentalSwipe(const engine::PointerEventData& data) const;
  void Answer(ClickState state, engine::PointerEventData* data);
  // Whether the back key has worked on the button in this frame.
  bool AnswerBackKey();
  // Whether it is the topmost that a press on its middle would reach.
  bool IsAccessible() const;
  void CheckHold();
  void CheckOtherFingers();

  void LoadAnimations();
  void StartAnimation();
  void StopAnimation();

  bool multiTouchCancelsButtonInteraction_ = false;
  // Guards against a quick flick that happens to end on the button.
  bool preventAccidentalSwipeTouch_ = false;
  float accidentalSwipeMaxTime_ = 0.25f;
  float accidentalSwipeMinDistance_ = 10;
  // Seconds, 0 for a button that is never held.
  float holdDownDuration_ = 0;
  engine::Ref<engine::ClipPlayer> animationBehaviour_;

  std::map<Animation, engine::Ref<engine::AnimationClip>> animationMap_;
  FloatValue holdDuration_;
  // Since the last feedback.
  std::vector<ClickState> clickStates_;
  // Until all fingers are lifted.
  bool hasBeenTouchedDown_ = false;
  bool cancelButtonInteractionsAfterTouchedDown_ = false;
  // In game time, as the next one: of the press that may still turn into a hold.
  double timeOnTouchDown_ = 0;
  std::optional<double> pressedTime_;
  // The click of a press that was a hold does not count.
  bool wasHeld_ = false;
};

}  // namespace Brumbold::Ui
