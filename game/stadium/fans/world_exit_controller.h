#pragma once

#include <vector>

#include "game/idle/idle_controller.h"
#include "game/stadium/buildings/buildings_controller.h"

namespace Game {

// A place where fans leave the world. While enabled, it is registered with the BuildingsController.
class WorldExitController : public IdleController, public IWorldExit {
 public:
  ENGINE_BASES(WorldExitController, IdleController, IWorldExit);

  void RefreshData() override {}
  void OnEnabled() override;
  void OnDisabled() override;
};

// Leads fans to its own position and removes them there.
class DemoExitController final : public WorldExitController {
 public:
  ENGINE_BASES(DemoExitController, WorldExitController);

  int GetPriority() const override { return 1; }
  bool Add(const FanReference& fan) override;
  bool CanRemove(const FanReference& fan) const override;
  // Removes the fan from this exit's list, for example because they will use another exit. The fan
  // stays in the world, but stops walking.
  bool Remove(const FanReference& fan) override;

  void Reset() override { characters_.clear(); }
  void Restart() override {}

  void OnStart() override;
  void OnFrame() override;

 private:
  // Fans on their way to this exit.
  std::vector<FanReference> characters_;
};

}  // namespace Game
