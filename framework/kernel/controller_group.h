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

// Owns several controllers, at most one of each class. Raises an event one frame after all of them
// have become ready. Disposing the group disposes the controllers.
class ControllerGroup final : public EngineDataAsset {
 public:
  ENGINE_BASES(ControllerGroup, EngineDataAsset);

  static engine::Ref<ControllerGroup> Create(
      std::function<void()> onAllControllersInitialised = nullptr);

  // Throws InvalidOperationError if all controllers are already initialised.
  void RegisterController(const engine::Ref<IController>& controller);
  // Throws InvalidOperationError unless all controllers are initialised. Ignores a controller that
  // isn't registered.
  void UnregisterController(const engine::Ref<IController>& controller);

  bool AllControllersInitialised() const { return allControllersInitialised_; }
  engine::Event<>& OnAllControllersInitialised() { return onAllControllersInitialised_; }

  // Calls onExecute for each controller in the order of registration. Throws InvalidCastError if
  // one of them isn't a TController.
  template <typename TController>
  void ForeachController(const std::function<void(TController&)>& onExecute) const {
    for (const engine::Ref<IController>& controller : GetControllers()) {
      TController* const cast = dynamic_cast<TController*>(&*controller);
      if (cast == nullptr) {
        throw engine::InvalidCastError("A controller in the group is not of this class.");
      }
      onExecute(*cast);
    }
  }

  // Resets the group and its controllers. The group is ready again once all controllers are.
  void Reset() override;
  void Dispose() override;

 private:
  struct Entry {
    std::type_index type;
    engine::Ref<IController> controller;
    // Whether the group still waits for the controller's OnInitialisationComplete event.
    bool isInitialising;
    engine::Subscription initialisationComplete;
  };

  // Returns the controllers that still exist. Returns a copy, because the callers' actions may
  // change `entries_`.
  std::vector<engine::Ref<IController>> GetControllers() const;
  void OnControllerInitialised(std::type_index type);
  bool AreAllReady() const;

  std::vector<Entry> entries_;
  bool allControllersInitialised_ = false;
  engine::EventSource<> onAllControllersInitialised_;
};

}  // namespace Brumbold::Pattern
