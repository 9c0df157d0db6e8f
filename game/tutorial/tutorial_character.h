#pragma once

#include <array>
#include <optional>
#include <string>

#include "engine/animation/animator.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/text_graphic.h"

namespace Game {

// The finger movement that the coach's hand shows. The names are those of the animator's
// parameters.
enum class HandGesture { move = 0, pinch = 1, None = 2 };
ENGINE_ENUMERATION(HandGesture, move, pinch, None);

// Raised and central look alike.
enum class CharacterPosition { Raised = 0, Central = 1, Disabled = 2 };
ENGINE_ENUMERATION(CharacterPosition, Raised, Central, Disabled);

// The coach who leads the player, with what he says.
class TutorialCharacter final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<TutorialCharacter>& type);

  // Hides him, until he is first given a position.
  void Setup();
  void SetGesture(HandGesture gesture);
  void SetPosition(CharacterPosition position);
  // Over the buttons of the main screen or, where a menu hides them, at the lower edge.
  enum class Ground { Usual, Low };
  // Stands there, but steps below or above what the player is to press, in the units of a canvas
  // over the whole screen. Without a place he stays where he belongs.
  void KeepClearOf(const std::optional<engine::Rectangle>& place, Ground ground);
  void SetText(const std::string& mainText, const std::string& exitText);
  void SetSkipText(const std::string& text) { skipText_->SetText(text); }

 private:
  // What is shown where he speaks is hidden meanwhile.
  void ClearPlace(bool isShown);

  engine::Ref<engine::RectTransform> panel_;
  engine::Ref<engine::Animator> gestureAnimator_;
  engine::Ref<engine::TextGraphic> stepMainText_;
  engine::Ref<engine::TextGraphic> stepExitText_;
  engine::Ref<engine::TextGraphic> skipText_;

  // Of the main screen, and of the offers for videos.
  std::array<engine::Ref<engine::CanvasGroup>, 2> covered_;
};

}  // namespace Game
