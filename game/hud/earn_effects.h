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

// Coins that fly to the counter: from whoever pays in the stadium, and from places on the screen.
class EarnEffects {
 public:
  explicit EarnEffects(MainMenuPanel& panel);
  ~EarnEffects();

  // Coins of the stadium fly before a camera of their own, which sees nothing else.
  void CreateCamera();

 private:
  // A sign of the screen that flies again and again.
  struct Flight {
    engine::Ref<Brumbold::Ui::UiDataStorageNodeTransform> transform;
    engine::RoutineHandle routine;
  };
  struct Flights {
    engine::Ref<Brumbold::Ui::UiDataStorageNodeList> list;
    std::vector<Flight> flights;
  };

  void FlyFromWorld(const engine::Ref<engine::Object>& source);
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
