#pragma once

#include <vector>

#include "engine/navigation/navigation_agent.h"
#include "engine/scene/component.h"

// Small things that move about the stadium by themselves.
namespace Game {

// Patrols from one goal to the next, and from the last to the first.
class MoveToMultiple final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<MoveToMultiple>& type);

  void OnStart() override;
  void OnFrame() override;

 private:
  void GoToGoal();

  // So near to a goal it counts as reached.
  float distanceThing_ = 0.1f;
  std::vector<engine::Ref<engine::Transform>> goals_;

  std::size_t currentGoal_ = 0;
  engine::Ref<engine::NavigationAgent> agent_;
};

// What hangs below it helps whoever builds the scene, and is off in the game.
class NavmeshRoot final : public engine::Component {
 public:
  ENGINE_BASES(NavmeshRoot, engine::Component);

  void OnCreated() override { GetSceneObject()->SetActive(false); }
};

// Marks in authored scenes, without a behaviour of their own.
class CharacterClasses final : public engine::Component {
 public:
  ENGINE_BASES(CharacterClasses, engine::Component);
};
class WayOutPoint final : public engine::Component {
 public:
  ENGINE_BASES(WayOutPoint, engine::Component);
};

}  // namespace Game
