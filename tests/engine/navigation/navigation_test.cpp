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

// Whether the position is inside the box, seen from above. No agent may be inside an obstacle: the
// ground begins half a metre away from it.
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
    constexpr float frame = 1 / 30.0f;
    for (int frames = 0; frames < 60 * 30; ++frames) {
      if (!agent->HasPath()) {
        return static_cast<float>(frames) * frame;
      }
      RunFrames(1, frame);
      check(agent->GetTransform()->GetPosition());
    }
    return std::nullopt;
  }
  std::optional<float> WalkUntilRest(const Ref<NavigationAgent>& agent) {
    return WalkUntilRest(agent, [](const glm::vec3&) {});
  }

  static glm::vec3 GetPosition(const Ref<NavigationAgent>& agent) {
    return agent->GetTransform()->GetPosition();
  }

  NavigationGround& ground_ = engine::GetService<NavigationGround>();
};

TEST_F(NavigationTest, WalksStraightAndStopsWithinTheStoppingDistance) {
  AddSurface({0, 1, 0}, {100, 100});
  const auto agent = Add<NavigationAgent>({-20, 1, 0});
  agent->speed = 5;
  agent->stoppingDistance = 0.2f;
  EXPECT_FALSE(agent->HasPath());
  EXPECT_EQ(agent->GetDestination(), glm::vec3(-20, 1, 0));
  ASSERT_TRUE(agent->SetDestination({20, 1, 10}));
  EXPECT_EQ(agent->GetPathStatus(), NavigationPath::Status::Complete);
  EXPECT_NEAR(agent->GetRemainingDistance(), std::hypot(40, 10), 1e-3);
  RunFrames(30, 1 / 30.0);
  EXPECT_NEAR(glm::length(agent->GetVelocity()), 5, 1e-3);
  EXPECT_GT(glm::dot(agent->GetTransform()->GetForward(), glm::normalize(agent->GetVelocity())),
            0.999f);

  const std::optional<float> seconds = WalkUntilRest(agent, [](const glm::vec3& position) {
    EXPECT_NEAR(position.z, (position.x + 20) / 4, 1e-3);
    EXPECT_EQ(position.y, 1);
  });
  ASSERT_TRUE(seconds);
  EXPECT_NEAR(*seconds, std::hypot(40, 10) / 5 - 1, 1);
  EXPECT_LT(glm::distance(GetPosition(agent), glm::vec3(20, 1, 10)), 0.2f);
  EXPECT_EQ(agent->GetVelocity(), glm::vec3(0));
  EXPECT_EQ(agent->GetRemainingDistance(), 0);
  EXPECT_EQ(agent->GetDestination(), glm::vec3(20, 1, 10));

  // A standing agent keeps a rotation that other code gives it.
  agent->GetTransform()->SetRotation(engine::AngleAxis(200, engine::upAxis));
  RunFrames(5);
  EXPECT_LT(engine::AngleBetween(agent->GetTransform()->GetRotation(),
                                 engine::AngleAxis(200, engine::upAxis)),
            0.1f);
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
  EXPECT_GT(agent->GetRemainingDistance(), 71);
  EXPECT_LT(agent->GetRemainingDistance(), 76);
  const auto stayOutside = [&](const glm::vec3& position) {
    EXPECT_FALSE(IsInside(position, first, size)) << position.x << ' ' << position.z;
  };
  for (int frame = 0; frame < 60; ++frame) {
    RunFrames(1, 1 / 30.0);
    stayOutside(GetPosition(agent));
  }

  const auto building = AddObstacle(second, size);
  ASSERT_TRUE(WalkUntilRest(agent, [&](const glm::vec3& position) {
    stayOutside(position);
    EXPECT_FALSE(IsInside(position, second, size)) << position.x << ' ' << position.z;
  }));
  EXPECT_LT(glm::distance(GetPosition(agent), glm::vec3(40, 0, 0)), 0.01f);

  // The ground also changes when the building disappears, grows or turns.
  const auto findGround = [this](float x) { return ground_.FindNearest({x, 0, 0}, 10)->x; };
  EXPECT_GT(findGround(18), 19);
  building->GetSceneObject()->SetActive(false);
  EXPECT_NEAR(findGround(18), 18, 1e-3);
  building->GetSceneObject()->SetActive(true);
  building->size.x = 16;
  RunFrames(1);
  EXPECT_GT(findGround(22), 23);
  building->GetTransform()->SetRotation(engine::AngleAxis(90, engine::upAxis));
  RunFrames(1);
  EXPECT_NEAR(findGround(20), 21.5f, 0.4f);
}

