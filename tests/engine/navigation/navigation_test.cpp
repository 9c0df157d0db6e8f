#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <glm/gtc/constants.hpp>
#include <optional>
#include <vector>

#include "engine/base/object_heap.h"
#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/maths/rotation.h"
#include "engine/navigation/navigation_agent.h"
#include "engine/navigation/navigation_ground.h"
#include "engine/navigation/navigation_obstacle.h"
#include "engine/navigation/navigation_surface.h"
#include "engine/scene/scenes.h"
#include "engine/scene/transform.h"
#include "tests/application_fixture.h"

namespace navigation_test {

using engine::AreaMask;
using engine::NavigationAgent;
using engine::NavigationGround;
using engine::NavigationObstacle;
using engine::NavigationPath;
using engine::NavigationSurface;
using engine::Ref;
using engine::SceneObject;

// The ground begins this far away from obstacles and from the edges of surfaces.
constexpr float margin = 0.5f;

// Whether the position is inside the box, seen from above. No agent may be inside an obstacle.
bool IsInside(const glm::vec3& position, const glm::vec3& centre, const glm::vec3& size) {
  const glm::vec3 apart = glm::abs(position - centre);
  return apart.x < size.x / 2 && apart.z < size.z / 2;
}

class NavigationTest : public tests::ApplicationFixture {
 protected:
  NavigationTest() { StartEmptyScene(); }

  template <typename Class>
  Ref<Class> Add(const glm::vec3& position) {
    const Ref<SceneObject> object = engine::GetService<engine::Scenes>().CreateObject("Object");
    object->GetTransform()->SetPosition(position);
    return object->AddComponent<Class>();
  }

  Ref<NavigationSurface> AddSurface(const glm::vec3& centre, const glm::vec2& size, int area = 0) {
    const Ref<NavigationSurface> surface = Add<NavigationSurface>(centre);
    surface->size = size;
    surface->area = area;
    return surface;
  }

  Ref<NavigationObstacle> AddObstacle(const glm::vec3& centre, const glm::vec3& size) {
    const Ref<NavigationObstacle> obstacle = Add<NavigationObstacle>(centre);
    obstacle->size = size;
    return obstacle;
  }

  // Returns the seconds until the agent has arrived, or nothing after a minute. Calls the check
  // after each frame.
  template <typename Check>
  std::optional<float> WalkUntilRest(const Ref<NavigationAgent>& agent, const Check& check) {
    constexpr int framesPerSecond = 30;
    for (int frame = 0; frame < 60 * framesPerSecond; ++frame) {
      if (!agent->HasPath()) {
        return static_cast<float>(frame) / framesPerSecond;
      }
      RunFrames(1, 1.0 / framesPerSecond);
      check(GetPosition(agent));
    }
    return std::nullopt;
  }
  std::optional<float> WalkUntilRest(const Ref<NavigationAgent>& agent) {
    return WalkUntilRest(agent, [](const glm::vec3&) {});
  }

  // Returns an agent on its way from (-12, 0, 0) to (12, 0, 0).
  Ref<NavigationAgent> AddWalkingAgent() {
    AddSurface({0, 0, 0}, {26, 12});
    const auto agent = Add<NavigationAgent>({-12, 0, 0});
    EXPECT_TRUE(agent->SetDestination({12, 0, 0}));
    RunFrames(10);
    EXPECT_GT(glm::length(agent->GetVelocity()), 3);
    return agent;
  }

  void ExpectStandsStill(const Ref<NavigationAgent>& agent) {
    const glm::vec3 position = GetPosition(agent);
    RunFrames(3);
    EXPECT_EQ(GetPosition(agent), position);
    EXPECT_EQ(agent->GetVelocity(), glm::vec3(0));
  }

  static glm::vec3 GetPosition(const Ref<NavigationAgent>& agent) {
    return agent->GetTransform()->GetPosition();
  }

