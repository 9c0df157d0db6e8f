#pragma once

#include <vector>

#include "engine/navigation/navigation_agent.h"
#include "engine/scene/component.h"

// Small components for objects in the stadium.
namespace Game {

// Makes its object walk from goal to goal, and start again after the last one.
class MoveToMultiple final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<MoveToMultiple>& type);

  void OnStart() override;
  void OnFrame() override;

 private:
  void GoToGoal();

  // The distance at which a goal counts as reached.
  float distanceThing_ = 0.1f;
  std::vector<engine::Ref<engine::Transform>> goals_;

  std::size_t currentGoal_ = 0;
  engine::Ref<engine::NavigationAgent> agent_;
};

// Deactivates its own object, and with it all child objects. Used for objects that only help people
// who edit the scene.
class NavmeshRoot final : public engine::Component {
 public:
  ENGINE_BASES(NavmeshRoot, engine::Component);

  void OnCreated() override { GetSceneObject()->SetActive(false); }
};

// These two components only mark objects in scenes, and do nothing.
class CharacterClasses final : public engine::Component {
 public:
  ENGINE_BASES(CharacterClasses, engine::Component);
};
class WayOutPoint final : public engine::Component {
 public:
  ENGINE_BASES(WayOutPoint, engine::Component);
};

}  // namespace Game
