#pragma once

#include <string>

#include "engine/animation/animator.h"
#include "engine/ui/text_graphic.h"
#include "framework/ui/widgets/brumbold_image.h"
#include "game/menus/base/buy_press.h"
#include "game/rules/area_id.h"
#include "game/rules/upgrades.h"

namespace Game {

class ActivityAreaMenu;

// A row for one upgrade of a building. The player can hold its button to buy several levels.
class ActivityItemCell final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<ActivityItemCell>& type);

  // The values of the animator's parameter "State". Unlocked means that the player can buy the
  // first level, and Upgrade that they can buy a further one.
  enum class State { Locked, Unlocked, Upgrade, MaxedOut, CannotAfford };

  // Called each time the menu opens, because the cell stops listening to its button when it is
  // disabled.
  void Setup(const engine::Ref<ActivityAreaMenu>& menu, const engine::Ref<engine::Sprite>& picture,
             const std::string& upgradeId, AreaId areaId, UpgradeType upgradeType);
  void Refresh();

  const std::string& GetUpgradeId() const { return itemId_; }
  const engine::Ref<Brumbold::Ui::BrumboldButton>& GetBuyButton() const { return buyButton_; }
  State GetState() const { return state_; }

  void OnDisabled() override { press_.StopListening(); }

 private:
  struct Offer {
    int level = 0;
    int maximum = 0;
    double cost = 0;
    bool isBuilt = false;
    bool isAffordable = false;

    bool IsComplete() const { return level >= maximum; }
  };
  // What the building yields at the upgrade's current level and at the next one.
  struct Output {
    std::string now;
    std::string next;
  };

  Offer GetOffer() const;
  State FindState(const Offer& offer) const;
  Output GetOutput() const;
  std::string GetTitle(const std::string& upgradeId) const;
  std::string GetDescription() const;
  void ShowButton(const Offer& offer) const;
  void ShowOutput(const Offer& offer) const;
  void BuyPressed();

  engine::Ref<Brumbold::Ui::BrumboldImage> itemImage_;
  engine::Ref<engine::TextGraphic> itemNameText_;
  engine::Ref<engine::TextGraphic> itemLevel_;
  engine::Ref<engine::TextGraphic> costText_;
  engine::Ref<engine::TextGraphic> itemDescriptionText_;
  engine::Ref<engine::TextGraphic> itemCurrentOutputText_;
  engine::Ref<engine::TextGraphic> itemNextOutputText_;
  engine::Ref<Brumbold::Ui::BrumboldButton> buyButton_;
  engine::Ref<engine::SceneObject> upgradeCompleteObject_;
  engine::Ref<engine::SceneObject> upgradeStatsContainer_;
  engine::Ref<engine::TextGraphic> buyButtonUpgradeText_;
  engine::Ref<engine::Animator> stateAnimator_;

  std::string itemId_;
  AreaId currentAreaId_ = noArea;
  UpgradeType currentUpgradeType_ = UpgradeType::Misc;
  engine::Ref<ActivityAreaMenu> areaMenu_;
  State state_ = State::Locked;
  BuyPress press_;
};

}  // namespace Game
