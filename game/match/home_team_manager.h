#pragma once

#include "game/match/team_manager.h"

namespace Game {

// The side of the player of the game, with his cards, batting order and positions.
class HomeTeamManager final : public TeamManager {
 public:
  ENGINE_BASES(HomeTeamManager, TeamManager);

  using TeamManager::GetPlayer;
  PlayerReference GetPlayer(PlayerIndex card) const;
  // The card that plays there.
  PlayerIndex GetPlayerAtField(FieldPosition position) const;

  // The line-up was changed, as the team menu tells when it closes. The new order counts from the
  // next time at bat, new positions from the next pitch, and new cards from the next match.
  void UpdateBattingPosition();
  bool HasPositionsToUpdate() const { return updatePlayerPositions_; }
  void SetUpdatePlayerPositions(bool update);
  void UpdateFielderPositions();

  void Setup(const engine::Ref<FieldManager>& field, TeamColours colours) override;
  void SpawnPlayers() override;
  void StartGame(TurnState turn) override;
  void SendToExit(bool won) override;
  void ExitPlayer(const PlayerReference& player) override;
  bool IsHome() const override { return true; }
  BattingLineUp& GetLineUp() const override;
  void OnFrame() override;

 protected:
  void SpawnPlayer(int index) override;
  bool PlayersContainPosition(FieldPosition position) const override;
  bool CanNotUsePosition(FieldPosition position) const override;
  std::vector<PlayerReference> GetBattingOrder() const override { return battingOrder_; }

 private:
  void AssignFirstPositions();
  // The cards as they are stored now.
  void ReadTeam();

  bool updatePlayerPositions_ = false;
  std::vector<PlayerReference> battingOrder_;
  // By their place in it, when they last came on.
  std::vector<PlayerIndex> battingOrderCards_;
  std::vector<FieldPosition> fieldPositions_;
  // While the very first positions are given out, those that are taken.
  std::vector<FieldPosition> assigned_;
};

}  // namespace Game
