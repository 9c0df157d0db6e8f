#pragma once

#include "engine/base/ref.h"

namespace Game {

class IdleGame;
class TutorialPhase;

// Makes the match wait for a lesson that draws the player's attention away from the field. In each
// match, only one such lesson may begin.
class MatchHold {
 public:
  // Whether the current match has not waited for another lesson yet.
  bool IsAvailable(const TutorialPhase& lesson, const IdleGame& game) const;
  // Call this in every frame while the match should wait for the lesson. After a while, the match
  // goes on nevertheless, because the player may have left a menu open.
  void Continue(const engine::Ref<TutorialPhase>& lesson, const IdleGame& game);
  // Lets the match go on. Does nothing if it isn't waiting.
  void End(const IdleGame& game);

 private:
  void Begin(const engine::Ref<TutorialPhase>& lesson, const IdleGame& game);

  bool isActive_ = false;
  // The last lesson that the match has waited for.
  engine::Ref<TutorialPhase> lesson_;
  // How many matches had been played at that time.
  int matchCount_ = 0;
  // For how many seconds the current match has waited.
  float heldTime_ = 0;
};

}  // namespace Game
