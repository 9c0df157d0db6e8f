/*
 * Runs the computer's side: it loads the opponent, gives the cards their skill levels, and decides
 * when power-ups are used. What happens after a match depends on the result. A losing team is
 * destroyed, so the next spawn finds players_ empty and fetches a new opponent, while a winning
 * team is only paused and keeps its cards and levels. Power-ups are tried in every frame while the
 * team bats, but when it fields, a change of batter triggers them.
 */
#include "game/match/opponent_team_manager.h"

#include <algorithm>

#include "engine/base/object_heap.h"
#include "engine/base/random.h"
#include "engine/base/services.h"
#include "framework/utilities/values/list_extensions.h"
#include "game/club/cards.h"
#include "game/idle/idle_game.h"
#include "game/match/field_manager.h"
#include "game/match/home_team_manager.h"
#include "game/match/opponent_levels.h"
#include "game/match/player.h"

namespace Game {

ENGINE_REGISTER_TYPE(OpponentTeamManager);

namespace {

// The chance that the pitcher answers a batter who has a power-up by using their own one.
constexpr float counterChance = 0.6f;
constexpr int maxPowerUpsPerBatter = 3;
// In seconds.
constexpr int maxPowerUpDelay = 4;

}  // namespace

void OpponentTeamManager::Setup(const engine::Ref<FieldManager>& field, TeamColours colours) {
  TeamManager::Setup(field, colours);
  SpawnPlayers();
  batterChanges_ =
      field->CurrentBatterHasChanged().Subscribe([this] { UsePowerUpsAgainstBatter(); });
}

void OpponentTeamManager::SpawnPlayers() {
  EndExit();
  const IdleGame& game = *GetField().GetGame();
  // Players are still here if the team won the last match. Loading again would then pair them with
  // the cards and levels of somebody else.
  if (players_.empty()) {
    opponent_ = game.opponents->GetOpponent();
    levels_ = CalculateOpponentLevels(game, opponent_);
  }
  SetTeamColours(game.opponents->GetOpponentColours());
  TeamManager::SpawnPlayers();
}

void OpponentTeamManager::SpawnPlayer(int index) {
  const auto place = static_cast<std::size_t>(index);
  const PlayerReference player = CreatePlayer(opponent_.cards[place], index);
  // Levels and cards share the same index, so this has to use the place in opponent_.cards, not a
  // place in players_.
  player->stats.SetSkillLevels(levels_[place]);
  player->SetFieldPosition(GetAssignedFieldPosition(player->GetArchetype()));
  player->PrepareForTurn();
  players_.push_back(player);
  // Wait for the last player, so that the whole team is shuffled once. The levels have already
  // been handed out, so the new order can't mix them up.
  if (players_.size() == TeamCount) {
    // Opponents bat in random order.
    Brumbold::ExtensionMethods::Shuffle(players_);
  }
}

int OpponentTeamManager::CurrentTeamSkillLevel() const {
  int level = 0;
  for (const PlayerReference& player : players_) {
    level += player->stats.GetTotalLevel();
  }
  return level;
}

bool OpponentTeamManager::ContainsArchetype(PlayerArchetype archetype) const {
  return std::any_of(opponent_.cards.begin(), opponent_.cards.end(), [&](PlayerIndex card) {
    return GetField().GetGame()->cards->GetPlayer(card)->playerArchetype == archetype;
  });
}

bool OpponentTeamManager::CanNotUsePosition(FieldPosition position) const {
  // Pitcher and catcher are reserved only if the team has a card of that archetype. Without one,
  // the position stays open to the others, so that it can still be filled.
  return (position == FieldPosition::Pitcher && ContainsArchetype(PlayerArchetype::Pitcher)) ||
         (position == FieldPosition::Catcher && ContainsArchetype(PlayerArchetype::Catcher));
}

BattingLineUp& OpponentTeamManager::GetLineUp() const {
  return *GetField().GetAwayLineUp();
}

void OpponentTeamManager::SendToExit(bool won) {
  // ExitPlayer reads this for each player who leaves, so it must be set before the exit begins.
  staysForNextMatch_ = won;
  TeamManager::SendToExit(won);
}

void OpponentTeamManager::ExitPlayer(const PlayerReference& player) {
  if (staysForNextMatch_) {
    // The player stays in players_, which is how SpawnPlayers recognises a team that carries on.
    player->SetPaused(true);
  } else {
    RemovePlayer(*player);
    engine::Destroy(player->GetSceneObject());
  }
}

void OpponentTeamManager::OnFrame() {
  if (!IsFielding()) {
    // Batters and runners use their power-ups as soon as they can.
    for (const PlayerReference& player : players_) {
      player->powerUp.ActivatePowerUp();
    }
  }
  // The home team waits until both teams have left, then enters the field. Enter together with it.
  if (AllPlayersExited() && !GetField().GetHomeTeam()->IsExiting()) {
    SpawnPlayers();
  }
}

void OpponentTeamManager::UsePowerUpsAgainstBatter() {
  const PlayerReference& batter = GetField().GetCurrentBatter();
  if (!IsFielding() || !batter) {
    return;
  }
  engine::Random& random = engine::GetService<engine::Random>();
  // The upper limit is excluded, so this draws 0 to 3.
  int attempts = random.Range(0, maxPowerUpsPerBatter + 1);
  if (CounterWithPitcher(*batter)) {
    // The pitcher's answer uses up one attempt. If 0 was drawn, this gives -1, and the loop below
    // doesn't run.
    --attempts;
  }
  const auto user = std::ranges::find_if(
      players_, [](const PlayerReference& player) { return player->powerUp.CanOfferPowerup(); });
  if (user == players_.end()) {
    return;
  }
  // All attempts are for the same fielder. The more there are, the sooner the first one comes.
  for (; attempts > 0; --attempts) {
    // Each attempt draws its own delay of 0 to 4 whole seconds. With delays of 3, 1 and 4, the
    // first try comes after one second.
    const float delay = static_cast<float>(random.Range(0, maxPowerUpDelay + 1));
    StartRoutine(WhenToActivate(delay, *user));
  }
}

bool OpponentTeamManager::CounterWithPitcher(const Player& batter) {
  const auto batterCard = GetField().GetGame()->cards->GetPlayer(batter.GetPlayerIndex());
  const bool batterHasPowerUp = batter.powerUp.GetPowerUp() != PowerUp::Null &&
                                batterCard->powerClass == PowerUpClass::Batter;
  const PlayerReference pitcher = GetPlayer(FieldPosition::Pitcher);
  // The random number is drawn last, only when an answer is possible. A value of 0.59 lets the
  // pitcher answer, 0.6 doesn't.
  if (!batterHasPowerUp || !pitcher || !pitcher->powerUp.CanOfferPowerup() ||
      engine::GetService<engine::Random>().GetValue() >= counterChance) {
    return false;
  }
  pitcher->powerUp.ActivatePowerUp();
  return true;
}

engine::Routine OpponentTeamManager::WhenToActivate(float delay, PlayerReference player) {
  co_await engine::Seconds(delay);
  // The player may have been destroyed during the delay, for example at the end of a match. The
  // routine holds its own copy of the reference, so it doesn't depend on players_ here.
  if (player) {
    player->powerUp.ActivatePowerUp();
  }
}

}  // namespace Game
