#pragma once

#include "framework/ui/binding/lists/ui_prefab_instance.h"

namespace Game {

class IdleGameManager;

// Base class for a menu that the main screen loads as a prefab. Belongs on the prefab's root
// object.
class IdleTemplateGenericMenu : public Brumbold::Ui::UiPrefabInstance {
 public:
  static void Describe(engine::TypeBuilder<IdleTemplateGenericMenu>& type);

  const engine::Ref<IdleGameManager>& GetGameManager() const { return gameManager_; }
  // Buttons in the prefab call this. Menus that can be closed override it.
  virtual void Close() {}

 protected:
  void OnInitialise() override;

 private:
  engine::Ref<IdleGameManager> gameManager_;
};

}  // namespace Game
