#pragma once

#include <glm/vec2.hpp>
#include <optional>

#include "engine/maths/geometry.h"
#include "game/idle/scene_controllers.h"

namespace engine {
struct Touch;
}

namespace Game {

class GameScene;
class Menus;

// Decides whether touches reach the stadium, and what a tap does there.
class WorldInput {
 public:
  WorldInput(const GameScene& scene, Menus& menus) : scene_(scene), menus_(menus) {}
  WorldInput(const WorldInput&) = delete;
  WorldInput& operator=(const WorldInput&) = delete;

  bool IsInputEnabled() const { return inputEnabled_; }
  void SetInputEnabled(bool enable);
  void SetNewTypeOfInputAllowed(TypeOfInputAllowed type);
  // The player can collect money from vendors even while this is false.
  bool AreBuildingTapsAllowed() const { return buildingTapsAllowed_; }
  void ToggleBuildingTaps(bool allowed) { buildingTapsAllowed_ = allowed; }

  // To be called in each frame.
  void DetectTap();
  void Tap(const glm::vec2& position);

 private:
  // What a tap may do. With MoneyOnly, a tap can only collect money. Use MoneyOnly for taps that
  // are probably accidental, such as the second tap of a double tap on a button.
  enum class TapScope { Everything, MoneyOnly };

  // Stores where and when the touch began, to find out later whether it is a tap.
  void BeginTouch(const engine::Touch& touch);
  // Taps the stadium if the touch was a tap.
  void EndTouch(const engine::Touch& touch);
  void Tap(const engine::Ray& ray, const glm::vec2& position, TapScope scope);
  // Returns false if a tap on the building doesn't collect money.
  bool CollectFrom(const engine::Ref<IBuilding>& building);
  // Opens the menu for what the player has tapped: a building, the place where buildings are sold,
  // a member of the home team, or the offer of a power-up.
  void OpenMenuFor(const engine::SceneObject& object, const engine::Ref<IBuilding>& building);

  const GameScene& scene_;
  Menus& menus_;
  bool inputEnabled_ = false;
  bool buildingTapsAllowed_ = true;
  // When the current touch began, in game time. Empty if it can't become a tap any more.
  std::optional<float> tapStartTime_;
  glm::vec2 tapStartPosition_{0, 0};
  // What was below the finger when the touch began. The tap searches along this ray, because the
  // finger may have moved the view since then.
  engine::Ray tapRay_;
  TapScope tapScope_ = TapScope::Everything;
};

}  // namespace Game
