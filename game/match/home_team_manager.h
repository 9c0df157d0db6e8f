#pragma once

#include "game/match/team_manager.h"

namespace Game {

// The player's own team, with the cards, the batting order and the positions from the TEAM menu.
class HomeTeamManager final : public TeamManager {
 public:
  ENGINE_BASES(HomeTeamManager, TeamManager);

  using TeamManager::GetPlayer;
  PlayerReference GetPlayer(PlayerIndex card) const;
  // Returns the card (the baseball player) at this position.
  PlayerIndex GetPlayerAtField(FieldPosition position) const;

  // The following functions apply changes from the TEAM menu. A new batting order takes effect the
  // next time that the team bats. New fielding positions take effect before the next pitch, or in
  // the next match if the team is batting. New team members come with the next match.
  void UpdateBattingPosition();
  bool HasPositionsToUpdate() const { return updatePlayerPositions_; }
  void SetUpdatePlayerPositions(bool update);
  // Sends everybody to their new position. The pitcher gets the ball.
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
  void SpawnPlayer(int battingPlace) override;
  bool PlayersContainPosition(FieldPosition position) const override;
  bool CanNotUsePosition(FieldPosition position) const override;
  std::vector<PlayerReference> GetBattingOrder() const override { return battingOrder_; }

 private:
  void AssignFirstPositions();
  // Reads the cards, the batting order and the positions that the player has chosen.
  void ReadTeam();
  // Sorts battingOrder_ by the places that the player has chosen.
  void SortBattingOrder();

  bool updatePlayerPositions_ = false;
  std::vector<PlayerReference> battingOrder_;
  // The cards in batting order, and the field position of each card. Both are set just before the
  // team comes onto the field.
  std::vector<PlayerIndex> battingOrderCards_;
  std::vector<FieldPosition> fieldPositions_;
  // The positions that AssignFirstPositions has given out so far.
  std::vector<FieldPosition> assignedPositions_;
};

}  // namespace Game
