#pragma once

#include "framework/ui/binding/lists/ui_prefab_instance.h"

namespace Game {

class IdleGameManager;

// The base of what stands on the root of a template that the main screen shows as a menu.
class IdleTemplateGenericMenu : public Brumbold::Ui::UiPrefabInstance {
 public:
  static void Describe(engine::TypeBuilder<IdleTemplateGenericMenu>& type);

  const engine::Ref<IdleGameManager>& GetGameManager() const { return gameManager_; }
  // For the template's buttons; a menu that can be closed overrides it.
  virtual void Close() {}

 protected:
  void OnInitialise() override;

 private:
  engine::Ref<IdleGameManager> gameManager_;
};

}  // namespace Game
