#include "game/tutorial/match_hold.h"

#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "game/idle/idle_game.h"
#include "game/idle/match_switches.h"
#include "game/idle/played_matches.h"
#include "game/tutorial/tutorial_phase.h"

namespace Game {

bool MatchHold::IsAvailable(const TutorialPhase& lesson, const IdleGame& game) const {
  // The same lesson may come back, because the player may have interrupted it.
  if (!lesson_ || lesson_.Get() == &lesson) {
    return true;
  }
  return !isActive_ && matchCount_ != game.playedMatches->GetMatchCount();
}

void MatchHold::Begin(const engine::Ref<TutorialPhase>& lesson, const IdleGame& game) {
  const int matchCount = game.playedMatches->GetMatchCount();
  if (matchCount != matchCount_) {
    heldTime_ = 0;
  }
  isActive_ = true;
  lesson_ = lesson;
  matchCount_ = matchCount;
}

void MatchHold::Continue(const engine::Ref<TutorialPhase>& lesson, const IdleGame& game) {
  if (!isActive_) {
    Begin(lesson, game);
  }
  constexpr float maxHeldTime = 60;
  heldTime_ += engine::GetService<engine::FrameTime>().deltaTime;
  game.matchSwitches->SetPitcherWaits(heldTime_ < maxHeldTime);
}

void MatchHold::End(const IdleGame& game) {
  if (!isActive_) {
    return;
  }
  isActive_ = false;
  game.matchSwitches->SetPitcherWaits(false);
  // If the lesson has lasted until the next match, no other one may follow in that match.
  matchCount_ = game.playedMatches->GetMatchCount();
}

}  // namespace Game
