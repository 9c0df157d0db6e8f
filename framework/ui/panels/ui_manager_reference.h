#pragma once

#include "engine/base/event.h"
#include "engine/scene/component.h"
#include "framework/kernel/initialiser.h"

namespace Brumbold::Ui {

class UiSoundManager;

// A manager that plain components reach through a UiManagerReference.
class IUiManager {
 public:
  virtual ~IUiManager() = default;

  virtual engine::Ref<UiSoundManager> GetSoundManager() const = 0;
};

// Leads from the objects of a scene to the manager of its user interface, as soon as the scene's
// managers are active.
class UiManagerReference final : public engine::Component {
 public:
  ENGINE_BASES(UiManagerReference, engine::Component);

  // Empty when no manager of the scene is one, and where a scene is tried out alone.
  const engine::Ref<IUiManager>& GetUiManager() const { return uiManager_; }

  void OnCreated() override;

 private:
  void FindUiManager();

  engine::Ref<Hierarchy::Initialiser> initialiser_;
  engine::Subscription activation_;
  engine::Ref<IUiManager> uiManager_;
};

}  // namespace Brumbold::Ui
