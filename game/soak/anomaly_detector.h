#pragma once

#include <glm/vec3.hpp>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/ref.h"

namespace Game {
class FieldManager;
class Player;
}  // namespace Game

namespace Game::Soak {

// Finds errors that are easy to miss when watching a match: a ball or team members that jump to
// another place, team members who stand inside each other, and matches that are stuck.
class AnomalyDetector {
 public:
  // Call this once per frame. Returns the errors that have begun since the last call.
  std::vector<std::string> FindNewAnomalies(const FieldManager& field);

 private:
  struct Figure {
    engine::Ref<Player> player;
    glm::vec3 place{0};
  };

  // Returns the team members who take part in the match now.
  static std::vector<Figure> FindFigures(const FieldManager& field);
  void CheckBall(const FieldManager& field);
  void CheckPlayers(const FieldManager& field);
  void CheckOverlaps();
  void CheckProgress(const FieldManager& field);

  // The duration of the current frame.
  float seconds_ = 0;
  std::vector<std::string> found_;
  // Empty in the first frame.
  std::optional<glm::vec3> previousBallPosition_;
  engine::Ref<Player> previousHolder_;
  std::vector<Figure> previousFigures_;
  // For how many seconds two team members have stood inside each other.
  std::map<std::pair<const Player*, const Player*>, float> overlaps_;
  // For how many seconds the match has not continued.
  float stillTime_ = 0;
};

}  // namespace Game::Soak
