#include "game/tutorial/tutorial_character.h"

#include "engine/type/type_builder.h"
#include "game/tutorial/tutorial_targets.h"

namespace Game {

void TutorialCharacter::Describe(engine::TypeBuilder<TutorialCharacter>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(TutorialCharacter, panel_, gestureAnimator_, stepMainText_, stepExitText_,
                 skipText_);
}
ENGINE_REGISTER_TYPE(TutorialCharacter);

void TutorialCharacter::Setup() {
  GetSceneObject()->SetActive(false);
}

void TutorialCharacter::SetGesture(HandGesture gesture) {
  gestureAnimator_->SetBool("move", gesture == HandGesture::move);
  gestureAnimator_->SetBool("pinch", gesture == HandGesture::pinch);
}

void TutorialCharacter::SetPosition(CharacterPosition position) {
  // All other positions are the same place.
  const bool isCoachShown = position != CharacterPosition::Disabled;
  // The animation shows or hides the panel with the coach.
  gestureAnimator_->SetBool("panel", isCoachShown);
  if (isCoachShown) {
    GetSceneObject()->SetActive(true);
  }
  ShowCoveredPart(!isCoachShown);
}

float TutorialCharacter::ChooseCentre(const std::optional<engine::Rectangle>& place) const {
  // The skip button sticks out this far above the panel.
  constexpr float skipButtonHeight = 50;
  const float usualCentre = panel_->GetAnchoredPosition().y;
  const float halfHeight = panel_->GetSizeDelta().y / 2;
  const bool isUsualPlaceFree = !place || place->y >= usualCentre + halfHeight + skipButtonHeight ||
                                place->MaxY() <= usualCentre - halfHeight;
  if (isUsualPlaceFree) {
    return usualCentre;
  }
  const float centreBelow = place->y - skipButtonHeight - halfHeight;
  const float centreAbove = place->MaxY() + halfHeight;
  // In a narrow gap below the element, the coach may touch the edge of the screen.
  const bool isRoomBelow = centreBelow - halfHeight >= 0;
  return isRoomBelow ? centreBelow : centreAbove;
}

void TutorialCharacter::KeepClearOf(const std::optional<engine::Rectangle>& place) {
  // Move the whole coach instead of the panel, because the panel's position is the usual place.
  const float offsetY = ChooseCentre(place) - panel_->GetAnchoredPosition().y;
  const auto whole = GetTransform().As<engine::RectTransform>();
  if (whole->GetAnchoredPosition().y != offsetY) {
    whole->SetAnchoredPosition({0, offsetY});
  }
}

void TutorialCharacter::ShowCoveredPart(bool show) {
  // Search for the object only once.
  if (!coveredPart_) {
    const engine::Ref<engine::SceneObject> object = TutorialTargets::FindWithTag("CoachPlace");
    coveredPart_ = object ? object->GetComponent<engine::CanvasGroup>() : nullptr;
  }
  if (coveredPart_) {
    coveredPart_->SetAlpha(show ? 1 : 0);
    coveredPart_->SetBlocksRaycasts(show);
  }
}

void TutorialCharacter::SetText(const std::string& mainText, const std::string& exitText) {
  stepMainText_->SetText(mainText);
  stepExitText_->SetText(exitText);
}

}  // namespace Game
