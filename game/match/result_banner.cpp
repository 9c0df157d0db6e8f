/*
 * Turns the outcome of a match into a localised text and an animator trigger, so that one call
 * sets the words and requests the matching animation.
 */
#include "game/match/result_banner.h"

#include "engine/animation/animator.h"
#include "engine/type/type_builder.h"
#include "engine/ui/mesh_text.h"
#include "game/idle/idle_game.h"

namespace Game {

void ResultBanner::Describe(engine::TypeBuilder<ResultBanner>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(ResultBanner, text_);
}
ENGINE_REGISTER_TYPE(ResultBanner);

void ResultBanner::Show(MatchOutcome outcome, const IdleGame& game) const {
  // Each case sets both strings, so they stay empty only for a value outside the three outcomes.
  const char* key = "";
  const char* trigger = "";
  switch (outcome) {
    case MatchOutcome::Won:
      key = "you_won";
      trigger = "Win";
      break;
    case MatchOutcome::Drawn:
      key = "you_drew";
      trigger = "Draw";
      break;
    case MatchOutcome::Lost:
      key = "you_lost";
      trigger = "Lose";
      break;
  }
  text_->SetText(game.Localise(key, "idle"));
  GetComponent<engine::Animator>()->SetTrigger(trigger);
}

}  // namespace Game
