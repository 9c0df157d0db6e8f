/*
 * Each action here limits the player's presses to one element and points at it. A derived class
 * looks the element up, stores it in `focusOn_`, and hands over to the Execute of its base class,
 * which passes the element, a canvas and the pointer to TutorialController::FocusOn. One base
 * version shows the mask on the element's own canvas, and the other projects a world position onto
 * a canvas of the controller. If the element or the canvas is missing, FocusOn isn't called, and
 * the mask stays as it was.
 */
#include "game/tutorial/focus_actions.h"

#include <algorithm>

#include "engine/base/services.h"
#include "engine/scene/scenes.h"
#include "engine/type/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine/world/camera.h"
#include "game/idle/game_scene.h"
#include "game/match/field_manager.h"
#include "game/match/player.h"
#include "game/menus/base/game_menu.h"
#include "game/menus/stadium/activity_item_cell.h"
#include "game/tutorial/tutorial_controller.h"
#include "game/tutorial/tutorial_targets.h"

namespace Game {

ENGINE_REGISTER_TYPE(TutorialActionFocusOnButton);
ENGINE_REGISTER_TYPE(TutorialActionFocusOnWorldButton);

void TutorialActionFocusOnButton::Execute(TutorialController& controller) {
  // A canvas that a derived class has set beforehand, as TutorialActionFocusOnUpgradeButton does,
  // skips this search.
  if (!canvas_ && focusOn_) {
    canvas_ = focusOn_->GetSceneObject()->GetComponentInParent<engine::Canvas>();
  }
  if (focusOn_ && canvas_) {
    // The element is passed twice because the hole in the mask is cut around the same element that
    // the player must press. TutorialActionFocusOnWorldButton passes two different ones.
    controller.FocusOn(focusOn_, focusOn_, canvas_, pointer_);
  }
}

void TutorialActionFocusOnWorldButton::Execute(TutorialController& controller) {
  // This replaces `canvas_` on each run, because the mask belongs on the controller's canvas and
  // not on one near the button. The parent search of the base class is never used for world
  // buttons.
  canvas_ = controller.GetWorldFocusCanvas();
  const engine::Ref<engine::Camera> camera = engine::Camera::GetMain();
  if (canvas_ && focusOn_ && camera) {
    // Cut the hole around an image in the same place on the screen.
    const engine::Ref<engine::Image>& image = controller.GetWorldFocusPoint();
    // The position is valid for the moment when Execute runs. Nothing here moves the image if the
    // camera or the button moves later.
    const glm::vec3 point = camera->WorldToScreen(focusOn_->GetTransform()->GetPosition());
    // Only x and y are kept: a result of (320, 540, 12) puts the image at (320, 540, 0). This
    // needs a canvas whose positions use the same units as WorldToScreen.
    image->GetTransform()->SetPosition({point.x, point.y, 0});
    controller.FocusOn(image, focusOn_, canvas_, pointer_);
  }
}

// The tag is looked up again on each run, so the action needs no reference to a button that may
// not exist yet when the data is loaded.
class TutorialActionFocusOnButtonByTag final : public TutorialActionFocusOnButton {
 public:
  static void Describe(engine::TypeBuilder<TutorialActionFocusOnButtonByTag>& type) {
    type.Base<TutorialActionFocusOnButton>();
    ENGINE_MEMBERS(TutorialActionFocusOnButtonByTag, focusOnButtonByTag_);
  }

  void Execute(TutorialController& controller) override {
    // If no object has the tag, `focusOn_` isn't touched. On a first run it is then still empty,
    // and the base class does nothing.
    if (const auto object = TutorialTargets::FindWithTag(focusOnButtonByTag_)) {
      focusOn_ = object->GetComponentInChildren<engine::Button>();
    }
    TutorialActionFocusOnButton::Execute(controller);
  }

 private:
  std::string focusOnButtonByTag_;
};
ENGINE_REGISTER_TYPE(TutorialActionFocusOnButtonByTag);

// Like TutorialActionFocusOnButtonByTag, but shows the mask's other pointer, and also works for
// elements that aren't buttons.
class TutorialActionArrowOnButtonByTag final : public TutorialActionFocusOnButton {
 public:
  static void Describe(engine::TypeBuilder<TutorialActionArrowOnButtonByTag>& type) {
    type.Base<TutorialActionFocusOnButton>();
    ENGINE_MEMBERS(TutorialActionArrowOnButtonByTag, arrowOnTag_);
  }

  void Execute(TutorialController& controller) override {
    if (const auto object = TutorialTargets::FindWithTag(arrowOnTag_)) {
      // Unlike the search for a button above, this looks only at the tagged object itself, so the
      // tag must be on the object that has the graphic.
      focusOn_ = object->GetComponent<engine::Graphic>();
    }
    // This must come before the call to the base class, which passes `pointer_` on. Otherwise the
    // default, the hand, would be shown.
    pointer_ = BlockerPointer::Arrow;
    TutorialActionFocusOnButton::Execute(controller);
  }