  NavigationGround& ground_ = engine::GetService<NavigationGround>();
};

TEST_F(NavigationTest, FindsAPathAtOnce) {
  const glm::vec3 start(-20, 0, 0);
  const glm::vec3 destination(20, 0, 10);
  AddSurface({0, 0, 0}, {50, 28});
  const auto agent = Add<NavigationAgent>(start);
  EXPECT_FALSE(agent->HasPath());
  EXPECT_EQ(agent->GetDestination(), start);
  ASSERT_TRUE(agent->SetDestination(destination));
  EXPECT_TRUE(agent->HasPath());
  EXPECT_EQ(agent->GetDestination(), destination);
  EXPECT_EQ(agent->GetPathStatus(), NavigationPath::Status::Complete);
  EXPECT_NEAR(agent->GetRemainingDistance(), glm::distance(start, destination), 1e-3);
}

TEST_F(NavigationTest, WalksStraightAndLooksAhead) {
  const glm::vec3 start(-20, 1, 0);
  AddSurface({0, 1, 0}, {50, 28});
  const auto agent = Add<NavigationAgent>(start);
  ASSERT_TRUE(agent->SetDestination({20, 1, 10}));
  // After one second, the agent walks at full speed.
  RunFrames(30, 1 / 30.0);
  EXPECT_NEAR(glm::length(agent->GetVelocity()), agent->speed, 1e-3);
  EXPECT_GT(glm::dot(agent->GetTransform()->GetForward(), glm::normalize(agent->GetVelocity())),
            0.999f);

  ASSERT_TRUE(WalkUntilRest(agent, [&](const glm::vec3& position) {
    // The straight line leads 10 m forward on 40 m to the right.
    EXPECT_NEAR(position.z, (position.x - start.x) / 4, 1e-3);
    EXPECT_EQ(position.y, 1) << "The agent must stay at the height of the ground.";
  }));
}

TEST_F(NavigationTest, StopsWithinTheStoppingDistance) {
  const glm::vec3 destination(20, 0, 0);
  AddSurface({0, 0, 0}, {50, 28});
  const auto agent = Add<NavigationAgent>({-20, 0, 0});
  agent->speed = 5;
  agent->stoppingDistance = 0.2f;
  ASSERT_TRUE(agent->SetDestination(destination));
  const std::optional<float> seconds = WalkUntilRest(agent);
  ASSERT_TRUE(seconds);
  // The agent needs a little longer, because it starts slowly.
  EXPECT_NEAR(*seconds, 40 / agent->speed, 1);
  EXPECT_LT(glm::distance(GetPosition(agent), destination), agent->stoppingDistance);
  EXPECT_EQ(agent->GetVelocity(), glm::vec3(0));
  EXPECT_EQ(agent->GetRemainingDistance(), 0);
  EXPECT_EQ(agent->GetDestination(), destination);
}

TEST_F(NavigationTest, StandingAgentsKeepTheRotationThatOtherCodeGivesThem) {
  AddSurface({0, 0, 0}, {20, 20});
  const auto agent = Add<NavigationAgent>({0, 0, 0});
  ASSERT_TRUE(agent->SetDestination({2, 0, 0}));
  ASSERT_TRUE(WalkUntilRest(agent));
  const glm::quat rotation = engine::AngleAxis(200, engine::upAxis);
  agent->GetTransform()->SetRotation(rotation);
  RunFrames(5);
  EXPECT_LT(engine::AngleBetween(agent->GetTransform()->GetRotation(), rotation), 0.1f);
}

TEST_F(NavigationTest, WalksAroundObstaclesIncludingNewOnes) {
  AddSurface({0, 0, 0}, {100, 60});
  const glm::vec3 size(8, 5, 12);
  const glm::vec3 first(-10, 2.5f, 0);
  const glm::vec3 second(15, 2.5f, 0);
  AddObstacle(first, size);
  const auto agent = Add<NavigationAgent>({-30, 0, 0});
  agent->speed = 6;
  ASSERT_TRUE(agent->SetDestination({40, 0, 0}));
  // The straight way through the obstacle would be 70 m long. The way around it is a little longer.
  EXPECT_GT(agent->GetRemainingDistance(), 71);
  EXPECT_LT(agent->GetRemainingDistance(), 76);
  const auto expectOutside = [&size](const glm::vec3& position, const glm::vec3& obstacle) {
    EXPECT_FALSE(IsInside(position, obstacle, size)) << position.x << ' ' << position.z;
  };
  constexpr int framesInTwoSeconds = 60;
  for (int frame = 0; frame < framesInTwoSeconds; ++frame) {
    RunFrames(1, 1 / 30.0);
    expectOutside(GetPosition(agent), first);
  }

  // Block the way behind the first obstacle while the agent is walking.
  AddObstacle(second, size);
  ASSERT_TRUE(WalkUntilRest(agent, [&](const glm::vec3& position) {
    expectOutside(position, first);
    expectOutside(position, second);
  }));
  EXPECT_LT(glm::distance(GetPosition(agent), glm::vec3(40, 0, 0)), 0.01f);
}

// The ground must be updated even if there is no agent.
TEST_F(NavigationTest, ChangingAnObstacleUpdatesTheGround) {
  AddSurface({0, 0, 0}, {60, 20});
  const auto obstacle = AddObstacle({0, 0, 0}, {8, 4, 12});
  // Returns the x of the ground that is nearest to a point to the right of the obstacle's centre.
  const auto findGround = [this](float x) { return ground_.FindNearest({x, 0, 0}, 10)->x; };
  // The ground ends at a margin from the obstacle, so that agents don't touch it.
  constexpr float tolerance = 0.4f;
  EXPECT_NEAR(findGround(3), 8 / 2 + margin, tolerance);

  // Removing or adding an obstacle has an effect at once. Other changes are noticed in the next
  // frame.
  obstacle->GetSceneObject()->SetActive(false);
  EXPECT_NEAR(findGround(3), 3, 1e-3);
  obstacle->GetSceneObject()->SetActive(true);
  EXPECT_NEAR(findGround(3), 8 / 2 + margin, tolerance);

  obstacle->size.x = 16;
  RunFrames(1);
  EXPECT_NEAR(findGround(7), 16 / 2 + margin, tolerance);

  // After a quarter turn, the obstacle's length of 12 m lies along the x axis.
  obstacle->GetTransform()->SetRotation(engine::AngleAxis(90, engine::upAxis));
  RunFrames(1);
  EXPECT_NEAR(findGround(5), 12 / 2 + margin, tolerance);

  obstacle->GetTransform()->SetPosition({20, 0, 0});
  RunFrames(1);
  EXPECT_NEAR(findGround(5), 5, 1e-3);
  EXPECT_NEAR(findGround(25), 20 + 12 / 2 + margin, tolerance);
}

TEST_F(NavigationTest, FindsTheNearestGroundWithinTheRadius) {
  AddSurface({0, 0, 0}, {20, 20});
  EXPECT_FALSE(ground_.FindNearest({0, 0, 60}, 15));
  EXPECT_NEAR(ground_.FindNearest({0, 0, 60}, 100)->z, 20 / 2 - margin, 0.3f);
}

// The ground has a strip of another ground type, from x = -2 to 2 and from z = -20 to 10.
class AreaMaskTest : public NavigationTest {
 protected:
  AreaMaskTest() {
    AddSurface({0, 0, 0}, {60, 40});
    constexpr int stripArea = 3;
    AddSurface(strip, {stripSize.x, stripSize.z}, stripArea);
  }

