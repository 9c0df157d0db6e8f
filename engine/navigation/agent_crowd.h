#pragma once

#include <cstddef>
#include <glm/vec2.hpp>
#include <vector>

#include "engine/navigation/navigation_path.h"

namespace engine {

class NavigationAgent;

// Lets all agents walk, once a frame. Each follows its own way and steps aside for others. Nobody
// is ever held up for good: one gets nearer to the next corner with each step, and where there is
// no room, agents squeeze past each other. So a match or a queue cannot stall over a blocked way. A
// service.
class AgentCrowd {
 public:
  AgentCrowd();
  AgentCrowd(const AgentCrowd&) = delete;
  AgentCrowd& operator=(const AgentCrowd&) = delete;

  void Add(NavigationAgent& agent);
  void Remove(NavigationAgent& agent);

  // For a search whose result may be refused; an agent swaps it with its own.
  NavigationPath& GetFreePath() { return freePath_; }

 private:
  // An agent as all others see it in this frame, so that their order changes nothing.
  struct Walker {
    NavigationAgent* agent;
    glm::vec2 position;
    glm::vec2 velocity;
    float height;
    float radius;
    bool isWalking;
    // Who gives way when two do the same.
    int order;
  };

  void Walk();
  void Observe(float seconds);
  // How fast the agent should sway to the right.
  float FindSway(std::size_t index, const glm::vec2& velocity, const glm::vec2& corner) const;
  void Move(std::size_t index, float seconds);

  // By their position along x. Each agent takes itself out before it ends.
  std::vector<Walker> walkers_;
  float largestRadius_ = 0;
  int agentsSoFar_ = 0;
  NavigationPath freePath_;
};

}  // namespace engine
