#include "game/menus/stadium/activity_item_cell.h"

#include <functional>

#include "engine/text/culture.h"
#include "engine/type/type_builder.h"
#include "framework/ui/widgets/ui_text_format.h"
#include "game/club/idle_economy.h"
#include "game/economy/area_upgrades.h"
#include "game/economy/area_values.h"
#include "game/economy/can_buy_upgrade.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/economy/zones.h"
#include "game/menus/stadium/activity_area_menu.h"

namespace Game {

namespace {

// Icons within texts. nextMarker stands between the current value and the value after the next
// upgrade.
constexpr char ratePicture[] = "<sprite index=1>";
constexpr char capacityPicture[] = "<sprite index=3>";
constexpr char pointsPicture[] = "<sprite index=9>";
constexpr char nextMarker[] = "<sprite index=3 color=#58ff00>";

std::string FormatPlain(double value) {
  return engine::Culture::GetCurrent().FormatNumber(value);
}

}  // namespace

void ActivityItemCell::Describe(engine::TypeBuilder<ActivityItemCell>& type) {
  using Class = ActivityItemCell;
  type.Base<engine::Component>();
  ENGINE_MEMBERS(Class, itemImage_, itemNameText_, itemLevel_, costText_, itemDescriptionText_,
                 itemCurrentOutputText_, itemNextOutputText_, buyButton_, upgradeCompleteObject_,
                 upgradeStatsContainer_, buyButtonUpgradeText_, stateAnimator_, levelProgress_);
}
ENGINE_REGISTER_TYPE(ActivityItemCell);

void ActivityItemCell::Setup(const engine::Ref<ActivityAreaMenu>& menu,
                             const engine::Ref<engine::Sprite>& picture,
                             const std::string& upgradeId, AreaId areaId, UpgradeType upgradeType) {
  areaMenu_ = menu;
  itemId_ = upgradeId;
  currentAreaId_ = areaId;
  currentUpgradeType_ = upgradeType;
  itemImage_->SetSprite(picture);

  BuyPress::Handlers handlers;
  handlers.canAfford = [this] { return buyButton_->IsInteractable(); };
  handlers.trigger = [this](bool valid) {
    if (valid && buyButton_->IsInteractable()) {
      BuyPressed();
    }
  };
  handlers.getBudget = [this] {
    return BuyPress::Budget{.funds = areaMenu_->GetEconomy().wallet->GetCurrency(),
                            .price = GetOffer().cost};
  };
  handlers.onLimitChanged = [this] { ShowCaption(GetOffer()); };
  press_.canHoldBuy = true;
  press_.Listen(buyButton_, menu->GetScrollRect(), std::move(handlers));
}

std::string ActivityItemCell::GetTitle(const std::string& upgradeId) const {
  const bool isStand =
      areaMenu_->GetEconomy().tuning->GetArea(currentAreaId_)->areaClass == AreaClass::Area_Stand;
  return areaMenu_->Localise(
      (isStand ? engine::GetEnumerationName(currentAreaId_) + "_" : "") + upgradeId + "_title",
      buildingsSheet);
}

ActivityItemCell::Offer ActivityItemCell::GetOffer() const {
  const IdleEconomy& game = areaMenu_->GetEconomy();
  Offer offer;
  offer.level = game.areaUpgrades->GetUpgradeLevel(currentAreaId_, itemId_);
  offer.maximum = game.areaUpgrades->GetMaximumUpgradeLevel(currentAreaId_, itemId_);
  offer.cost = game.areaUpgrades->GetUpgradeCost(currentAreaId_, itemId_, game.worlds->GetWorld(),
                                                 game.zones->GetZone());
  offer.isBuilt = game.areaValues->HasUpgradeBeenBuilt(currentAreaId_, itemId_);
  offer.isAffordable = offer.cost <= game.wallet->GetCurrency();
  return offer;
}

ActivityItemCell::State ActivityItemCell::FindState(const Offer& offer) const {
  if (offer.level >= offer.maximum) {
    return State::MaxedOut;
  }
  if (!areaMenu_->GetEconomy().areaUpgrades->CanUnlockAreaUpgrade(currentAreaId_, itemId_)) {
    return State::Locked;
  }
  if (!offer.isAffordable) {
    return State::CannotAfford;
  }
  return offer.isBuilt ? State::Upgrade : State::Unlocked;
}

void ActivityItemCell::Refresh() {
  const IdleEconomy& game = areaMenu_->GetEconomy();
  const Offer offer = GetOffer();
  const bool isComplete = offer.level >= offer.maximum;
  itemNameText_->SetText(GetTitle(itemId_));
  itemLevel_->SetText(areaMenu_->Localise("upgrade_level", idleSheet, std::to_string(offer.level)));
  costText_->SetText(game.worlds->GetWorldCurrencyPrefix(0) +
                     Brumbold::Ui::UiTextFormat::ShortValue(offer.cost));
  if (levelProgress_) {
    levelProgress_->progress =
        offer.maximum > 0 ? static_cast<float>(offer.level) / static_cast<float>(offer.maximum) : 1;
  }

  buyButton_->SetInteractable(offer.isAffordable);
  buyButton_->GetSceneObject()->SetActive(!isComplete);
  if (upgradeCompleteObject_) {
    upgradeCompleteObject_->SetActive(isComplete);
    SetActive(upgradeStatsContainer_, !isComplete);
    if (itemNextOutputText_) {
      itemNextOutputText_->GetSceneObject()->SetActive(!isComplete);
    }
  }
  ShowCaption(offer);

  state_ = FindState(offer);
  const std::optional<std::string> previous = game.areaUpgrades->GetPreviousUpgrade(itemId_);
  itemDescriptionText_->SetText(
      state_ == State::Locked && previous
          ? areaMenu_->Localise("build_to_unlock", buildingsSheet, GetTitle(*previous))
          : areaMenu_->Localise(
                game.areaValues->GetGenericObjectId(currentAreaId_, itemId_) + "_description",
                buildingsSheet));
  if (stateAnimator_) {
    stateAnimator_->SetInteger("State", static_cast<int>(state_));
  }
  ShowOutput(offer);
}

void ActivityItemCell::ShowCaption(const Offer& offer) const {
  SetText(buyButtonUpgradeText_,
          areaMenu_->Localise(press_.HasReachedLimit() && offer.isAffordable ? "buy_again"
                              : offer.isBuilt                                ? "upgrade"
                                                                             : "build",
                              idleSheet));
}

void ActivityItemCell::ShowOutput(const Offer& offer) const {
  const IdleEconomy& game = areaMenu_->GetEconomy();
  std::string now;
  std::string next;
  std::string unit;
  const bool hasNext = offer.level < offer.maximum;
  switch (currentUpgradeType_) {
    case UpgradeType::Rate: {
      const double rate = game.areaValues->GetAreaProcessingRate(currentAreaId_);
      now = ratePicture + FormatPlain(rate);
      next =
          FormatPlain(rate + game.areaValues->GetNextLevelUpgradeRateGain(currentAreaId_, itemId_));
      unit = areaMenu_->Localise("seconds_suffix", idleSheet);
      break;
    }
    case UpgradeType::Value: {
      const double value = game.areaValues->GetUpgradeProductValue(currentAreaId_, itemId_);
      const double gain =
          game.areaValues->GetNextLevelUpgradeProductValueGain(currentAreaId_, itemId_);
      using Brumbold::Ui::UiTextFormat;
      now = game.worlds->GetWorldCurrencyPrefix(0) + UiTextFormat::ShortValue(value, "0", 3);
      next = UiTextFormat::ShortValue(value + gain, "0", 3);
      unit = areaMenu_->Localise("permin", idleSheet);
      break;
    }
    case UpgradeType::Misc: {
      const double amount = game.areaValues->GetUpgradeTotalMisc(currentAreaId_, itemId_);
      now = FormatPlain(amount);
      next = FormatPlain(amount +
                         game.areaValues->GetNextLevelUpgradeMiscGain(currentAreaId_, itemId_));
      unit = " " + areaMenu_->Localise("capacity1_suffix", idleSheet);
      break;
    }
    default: {
      const double capacity = game.areaValues->GetUpgradeCapacity(currentAreaId_, itemId_);
      now = (currentAreaId_ == trainingArea ? pointsPicture : capacityPicture) +
            FormatPlain(capacity);
      next = FormatPlain(capacity +
                         game.areaValues->GetNextLevelUpgradeCapacityGain(currentAreaId_, itemId_));
      break;
    }
  }
  itemCurrentOutputText_->SetText((hasNext ? now + nextMarker + next : now) + unit);
  SetText(itemNextOutputText_, next);
}

void ActivityItemCell::BuyPressed() {
  if (CanBuyUpgrade(*areaMenu_->GetEconomy().areaUpgrades, currentAreaId_, itemId_)) {
    areaMenu_->TriggerBuyEffect(buyButton_->GetTransform()->GetPosition());
    areaMenu_->BuyUpgradePressed(itemId_);
  }
}

}  // namespace Game
