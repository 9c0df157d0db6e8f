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
  struct Wording {
    const char* key;
    const char* trigger;
  };
  const Wording wording = outcome == MatchOutcome::Won     ? Wording{"you_won", "Win"}
                          : outcome == MatchOutcome::Drawn ? Wording{"you_drew", "Draw"}
                                                           : Wording{"you_lost", "Lose"};
  text_->SetText(game.Localise(wording.key, "idle"));
  GetComponent<engine::Animator>()->SetTrigger(wording.trigger);
}

}  // namespace Game
