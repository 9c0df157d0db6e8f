/*
 * Plays the tutorial by queuing touches as input and then running the game, so that it can react
 * before the next decision. A hole in the tutorial's mask takes priority; without a mask, the id
 * of the current state selects the named targets to tap. No progress is stored between calls, so
 * each one judges the scene afresh.
 */
#include "game/soak/tutorial_player.h"

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/platform/input.h"
#include "engine/scene/scenes.h"
#include "game/program/touch_targets.h"

namespace Game::Soak {

std::optional<glm::vec2> TutorialPlayer::FindMaskHole() {
  const auto mask = engine::GetService<engine::Scenes>().FindComponent<UIBlocker>();
  if (!mask) {
    return std::nullopt;
  }
  // The mask has four panels around the hole.
  enum Panel : std::size_t { Below, Above, Left, Right };
  enum Corner : std::size_t { LowerLeft = 0, UpperRight = 2 };
  const auto getCorner = [&mask](Panel panel, Corner corner) {
    const auto transform = mask->GetSceneObject()->GetChild(panel)->GetTransform();
    return transform.As<engine::RectTransform>()->GetWorldCorners()[corner];
  };
  // The panels' inner edges bound the hole. If Left ends at x = 100, Right starts at 300, Below
  // ends at y = 200 and Above starts at 260, the middle is (200, 230).
  const glm::vec2 lowerLeft(getCorner(Left, UpperRight).x, getCorner(Below, UpperRight).y);
  const glm::vec2 upperRight(getCorner(Right, LowerLeft).x, getCorner(Above, LowerLeft).y);
  return (lowerLeft + upperRight) / 2.0f;
}

void TutorialPlayer::Touch(const glm::vec2& place) {
  engine::Input& input = engine::GetService<engine::Input>();
  engine::TouchEvent event{0, engine::TouchAction::Down};
  event.contact.position = place;
  input.Queue(event);
  event.action = engine::TouchAction::Up;
  constexpr double liftDelay = 0.1;
  input.Queue(event, liftDelay);
  // Runs past the delayed lift, so that the touch is complete before the caller looks for another
  // target.
  runGame_(1);
}

bool TutorialPlayer::TapOn(const std::string& target) {
  try {
    Touch(FindTouchTarget(target).position);
    return true;
  } catch (const engine::KeyNotFoundError&) {
    // The target hasn't appeared yet.
    return false;
  }
}

bool TutorialPlayer::DoCurrentStep(TutorialController& tutorial) {
  const bool hasTask = DoTask(tutorial);
  // Time also passes when there was no task, so repeated calls can't stall the game.
  runGame_(0.5);
  return hasTask;
}

bool TutorialPlayer::DoTask(TutorialController& tutorial) {
  if (const std::optional<glm::vec2> hole = FindMaskHole()) {
    Touch(*hole);
    return true;
  }
  if (!tutorial.IsRunning()) {
    return false;
  }
  const std::string step = tutorial.GetCurrentPhase()->GetCurrentState()->GetId();
  if (step == "training") {
    return TapOn("Training_01");
  }
  if (step == "hire") {
    // Open the list of vendors, and hire the first one.
    TapOn("Vendors");
    // Results are ignored here: a missing target is skipped, and the step still counts as a task.
    TapOn("Button#1");
    // The menu is still open if the player can't hire anybody.
    TapOn("Close");
    return true;
  }
  return false;
}

}  // namespace Game::Soak
