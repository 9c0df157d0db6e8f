#include "engine/type/type_builder.h"
#include "game/idle/game_scene.h"
#include "game/menus/base/game_menu_controller.h"
#include "game/tutorial/tutorial_controller.h"

// Conditions about open menus. Only data files refer to these classes.
namespace Game {

namespace {

const GameMenuController& GetMenus(const TutorialController& controller) {
  return *controller.GetScene().GetGameMenuController().As<GameMenuController>();
}

}  // namespace

class TutorialConditionCloseMenu final : public TutorialCondition {
 public:
  ENGINE_BASES(TutorialConditionCloseMenu, TutorialCondition);

  bool GetIsVerified(TutorialController& controller) override {
    return !GetMenus(controller).IsMenuOpen();
  }
};
ENGINE_REGISTER_TYPE(TutorialConditionCloseMenu);

// Also waits for popups, such as the wheel, because they cover the buttons that a lesson points at.
class TutorialConditionWaitForMenuClose final : public TutorialCondition {
 public:
  ENGINE_BASES(TutorialConditionWaitForMenuClose, TutorialCondition);

  bool GetIsVerified(TutorialController& controller) override {
    return controller.IsNothingOpen();
  }
};
ENGINE_REGISTER_TYPE(TutorialConditionWaitForMenuClose);

class TutorialConditionWaitForMenuOpen final : public TutorialCondition {
 public:
  ENGINE_BASES(TutorialConditionWaitForMenuOpen, TutorialCondition);

  bool GetIsVerified(TutorialController& controller) override {
    return GetMenus(controller).IsMenuFullyOpened();
  }
};
ENGINE_REGISTER_TYPE(TutorialConditionWaitForMenuOpen);

}  // namespace Game
