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

// One of the two teams of a match. Creates its nine members, sends them to their places, and counts
// the runs and the outs.
class TeamManager : public engine::Component {
 public:
  ENGINE_BASES(TeamManager, engine::Component);

  static constexpr int TeamCount = 9;
  using PlayerReference = engine::Ref<Player>;

  virtual void Setup(const engine::Ref<FieldManager>& field, TeamColours colours);
  // Sends the team onto the field, one member after another. Call this when nobody is there.
  virtual void SpawnPlayers();
  // Removes the whole team at once, wherever its members are.
  void Dismiss();
  virtual void StartGame(TurnState turn);
  virtual void SendTeamToPosition();
  virtual void SendToExit(bool won);
  // Called when a team member has reached the exit.
  virtual void ExitPlayer(const PlayerReference& player) = 0;
  virtual bool IsHome() const = 0;
  // The queue in which the team's batters wait.
  virtual BattingLineUp& GetLineUp() const = 0;

  // Makes the team switch between fielding and batting.
  void ChangeTeam();
  TurnState GetTurn() const { return turn_; }
  bool IsFielding() const { return turn_ == TurnState::Fielding; }
  bool IsExiting() const { return exiting_; }
  TeamColours GetTeamColours() const { return teamColours_; }

  int GetScore() const { return score_; }
  // SetScore and AddScore also update the scoreboards.
  void SetScore(int score);
  void AddScore();
  int GetOuted() const { return outed_; }
  // Counts an out, and lets the umpire make this call.
  void AddOuted();

  const std::vector<PlayerReference>& GetPlayers() const { return players_; }
  void RemovePlayer(const Player& player);
  // Whether all nine members are on the field, and the team isn't leaving.
  bool HasAllPlayers() const;
  // Whether the team was sent to the exit, and everybody has reached it.
  bool AllPlayersExited() const;
  // Whether all members have reached their destinations. Ignores batters who are out, because they
  // may still be walking to the bench.
  bool InPosition() const;
  // Whether the team has nine members and all of them have reached their destinations, even batters
  // who are out.
  bool InPositionAll() const;
  bool IsBallInZones() const;

  // Returns the first team member at the position, or null.
  PlayerReference GetPlayer(FieldPosition position) const;
  enum class Runner { Any, HasHit };
  PlayerReference GetPlayer(BatterPosition position, Runner runner) const;

  // Whether anybody is on a base or running to one.
  bool HasRunners() const;

  // Whether the runner may leave for the next base. They may always leave for third base. For other
  // bases, they wait while another runner is still on the way there.
  bool SpaceAhead(const Player& runner) const;
  // Whether nobody else is on the next base or on the way there.
  bool IsNextBaseEmpty(const Player& runner) const;
  // Whether another runner is coming to this runner's base, which forces this runner to leave it.
  bool IsPlayerOnPreviousBaseRunning(const Player& runner) const;

  int GetNumberOfPlayers(PlayerArchetype archetype) const;
  // Returns the first archetype of which the team has fewer members than the tuning data
  // recommends. Returns AllRounder if the team has enough of each.
  PlayerArchetype GetNeededPlayerArchetype() const;

  // Only for the home team. Returns the sum of the skill levels of all its cards.
  int PowerLevel() const;
  void UpdatePlayerGameSpeed();
  void ResetPowerupUses(PowerUpUse::Override overrides);
  float GetTeamPowerup(Skill skill) const { return teamPowerups_[static_cast<std::size_t>(skill)]; }
  void SetTeamPowerup(Skill skill, float bonus);
  void SetTeamAnimatorBoolean(PlayerParameter::Id parameter, bool value);

  // Returns a free position for a card of the archetype. Pitchers and catchers get their own
  // position if it is free. Otherwise, positions in the outfield come first.
  FieldPosition GetAssignedFieldPosition(PlayerArchetype archetype) const;
  // Returns any of the nine positions, even if it is taken.
  static FieldPosition GetRandomPosition();

 protected:
  // Creates the team member with this index, from 0 to 8.
  virtual void SpawnPlayer(int index) = 0;
  virtual bool PlayersContainPosition(FieldPosition position) const;
  // Whether the position is reserved for the team's pitcher or catcher.
  virtual bool CanNotUsePosition(FieldPosition position) const = 0;
  // The order in which the team members bat.
  virtual std::vector<PlayerReference> GetBattingOrder() const { return players_; }

  FieldManager& GetField() const { return *field_; }
  // Creates a team member at the entrance, in the team's colours.
  PlayerReference CreatePlayer(PlayerIndex card, int index);
  void SetTeamColours(TeamColours colours) { teamColours_ = colours; }
  void EndExit() { exiting_ = false; }

  std::vector<PlayerReference> players_;

 private:
  // Does nothing if no member of this team has the ball.
  void DropBall();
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
  std::array<float, PlayerStats::skillCount> teamPowerups_{};
};

}  // namespace Game
