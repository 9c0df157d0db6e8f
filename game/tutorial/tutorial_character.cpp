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
  const bool isShown = position != CharacterPosition::Disabled;
  gestureAnimator_->SetBool("panel", isShown);
  if (isShown) {
    GetSceneObject()->SetActive(true);
  }
  HideCoveredParts(isShown);
}

void TutorialCharacter::KeepClearOf(const std::optional<engine::Rectangle>& place, Ground ground) {
  // Leaves room for the button on the speech bubble.
  constexpr float gap = 50;
  constexpr float edge = 20;
  const float middle = panel_->GetAnchoredPosition().y;
  const float half = panel_->GetSizeDelta().y / 2;
  const auto isFree = [&](float height) {
    return !place || place->y >= height + half + gap || place->MaxY() <= height - half;
  };
  float step = 0;
  if (ground == Ground::ScreenBottom && isFree(edge + half)) {
    step = edge + half - middle;
  } else if (!isFree(middle)) {
    step = place->y - gap - half - middle;
    if (middle - half + step < 0) {
      step = place->MaxY() + half - middle;
    }
  }
  const auto whole = GetTransform().As<engine::RectTransform>();
  if (whole->GetAnchoredPosition().y != step) {
    whole->SetAnchoredPosition({0, step});
  }
}

void TutorialCharacter::HideCoveredParts(bool isShown) {
  constexpr std::array tags{"CoachPlace", "CoachPlaceOffers"};
  for (std::size_t index = 0; index < covered_.size(); ++index) {
    engine::Ref<engine::CanvasGroup>& group = covered_[index];
    if (!group) {
      const engine::Ref<engine::SceneObject> object = TutorialTargets::FindWithTag(tags[index]);
      group = object ? object->GetComponent<engine::CanvasGroup>() : nullptr;
    }
    if (group) {
      // Don't deactivate the objects, because the buttons of boosts also count down their time.
      group->SetAlpha(isShown ? 0 : 1);
      group->SetBlocksRaycasts(!isShown);
    }
  }
}

void TutorialCharacter::SetText(const std::string& mainText, const std::string& exitText) {
  stepMainText_->SetText(mainText);
  stepExitText_->SetText(exitText);
}

}  // namespace Game
