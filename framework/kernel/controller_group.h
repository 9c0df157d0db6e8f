#pragma once

#include <functional>
#include <typeindex>
#include <vector>

#include "engine/base/errors.h"
#include "engine/base/event.h"
#include "engine/base/ref.h"
#include "framework/kernel/controller.h"
#include "framework/kernel/engine_data_asset.h"

namespace Brumbold::Pattern {

// Reports once when all of its controllers are ready, a frame after the last of them. It takes one
// controller of each class, and disposes them with itself.
class ControllerGroup final : public EngineDataAsset {
 public:
  ENGINE_BASES(ControllerGroup, EngineDataAsset);

  static engine::Ref<ControllerGroup> Create(
      std::function<void()> onAllControllersInitialised = nullptr);

  // Only until the report.
  void RegisterController(const engine::Ref<IController>& controller);
  // Only after it. Nothing happens to a controller that is not registered.
  void UnregisterController(const engine::Ref<IController>& controller);

  bool AllControllersInitialised() const { return allControllersInitialised_; }
  engine::Event<>& OnAllControllersInitialised() { return onAllControllersInitialised_; }

  // In the order of their registration. One of another class is an invalid-cast error.
  template <typename TController>
  void ForeachController(const std::function<void(TController&)>& onExecute) const {
    for (const engine::Ref<IController>& controller : GetControllers()) {
      TController* const cast = dynamic_cast<TController*>(&*controller);
      if (cast == nullptr) {
        throw engine::InvalidCastError("The group holds a controller of another class.");
      }
      onExecute(*cast);
    }
  }

  // Resets the controllers too, and waits for them again.
  void Reset() override;
  void Dispose() override;

 private:
  struct Entry {
    std::type_index type;
    engine::Ref<IController> controller;
    bool isInitialising;
    engine::Subscription initialisationComplete;
  };

  // Those that still exist; a copy, as what is done with them may change the list.
  std::vector<engine::Ref<IController>> GetControllers() const;
  void OnControllerInitialised(std::type_index type);
  bool AreAllReady() const;

  std::vector<Entry> entries_;
  bool allControllersInitialised_ = false;
  engine::EventSource<> onAllControllersInitialised_;
};

}  // namespace Brumbold::Pattern
