#include "framework/kernel/controller_group.h"

#include <algorithm>
#include <typeinfo>
#include <utility>

#include "engine/type/type_builder.h"

namespace Brumbold::Pattern {

engine::Ref<ControllerGroup> ControllerGroup::Create(
    std::function<void()> onAllControllersInitialised) {
  const engine::Ref<ControllerGroup> group = engine::CreateDataAsset<ControllerGroup>();
  if (onAllControllersInitialised) {
    group->onAllControllersInitialised_.Add(std::move(onAllControllersInitialised));
  }
  return group;
}

void ControllerGroup::RegisterController(const engine::Ref<IController>& controller) {
  if (allControllersInitialised_) {
    throw engine::InvalidOperationError(
        "Cannot add any controllers to a group once it's fully initialised.");
  }
  IController& added = *controller;
  const std::type_index type = typeid(added);
  if (std::any_of(entries_.begin(), entries_.end(),
                  [type](const Entry& entry) { return entry.type == type; })) {
    throw engine::DuplicateKeyError("The group has a controller of this class already.");
  }
  engine::Subscription initialisationComplete = added.OnInitialisationComplete().Subscribe(
      [this, type](IController&) { OnControllerInitialised(type); });
  entries_.push_back({.type = type,
                      .controller = controller,
                      .isInitialising = true,
                      .initialisationComplete = std::move(initialisationComplete)});
}

void ControllerGroup::UnregisterController(const engine::Ref<IController>& controller) {
  if (!allControllersInitialised_) {
    throw engine::InvalidOperationError("Cannot unregister controllers during initialisation.");
  }
  std::erase_if(entries_,
                [&controller](const Entry& entry) { return entry.controller == controller; });
}

void ControllerGroup::OnControllerInitialised(std::type_index type) {
  // There always is an entry, because removing it also ends the subscription to its controller.
  const auto entry = std::find_if(entries_.begin(), entries_.end(),
                                  [type](const Entry& known) { return known.type == type; });
  // A controller that was reset on its own reports again, but the group already counts it as ready.
  if (!entry->isInitialising) {
    return;
  }
  entry->isInitialising = false;
  if (!AreAllReady()) {
    return;
  }
  GetAsynchronousExecutors().DeferExecution([this] {
    // Check again, because another controller may have been registered in the meantime.
    if (AreAllReady()) {
      allControllersInitialised_ = true;
      onAllControllersInitialised_.Raise();
    }
  });
}

bool ControllerGroup::AreAllReady() const {
  return std::none_of(entries_.begin(), entries_.end(),
                      [](const Entry& entry) { return entry.isInitialising; });
}

std::vector<engine::Ref<IController>> ControllerGroup::GetControllers() const {
  std::vector<engine::Ref<IController>> controllers;
  for (const Entry& entry : entries_) {
    if (entry.controller) {
      controllers.push_back(entry.controller);
    }
  }
  return controllers;
}

void ControllerGroup::Reset() {
  EngineDataAsset::Reset();
  allControllersInitialised_ = false;
  for (Entry& entry : entries_) {
    entry.isInitialising = true;
  }
  for (const engine::Ref<IController>& controller : GetControllers()) {
    controller->Reset();
  }
}

void ControllerGroup::Dispose() {
  // Remove the entries first, which ends the subscriptions to the controllers' events.
  const std::vector<engine::Ref<IController>> controllers = GetControllers();
  entries_.clear();
  allControllersInitialised_ = false;
  for (const engine::Ref<IController>& controller : controllers) {
    controller->Dispose();
  }
  EngineDataAsset::Dispose();
}

}  // namespace Brumbold::Pattern
