#include <algorithm>

#include "engine/type/type_builder.h"
#include "game/club/cards.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"
#include "game/idle/played_matches.h"
#include "game/match/ball.h"
#include "game/match/field_manager.h"
#include "game/match/home_team_manager.h"
#include "game/match/match_rules.h"
#include "game/match/opponent_team_manager.h"
#include "game/match/player.h"
#include "game/tutorial/tutorial_controller.h"

// Conditions about the match. Only data files refer to these classes.
namespace Game {

namespace {

const FieldManager& GetField(const TutorialController& controller) {
  return *controller.GetScene().GetFieldManager().As<FieldManager>();
}

// Whether the player has used a power-up in this match. Earlier matches don't count, because all
// power-ups can be used again in each match.
bool HasUsedPowerUp(const TutorialController& controller) {
  const Cards& cards = *controller.GetGame()->cards;
  return std::ranges::any_of(
      GetField(controller).GetHomeTeam()->GetPlayers(), [&cards](const auto& player) {
        const int usesPerMatch = cards.GetPlayer(player->GetPlayerIndex())->powerUses;
        return player->powerUp.GetRemainingUses() < usesPerMatch;
      });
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

class TutorialConditionBatterAbilityActivated final : public TutorialCondition {
 public:
  ENGINE_BASES(TutorialConditionBatterAbilityActivated, TutorialCondition);

  bool GetIsVerified(TutorialController& controller) override {
    const engine::Ref<Player>& batter = GetField(controller).GetCurrentBatter();
    return batter && batter->powerUp.IsActive();
  }
};
ENGINE_REGISTER_TYPE(TutorialConditionBatterAbilityActivated);

// The player can see the home team's batter, and can use the batter's power-up now or in a moment.
// The opponents' power-ups don't count, because the player can't use them.
class TutorialConditionBatterOffersAbility final : public TutorialCondition {
 public:
  static void Describe(engine::TypeBuilder<TutorialConditionBatterOffersAbility>& type) {
    type.Base<TutorialCondition>();
    ENGINE_MEMBERS(TutorialConditionBatterOffersAbility, offered_);
  }

  bool GetIsVerified(TutorialController& controller) override {
    const FieldManager& field = GetField(controller);
    const glm::vec3 batterPlace = field.GetBattingPosition()->GetPosition();
    const bool isBatterSeen =
        controller.IsNothingOpen() &&
        controller.GetScene().GetCameraController()->PointOnScreen(batterPlace);
    return (isBatterSeen && IsOffered(field)) == offered_;
  }

  TutorialTask GetTask(TutorialController& controller) override {
    return HasUsedPowerUp(controller) ? TutorialTask::Done : TutorialTask::NotDone;
  }

 private:
  static bool IsOffered(const FieldManager& field) {
    const engine::Ref<Player>& batter = field.GetCurrentBatter();
    if (!batter || field.GetHomeTeam()->GetTurn() != TurnState::Batting) {
      return false;
    }
    // The batter can only steal a base later, when they stand on one.
    if (batter->powerUp.GetPowerUp() == PowerUp::StealBase1) {
      return false;
    }
    // Don't use CanOfferPowerup here, because it returns false while the teams change sides. The
    // tutorial looks for its next phase at exactly that time.
    return batter->powerUp.ValidPowerup() && batter->powerUp.GetRemainingUses() > 0 &&
           !batter->powerUp.IsActive();
  }

  bool offered_ = true;
};
ENGINE_REGISTER_TYPE(TutorialConditionBatterOffersAbility);

class TutorialConditionBatterAtBase final : public TutorialCondition {
 public:
  ENGINE_BASES(TutorialConditionBatterAtBase, TutorialCondition);

  bool GetIsVerified(TutorialController& controller) override {
    constexpr float nearEnough = 0.5f;
    const FieldManager& field = GetField(controller);
    const engine::Ref<Player>& batter = field.GetCurrentBatter();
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
    const engine::Ref<Ball>& ball = GetField(controller).GetBall();
    return ball && ball->HasBeenHit();
  }
};
ENGINE_REGISTER_TYPE(TutorialConditionBallHasBeenHit);

// A play is in progress. It begins when the pitcher winds up.
class TutorialConditionBallInPlay final : public TutorialCondition {
 public:
  static void Describe(engine::TypeBuilder<TutorialConditionBallInPlay>& type) {
    type.Base<TutorialCondition>();
    ENGINE_MEMBERS(TutorialConditionBallInPlay, inPlay_);
  }

  bool GetIsVerified(TutorialController& controller) override {
    return GetField(controller).IsBallInPlay() == inPlay_;
  }

 private:
  bool inPlay_ = true;
};
ENGINE_REGISTER_TYPE(TutorialConditionBallInPlay);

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
    ENGINE_MEMBERS(TutorialConditionHomeTeamTurn, minOuts_, maxOuts_);
  }

  bool GetIsVerified(TutorialController& controller) override {
    const FieldManager& field = GetField(controller);
    const engine::Ref<HomeTeamManager>& team = field.GetHomeTeam();
    // Check IsInGame, too, because it is nobody's turn between two matches.
    if (!team || team->GetTurn() != homeTeamTurn_ || !field.IsInGame()) {
      return false;
    }
    const int outs = field.GetBattingTeam().GetOuted();
    return outs >= minOuts_ && outs <= maxOuts_;
  }

 private:
  TurnState homeTeamTurn_{};
  // How many outs the batting team must already have, and how many it may have.
  int minOuts_ = 0;
  int maxOuts_ = outsForChange;
};
ENGINE_REGISTER_TYPE(TutorialConditionHomeTeamTurn);

// The home team leads. If it is batting, it has already won, because it bats last.
class TutorialConditionHomeTeamLeads final : public TutorialCondition {
 public:
  ENGINE_BASES(TutorialConditionHomeTeamLeads, TutorialCondition);

  bool GetIsVerified(TutorialController& controller) override {
    const FieldManager& field = GetField(controller);
    return field.GetHomeTeam()->GetScore() > field.GetAwayTeam()->GetScore();
  }
};
ENGINE_REGISTER_TYPE(TutorialConditionHomeTeamLeads);

// The player has played this many matches: exactly, or at least if `orMore_` is true.
class TutorialConditionMatchesPlayed final : public TutorialCondition {
 public:
  static void Describe(engine::TypeBuilder<TutorialConditionMatchesPlayed>& type) {
    type.Base<TutorialCondition>();
    ENGINE_MEMBERS(TutorialConditionMatchesPlayed, matchesPlayed_, orMore_);
  }

  bool GetIsVerified(TutorialController& controller) override {
    const int matchCount = controller.GetGame()->playedMatches->GetMatchCount();
    return matchCount == matchesPlayed_ || (orMore_ && matchCount > matchesPlayed_);
  }

 private:
  int matchesPlayed_ = 0;
  bool orMore_ = false;
};
ENGINE_REGISTER_TYPE(TutorialConditionMatchesPlayed);

}  // namespace Game
