#pragma once

#include <glm/vec2.hpp>
#include <optional>

#include "game/idle/scene_controllers.h"

namespace Template {
class BaseTemplateGameManager;
}

namespace Game {

class GameScene;
class Menus;

// Touches of the world: whether they reach it, and what a tap does there.
class WorldInput {
 public:
  WorldInput(const Template::BaseTemplateGameManager& manager, const GameScene& scene, Menus& menus)
      : manager_(manager), scene_(scene), menus_(menus) {}
  WorldInput(const WorldInput&) = delete;
  WorldInput& operator=(const WorldInput&) = delete;

  bool IsInputEnabled() const { return inputEnabled_; }
  void SetInputEnabled(bool enable);
  void SetNewTypeOfInputAllowed(TypeOfInputAllowed type);
  // Vendors are paid off even while taps on buildings are off.
  bool AreBuildingTapsAllowed() const { return buildingTapsAllowed_; }
  void ToggleBuildingTaps(bool allowed) { buildingTapsAllowed_ = allowed; }

  // Once a frame.
  void LookForTap();
  // The second press of a double click, whose first one was not meant for what is here now, only
  // collects coins.
  enum class Reach { Everything, Coins };
  void Tap(const glm::vec2& position, Reach reach = Reach::Everything);

 private:
  // What a tap on the object leads to: its building, where buildings are sold, or the player.
  void OpenPanelOf(const engine::SceneObject& object, const engine::Ref<IBuilding>& building);

  const Template::BaseTemplateGameManager& manager_;
  const GameScene& scene_;
  Menus& menus_;
  bool inputEnabled_ = false;
  bool buildingTapsAllowed_ = true;
  // The game time at which a touch began that may still become a tap.
  std::optional<float> tapTime_;
  glm::vec2 tapStart_{0, 0};
  Reach reach_ = Reach::Everything;
};

}  // namespace Game
