#pragma once

#include <optional>
#include <string>

#include "engine/animation/animator.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/text_graphic.h"

namespace Game {

// The finger movement that the coach's hand shows. The enumerators have the names of the animator's
// parameters.
enum class HandGesture { move = 0, pinch = 1, None = 2 };
ENGINE_ENUMERATION(HandGesture, move, pinch, None);

// Whether the coach is shown. Raised and Central both show the coach, in the same place.
enum class CharacterPosition { Raised = 0, Central = 1, Disabled = 2 };
ENGINE_ENUMERATION(CharacterPosition, Raised, Central, Disabled);

// The coach who guides the player through the tutorial, with a speech bubble.
class TutorialCharacter final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<TutorialCharacter>& type);

  // Hides the coach until SetPosition is called.
  void Setup();
  void SetGesture(HandGesture gesture);
  void SetPosition(CharacterPosition position);
  // Moves the coach to the usual place. If the coach would cover the UI element in the rectangle
  // `place`, moves the coach above or below it instead. The rectangle is in canvas units.
  void KeepClearOf(const std::optional<engine::Rectangle>& place);
  void SetText(const std::string& mainText, const std::string& exitText);
  void SetSkipText(const std::string& text) { skipText_->SetText(text); }

 private:
  // Returns the height of the panel's centre at which KeepClearOf puts the coach.
  float ChooseCentre(const std::optional<engine::Rectangle>& place) const;
  // Shows or hides the part of the main screen that the coach would overlap.
  void ShowCoveredPart(bool show);

  engine::Ref<engine::RectTransform> panel_;
  engine::Ref<engine::Animator> gestureAnimator_;
  engine::Ref<engine::TextGraphic> stepMainText_;
  engine::Ref<engine::TextGraphic> stepExitText_;
  engine::Ref<engine::TextGraphic> skipText_;

  engine::Ref<engine::CanvasGroup> coveredPart_;
};

}  // namespace Game
