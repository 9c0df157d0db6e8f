#include "engine/animation/animator.h"
#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/scenes.h"
#include "engine/type/type_builder.h"
#include "game/economy/area_upgrades.h"
#include "game/idle/game_scene.h"
#include "game/idle/hud.h"
#include "game/idle/idle_game.h"
#include "game/idle/match_switches.h"
#include "game/idle/world_input.h"
#include "game/tutorial/tutorial_controller.h"

// Actions that change the game, or restrict the player. Only data files refer to these classes.
//
// A restriction or switch lasts until another action changes it, or until the game is closed.
// Exceptions:
// - When a phase ends, input to the stadium is enabled again. Building taps stay blocked.
// - When a phase is aborted, the chances of balls and hits in the match are reset.
// - When the player skips a phase, the main screen's buttons are enabled.
namespace Game {

// The base class of actions that switch something on or off. Derived classes define the flag's name
// in data files (`memberName`), and a function that applies the flag (`Set`).
template <typename Kind>
class TutorialSwitch : public TutorialAction {
 public:
  static void Describe(engine::TypeBuilder<Kind>& type) {
    type.template Base<TutorialAction>();
    type.Member(Kind::memberName, &TutorialSwitch::on_);
  }

  void Execute(TutorialController& controller) final { Kind::Set(*controller.GetGame(), on_); }

 private:
  bool on_ = false;
};

struct TutorialActionBlockAllBuildingTaps final
    : TutorialSwitch<TutorialActionBlockAllBuildingTaps> {
  static constexpr const char* memberName = "blockAllBuildingTaps";
  static void Set(IdleGame& game, bool on) { game.worldInput->ToggleBuildingTaps(!on); }
};
ENGINE_REGISTER_TYPE(TutorialActionBlockAllBuildingTaps);

struct TutorialActionSetHUDInteractable final : TutorialSwitch<TutorialActionSetHUDInteractable> {
  static constexpr const char* memberName = "SetHUDInteractable";
  static void Set(IdleGame& game, bool on) { game.hud->SetCanTapHUD(on); }
};
ENGINE_REGISTER_TYPE(TutorialActionSetHUDInteractable);

struct TutorialActionSetInputEnabled final : TutorialSwitch<TutorialActionSetInputEnabled> {
  static constexpr const char* memberName = "inputEnabled";
  static void Set(IdleGame& game, bool on) { game.worldInput->SetInputEnabled(on); }
};
ENGINE_REGISTER_TYPE(TutorialActionSetInputEnabled);

struct TutorialActionShowUIButtons final : TutorialSwitch<TutorialActionShowUIButtons> {
  static constexpr const char* memberName = "showUIButtons";
  static void Set(IdleGame& game, bool on) { game.hud->SetUIButtonsEnabled(on); }
};
ENGINE_REGISTER_TYPE(TutorialActionShowUIButtons);

struct TutorialActionPauseGame final : TutorialSwitch<TutorialActionPauseGame> {
  static constexpr const char* memberName = "pauseGame";
  static void Set(IdleGame& /*game*/, bool on) {
    engine::GetService<engine::FrameTime>().timeScale = on ? 0.0f : 1.0f;
  }
};
ENGINE_REGISTER_TYPE(TutorialActionPauseGame);

// If `on` is true, all pitches miss the strike zone. If it is false, none do.
struct TutorialActionSetBall100 final : TutorialSwitch<TutorialActionSetBall100> {
  static constexpr const char* memberName = "SetBall100";
  static void Set(IdleGame& game, bool on) {
    if (on) {
      game.matchSwitches->SetBallChance100(true);
    } else {
      game.matchSwitches->SetBallChance0(true);
    }
  }
};
ENGINE_REGISTER_TYPE(TutorialActionSetBall100);

// If `on` is true, all swings hit the ball. If it is false, none do.
struct TutorialActionSetHitChance final : TutorialSwitch<TutorialActionSetHitChance> {
  static constexpr const char* memberName = "SetHitChance100";
  static void Set(IdleGame& game, bool on) {
    if (on) {
      game.matchSwitches->SetBatterHit100(true);
    } else {
      game.matchSwitches->SetBatterHit0(true);
    }
  }
};
ENGINE_REGISTER_TYPE(TutorialActionSetHitChance);

class TutorialActionSetHomeRun final : public TutorialAction {
 public:
  ENGINE_BASES(TutorialActionSetHomeRun, TutorialAction);

  void Execute(TutorialController& controller) override {
    controller.GetGame()->matchSwitches->SetBatterHomeRun(true);
  }
};
ENGINE_REGISTER_TYPE(TutorialActionSetHomeRun);

class TutorialActionResetBallChance final : public TutorialAction {
 public:
  ENGINE_BASES(TutorialActionResetBallChance, TutorialAction);

