#include "engine/type/type_builder.h"
#include "game/idle/game_scene.h"
#include "game/menus/base/game_menu_controller.h"
#include "game/tutorial/player_conditions.h"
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

class TutorialConditionWaitForMenuClose final : public TutorialCondition {
 public:
  ENGINE_BASES(TutorialConditionWaitForMenuClose, TutorialCondition);

  bool GetIsVerified(TutorialController& controller) override {
    return GetMenus(controller).IsMenuFullyClosed();
  }
};
ENGINE_REGISTER_TYPE(TutorialConditionWaitForMenuClose);

class TutorialConditionWaitForMenuOpen final : public TutorialCondition {
 public:
  ENGINE_BASES(TutorialConditionWaitForMenuOpen, TutorialCondition);

  bool AsksForMenu() const override { return true; }
  bool GetIsVerified(TutorialController& controller) override {
    return GetMenus(controller).IsMenuFullyOpened();
  }
};
ENGINE_REGISTER_TYPE(TutorialConditionWaitForMenuOpen);

// Waits like TutorialConditionWait, but only until the player opens any menu or popup. The coach
// then disappears, and doesn't come back when it closes.
class TutorialConditionWaitForAnyMenu final : public TutorialConditionWait {
 public:
  ENGINE_BASES(TutorialConditionWaitForAnyMenu, TutorialConditionWait);

  bool AsksForMenu() const override { return true; }
  bool GetIsVerified(TutorialController& controller) override {
    return TutorialConditionWait::GetIsVerified(controller) || !controller.IsNothingOpen();
  }
};
ENGINE_REGISTER_TYPE(TutorialConditionWaitForAnyMenu);

// True if no menu, popup or video is open. Until the coach speaks, a match result that is waiting
// to appear also counts as open.
class TutorialConditionNothingOpen final : public TutorialCondition {
 public:
  ENGINE_BASES(TutorialConditionNothingOpen, TutorialCondition);

  bool GetIsVerified(TutorialController& controller) override {
    if (!controller.IsNothingOpen()) {
      return false;
    }
    return controller.HasSpoken() || !controller.IsResultWaiting();
  }
};
ENGINE_REGISTER_TYPE(TutorialConditionNothingOpen);

}  // namespace Game
