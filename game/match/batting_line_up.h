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

// Where a batting side waits: a queue whose front player steps up to the plate whenever it is free
// and the ball is dead. Those who come walk to its end first.
class BattingLineUp final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<BattingLineUp>& type);

  void Setup(const engine::Ref<FieldManager>& field);
  // Ignores a player who waits here already.
  void Enqueue(const engine::Ref<Player>& player);
  void RemoveCharacterFromQueue(const engine::Ref<Player>& player);
  void Reset();
  // The next batter watches the field, those on the benches show their faces.
  void Face(Player& player) const;
  bool IsPlayerInQueue(const engine::Ref<Player>& player) const;
  // No batter is sent to the plate.
  void Pause(bool paused) { paused_ = paused; }

  // Where players sit after the first, the second and the third out; further ones sit on the last.
  engine::Ref<engine::Transform> GetOutPlace(int index) const;

  void OnLateFrame() override;

 private:
  using PlayerReference = engine::Ref<Player>;

  void PrecachePositions();
  const glm::vec3& GetPosition(std::size_t index) const;
  void SendNextBatter();
  void AdmitArrivals();
  bool IsCloseEnough(const glm::vec3& position) const;
  void SetPose(Player& player, const std::string& pose, bool value) const;
  void DrawUpdateTime();

  int numSpaces_ = 9;
  float spacing_ = 1.5f;
  engine::Ref<engine::SplinePath> path_;
  engine::Ref<engine::Transform> onDeckArea_;
  // Booleans of the animator, for those in the line and for the next batter.
  std::string animName_;
  std::string deckAnim_;
  engine::Ref<engine::Transform> outPos_;

  engine::Ref<FieldManager> field_;
  bool paused_ = false;
  std::vector<PlayerReference> players_;
  // On their way to the end of the line.
  std::vector<PlayerReference> arrivals_;
  std::vector<glm::vec3> slots_;
  float updateTime_ = 0;
  float targetUpdateTime_ = 0;
};

}  // namespace Game
