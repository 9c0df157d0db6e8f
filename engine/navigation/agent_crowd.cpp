#include "engine/navigation/agent_crowd.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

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
// Agents keep a little more distance than the sum of their radii.
constexpr float comfort = 1.1f;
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
      // The agent may have been stopped in the middle of its path.
      agent.Stand();
    }
    const glm::vec3 position = agent.GetTransform()->GetPosition();
    walker.position = {position.x, position.z};
    walker.height = position.y;
    walker.velocity = {agent.velocity_.x, agent.velocity_.z};
    // Others don't avoid an agent with a radius of 0.
    walker.radius = agent.updatePosition ? agent.radius : 0;
    largestRadius_ = std::max(largestRadius_, walker.radius);

    // Keep the walkers sorted by x. An insertion sort is fast here, because the order hardly
    // changes from frame to frame.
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
  // The sideways speeds that are needed to avoid all others. Both can be needed at once: some
  // agents are best passed on the right, others on the left.
  float toRight = 0;
  float toLeft = 0;
  const auto avoid = [&](const Walker& other) {
    const float speed = FindSpeedToAvoid(other, walker, velocity, corner);
    toRight = std::max(toRight, speed);
    toLeft = std::max(toLeft, -speed);
  };
  // The walkers are sorted by x. Search in both directions until the others are too far away.
  const float reach = lookAheadDistance + (walker.radius + largestRadius_) * comfort;
  for (std::size_t other = index; other-- > 0;) {
    if (walker.position.x - walkers_[other].position.x > reach) {
      break;
    }
    avoid(walkers_[other]);
  }
  for (std::size_t other = index + 1; other < walkers_.size(); ++other) {
    if (walkers_[other].position.x - walker.position.x > reach) {
      break;
    }
    avoid(walkers_[other]);
  }
  return toRight - toLeft;
}

float AgentCrowd::FindSpeedToAvoid(const Walker& other, const Walker& walker,
                                   const glm::vec2& velocity, const glm::vec2& corner) {
  const float room = (walker.radius + other.radius) * comfort;
  const glm::vec2 apart = other.position - walker.position;
  const float distanceSquared = glm::dot(apart, apart);
  const float maxDistance = lookAheadDistance + room;
  if (other.radius <= 0 || distanceSquared > maxDistance * maxDistance ||
      std::abs(other.height - walker.height) > walker.agent->height) {
    return 0;
  }
  // Don't avoid an agent that stands on the next corner, otherwise the corner could not be reached.
  if (!other.isWalking && glm::distance(other.position, corner) < room) {
    return 0;
  }

  // The time until both are closest to each other. It is negative if they are moving apart.
  const glm::vec2 relativeVelocity = velocity - other.velocity;
  const float speedSquared = glm::dot(relativeVelocity, relativeVelocity);
  const float time = speedSquared > 0 ? glm::dot(apart, relativeVelocity) / speedSquared : 0;
  const bool alreadyOverlap = distanceSquared <= room * room;
  if (time > lookAheadSeconds || (time < 0 && !alreadyOverlap)) {
    return 0;
  }
  // Where the other agent will be at that time, as seen from this one.
  const glm::vec2 passing = apart - relativeVelocity * std::max(time, 0.0f);
  const float distance = glm::length(passing);
  if (distance >= room) {
    return 0;
  }

  // Two walking agents each do half of the work.
  const float share = other.isWalking ? 0.5f : 1;
  constexpr float minTime = 0.1f;
  const float speed = share * (room - distance) / std::max(time, minTime);
  const float side = glm::dot(passing, TurnRight(velocity));
  constexpr float middle = 0.01f;
  bool passesRight = true;
  if (std::abs(side) > middle) {
    passesRight = side < 0;
  } else if (glm::dot(velocity, other.velocity) > 0) {
    // If both walk in the same direction, only one keeps to the right. Otherwise, they would stay
    // in each other's way. If they meet head-on, both keep to the right.
    passesRight = walker.order > other.order;
  }
  return passesRight ? speed : -speed;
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
  float keptShare = 0;
  if (previousSpeed > 0) {
    const float turnCosine = glm::dot(walker.velocity, direction) / previousSpeed;
    keptShare = std::clamp(1 + turnCosine, 0.0f, 1.0f);
  }
  const float distanceToStop = distance + agent.lengthAfterNextCorner_ - agent.GetHaltDistance();
  // The highest speed from which the agent can still stop in time.
  const float brakingSpeed = std::sqrt(2 * agent.acceleration * std::max(distanceToStop, 0.0f));
  const float speed = std::min(
      {previousSpeed * keptShare + agent.acceleration * seconds, agent.speed, brakingSpeed});

  // Change the sideways speed gradually, so that the agent does not jerk. It turns aside by less
  // than 60 degrees, so that every step still leads closer to the corner.
  const bool mayAvoidOthers = distance > straightBeforeCorner;
  const float wanted = mayAvoidOthers ? FindSidewaysSpeed(index, direction * speed, corner) : 0;
  constexpr float maxSidewaysRatio = 1.5f;
  const float maxSidewaysSpeed = maxSidewaysRatio * speed;
  constexpr float swayChangePerSecond = 10;
  agent.sidewaysSpeed_ +=
      (std::clamp(wanted, -maxSidewaysSpeed, maxSidewaysSpeed) - agent.sidewaysSpeed_) *
      std::min(swayChangePerSecond * seconds, 1.0f);
  constexpr float minSidewaysRatio = 0.02f;
  if (mayAvoidOthers && std::abs(agent.sidewaysSpeed_) > minSidewaysRatio * speed) {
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
