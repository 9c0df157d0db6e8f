#include "game/tutorial/tutorial_character.h"

#include "engine/type/type_builder.h"

namespace Game {

void TutorialCharacter::Describe(engine::TypeBuilder<TutorialCharacter>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(TutorialCharacter, gestureAnimator_, stepMainText_, stepExitText_);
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
}

void TutorialCharacter::SetText(const std::string& mainText, const std::string& exitText) {
  stepMainText_->SetText(mainText);
  stepExitText_->SetText(exitText);
}

}  // namespace Game