// The ground must be updated even if there is no agent.
TEST_F(NavigationTest, MovingAnObstacleUpdatesTheGround) {
  AddSurface({0, 0, 0}, {40, 40});
  const auto obstacle = AddObstacle({0, 0, 0}, {4, 4, 4});
  EXPECT_GT(glm::length(*ground_.FindNearest({0, 0, 0}, 10)), 2);
  obstacle->GetTransform()->SetPosition({10, 0, 0});
  RunFrames(1);
  EXPECT_NEAR(glm::length(*ground_.FindNearest({0, 0, 0}, 10)), 0, 1e-3);
  EXPECT_GT(glm::distance(*ground_.FindNearest({10, 0, 0}, 10), glm::vec3(10, 0, 0)), 2);
}

TEST_F(NavigationTest, AgentsAndSearchesRespectTheAreaMask) {
  AddSurface({0, 0, 0}, {60, 40});
  AddSurface({0, 0, -5}, {4, 30}, 3);
  constexpr AreaMask ordinary = 1;
  EXPECT_NEAR(ground_.FindNearest({0.5f, 0, 0}, 10)->x, 0.5f, 1e-3);
  EXPECT_NEAR(ground_.FindNearest({0.5f, 0, 0}, 10, ordinary)->x, 2, 0.3f);
  EXPECT_FALSE(ground_.FindNearest({0.5f, 0, 0}, 1, ordinary));
  EXPECT_FALSE(ground_.FindNearest({0, 0, 60}, 15));
  EXPECT_NEAR(ground_.FindNearest({0, 0, 60}, 100)->z, 19.5f, 0.3f);

  const auto agent = Add<NavigationAgent>({-10, 0, -10});
  agent->SetDestination({10, 0, -10});
  EXPECT_NEAR(agent->GetRemainingDistance(), 20, 1e-3);
  agent->ResetPath();
  agent->areaMask = ordinary;
  ASSERT_TRUE(agent->SetDestination({10, 0, -10}));
  ASSERT_TRUE(WalkUntilRest(agent, [](const glm::vec3& position) {
    EXPECT_FALSE(IsInside(position, {0, 0, -5}, {3.4f, 0, 29.4f}));
  }));
  EXPECT_LT(glm::distance(GetPosition(agent), glm::vec3(10, 0, -10)), 0.01f);
}

TEST_F(NavigationTest, WalksAsCloseAsPossibleToUnreachableDestinations) {
  AddSurface({0, 0, 0}, {40, 40});
  AddSurface({60, 0, 0}, {20, 20});
  AddObstacle({0, 0, 15}, {6, 4, 6});
  const auto agent = Add<NavigationAgent>({0, 0, 0});
  ASSERT_TRUE(agent->SetDestination({60, 0, 5}));
  EXPECT_EQ(agent->GetPathStatus(), NavigationPath::Status::Partial);
  ASSERT_TRUE(WalkUntilRest(agent));
  EXPECT_LT(glm::distance(GetPosition(agent), glm::vec3(19.5f, 0, 5)), 0.5f);

  // If the destination is inside a building, the agent stops at the wall. It can reach a
  // destination right beside the wall.
  ASSERT_TRUE(agent->SetDestination({0, 0, 14}));
  EXPECT_EQ(agent->GetPathStatus(), NavigationPath::Status::Complete);
  ASSERT_TRUE(WalkUntilRest(agent));
  EXPECT_FALSE(IsInside(GetPosition(agent), {0, 0, 15}, {6, 4, 6}));
  ASSERT_TRUE(agent->SetDestination({0, 0, 11.9f}));
  ASSERT_TRUE(WalkUntilRest(agent));
  EXPECT_LT(glm::distance(GetPosition(agent), glm::vec3(0, 0, 11.9f)), 0.01f);

  const auto lost = Add<NavigationAgent>({5000, 0, 0});
  EXPECT_FALSE(lost->SetDestination({0, 0, 0}));
  EXPECT_FALSE(lost->HasPath());
  EXPECT_FALSE(lost->IsOnNavMesh());
  EXPECT_FALSE(agent->SetDestination({NAN, 0, 0}));
}

TEST_F(NavigationTest, AgentsAvoidEachOtherWithoutPushingStandingOnes) {
  AddSurface({0, 0, 0}, {60, 40});
  const auto east = Add<NavigationAgent>({-10, 0, 0});
  const auto west = Add<NavigationAgent>({10, 0, 0});
  const auto standing = Add<NavigationAgent>({5, 0, 0});
  east->SetDestination({10, 0, 0});
  west->SetDestination({-10, 0, 0});
  float nearest = 100;
  ASSERT_TRUE(WalkUntilRest(east, [&](const glm::vec3& position) {
    nearest = std::min({nearest, glm::distance(position, GetPosition(west)),
                        glm::distance(position, GetPosition(standing))});
  }));
  EXPECT_GT(nearest, 0.85f);
  EXPECT_EQ(GetPosition(standing), glm::vec3(5, 0, 0));
  EXPECT_LT(glm::distance(GetPosition(east), glm::vec3(10, 0, 0)), 0.01f);
  ASSERT_TRUE(WalkUntilRest(west));
  EXPECT_LT(glm::distance(GetPosition(west), glm::vec3(-10, 0, 0)), 0.01f);
}

