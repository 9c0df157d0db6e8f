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

// A cell (row) of a menu, for one item that the player can buy. When the player presses the cell's
// buy button, the menu makes the purchase and sets the cell's state.
class UpgradeCell : public engine::Component, public engine::IRecycledCell {
 public:
  static void Describe(engine::TypeBuilder<UpgradeCell>& type);

  enum class UpgradeState { locked, upgradeable, cantafford, maxedOut, comingsoon };

  void Setup(const engine::Ref<GameMenu>& gameMenu, const std::string& itemId,
             IdleUpgrade idleUpgrade, bool canHoldBuy);
  virtual bool IsAffordable() const { return true; }
  // OnInstantiate starts listening to the buy button, and OnCleared stops. In a
  // RecyclingScrollList, they are called automatically. Otherwise, the menu must call them.
  virtual void OnInstantiate();
  virtual void OnCleared();

  void ScrollCellIndex(int index) override;
  void CellCleared() override;

  // Ends the animation of the pressed button. Data files can connect buttons to this function.
  void OnPointerUp();

  UpgradeState GetState() const { return state_; }
  void SetState(UpgradeState state);
  virtual void UpdateState();

  // Raised for each purchase, so several times while a button is held.
  engine::Event<>& BuySucceeded() { return buySucceeded_; }
  engine::Event<>& BuyFailed() { return buyFailed_; }

  const engine::Ref<GameMenu>& GetGameMenu() const { return gameMenu_; }

  void OnDisabled() override { press_.Stop(); }

  // The menu shows the item's texts and icons in these members. Only `buyButton` is always
  // required. The others may be null if the menu doesn't use them.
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

  // The item's ID in the menu.
  std::string id;
  IdleUpgrade idleUpgrade = IdleUpgrade::Product;
  // The cell's index in the menu's list.
  int index = 0;

 protected:
  virtual void TriggerBuy();
  // Called when the player presses the button but can't afford the item.
  virtual void CannotAfford() {}
  // Asks the menu to make the purchase, and returns the result of GameMenu::BuyPressed.
  bool RequestPurchase();
  void ShowLocked(bool locked) const;
  void SetCanHoldBuy(bool canHoldBuy) { press_.canHoldBuy = canHoldBuy; }
  const engine::Ref<engine::Animator>& GetAnimator() const { return animator_; }

 private:
  void FindAnimator();
  // `valid` tells whether the button was interactable during the press.
  void TryToBuy(bool valid);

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

// A cell that ignores presses of its buy button.
class GateCell final : public UpgradeCell {
 public:
  ENGINE_BASES(GateCell, UpgradeCell);

  void OnInstantiate() override {}
};

}  // namespace Game
