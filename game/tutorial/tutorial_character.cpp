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
  const bool isCoachShown = position != CharacterPosition::Disabled;
  gestureAnimator_->SetBool("panel", isCoachShown);
  if (isCoachShown) {
    GetSceneObject()->SetActive(true);
  }
  HideCoveredParts(isCoachShown);
}

void TutorialCharacter::KeepClearOf(const std::optional<engine::Rectangle>& place,
                                    DefaultPlace defaultPlace) {
  // The skip button sticks out this far above the panel.
  constexpr float gap = 50;
  constexpr float edge = 20;
  const float centreY = panel_->GetAnchoredPosition().y;
  const float halfHeight = panel_->GetSizeDelta().y / 2;
  const auto isFree = [&](float height) {
    return !place || place->y >= height + halfHeight + gap || place->MaxY() <= height - halfHeight;
  };
  float offsetY = 0;
  if (defaultPlace == DefaultPlace::ScreenBottom && isFree(edge + halfHeight)) {
    offsetY = edge + halfHeight - centreY;
  } else if (!isFree(centreY)) {
    offsetY = place->y - gap - halfHeight - centreY;
    if (centreY - halfHeight + offsetY < 0) {
      offsetY = place->MaxY() + halfHeight - centreY;
    }
  }
  const auto whole = GetTransform().As<engine::RectTransform>();
  if (whole->GetAnchoredPosition().y != offsetY) {
    whole->SetAnchoredPosition({0, offsetY});
  }
}

void TutorialCharacter::HideCoveredParts(bool isCoachShown) {
  constexpr std::array tags{"CoachPlace", "CoachPlaceOffers"};
  for (std::size_t index = 0; index < coveredParts_.size(); ++index) {
    engine::Ref<engine::CanvasGroup>& group = coveredParts_[index];
    if (!group) {
      const engine::Ref<engine::SceneObject> object = TutorialTargets::FindWithTag(tags[index]);
      group = object ? object->GetComponent<engine::CanvasGroup>() : nullptr;
    }
    if (group) {
      // Only make the objects invisible. If they were deactivated, the boosts' buttons would stop
      // counting down the remaining time.
      group->SetAlpha(isCoachShown ? 0 : 1);
      group->SetBlocksRaycasts(!isCoachShown);
    }
  }
}

void TutorialCharacter::SetText(const std::string& mainText, const std::string& exitText) {
  stepMainText_->SetText(mainText);
  stepExitText_->SetText(exitText);
}

}  // namespace Game
