/*
 * Times frames in a scene with a square walking surface and a ring of 24 obstacles. Stadium builds
 * this scene and runs one frame, then each benchmark adds its own load: objects moved by hand,
 * agents that walk from goal to goal, or an obstacle whose size changes. The benchmark with agents
 * also reports how many allocations a frame makes.
 */
#include <benchmark/benchmark.h>

#include <cmath>
#include <vector>

#include "allocation_counter.h"
#include "engine/base/services.h"
#include "engine/navigation/navigation_agent.h"
#include "engine/navigation/navigation_ground.h"
#include "engine/navigation/navigation_obstacle.h"
#include "engine/navigation/navigation_surface.h"
#include "engine/run/application.h"
#include "engine/scene/scenes.h"
#include "engine/scene/transform.h"

// Compare FrameWithWalkingAgents to FrameThatMovesObjects, which moves the objects without agents.

namespace {

constexpr int fanCount = 500;
constexpr float frame = 1 / 60.0f;

class Stadium {
 public:
  Stadium() {
    engine::GetService<engine::Scenes>().CreateScene("Benchmark");
    Add<engine::NavigationSurface>({0, 0, 0})->size = glm::vec2(200);
    for (int index = 0; index < 24; ++index) {
      // The step is about 15 degrees, so 24 buildings close a full circle with a radius of 60.
      // Building 6, for example, stands close to x = 0 and z = 60.
      const float angle = static_cast<float>(index) * 0.2618f;
      // Each step overwrites building_, so it ends up as the last building of the ring, the one
      // that FrameWithGrowingBuilding resizes.
      building_ = Add<engine::NavigationObstacle>({std::cos(angle) * 60, 0, std::sin(angle) * 60});
      building_->size = {8, 6, 8};
    }
    application.RunFrame(frame);
  }

  template <typename Class>
  engine::Ref<Class> Add(const glm::vec3& position) {
    const auto object = engine::GetService<engine::Scenes>().CreateObject("Object");
    object->GetTransform()->SetPosition(position);
    return object->AddComponent<Class>();
  }

  static glm::vec3 GetAgentPosition(int index) {
    // Scatters the positions over -85 to 85 without a random generator, so all runs use the same
    // ones. Index 1 gives x = -48 and z = -32. The pattern repeats after 171 indices, so index 171
    // is at the same place as index 0.
    return {static_cast<float>(index * 37 % 171 - 85), 0,
            static_cast<float>(index * 53 % 171 - 85)};
  }

  engine::Application application;
  engine::Ref<engine::NavigationObstacle> building_;
};

void FrameThatMovesObjects(benchmark::State& state) {
  Stadium stadium;
  std::vector<engine::Ref<engine::Transform>> objects;
  for (int index = 0; index < fanCount; ++index) {
    objects.push_back(
        stadium.Add<engine::NavigationSurface>(Stadium::GetAgentPosition(index))->GetTransform());
    // Add needs a component class, so the objects get a surface. It is disabled before the first
    // timed frame, because only the moving transforms should count.
    objects.back()->GetComponent<engine::NavigationSurface>()->SetEnabled(false);
  }
  for (auto _ : state) {
    stadium.application.RunFrame(frame);
    for (const auto& object : objects) {
      object->SetPosition(object->GetPosition() + glm::vec3(0.01f, 0, 0));
    }
  }
}
BENCHMARK(FrameThatMovesObjects);

// The benchmark's argument is the number of agents. It runs once with as many agents as there are
// fans in the stadium, and once with as many as there are team members in a match.
void FrameWithWalkingAgents(benchmark::State& state) {
  Stadium stadium;
  const int count = static_cast<int>(state.range(0));
  std::vector<engine::Ref<engine::NavigationAgent>> agents;
  for (int index = 0; index < count; ++index) {
    agents.push_back(stadium.Add<engine::NavigationAgent>(Stadium::GetAgentPosition(index)));
  }
  // Shared by all agents and never reset, so whoever has no path takes the next position in the
  // sequence.
  int goal = 0;
  const auto walk = [&] {
    for (const auto& agent : agents) {
      if (!agent->HasPath()) {
        agent->SetDestination(Stadium::GetAgentPosition(++goal));
      }
    }
    stadium.application.RunFrame(frame);
  };
  // Lets the agents walk for 300 frames, which is 5 seconds of game time, so that the first path
  // searches and their allocations aren't measured.
  for (int warmUp = 0; warmUp < 300; ++warmUp) {
    walk();
  }
  const std::size_t before = GetAllocationCount();
  for (auto _ : state) {
    walk();
  }
  // Divides the total by the number of iterations, which gives the allocations of one frame.
  state.counters["allocations"] = benchmark::Counter(
      static_cast<double>(GetAllocationCount() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(FrameWithWalkingAgents)->Arg(fanCount)->Arg(18);

void FrameWithGrowingBuilding(benchmark::State& state) {
  Stadium stadium;
  for (auto _ : state) {
    // Switches between 9 and 8, starting with 9, so the obstacle has changed in each timed frame.
    stadium.building_->size.x = stadium.building_->size.x > 8 ? 8 : 9;
    stadium.application.RunFrame(frame);
  }
}
BENCHMARK(FrameWithGrowingBuilding);

}  // namespace