 private:
  std::string arrowOnTag_;
};
ENGINE_REGISTER_TYPE(TutorialActionArrowOnButtonByTag);

class TutorialActionFocusOnCloseButton final : public TutorialActionFocusOnButton {
 public:
  ENGINE_BASES(TutorialActionFocusOnCloseButton, TutorialActionFocusOnButton);

  void Execute(TutorialController& controller) override {
    if (const auto menu = engine::GetService<engine::Scenes>().FindComponent<GameMenu>()) {
      focusOn_ = menu->GetCloseButton();
    }
    TutorialActionFocusOnButton::Execute(controller);
  }
};
ENGINE_REGISTER_TYPE(TutorialActionFocusOnCloseButton);

// Focuses on the button that buys an upgrade in the menu of a building.
class TutorialActionFocusOnUpgradeButton final : public TutorialActionFocusOnButton {
 public:
  static void Describe(engine::TypeBuilder<TutorialActionFocusOnUpgradeButton>& type) {
    type.Base<TutorialActionFocusOnButton>();
    // Data files spell this name with a capital "UI", unlike the field, so it is given as a
    // string. The value is the ID of an upgrade.
    type.Member("focusUIOn", &TutorialActionFocusOnUpgradeButton::focusUiOn_);
  }

  void Execute(TutorialController& controller) override {
    if (const auto menu = engine::GetService<engine::Scenes>().FindComponent<GameMenu>()) {
      // Taking the canvas from the current menu on each run keeps the base class from reusing the
      // one of a menu that was open earlier.
      canvas_ = menu->GetSceneObject()->GetComponentInParent<engine::Canvas>();
      const auto cells = menu->GetSceneObject()->GetComponentsInChildren<ActivityItemCell>();
      // The search compares `focusUiOn_` with the result of GetUpgradeId for each cell, and the
      // first match wins.
      const auto cell = std::ranges::find(cells, focusUiOn_, &ActivityItemCell::GetUpgradeId);
      if (cell != cells.end()) {
        focusOn_ = (*cell)->GetBuyButton();
      }
    }
    TutorialActionFocusOnButton::Execute(controller);
  }

 private:
  std::string focusUiOn_;
};
ENGINE_REGISTER_TYPE(TutorialActionFocusOnUpgradeButton);

namespace {

// The callers use the result directly, so the scene must have a FieldManager whenever one of the
// actions below runs.
engine::Ref<FieldManager> FindField(const TutorialController& controller) {
  return controller.GetScene().GetFieldManager().As<FieldManager>();
}

}  // namespace

// Points at the power-up icon of the fielder at a certain position, and lets the player press only
// this icon.
class TutorialActionFocusOnAbilityButton final : public TutorialActionFocusOnWorldButton {
 public:
  static void Describe(engine::TypeBuilder<TutorialActionFocusOnAbilityButton>& type) {
    type.Base<TutorialActionFocusOnWorldButton>();
    ENGINE_MEMBERS(TutorialActionFocusOnAbilityButton, focusOnAbilityButton_);
  }

  void Execute(TutorialController& controller) override {
    // The base class is called only if there is a player at this position. Otherwise, no focus is
    // set, not even on the icon of an earlier run.
    if (const auto player = FindField(controller)->GetPlayer(focusOnAbilityButton_)) {
      focusOn_ = player->icon.GetButton();
      TutorialActionFocusOnWorldButton::Execute(controller);
    }
  }

 private:
  FieldPosition focusOnAbilityButton_{};
};
ENGINE_REGISTER_TYPE(TutorialActionFocusOnAbilityButton);

// Points at the icon of whoever is batting when the action runs. Without a current batter, it does
// nothing.
class TutorialActionFocusOnBatter final : public TutorialActionFocusOnWorldButton {
 public:
  ENGINE_BASES(TutorialActionFocusOnBatter, TutorialActionFocusOnWorldButton);

  void Execute(TutorialController& controller) override {
    if (const auto& batter = FindField(controller)->GetCurrentBatter()) {
      focusOn_ = batter->icon.GetButton();
      TutorialActionFocusOnWorldButton::Execute(controller);
    }
  }
};
ENGINE_REGISTER_TYPE(TutorialActionFocusOnBatter);

// Like TutorialActionFocusOnAbilityButton, but shows the mask on the icon's own canvas.
class TutorialActionFocusOnFielderAbility final : public TutorialActionFocusOnButton {
 public:
  static void Describe(engine::TypeBuilder<TutorialActionFocusOnFielderAbility>& type) {
    type.Base<TutorialActionFocusOnButton>();
    ENGINE_MEMBERS(TutorialActionFocusOnFielderAbility, fieldPosition_);
  }

  void Execute(TutorialController& controller) override {
    if (const auto player = FindField(controller)->GetPlayer(fieldPosition_)) {
      // The button is searched for below the player's object instead of being taken from `icon`,
      // and the base class then finds the canvas among its parents.
      focusOn_ = player->GetSceneObject()->GetComponentInChildren<engine::Button>();
      TutorialActionFocusOnButton::Execute(controller);
    }
  }

 private:
  FieldPosition fieldPosition_{};
};
ENGINE_REGISTER_TYPE(TutorialActionFocusOnFielderAbility);

}  // namespace Game
