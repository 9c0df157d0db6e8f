#pragma once

#include <string>
#include <vector>

#include "engine/scene/transform.h"

namespace engine {
class SplinePath;
}

namespace Game {

class FieldManager;
class Player;

// The queue of the batting team. The first team member in the queue goes to the plate as soon as
// the plate is free and no ball is in play.
class BattingLineUp final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<BattingLineUp>& type);

  void Setup(const engine::Ref<FieldManager>& field);
  // Sends the team member to the end of the queue. Does nothing if they are already in the queue or
  // on the way there.
  void Enqueue(const engine::Ref<Player>& player);
  void RemoveCharacterFromQueue(const engine::Ref<Player>& player);
  void Reset();
  // Makes the next batter face the field. Turns anybody else the other way, so that the player can
  // see their face.
  void TurnPlayer(Player& player) const;
  bool IsPlayerInQueue(const engine::Ref<Player>& player) const;
  // While paused, the queue sends no batter to the plate.
  void Pause(bool paused) { paused_ = paused; }

  // Returns the bench seat for the first, second or third batter who is out (`index` 0 to 2).
  // Higher numbers return the last seat.
  engine::Ref<engine::Transform> GetBenchSeat(int index) const;

  void OnLateFrame() override;

 private:
  using PlayerReference = engine::Ref<Player>;

  // Calculates the places in the queue, where people can stand.
  void PrecachePositions();
  // Returns the point at this distance from the start of the queue.
  glm::vec3 GetPointInQueue(float distance) const;
  const glm::vec3& GetPosition(std::size_t index) const;
  void SendNextBatter();
  // Makes everybody in the queue walk to the next place.
  void MoveUp();
  // Lets the umpire announce that the last hitter is safe, and ends the power-ups of both teams.
  void FinishLastPlay();
  // Sends team members on whose walk has ended before they have reached their place.
  void ContinueInterruptedWalks();
  // Adds the team members who have come close enough to the end of the queue.
  void AdmitArrivals();
  bool IsCloseEnough(const glm::vec3& position) const;
  void ClearPoses(Player& player) const;
  void SetPose(Player& player, const std::string& pose, bool value) const;
  // Makes the team members in the queue stand like people who are waiting for their turn.
  void UpdatePoses(bool isFirstInPosition) const;
  // Returns whether the update timer has expired, and restarts it in that case.
  bool AdvanceUpdateTimer();
  void RestartUpdateTimer();

  int numSpaces_ = 9;
  float spacing_ = 1.5f;
  engine::Ref<engine::SplinePath> path_;
  engine::Ref<engine::Transform> onDeckArea_;
  // The names of two bool parameters of the team members' animator. `onDeckPose_` is switched on
  // for the next batter, and `waitingPose_` for everybody else in the queue.
  std::string waitingPose_;
  std::string onDeckPose_;
  engine::Ref<engine::Transform> outPos_;

  engine::Ref<FieldManager> field_;
  bool paused_ = false;
  // The team members in the queue. The first one bats next.
  std::vector<PlayerReference> players_;
  // Team members who are still walking to the end of the queue.
  std::vector<PlayerReference> arrivals_;
  // The places in the queue. The first one is the on-deck area.
  std::vector<glm::vec3> slots_;
  float updateTime_ = 0;
  float targetUpdateTime_ = 0;
};

}  // namespace Game
