#pragma once

#include <array>
#include <glm/vec3.hpp>
#include <vector>

#include "engine/scene/component.h"
#include "game/match/player_stats.h"
#include "game/match/power_up_use.h"

namespace Game {

class BattingLineUp;
class FieldManager;
class Player;

// One side of the match: nine players who come on, field or bat, and walk off again at the end. It
// counts its runs and outs; the third out changes the sides.
class TeamManager : public engine::Component {
 public:
  ENGINE_BASES(TeamManager, engine::Component);

  static constexpr int TeamCount = 9;
  using PlayerReference = engine::Ref<Player>;

  virtual void Setup(const engine::Ref<FieldManager>& field, TeamColours colours);
  // Brings on whoever is missing. Nothing happens while they are still coming.
  virtual void SpawnPlayers();
  // All of them are gone at once, wherever they are.
  void Dismiss();
  // A match begins, with this turn.
  virtual void StartGame(TurnState turn);
  virtual void SendTeamToPosition();
  virtual void SendToExit(bool won);
  // One of them has arrived there.
  virtual void ExitPlayer(const PlayerReference& player) = 0;
  virtual bool IsHome() const = 0;
  // Where its batters wait.
  virtual BattingLineUp& GetLineUp() const = 0;

  // The sides change.
  void ChangeTeam();
  TurnState GetTurn() const { return turn_; }
  bool IsFielding() const { return turn_ == TurnState::Fielding; }
  bool IsExiting() const { return exiting_; }
  TeamColours GetTeamColours() const { return teamColours_; }

  int GetScore() const { return score_; }
  // The boards follow.
  void SetScore(int score);
  void AddScore();
  int GetOuted() const { return outed_; }
  void AddOuted();

  const std::vector<PlayerReference>& GetPlayers() const { return players_; }
  void RemovePlayer(const Player& player);
  // Nobody is missing, on his way out or still to come.
  bool HasAllPlayers() const;
  // The side leaves, and nobody is on his way out any more.
  bool AllPlayersExited() const;
  // Everybody is where he was sent; whoever is out does not count.
  bool InPosition() const;
  // The side is complete, and everybody is there without exception.
  bool InPositionAll() const;
  bool IsBallInZones() const;
  // One of them bends down for it.
  bool IsPickingUpBall() const;

  // The first one there, or nobody.
  PlayerReference GetPlayer(FieldPosition position) const;
  enum class Runner { Any, HasHit };
  PlayerReference GetPlayer(BatterPosition position, Runner runner) const;

  // Somebody is on a base or on his way.
  bool HasRunners() const;

  // What a runner asks before he runs on: room ahead, nobody at all there, and somebody behind who
  // forces him on.
  bool SpaceAhead(const Player& runner) const;
  bool IsNextBaseEmpty(const Player& runner) const;
  bool IsPlayerOnPreviousBaseRunning(const Player& runner) const;

  int GetNumberOfPlayers(PlayerArchetype archetype) const;
  // The first one of which the side has fewer than a good team; all-rounders when it has all.
  PlayerArchetype GetNeededPlayerArchetype() const;

  // Of the levels that the player of the game has bought.
  int PowerLevel() const;
  void UpdatePlayerGameSpeed();
  void ResetPowerupUses(PowerUpUse::Override overrides);
  float GetTeamPowerup(Skill skill) const { return teamPowerups_[static_cast<std::size_t>(skill)]; }
  void SetTeamPowerup(Skill skill, float bonus);
  void SetTeamAnimatorBoolean(PlayerParameter::Id parameter, bool value);

  // Where a card of the archetype plays; the outfield is filled first.
  FieldPosition GetAssignedFieldPosition(PlayerArchetype archetype) const;
  // Any of the nine, whoever holds it.
  static FieldPosition GetRandomPosition();

 protected:
  // Number so many comes on.
  virtual void SpawnPlayer(int index) = 0;
  virtual bool PlayersContainPosition(FieldPosition position) const;
  virtual bool CanNotUsePosition(FieldPosition position) const = 0;
  // In which they join the line-up.
  virtual std::vector<PlayerReference> GetBattingOrder() const { return players_; }

  FieldManager& GetField() const { return *field_; }
  // A new player in the side's colours, at the place where they come on.
  PlayerReference CreatePlayer(PlayerIndex card, int index);
  bool IsSpawning() const { return spawning_ > 0; }
  void SetTeamColours(TeamColours colours) { teamColours_ = colours; }
  void EndExit() { exiting_ = false; }

  std::vector<PlayerReference> players_;

 private:
  void Dress(const Player& player) const;
  glm::vec3 GetEntrance() const;
  engine::Routine Spawn(float delay, int index);
  engine::Routine UnPausePlayer(float delay, PlayerReference player);
  FieldPosition GetRandomFreePosition() const;
  PlayerReference FindOther(const Player& runner, BatterPosition position) const;

  engine::Ref<FieldManager> field_;
  TeamColours teamColours_{};
  TurnState turn_ = TurnState::Fielding;
  int score_ = 0;
  int outed_ = 0;
  bool exiting_ = false;
  // Players that are still to come on.
  int spawning_ = 0;
  std::array<float, PlayerStats::skillCount> teamPowerups_{};
};

}  // namespace Game
