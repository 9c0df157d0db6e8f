#pragma once

#include <cstddef>
#include <glm/vec2.hpp>
#include <vector>

#include "engine/navigation/navigation_path.h"

namespace engine {

class NavigationAgent;

// Moves all agents once per frame. Each agent follows its own path and steps aside for others, but
// is never blocked: every step leads closer to the next corner, and agents overlap if there is no
// room. So a match or a queue cannot get stuck. Get it with GetService<AgentCrowd>().
class AgentCrowd {
 public:
  AgentCrowd();
  AgentCrowd(const AgentCrowd&) = delete;
  AgentCrowd& operator=(const AgentCrowd&) = delete;

  void Add(NavigationAgent& agent);
  void Remove(NavigationAgent& agent);

  // A shared buffer for path searches, so that they don't allocate memory. After a successful
  // search, the agent swaps this path with its own.
  NavigationPath& GetSparePath() { return sparePath_; }

 private:
  // A copy of an agent's state from before any agent moves in this frame. Agents avoid each other
  // based on these copies, so the order in which they move does not matter.
  struct Walker {
    NavigationAgent* agent;
    glm::vec2 position;
    glm::vec2 velocity;
    float height;
    float radius;
    bool isWalking;
    // If two agents walk in the same direction and get in each other's way, the one with the higher
    // number keeps to the right.
    int order;
  };

  void Walk();
  void UpdateWalkers(float seconds);
  // These return how fast the agent should move to the right to avoid all others, or one of them;
  // negative for the left. `corner` is the next corner of the agent's path.
  float FindSidewaysSpeed(std::size_t index, const glm::vec2& velocity,
                          const glm::vec2& corner) const;
  static float FindSpeedToAvoid(const Walker& other, const Walker& walker,
                                const glm::vec2& velocity, const glm::vec2& corner);
  void Move(std::size_t index, float seconds);

  // Sorted by x, to find nearby agents quickly. The pointers to the agents stay valid, because
  // agents remove themselves in OnDisabled.
  std::vector<Walker> walkers_;
  float largestRadius_ = 0;
  int nextOrder_ = 0;
  NavigationPath sparePath_;
};

}  // namespace engine
