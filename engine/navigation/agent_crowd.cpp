#include "engine/navigation/agent_crowd.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <utility>

#include "engine/base/services.h"
#include "engine/navigation/navigation_agent.h"
#include "engine/navigation/navigation_ground.h"
#include "engine/scene/frame_steps.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/transform.h"

namespace engine {

namespace {

// An agent only avoids others that are closer than this distance, and that it would meet within
// this time.
constexpr float lookAheadDistance = 3;
constexpr float lookAheadSeconds = 1.5f;
// When an agent is this close to the next corner of its path, it no longer avoids others. Otherwise
// it could circle around the corner.
constexpr float straightBeforeCorner = 0.75f;

// Returns the direction turned to the right by 90 degrees, as seen from above.
glm::vec2 TurnRight(const glm::vec2& direction) {
  return {direction.y, -direction.x};
}

}  // namespace

AgentCrowd::AgentCrowd() {
  // Create NavigationGround first, so that it adds its work to the frame step first. The ground
  // must be updated before the agents walk.
  GetService<NavigationGround>();
  GetService<FrameSteps>().Add(FrameStep::Agents, [this] { Walk(); });
}

void AgentCrowd::Add(NavigationAgent& agent) {
  walkers_.push_back({.agent = &agent, .order = nextOrder_++});
}

void AgentCrowd::Remove(NavigationAgent& agent) {
  std::erase_if(walkers_, [&agent](const Walker& walker) { return walker.agent == &agent; });
}

void AgentCrowd::Walk() {
  const float seconds = GetService<FrameTime>().deltaTime;
  if (seconds <= 0) {
    return;
  }
  UpdateWalkers(seconds);
  for (std::size_t index = 0; index < walkers_.size(); ++index) {
    if (walkers_[index].isWalking) {
      Move(index, seconds);
    }
  }
}

void AgentCrowd::UpdateWalkers(float seconds) {
  largestRadius_ = 0;
  for (std::size_t index = 0; index < walkers_.size(); ++index) {
    Walker walker = walkers_[index];
    NavigationAgent& agent = *walker.agent;
    if (agent.IsWalking()) {
      agent.UpdatePath(seconds);
    }
    walker.isWalking = agent.IsWalking();
    if (!walker.isWalking) {
      agent.Stand();
    }
    const glm::vec3 position = agent.GetTransform()->GetPosition();
    walker.position = {position.x, position.z};
    walker.height = position.y;
    walker.velocity = {agent.velocity_.x, agent.velocity_.z};
    walker.radius = agent.updatePosition ? agent.radius : 0;
    largestRadius_ = std::max(largestRadius_, walker.radius);
    // An insertion sort is fast here, because the order hardly changes from frame to frame.
    std::size_t place = index;
    for (; place > 0 && walkers_[place - 1].position.x > walker.position.x; --place) {
      walkers_[place] = walkers_[place - 1];
    }
    walkers_[place] = walker;
  }
}

float AgentCrowd::FindSidewaysSpeed(std::size_t index, const glm::vec2& velocity,
                                    const glm::vec2& corner) const {
  const Walker& walker = walkers_[index];
  const glm::vec2 right = TurnRight(velocity);
  // The sideways speeds that are needed to avoid all others. Both can be needed at once: some
  // agents are best passed on the right, others on the left.
  float toRight = 0;
  float toLeft = 0;
  const auto consider = [&](const Walker& other) {
    constexpr float comfort = 1.1f;
    const float room = (walker.radius + other.radius) * comfort;
    const glm::vec2 apart = other.position - walker.position;
    if (other.radius <= 0 ||
        glm::dot(apart, apart) > (lookAheadDistance + room) * (lookAheadDistance + room) ||
        std::abs(other.height - walker.height) > walker.agent->height) {
      return;
    }
    // Don't avoid an agent that stands on the next corner, otherwise the corner could not be
    // reached.
    if (!other.isWalking && glm::distance(other.position, corner) < room) {
      return;
    }
    const glm::vec2 relativeVelocity = velocity - other.velocity;
    const float speedSquared = glm::dot(relativeVelocity, relativeVelocity);
    const float time = speedSquared > 0 ? glm::dot(apart, relativeVelocity) / speedSquared : 0;
    if (time > lookAheadSeconds || (time < 0 && glm::dot(apart, apart) > room * room)) {
      return;
    }
    const glm::vec2 passing = apart - relativeVelocity * std::max(time, 0.0f);
    const float distance = glm::length(passing);
    if (distance >= room) {
      return;
    }
    constexpr float minTime = 0.1f;
    const float share = other.isWalking ? 0.5f : 1;
    const float needed = share * (room - distance) / std::max(time, minTime);
    const float side = glm::dot(passing, right);
    constexpr float middle = 0.01f;
    // If two agents meet head-on, both keep to the right. If they walk in the same direction, only
    // one does, because otherwise they would stay in each other's way.
    const bool passesRight = std::abs(side) > middle                  ? side < 0
                             : glm::dot(velocity, other.velocity) > 0 ? walker.order > other.order
                                                                      : true;
    float& sway = passesRight ? toRight : toLeft;
    sway = std::max(sway, needed);
  };
  const float reach = lookAheadDistance + (walker.radius + largestRadius_) * 1.1f;
  for (std::size_t other = index; other-- > 0;) {
    if (walker.position.x - walkers_[other].position.x > reach) {
      break;
    }
    consider(walkers_[other]);
  }
  for (std::size_t other = index + 1; other < walkers_.size(); ++other) {
    if (walkers_[other].position.x - walker.position.x > reach) {
      break;
    }
    consider(walkers_[other]);
  }
  return toRight - toLeft;
}

void AgentCrowd::Move(std::size_t index, float seconds) {
  const Walker& walker = walkers_[index];
  NavigationAgent& agent = *walker.agent;
  const glm::vec2 corner = agent.GetNextCorner();
  const glm::vec2 toCorner = corner - walker.position;
  const float distance = glm::length(toCorner);
  const float previousSpeed = glm::length(walker.velocity);
  glm::vec2 direction = distance > 0 ? toCorner / distance : glm::vec2(0, 1);

  // Slow down for sharp turns, and before the end of the path.
  const float kept =
      previousSpeed > 0
          ? std::clamp(1 + glm::dot(walker.velocity, direction) / previousSpeed, 0.0f, 1.0f)
          : 0;
  const float distanceToStop = distance + agent.lengthAfterNextCorner_ - agent.GetHaltDistance();
  const float braked = std::sqrt(2 * agent.acceleration * std::max(distanceToStop, 0.0f));
  const float speed =
      std::min({previousSpeed * kept + agent.acceleration * seconds, agent.speed, braked});

  const float wanted =
      distance > straightBeforeCorner ? FindSidewaysSpeed(index, direction * speed, corner) : 0;
  // Agents turn aside by less than 60 degrees, so that every step still leads closer to the corner.
  constexpr float maxSidewaysRatio = 1.5f;
  constexpr float swayChangePerSecond = 10;
  agent.sidewaysSpeed_ += (std::clamp(wanted, -maxSidewaysRatio * speed, maxSidewaysRatio * speed) -
                           agent.sidewaysSpeed_) *
                          std::min(swayChangePerSecond * seconds, 1.0f);
  if (std::abs(agent.sidewaysSpeed_) > 0.02f * speed && distance > straightBeforeCorner) {
    agent.hasLeftPath_ = true;
    direction = glm::normalize(direction * speed + TurnRight(direction) * agent.sidewaysSpeed_);
  }
  agent.velocity_ = glm::vec3(direction.x, 0, direction.y) * speed;
  agent.Walk(speed * seconds, direction);
  if (agent.updateRotation && agent.velocity_ != glm::vec3(0)) {
    agent.Turn(seconds);
  }
}

}  // namespace engine
