#pragma once

#include <glm/vec3.hpp>
#include <map>
#include <string>
#include <vector>

#include "engine/base/ref.h"

namespace Game {
class FieldManager;
class Player;
}  // namespace Game

namespace Game::Soak {

// Finds by measure what the eye misses among thousands of pictures: jumps of ball and players,
// players inside each other, and play that stands still.
class OddityWatch {
 public:
  // Once a frame. What has begun to look odd since the last one.
  std::vector<std::string> Look(const FieldManager& field);

 private:
  void WatchBall(const FieldManager& field);
  void WatchPlayers(const FieldManager& field);
  void WatchPairs();
  void WatchProgress(const FieldManager& field);

  struct Figure {
    engine::Ref<Player> player;
    glm::vec3 place{0};
  };

  float seconds_ = 0;
  std::vector<std::string> found_;
  glm::vec3 ball_{0};
  // As it is before the first look.
  bool wasGone_ = true;
  std::vector<Figure> figures_;
  // For how long these two have stood inside each other.
  std::map<std::pair<const Player*, const Player*>, float> overlaps_;
  float stillTime_ = 0;
};

}  // namespace Game::Soak