// A crowd walks between random buildings to a few shared destinations. Every agent must arrive, and
// none may walk through a wall.
TEST_F(NavigationTest, EveryAgentInACrowdArrives) {
  AddSurface({0, 0, 0}, {60, 60});
  engine::Random random(7);
  const auto choose = [&random](float reach) { return random.Range(-reach, reach); };
  const glm::vec3 size(5, 4, 5);
  std::vector<glm::vec3> buildings;
  for (int x = -1; x <= 1; ++x) {
    for (int z = -1; z <= 1; ++z) {
      buildings.push_back({x * 15 + choose(3), 0, z * 15 + choose(3)});
      AddObstacle(buildings.back(), size);
    }
  }
  std::vector<Ref<NavigationAgent>> agents;
  for (int index = 0; index < 80; ++index) {
    // Several agents start at the same place.
    const glm::vec3 start(index % 2 == 0 ? -28 : 28, 0, static_cast<float>(index % 8 * 4 - 14));
    const auto agent = agents.emplace_back(Add<NavigationAgent>(start));
    agent->stoppingDistance = 0.3f;
    agent->speed = 2 + static_cast<float>(index % 5);
    ASSERT_TRUE(agent->SetDestination({-start.x, 0, static_cast<float>(index % 3 * 10 - 10)}));
  }
  for (int frame = 0; frame < 60 * 30; ++frame) {
    RunFrames(1, 1 / 30.0);
    for (const auto& agent : agents) {
      for (const glm::vec3& building : buildings) {
        ASSERT_FALSE(IsInside(GetPosition(agent), building, size - 0.1f));
      }
    }
  }
  for (const auto& agent : agents) {
    EXPECT_FALSE(agent->HasPath());
    EXPECT_LE(glm::distance(GetPosition(agent), agent->GetDestination()), 0.3f);
  }
}

TEST_F(NavigationTest, WalkingAgentsCanBeStoppedMovedOrDestroyed) {
  AddSurface({0, 0, 0}, {100, 40});
  const auto agent = Add<NavigationAgent>({-30, 0, 0});
  const auto walk = [&] {
    ASSERT_TRUE(agent->SetDestination({30, 0, 0}));
    RunFrames(10);
    EXPECT_GT(glm::length(agent->GetVelocity()), 3);
  };
  const auto expectStill = [&] {
    const glm::vec3 position = GetPosition(agent);
    RunFrames(3);
    EXPECT_EQ(GetPosition(agent), position);
    EXPECT_EQ(agent->GetVelocity(), glm::vec3(0));
  };
  walk();
  agent->isStopped = true;
  expectStill();
  EXPECT_TRUE(agent->HasPath());
  agent->isStopped = false;
  walk();
  agent->updatePosition = false;
  expectStill();
  agent->updatePosition = true;

  // An agent that is moved continues from its new place.
  agent->GetTransform()->SetPosition({0, 0, 10});
  RunFrames(1, 0.01);
  EXPECT_NEAR(agent->GetRemainingDistance(), std::hypot(30, 10), 0.2);

  ASSERT_TRUE(agent->Warp({-20, 3, 5}));
  EXPECT_EQ(GetPosition(agent), glm::vec3(-20, 0, 5));
  EXPECT_FALSE(agent->HasPath());
  expectStill();
  EXPECT_FALSE(agent->Warp({3000, 0, 0}));

  walk();
  agent->ResetPath();
  EXPECT_EQ(agent->GetDestination(), GetPosition(agent));
  expectStill();

  walk();
  agent->SetEnabled(false);
  EXPECT_FALSE(agent->SetDestination({0, 0, 0}));
  expectStill();
  agent->SetEnabled(true);
  expectStill();

  walk();
  engine::Destroy(agent->GetSceneObject());
  RunFrames(2);
  EXPECT_FALSE(agent);
}

TEST_F(NavigationTest, WalksUpRamps) {
  AddSurface({0, 0, 0}, {20, 20});
  const auto ramp = AddSurface({14, 1.5f, 0}, {std::hypot(10.0f, 3.0f), 6});
  ramp->GetTransform()->SetRotation(
      engine::AngleAxis(glm::degrees(std::atan2(3.0f, 10.0f)), {0, 0, 1}));
  AddSurface({29, 3, 0}, {20, 20});
  const auto agent = Add<NavigationAgent>({0, 0, 0});
  ASSERT_TRUE(agent->SetDestination({30, 3, 0}));
  EXPECT_EQ(agent->GetPathStatus(), NavigationPath::Status::Complete);
  ASSERT_TRUE(WalkUntilRest(agent, [](const glm::vec3& position) {
    EXPECT_NEAR(position.y, std::clamp((position.x - 9) * 0.3f, 0.0f, 3.0f), 0.05f);
  }));
  EXPECT_LT(glm::distance(GetPosition(agent), glm::vec3(30, 3, 0)), 0.01f);
}

}  // namespace navigation_test
