#pragma once

#include <string>

#include "engine/animation/animator.h"
#include "engine/ui/controls/recycling_scroll_list.h"
#include "engine/ui/text_graphic.h"
#include "framework/ui/widgets/brumbold_image.h"
#include "game/menus/base/buy_press.h"
#include "game/menus/base/buy_sounds.h"
#include "game/rules/upgrades.h"

namespace Game {

class GameMenu;

// A row of a menu that shows one thing to buy. It passes presses of its buy button on to its menu,
// which makes the purchase and says in which state the row is.
//
// The menu makes it from a template and calls OnInstantiate and Setup; in a RecyclingScrollList the
// cell sees to both by itself.
class UpgradeCell : public engine::Component, public engine::IRecycledCell {
 public:
  static void Describe(engine::TypeBuilder<UpgradeCell>& type);

  enum class UpgradeState { locked, upgradeable, cantafford, maxedOut, comingsoon };

  void Setup(const engine::Ref<GameMenu>& gameMenu, const std::string& itemId,
             IdleUpgrade idleUpgrade, bool canHoldBuy);
  // Whether the player can pay at the moment.
  virtual bool IsAffordable() const { return true; }
  // A held button buys no more, though the player could pay: it takes another press.
  bool AwaitsNextPress() const { return press_.IsSpent() && IsAffordable(); }
  // Begins to listen to the button, and ends it.
  virtual void OnInstantiate();
  virtual void OnCleared();

  void ScrollCellIndex(int index) override;
  void CellCleared() override;

  // The button is let go. Cells hear of their own one by themselves; data may name others.
  void OnPointerUp();

  UpgradeState GetState() const { return state_; }
  void SetState(UpgradeState state);
  virtual void UpdateState();

  // As many times as a press asks for.
  engine::Event<>& BuySucceeded() { return buySucceeded_; }
  engine::Event<>& BuyFailed() { return buyFailed_; }

  const engine::Ref<GameMenu>& GetGameMenu() const { return gameMenu_; }

  void OnDisabled() override { press_.Stop(); }

  // Filled by the menu. A template may leave out any of them but the button.
  engine::Ref<engine::TextGraphic> titleText;
  engine::Ref<engine::TextGraphic> desciptionText;
  engine::Ref<engine::TextGraphic> costText;
  engine::Ref<engine::TextGraphic> levelText;
  engine::Ref<engine::TextGraphic> badgeText;
  engine::Ref<engine::TextGraphic> lockedText;
  engine::Ref<Brumbold::Ui::BrumboldImage> icon;
  engine::Ref<Brumbold::Ui::BrumboldImage> iconBacking;
  engine::Ref<Brumbold::Ui::BrumboldImage> levelIcon;
  engine::Ref<engine::SceneObject> badge;
  engine::Ref<Brumbold::Ui::BrumboldButton> buyButton;

  // What the menu knows the item by.
  std::string id;
  IdleUpgrade idleUpgrade = IdleUpgrade::Product;
  // The place in the menu's list.
  int index = 0;

 protected:
  virtual void TriggerBuy();
  // Only cells that can be held need one.
  virtual BuyPress::Purse GetPurse() const { return {}; }
  // A valid press has ended on what was too expensive.
  virtual void CannotAfford() {}
  // Asks the menu to buy. False without a menu.
  bool AskMenu();
  void ShowLocked(bool locked) const;
  void SetCanHoldBuy(bool canHoldBuy) { press_.canHoldBuy = canHoldBuy; }
  const engine::Ref<engine::Animator>& GetAnimator() const { return animator_; }

 private:
  void FindAnimator();
  void OnTrigger(bool valid);

  engine::Ref<engine::Animator> animator_;
  engine::Ref<engine::SceneObject> locked_;
  engine::Ref<engine::SceneObject> unlocked_;
  engine::Ref<engine::SceneObject> upgradable_;
  engine::Ref<engine::SceneObject> maxedOut_;
  BuySounds sounds_;

  engine::Ref<GameMenu> gameMenu_;
  UpgradeState state_ = UpgradeState::locked;
  bool initialised_ = false;
  BuyPress press_;
  engine::EventSource<> buySucceeded_;
  engine::EventSource<> buyFailed_;
};
ENGINE_ENUMERATION(UpgradeCell::UpgradeState, locked, upgradeable, cantafford, maxedOut,
                   comingsoon);

// One that cannot be bought by a press.
class GateCell final : public UpgradeCell {
 public:
  ENGINE_BASES(GateCell, UpgradeCell);

  void OnInstantiate() override {}
};

}  // namespace Game
