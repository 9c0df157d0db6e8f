#pragma once

#include <glm/vec3.hpp>
#include <vector>

#include "engine/base/event.h"
#include "engine/scene/routine.h"

namespace engine {
class Camera;
class Object;
}  // namespace engine

namespace Brumbold::Ui {
class UiDataStorageNodeList;
class UiDataStorageNodeTransform;
}  // namespace Brumbold::Ui

namespace Game {

class MainMenuPanel;

// Coins and gems that fly to the player's balance on the main screen, for example from a store
// whose money the player has collected.
class EarnEffects {
 public:
  explicit EarnEffects(MainMenuPanel& panel);
  ~EarnEffects();

  // Creates a camera that draws only the coins that fly out of the stadium.
  void CreateCamera();

 private:
  // A coin or gem on the screen. It is reused after its flight.
  struct Flight {
    engine::Ref<Brumbold::Ui::UiDataStorageNodeTransform> transform;
    engine::RoutineHandle routine;
  };
  struct Flights {
    engine::Ref<Brumbold::Ui::UiDataStorageNodeList> list;
    std::vector<Flight> all;
  };

  // Lets a coin fly from an object in the stadium. `source` is this object or one of its
  // components.
  void FlyFromWorld(const engine::Ref<engine::Object>& source);
  // Lets `count` coins or gems fly from this position on the screen, one after the other.
  void FlyFromScreen(Flights& flights, int count, const glm::vec3& position);
  void StartFlight(Flights& flights, const glm::vec3& position);
  static engine::Routine Fly(MainMenuPanel& panel,
                             engine::Ref<Brumbold::Ui::UiDataStorageNodeTransform> transform);

  MainMenuPanel& panel_;
  engine::Ref<engine::Camera> camera_;
  Flights softCurrency_;
  Flights hardCurrency_;
  engine::Subscription products_;
  engine::Subscription softCurrencyAwards_;
  engine::Subscription hardCurrencyAwards_;
};

}  // namespace Game