  void Execute(TutorialController& controller) override {
    // Also ends the effect of SetBallChance100.
    controller.GetGame()->matchSwitches->SetBallChance0(false);
  }
};
ENGINE_REGISTER_TYPE(TutorialActionResetBallChance);

class TutorialActionResetHitChance final : public TutorialAction {
 public:
  ENGINE_BASES(TutorialActionResetHitChance, TutorialAction);

  void Execute(TutorialController& controller) override {
    // Also ends the effect of SetBatterHit100.
    controller.GetGame()->matchSwitches->SetBatterHit0(false);
    controller.GetGame()->matchSwitches->SetBatterHomeRun(false);
  }
};
ENGINE_REGISTER_TYPE(TutorialActionResetHitChance);

class TutorialActionResetUpgrade final : public TutorialAction {
 public:
  static void Describe(engine::TypeBuilder<TutorialActionResetUpgrade>& type) {
    type.Base<TutorialAction>();
    ENGINE_MEMBERS(TutorialActionResetUpgrade, areaId_, upgradeId_);
  }

  void Execute(TutorialController& controller) override {
    controller.GetGame()->areaUpgrades->ResetUpgrade(areaId_, upgradeId_);
  }

 private:
  AreaId areaId_ = noArea;
  std::string upgradeId_;
};
ENGINE_REGISTER_TYPE(TutorialActionResetUpgrade);

// Makes the buildings show their current levels.
class TutorialActionResetUpgrades final : public TutorialAction {
 public:
  ENGINE_BASES(TutorialActionResetUpgrades, TutorialAction);

  void Execute(TutorialController& controller) override {
    if (const auto& buildings = controller.GetScene().GetBuildingsController()) {
      buildings->RefreshData();
    }
  }
};
ENGINE_REGISTER_TYPE(TutorialActionResetUpgrades);

// Hides the tutorial's mask, which darkens the screen, and the hand or arrow that points at a
// button.
class TutorialActionResetUIArrow final : public TutorialAction {
 public:
  ENGINE_BASES(TutorialActionResetUIArrow, TutorialAction);

  void Execute(TutorialController& controller) override { controller.HideBlocker(); }
};
ENGINE_REGISTER_TYPE(TutorialActionResetUIArrow);

class TutorialActionMarkPhaseComplete final : public TutorialAction {
 public:
  ENGINE_BASES(TutorialActionMarkPhaseComplete, TutorialAction);

  void Execute(TutorialController& controller) override { controller.MarkPhaseComplete(); }
};
ENGINE_REGISTER_TYPE(TutorialActionMarkPhaseComplete);

class TutorialActionShowAnimationBool final : public TutorialAction {
 public:
  static void Describe(engine::TypeBuilder<TutorialActionShowAnimationBool>& type) {
    type.Base<TutorialAction>();
    type.Member("gameObjectName", &TutorialActionShowAnimationBool::objectName_);
    type.Member("boolName", &TutorialActionShowAnimationBool::parameter_);
    type.Member("setToTrue", &TutorialActionShowAnimationBool::value_);
  }

  void Execute(TutorialController& /*controller*/) override {
    const auto object = engine::GetService<engine::Scenes>().FindActiveObject(objectName_);
    if (const auto animator = object ? object->GetComponent<engine::Animator>() : nullptr) {
      animator->SetBool(parameter_, value_);
    }
  }

 private:
  std::string objectName_;
  std::string parameter_;
  bool value_ = true;
};
ENGINE_REGISTER_TYPE(TutorialActionShowAnimationBool);

// Data files may contain the following actions, but they do nothing.
class TutorialActionOpenBuildingMenu final : public TutorialAction {
 public:
  static void Describe(engine::TypeBuilder<TutorialActionOpenBuildingMenu>& type) {
    type.Base<TutorialAction>();
    type.Member("openMenu", &TutorialActionOpenBuildingMenu::area_);
  }

 private:
  AreaId area_ = noArea;
};
ENGINE_REGISTER_TYPE(TutorialActionOpenBuildingMenu);

class TutorialActionOpenManagementMenu final : public TutorialAction {
 public:
  ENGINE_BASES(TutorialActionOpenManagementMenu, TutorialAction);
};
ENGINE_REGISTER_TYPE(TutorialActionOpenManagementMenu);

class TutorialActionResetZoomDamping final : public TutorialAction {
 public:
  ENGINE_BASES(TutorialActionResetZoomDamping, TutorialAction);
};
ENGINE_REGISTER_TYPE(TutorialActionResetZoomDamping);

}  // namespace Game
