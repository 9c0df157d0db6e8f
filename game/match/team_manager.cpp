/*
 * Keeps one team's state through a match: its members, whether it fields or bats, its runs and its
 * outs. Members enter one by one through delayed routines, are sent to field positions or the
 * batting queue according to turn_, and finally go to the exit, where they can wait for another
 * match. Subclasses decide how a member is spawned, which queue the batters use and which
 * positions are reserved. The queries about runners compare members' batter positions, where a
 * moving runner already counts as being at the base ahead. Setup must come first, because most of
 * the work goes through field_.
 */
#include "game/match/team_manager.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/assets/instantiate.h"
#include "engine/base/object_heap.h"
#include "engine/base/random.h"
#include "engine/base/services.h"
#include "framework/utilities/values/list_extensions.h"
#include "game/club/cards.h"
#include "game/club/skills.h"
#include "game/economy/tuning_tables.h"
#include "game/idle/idle_game.h"
#include "game/idle/match_switches.h"
#include "game/match/ball.h"
#include "game/match/batting_line_up.h"
#include "game/match/exit_controller.h"
#include "game/match/field_manager.h"
#include "game/match/match_rules.h"
#include "game/match/player.h"
#include "game/match/scoreboard.h"
#include "game/match/umpire.h"

namespace Game {

namespace {

// Seconds between two members of a team. The first enters after 0 seconds and the ninth, with
// index 8, after 8 * 0.4 = 3.2 seconds.
constexpr float spawnInterval = 0.4f;
// The distance of each team from the middle of the entrance. Both teams enter at the same time,
// side by side.
constexpr float entranceOffset = 0.45f;

bool IsInOutfield(FieldPosition position) {
  return position == FieldPosition::LeftField || position == FieldPosition::CentreField ||
         position == FieldPosition::RightField;
}

}  // namespace

void TeamManager::Setup(const engine::Ref<FieldManager>& field, TeamColours colours) {
  field_ = field;
  teamColours_ = colours;
  turn_ = IsHome() ? TurnState::Fielding : TurnState::Batting;
  // Only forgets the references. Dismiss is the method that destroys the members.
  players_.clear();
}

void TeamManager::SpawnPlayers() {
  turn_ = IsHome() ? TurnState::Fielding : TurnState::Batting;
  if (players_.empty()) {
    for (int index = 0; index < TeamCount; ++index) {
      StartRoutine(Spawn(spawnInterval * static_cast<float>(index), index));
    }
  } else {
    // This team has also played the previous match. Its members are still hidden at the exit, so
    // they only have to enter the field again.
    for (std::size_t index = 0; index < players_.size(); ++index) {
      StartRoutine(UnPausePlayer(spawnInterval * static_cast<float>(index), players_[index]));
    }
  }
  score_ = 0;
}

void TeamManager::Dismiss() {
  // Must come first: a Spawn or UnPausePlayer that is still waiting would otherwise bring in a
  // member after the team has been removed.
  StopAllRoutines();
  ResetPowerupUses(PowerUpUse::Override::Yes);
  // The ball has to leave a member's hands before that member is destroyed.
  DropBall();
  for (const PlayerReference& player : players_) {
    engine::Destroy(player->GetSceneObject());
  }
  players_.clear();
  exiting_ = false;
}

void TeamManager::DropBall() {
  for (const PlayerReference& player : players_) {
    if (player->hands.HasBall()) {
      player->hands.DropBall();
    }
  }
}

glm::vec3 TeamManager::GetEntrance() const {
  // The home team enters 0.45 to the left on the x axis and the opponents 0.45 to the right, so
  // the two lines are 0.9 apart.
  return field_->GetSpawnPoint()->GetPosition() +
         glm::vec3(IsHome() ? -entranceOffset : entranceOffset, 0, 0);
}

engine::Routine TeamManager::Spawn(float delay, int index) {
  co_await engine::Seconds(delay);
  SpawnPlayer(index);
}

// Takes the player by value, because the routine resumes after the delay, when a reference into
// players_ might no longer be valid.
engine::Routine TeamManager::UnPausePlayer(float delay, PlayerReference player) {
  co_await engine::Seconds(delay);
  // Bring the team member, who is still hidden at the exit, back to the entrance.
  player->movement.Teleport(GetEntrance());
  // HasAllPlayers stays false while any member is paused, so it can't become true before the last
  // member has come back.
  player->SetPaused(false);
  player->ResetBatterValues();
  GetLineUp().Enqueue(player);
  player->PrepareForTurn();
}

// The card's row decides the prefab, the archetype and the power-up, while index only gives the
// place in the batting line-up and the suffix of the object's name. This method doesn't add the
// new member to players_ itself.
TeamManager::PlayerReference TeamManager::CreatePlayer(PlayerIndex card, int index) {
  const auto row = field_->GetGame()->cards->GetPlayer(card);
  const PlayerTemplates& templates = field_->GetPlayerTemplates();
  const PlayerReference player = engine::InstantiateAs<Player>(
      templates.GetPrefab(row->genderVariant, teamColours_), GetSceneObject());
  player->GetTransform()->SetPosition(GetEntrance());
  player->GetTransform()->SetRotation(field_->GetSpawnPoint()->GetRotation());
  player->outfit.SetUniform(templates.GetShirt(teamColours_),
                            templates.GetTeamMaterial(teamColours_, row->genderVariant));
  player->SetArchetype(row->playerArchetype);
  player->powerUp.SetPowerUp(row->powerUp);
  player->SetBattingLineUpPosition(index);
  player->Setup(field_, engine::Ref<TeamManager>(this), card);
  player->GetSceneObject()->SetName(player->GetSceneObject()->GetName() + std::to_string(index));
  return player;
}

void TeamManager::StartGame(TurnState turn) {
  score_ = 0;
  outed_ = 0;
  turn_ = turn;
  for (const PlayerReference& player : players_) {
    player->powerUp.ResetPowerups();
  }
  SendTeamToPosition();
}

// Acts on turn_, so that must be up to date before the call. Fielders go to their base positions.
// Batters are numbered from 0 in batting order and join the queue in that same order.
void TeamManager::SendTeamToPosition() {
  if (turn_ == TurnState::Fielding) {
    for (const PlayerReference& player : players_) {
      player->SetBasePosition();
      player->PrepareForTurn();
    }
    return;
  }
  int place = 0;
  for (const PlayerReference& player : GetBattingOrder()) {
    player->SetBattingLineUpPosition(place++);
    player->ResetBatterValues();
    GetLineUp().Enqueue(player);
    player->PrepareForTurn();
  }
}

// Flips turn_ before sending anybody, because SendTeamToPosition chooses the destinations from it.
// Outside a game, the turn still changes but nobody moves.
void TeamManager::ChangeTeam() {
  outed_ = 0;
  ResetPowerupUses(PowerUpUse::Override::Yes);
  if (turn_ == TurnState::Fielding) {
    turn_ = TurnState::Batting;
    // Only a team that was fielding gives up the ball here, since it is about to bat.
    DropBall();
  } else {
    turn_ = TurnState::Fielding;
  }
  if (field_->IsInGame()) {
    SendTeamToPosition();
  }
}

void TeamManager::SetScore(int score) {
  score_ = score;
  field_->ShowScore(*this);
}

// Runs count only during a game, whereas SetScore works at any time.
void TeamManager::AddScore() {
  if (field_->IsInGame()) {
    SetScore(score_ + 1);
  }
}

// Belongs to the batting team: IsHome() is passed to the umpire as the side that bats, which picks
// the colours of the call.
void TeamManager::AddOuted() {
  if (!field_->IsInGame()) {
    return;
  }
  ++outed_;
  field_->GetScoreboard()->AddOut();
  field_->GetUmpire()->Announce(Umpire::Call::Out, IsHome());
  // Tests for equality, so the change of sides is requested once, when the limit is reached.
  // ChangeTeam then starts the count again from 0.
  if (outed_ == outsForChange) {
    field_->ChangeTeams();
  }
}

void TeamManager::SendToExit(bool /*won*/) {
  // Only OpponentTeamManager needs to know whether the team has won.
  ResetPowerupUses(PowerUpUse::Override::Yes);
  // From here on HasAllPlayers is false, and AllPlayersExited can become true. The members stay in
  // players_, which lets SpawnPlayers reuse them.
  exiting_ = true;
  DropBall();
  for (const PlayerReference& player : players_) {
    player->Exiting();
    field_->GetExit()->Add(player);
  }
}

// Takes the member out of the list without destroying it. With fewer than nine members left,
// HasAllPlayers and InPositionAll return false.
void TeamManager::RemovePlayer(const Player& player) {
  std::erase_if(players_, [&player](const PlayerReference& other) {
    return other == engine::Ref<const Player>(&player);
  });
}

bool TeamManager::HasAllPlayers() const {
  return players_.size() == TeamCount && !exiting_ &&
         std::none_of(players_.begin(), players_.end(),
                      [](const PlayerReference& player) { return player->IsPaused(); });
}

// Checks exiting_ first, because a team in the middle of play has nobody heading for the exit
// either and would look as if it had left.
bool TeamManager::AllPlayersExited() const {
  return exiting_ &&
         std::none_of(players_.begin(), players_.end(), [this](const PlayerReference& player) {
           return field_->GetExit()->GoingToExit(player);
         });
}

// Returns true for a team without members, since there is nobody to wait for. InPositionAll rules
// that case out by checking the size.
bool TeamManager::InPosition() const {
  return std::all_of(players_.begin(), players_.end(), [this](const PlayerReference& player) {
    return player->IsInPosition() ||
           (!IsFielding() && player->running.GetPosition() == BatterPosition::Out);
  });
}

bool TeamManager::InPositionAll() const {
  return players_.size() == TeamCount &&
         std::all_of(players_.begin(), players_.end(),
                     [](const PlayerReference& player) { return player->IsInPosition(); });
}

bool TeamManager::IsBallInZones() const {
  const glm::vec3 ball = field_->GetBall()->GetPosition();
  return std::any_of(players_.begin(), players_.end(),
                     [&ball](const PlayerReference& player) { return player->InZone(ball); });
}

TeamManager::PlayerReference TeamManager::GetPlayer(FieldPosition position) const {
  for (const PlayerReference& player : players_) {
    if (player->GetFieldPosition() == position) {
      return player;
    }
  }
  return {};
}

TeamManager::PlayerReference TeamManager::GetPlayer(BatterPosition position, Runner runner) const {
  for (const PlayerReference& player : players_) {
    if (player->running.GetPosition() == position &&
        (runner == Runner::Any || player->running.HasHitBall())) {
      return player;
    }
  }
  return {};
}

bool TeamManager::HasRunners() const {
  return std::any_of(players_.begin(), players_.end(),
                     [](const PlayerReference& player) { return player->running.IsRunner(); });
}

// Compares addresses to leave out the runner, who would otherwise match when asking about their
// own position.
TeamManager::PlayerReference TeamManager::FindOther(const Player& runner,
                                                    BatterPosition position) const {
  for (const PlayerReference& player : players_) {
    if (player.Get() != &runner && player->running.GetPosition() == position) {
      return player;
    }
  }
  return {};
}

// A runner who is already between bases is never held back. For one standing on first base, the
// answer is false while somebody is still running to second, and true once that runner touches it.
bool TeamManager::SpaceAhead(const Player& runner) const {
  if (!runner.IsTouchingBase()) {
    return true;
  }
  const BatterPosition next = FieldPlaces::GetNextPosition(runner.running.GetPosition());
  if (next == Base::third) {
    // Nobody waits before third base.
    return true;
  }
  // Wait only for a runner who is still on the way to the next base. Somebody who already stands
  // there will leave when this runner comes.
  const PlayerReference ahead = FindOther(runner, next);
  return !ahead || ahead->IsTouchingBase();
}

// Stricter than SpaceAhead: a runner who already stands on the next base makes this false, too.
bool TeamManager::IsNextBaseEmpty(const Player& runner) const {
  return !FindOther(runner, FieldPlaces::GetNextPosition(runner.running.GetPosition()));
}

// A runner's position is the base they are heading for, so anybody else with the same position is
// coming from the base before. With one runner standing on second and another on the way there,
// this returns true for the first of them.
bool TeamManager::IsPlayerOnPreviousBaseRunning(const Player& runner) const {
  const BatterPosition position = runner.running.GetPosition();
  const PlayerReference behind = FindOther(runner, position);
  // At the home plate, a batter may still be waiting for a pitch.
  return behind && (position != Base::home || behind->running.HasHitBall());
}

int TeamManager::GetNumberOfPlayers(PlayerArchetype archetype) const {
  return static_cast<int>(std::count_if(
      players_.begin(), players_.end(),
      [archetype](const PlayerReference& player) { return player->GetArchetype() == archetype; }));
}

// Goes through the archetypes in the order of their enumeration, so when several are short, the
// earliest wins, however large the other gaps are.
PlayerArchetype TeamManager::GetNeededPlayerArchetype() const {
  const MetaDataStorageIdleGameGlobals& globals = *field_->GetGame()->tuning->GetGameGlobals();
  for (const PlayerArchetype archetype : engine::GetEnumerationValues<PlayerArchetype>()) {
    if (GetNumberOfPlayers(archetype) < globals.GetArchetypeCount(archetype)) {
      return archetype;
    }
  }
  return PlayerArchetype::AllRounder;
}

int TeamManager::PowerLevel() const {
  int level = 0;
  for (const PlayerReference& player : players_) {
    level += field_->GetGame()->skills->GetPlayerLevel(player->GetPlayerIndex());
  }
  return level;
}

// The animators hold a copy of the game speed, so they need this call to pick up a new value.
void TeamManager::UpdatePlayerGameSpeed() {
  for (const PlayerReference& player : players_) {
    player->GetAnimator().speed = field_->GetGame()->matchSwitches->GetGameSpeed();
    player->stats.UpdateSpeed();
  }
}

void TeamManager::ResetPowerupUses(PowerUpUse::Override overrides) {
  for (const PlayerReference& player : players_) {
    player->powerUp.ResetPowerUpEffects(overrides);
  }
}

void TeamManager::SetTeamPowerup(Skill skill, float bonus) {
  // Replaces the earlier bonus instead of adding to it. It is stored before the members update, so
  // that GetTeamPowerup already returns the new value while they do.
  teamPowerups_[static_cast<std::size_t>(skill)] = bonus;
  for (const PlayerReference& player : players_) {
    player->stats.UpdateSkill(skill);
  }
}

void TeamManager::SetTeamAnimatorBoolean(PlayerParameter::Id parameter, bool value) {
  for (const PlayerReference& player : players_) {
    player->GetAnimator().SetBool(parameter, value);
  }
}

bool TeamManager::PlayersContainPosition(FieldPosition position) const {
  return static_cast<bool>(GetPlayer(position));
}

// Only the first pitcher and the first catcher get their special positions. A second pitcher is
// placed like any other card.
FieldPosition TeamManager::GetAssignedFieldPosition(PlayerArchetype archetype) const {
  if (archetype == PlayerArchetype::Pitcher && !PlayersContainPosition(FieldPosition::Pitcher)) {
    return FieldPosition::Pitcher;
  }
  if (archetype == PlayerArchetype::Catcher && !PlayersContainPosition(FieldPosition::Catcher)) {
    return FieldPosition::Catcher;
  }
  return GetRandomFreePosition();
}

FieldPosition TeamManager::GetRandomPosition() {
  // The cast relies on the nine positions having consecutive values that start at 0.
  return static_cast<FieldPosition>(engine::GetService<engine::Random>().Range(0, TeamCount));
}

// Sorts the free positions into three groups and draws from the first group that isn't empty, so
// chance decides only within a group. If left field is taken, for example, the result is centre or
// right field, and the infield is used only after both are filled.
FieldPosition TeamManager::GetRandomFreePosition() const {
  std::vector<FieldPosition> outfield;
  std::vector<FieldPosition> infield;
  std::vector<FieldPosition> reserved;
  for (const FieldPosition position : engine::GetEnumerationValues<FieldPosition>()) {
    if (PlayersContainPosition(position)) {
      continue;
    }
    // Tested before the outfield, so that a reserved position is offered only when nothing else is
    // free.
    if (CanNotUsePosition(position)) {
      reserved.push_back(position);
    } else if (IsInOutfield(position)) {
      outfield.push_back(position);
    } else {
      infield.push_back(position);
    }
  }
  for (const std::vector<FieldPosition>& positions : {outfield, infield, reserved}) {
    if (!positions.empty()) {
      return Brumbold::ExtensionMethods::Random(positions);
    }
  }
  // Reached only when every position is taken, so right field is then shared.
  return FieldPosition::RightField;
}

}  // namespace Game
