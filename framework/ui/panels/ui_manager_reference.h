#pragma once

#include "engine/base/event.h"
#include "engine/scene/component.h"
#include "framework/kernel/initialiser.h"

namespace Brumbold::Ui {

class UiSoundManager;

// The part of the UI manager that components can reach through a UiManagerReference.
class IUiManager {
 public:
  virtual ~IUiManager() = default;

  virtual engine::Ref<UiSoundManager> GetSoundManager() const = 0;
};

// Gives the components of a scene access to its UI manager, once the scene's managers are active.
class UiManagerReference final : public engine::Component {
 public:
  ENGINE_BASES(UiManagerReference, engine::Component);

  // Empty if the scene has no UI manager, for example when an editor runs a panel's scene alone.
  const engine::Ref<IUiManager>& GetUiManager() const { return uiManager_; }

  void OnCreated() override;

 private:
  void FindUiManager();

  engine::Ref<Hierarchy::Initialiser> initialiser_;
  engine::Subscription activationSubscription_;
  engine::Ref<IUiManager> uiManager_;
};

}  // namespace Brumbold::Ui