  const glm::vec3 strip{0, 0, -5};
  const glm::vec3 stripSize{4, 0, 30};
  static constexpr AreaMask withoutStrip = 1 << 0;  // Only ground type 0.
};

TEST_F(AreaMaskTest, SearchesIgnoreOtherGroundTypes) {
  // The strip of another ground type reaches from x = -2 to 2.
  const glm::vec3 onStrip(0.5f, 0, 0);
  constexpr float radius = 10;
  EXPECT_NEAR(ground_.FindNearest(onStrip, radius)->x, onStrip.x, 1e-3);
  EXPECT_NEAR(ground_.FindNearest(onStrip, radius, withoutStrip)->x, stripSize.x / 2, 0.3f);
  constexpr float radiusWithinStrip = 1;
  EXPECT_FALSE(ground_.FindNearest(onStrip, radiusWithinStrip, withoutStrip));
}

TEST_F(AreaMaskTest, AgentsWalkAroundOtherGroundTypes) {
  // The strip of another ground type lies across the direct way.
  const auto agent = Add<NavigationAgent>({-10, 0, -10});
  agent->SetDestination({10, 0, -10});
  EXPECT_NEAR(agent->GetRemainingDistance(), 20, 1e-3)
      << "Without a mask, the agent must walk straight across the strip.";
  agent->ResetPath();
  agent->areaMask = withoutStrip;
  ASSERT_TRUE(agent->SetDestination({10, 0, -10}));
  ASSERT_TRUE(WalkUntilRest(agent, [this](const glm::vec3& position) {
    // The borders between ground types are only accurate to about 0.3 m, on each side.
    EXPECT_FALSE(IsInside(position, strip, stripSize - 2 * 0.3f));
  }));
  EXPECT_LT(glm::distance(GetPosition(agent), glm::vec3(10, 0, -10)), 0.01f);
}

TEST_F(NavigationTest, StopsAtTheEdgeIfAGapSeparatesItFromTheDestination) {
  AddSurface({0, 0, 0}, {40, 40});
  AddSurface({60, 0, 0}, {20, 20});
  const auto agent = Add<NavigationAgent>({0, 0, 0});
  ASSERT_TRUE(agent->SetDestination({60, 0, 5}));
  EXPECT_EQ(agent->GetPathStatus(), NavigationPath::Status::Partial);
  ASSERT_TRUE(WalkUntilRest(agent));
  // Agents keep a margin to the edge of the first surface, which is at x = 20.
  EXPECT_LT(glm::distance(GetPosition(agent), glm::vec3(40 / 2 - margin, 0, 5)), 0.5f);
}

TEST_F(NavigationTest, WalksUpToTheWallOfABuildingButNotInside) {
  AddSurface({0, 0, 0}, {40, 40});
  const glm::vec3 building(0, 0, 15);
  const glm::vec3 buildingSize(6, 4, 6);
  AddObstacle(building, buildingSize);
  const auto agent = Add<NavigationAgent>({0, 0, 0});

  // This destination is inside the building. The path is complete, because it leads to the ground
  // that is nearest to the destination.
  ASSERT_TRUE(agent->SetDestination({0, 0, 14}));
  EXPECT_EQ(agent->GetPathStatus(), NavigationPath::Status::Complete);
  ASSERT_TRUE(WalkUntilRest(agent));
  EXPECT_FALSE(IsInside(GetPosition(agent), building, buildingSize));

  // The agent can reach a destination right beside the wall, which is at z = 12.
  ASSERT_TRUE(agent->SetDestination({0, 0, 11.9f}));
  ASSERT_TRUE(WalkUntilRest(agent));
  EXPECT_LT(glm::distance(GetPosition(agent), glm::vec3(0, 0, 11.9f)), 0.01f);
}

TEST_F(NavigationTest, RejectsDestinationsWithInvalidCoordinates) {
  AddSurface({0, 0, 0}, {20, 20});
  const auto agent = Add<NavigationAgent>({0, 0, 0});
  EXPECT_FALSE(agent->SetDestination({NAN, 0, 0}));
  EXPECT_FALSE(agent->HasPath());
}

TEST_F(NavigationTest, AgentsFarFromTheGroundFindNoPath) {
  AddSurface({0, 0, 0}, {20, 20});
  const auto agent = Add<NavigationAgent>({5000, 0, 0});
  EXPECT_FALSE(agent->SetDestination({0, 0, 0}));
  EXPECT_FALSE(agent->HasPath());
}

TEST_F(NavigationTest, AgentsAvoidEachOtherWithoutPushingStandingOnes) {
  AddSurface({0, 0, 0}, {60, 40});
  // Two agents walk towards each other on the same line. A third one stands in their way.
  const auto eastbound = Add<NavigationAgent>({-10, 0, 0});
  const auto westbound = Add<NavigationAgent>({10, 0, 0});
  const auto standing = Add<NavigationAgent>({5, 0, 0});
  eastbound->SetDestination({10, 0, 0});
  westbound->SetDestination({-10, 0, 0});
  // Agents that touch are 1 m apart, the sum of their radii. They may overlap slightly.
  constexpr float minDistance = 0.85f;
  ASSERT_TRUE(WalkUntilRest(eastbound, [&](const glm::vec3& position) {
    EXPECT_GT(glm::distance(position, GetPosition(westbound)), minDistance);
    EXPECT_GT(glm::distance(position, GetPosition(standing)), minDistance);
  }));
  EXPECT_EQ(GetPosition(standing), glm::vec3(5, 0, 0));
  EXPECT_LT(glm::distance(GetPosition(eastbound), glm::vec3(10, 0, 0)), 0.01f);
  ASSERT_TRUE(WalkUntilRest(westbound));
  EXPECT_LT(glm::distance(GetPosition(westbound), glm::vec3(-10, 0, 0)), 0.01f);
}

// A crowd walks between random buildings to a few shared destinations. Every agent must arrive, and
// none may walk through a wall.
TEST_F(NavigationTest, EveryAgentInACrowdArrives) {
  AddSurface({0, 0, 0}, {60, 60});
  engine::Random random(7);
  const auto chooseOffset = [&random] { return random.Range(-3.0f, 3.0f); };
  const glm::vec3 size(5, 4, 5);
  std::vector<glm::vec3> buildings;
  for (int x = -1; x <= 1; ++x) {
    for (int z = -1; z <= 1; ++z) {
      buildings.push_back({x * 15 + chooseOffset(), 0, z * 15 + chooseOffset()});
      AddObstacle(buildings.back(), size);
    }
  }
  std::vector<Ref<NavigationAgent>> agents;
  for (int index = 0; index < 80; ++index) {
    // Half of the agents walk to the right, the others to the left. Several start at the same
    // place.
    const glm::vec3 start(index % 2 == 0 ? -28 : 28, 0, static_cast<float>(index % 8 * 4 - 14));
    const glm::vec3 destination(-start.x, 0, static_cast<float>(index % 3 * 10 - 10));
    const auto agent = agents.emplace_back(Add<NavigationAgent>(start));
    agent->stoppingDistance = 0.3f;
    agent->speed = 2 + static_cast<float>(index % 5);
    ASSERT_TRUE(agent->SetDestination(destination));
  }
  constexpr int framesPerMinute = 60 * 30;
  for (int frame = 0; frame < framesPerMinute; ++frame) {
    RunFrames(1, 1 / 30.0);
    for (const auto& agent : agents) {
      for (const glm::vec3& building : buildings) {
        constexpr float tolerance = 0.1f;
        ASSERT_FALSE(IsInside(GetPosition(agent), building, size - tolerance));
      }
    }
  }
  for (const auto& agent : agents) {
    EXPECT_FALSE(agent->HasPath());
    EXPECT_LE(glm::distance(GetPosition(agent), agent->GetDestination()), 0.3f);
  }
}

TEST_F(NavigationTest, StoppedAgentsStandStillButKeepTheirPath) {
  const auto agent = AddWalkingAgent();
  agent->isStopped = true;
  ExpectStandsStill(agent);
  EXPECT_TRUE(agent->HasPath());

  agent->isStopped = false;
  RunFrames(10);
  EXPECT_GT(glm::length(agent->GetVelocity()), 3) << "The agent must walk on.";
}

TEST_F(NavigationTest, AgentsDoNotWalkWhileOtherCodeUpdatesTheirPosition) {
  const auto agent = AddWalkingAgent();
  agent->updatePosition = false;
  ExpectStandsStill(agent);
  EXPECT_TRUE(agent->HasPath());
}

TEST_F(NavigationTest, AgentsThatOtherCodeMovesContinueFromTheirNewPlace) {
  const auto agent = AddWalkingAgent();
  agent->GetTransform()->SetPosition({0, 0, 5});
  RunFrames(1, 0.01);
  EXPECT_NEAR(agent->GetRemainingDistance(), std::hypot(12, 5), 0.2);
}

TEST_F(NavigationTest, WarpMovesTheAgentToTheGroundAndEndsItsPath) {
  const auto agent = AddWalkingAgent();
  ASSERT_TRUE(agent->Warp({-10, 3, 5}));
  EXPECT_EQ(GetPosition(agent), glm::vec3(-10, 0, 5));
  EXPECT_FALSE(agent->HasPath());
  ExpectStandsStill(agent);
  EXPECT_FALSE(agent->Warp({3000, 0, 0})) << "There is no ground nearby.";
}

TEST_F(NavigationTest, ResetPathStopsTheAgent) {
  const auto agent = AddWalkingAgent();
  agent->ResetPath();
  EXPECT_EQ(agent->GetDestination(), GetPosition(agent));
  ExpectStandsStill(agent);
}

TEST_F(NavigationTest, DisabledAgentsStopAndDoNotContinueWhenEnabledAgain) {
  const auto agent = AddWalkingAgent();
  agent->SetEnabled(false);
  EXPECT_FALSE(agent->SetDestination({0, 0, 0}));
  ExpectStandsStill(agent);
  agent->SetEnabled(true);
  ExpectStandsStill(agent);
}

TEST_F(NavigationTest, WalkingAgentsCanBeDestroyed) {
  const auto agent = AddWalkingAgent();
  engine::Destroy(agent->GetSceneObject());
  RunFrames(2);
  EXPECT_FALSE(agent);
}

TEST_F(NavigationTest, WalksUpRamps) {
  // The ramp rises by 3 m from x = 9 to x = 19, between two flat surfaces.
  constexpr float length = 10;
  constexpr float rise = 3;
  AddSurface({0, 0, 0}, {20, 20});
  const auto ramp = AddSurface({14, rise / 2, 0}, {std::hypot(length, rise), 6});
  ramp->GetTransform()->SetRotation(
      engine::AngleAxis(glm::degrees(std::atan2(rise, length)), engine::forwardAxis));
  AddSurface({29, rise, 0}, {20, 20});
  const auto agent = Add<NavigationAgent>({0, 0, 0});
  ASSERT_TRUE(agent->SetDestination({30, rise, 0}));
  EXPECT_EQ(agent->GetPathStatus(), NavigationPath::Status::Complete);
  ASSERT_TRUE(WalkUntilRest(agent, [rise](const glm::vec3& position) {
    const float height = std::clamp((position.x - 9) * rise / length, 0.0f, rise);
    EXPECT_NEAR(position.y, height, 0.05f);
  }));
  EXPECT_LT(glm::distance(GetPosition(agent), glm::vec3(30, rise, 0)), 0.01f);
}

}  // namespace navigation_test
