/*
 * These conditions answer yes-or-no questions about the match by reading its state at the moment
 * of the check. Most of them ask the scene's FieldManager, while the number of played matches
 * comes from the game itself. They store only the settings from the data files and nothing between
 * checks, so a condition that was true can become false again as the match goes on. If the batter,
 * fielder, ball or home team that a condition asks about is missing, the condition is false.
 */
#include "engine/type/type_builder.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"
#include "game/idle/played_matches.h"
#include "game/match/ball.h"
#include "game/match/field_manager.h"
#include "game/match/home_team_manager.h"
#include "game/match/player.h"
#include "game/tutorial/tutorial_controller.h"

// Conditions about the match. Only data files refer to these classes.
namespace Game {

namespace {

// The result is a reference, so a FieldManager must exist whenever a condition that calls this is
// checked.
const FieldManager& GetField(const TutorialController& controller) {
  return *controller.GetScene().GetFieldManager().As<FieldManager>();
}

}  // namespace

// The fielder at a certain position is using their power-up.
class TutorialConditionAbilityActivated final : public TutorialCondition {
 public:
  static void Describe(engine::TypeBuilder<TutorialConditionAbilityActivated>& type) {
    type.Base<TutorialCondition>();
    ENGINE_MEMBERS(TutorialConditionAbilityActivated, abilityActivated_);
  }

  bool GetIsVerified(TutorialController& controller) override {
    const engine::Ref<Player> player = GetField(controller).GetPlayer(abilityActivated_);
    return player && player->powerUp.IsActive();
  }

 private:
  FieldPosition abilityActivated_{};
};
ENGINE_REGISTER_TYPE(TutorialConditionAbilityActivated);

// This follows the current batter, not a certain player. When the next batter takes over, the
// answer depends on that batter's power-up.
class TutorialConditionBatterAbilityActivated final : public TutorialCondition {
 public:
  ENGINE_BASES(TutorialConditionBatterAbilityActivated, TutorialCondition);

  bool GetIsVerified(TutorialController& controller) override {
    const engine::Ref<Player>& batter = GetField(controller).GetCurrentBatter();
    return batter && batter->powerUp.IsActive();
  }
};
ENGINE_REGISTER_TYPE(TutorialConditionBatterAbilityActivated);

class TutorialConditionBatterAtBase final : public TutorialCondition {
 public:
  ENGINE_BASES(TutorialConditionBatterAtBase, TutorialCondition);

  bool GetIsVerified(TutorialController& controller) override {
    // The comparison below is strict: a batter at a distance of 0.4 is near enough, but one at
    // exactly 0.5 isn't.
    constexpr float nearEnough = 0.5f;
    const FieldManager& field = GetField(controller);
    const engine::Ref<Player>& batter = field.GetCurrentBatter();
    // Both tests must pass. A batter near the batting position doesn't count while IsInPosition is
    // false, and neither does one who is in position but farther away. The check for a batter must
    // come first, because the others use it.
    return batter && batter->IsInPosition() &&
           glm::distance(batter->GetPosition(), field.GetBattingPosition()->GetPosition()) <
               nearEnough;
  }
};
ENGINE_REGISTER_TYPE(TutorialConditionBatterAtBase);

class TutorialConditionAllPlayersInPosition final : public TutorialCondition {
 public:
  ENGINE_BASES(TutorialConditionAllPlayersInPosition, TutorialCondition);

  bool GetIsVerified(TutorialController& controller) override {
    return GetField(controller).TeamsInPosition();
  }
};
ENGINE_REGISTER_TYPE(TutorialConditionAllPlayersInPosition);

class TutorialConditionBallHasBeenHit final : public TutorialCondition {
 public:
  ENGINE_BASES(TutorialConditionBallHasBeenHit, TutorialCondition);

  bool GetIsVerified(TutorialController& controller) override {
    // A missing ball gives the same answer as a ball that hasn't been hit.
    const engine::Ref<Ball>& ball = GetField(controller).GetBall();
    return ball && ball->HasBeenHit();
  }
};
ENGINE_REGISTER_TYPE(TutorialConditionBallHasBeenHit);

// This only negates IsInGame and remembers no earlier match, so it doesn't require that a match
// was seen running before.
class TutorialConditionGameEnded final : public TutorialCondition {
 public:
  ENGINE_BASES(TutorialConditionGameEnded, TutorialCondition);

  bool GetIsVerified(TutorialController& controller) override {
    return !GetField(controller).IsInGame();
  }
};
ENGINE_REGISTER_TYPE(TutorialConditionGameEnded);

class TutorialConditionHomeTeamTurn final : public TutorialCondition {
 public:
  static void Describe(engine::TypeBuilder<TutorialConditionHomeTeamTurn>& type) {
    type.Base<TutorialCondition>();
    type.Member("HomeTeamTurn", &TutorialConditionHomeTeamTurn::homeTeamTurn_);
  }

  bool GetIsVerified(TutorialController& controller) override {
    const engine::Ref<HomeTeamManager>& team = GetField(controller).GetHomeTeam();
    // Without a home team the result is false, whichever turn the data file asks for.
    return team && team->GetTurn() == homeTeamTurn_;
  }

 private:
  // If the data file sets no turn, this is the enumerator with the value 0.
  TurnState homeTeamTurn_{};
};
ENGINE_REGISTER_TYPE(TutorialConditionHomeTeamTurn);

// The player has played exactly this many matches.
class TutorialConditionMatchesPlayed final : public TutorialCondition {
 public:
  static void Describe(engine::TypeBuilder<TutorialConditionMatchesPlayed>& type) {
    type.Base<TutorialCondition>();
    ENGINE_MEMBERS(TutorialConditionMatchesPlayed, matchesPlayed_);
  }

  bool GetIsVerified(TutorialController& controller) override {
    // With `matchesPlayed_` at 2, this is false after one match, true after the second, and false
    // again from the third on. A lesson that must still be possible later can't rely on this
    // condition alone. The default of 0 is true until the first match has been counted.
    return controller.GetGame()->playedMatches->GetMatchCount() == matchesPlayed_;
  }

 private:
  int matchesPlayed_ = 0;
};
ENGINE_REGISTER_TYPE(TutorialConditionMatchesPlayed);

}  // namespace Game
