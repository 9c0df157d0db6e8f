/*
 * Shows one upgrade in the list of a building's upgrades and lets the player buy it. Setup ties
 * the row to an upgrade and listens to the button. Refresh collects the level, cost and
 * affordability in an Offer, derives the row's State from it, and fills the texts, the button and
 * the animation from both. A press passes through BuyPressed to the menu, which buys the upgrade
 * and refreshes the rows, including this one. The economy is reached through areaMenu_, so Setup
 * must come before any other call.
 */
#include "game/menus/stadium/activity_item_cell.h"

#include <functional>

#include "engine/text/culture.h"
#include "engine/type/type_builder.h"
#include "framework/ui/widgets/ui_text_format.h"
#include "game/club/idle_economy.h"
#include "game/economy/area_upgrades.h"
#include "game/economy/area_values.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/economy/zones.h"
#include "game/menus/stadium/activity_area_menu.h"

namespace Game {

namespace {

// Icons for itemCurrentOutputText_. nextMarker is an arrow between the current value and the value
// at the next level.
constexpr char ratePicture[] = "<sprite index=1>";
constexpr char capacityPicture[] = "<sprite index=3>";
constexpr char pointsPicture[] = "<sprite index=9>";
constexpr char nextMarker[] = "<sprite index=3 color=#58ff00>";

// Returns the icon of the first world, because all worlds have the same one.
std::string GetCurrencyIcon(const IdleEconomy& game) {
  return game.worlds->GetWorldCurrencyPrefix(0);
}

std::string FormatPlain(double value) {
  return engine::Culture::GetCurrent().FormatNumber(value);
}

}  // namespace

void ActivityItemCell::Describe(engine::TypeBuilder<ActivityItemCell>& type) {
  using Class = ActivityItemCell;
  type.Base<engine::Component>();
  ENGINE_MEMBERS(Class, itemImage_, itemNameText_, itemLevel_, costText_, itemDescriptionText_,
                 itemCurrentOutputText_, itemNextOutputText_, buyButton_, upgradeCompleteObject_,
                 upgradeStatsContainer_, buyButtonUpgradeText_, stateAnimator_);
}
ENGINE_REGISTER_TYPE(ActivityItemCell);

// Can be called again to give the row another upgrade, as the menu does when it opens. It leaves
// level, cost and state as they were until Refresh.
void ActivityItemCell::Setup(const engine::Ref<ActivityAreaMenu>& menu,
                             const engine::Ref<engine::Sprite>& picture,
                             const std::string& upgradeId, AreaId areaId, UpgradeType upgradeType) {
  areaMenu_ = menu;
  itemId_ = upgradeId;
  currentAreaId_ = areaId;
  currentUpgradeType_ = upgradeType;
  itemImage_->SetSprite(picture);

  BuyPress::Handlers handlers;
  // ShowButton makes the button interactable only if the player can afford the upgrade.
  handlers.canAfford = [this] { return buyButton_->IsInteractable(); };
  handlers.trigger = [this](bool valid) {
    // Checks the button again, because an earlier purchase may have used up the money since the
    // press began.
    if (valid && buyButton_->IsInteractable()) {
      BuyPressed();
    }
  };
  press_.canHoldBuy = true;
  press_.Listen(buyButton_, menu->GetScrollRect(), std::move(handlers));
}

// Takes the upgrade as a parameter because GetDescription also needs the title of the previous
// upgrade. Both are looked up for the row's own area.
std::string ActivityItemCell::GetTitle(const std::string& upgradeId) const {
  std::string key = upgradeId + "_title";
  // Each stand has its own titles for its blocks of seats.
  const bool isStand =
      areaMenu_->GetEconomy().tuning->GetArea(currentAreaId_)->areaClass == AreaClass::Area_Stand;
  if (isStand) {
    // For an upgrade "seats", a stand named "North" uses the key "North_seats_title", while other
    // areas use "seats_title".
    key = engine::GetEnumerationName(currentAreaId_) + "_" + key;
  }
  return areaMenu_->Localise(key, buildingsSheet);
}

// A locked row names the upgrade that has to be built first. If there is no previous upgrade, even
// a locked row gets the normal description.
std::string ActivityItemCell::GetDescription() const {
  const IdleEconomy& game = areaMenu_->GetEconomy();
  const std::optional<std::string> previous = game.areaUpgrades->GetPreviousUpgrade(itemId_);
  if (state_ == State::Locked && previous) {
    return areaMenu_->Localise("build_to_unlock", buildingsSheet, GetTitle(*previous));
  }
  // Upgrades with the same generic ID share one description, whereas the titles depend on the
  // upgrade's own ID.
  const std::string& genericId = game.areaValues->GetGenericObjectId(currentAreaId_, itemId_);
  return areaMenu_->Localise(genericId + "_description", buildingsSheet);
}

// Reads everything anew from the economy and stores nothing in the row, so BuyPressed can use it
// to check the current situation.
ActivityItemCell::Offer ActivityItemCell::GetOffer() const {
  const IdleEconomy& game = areaMenu_->GetEconomy();
  Offer offer;
  offer.level = game.areaUpgrades->GetUpgradeLevel(currentAreaId_, itemId_);
  offer.maximum = game.areaUpgrades->GetMaximumUpgradeLevel(currentAreaId_, itemId_);
  offer.cost = game.areaUpgrades->GetUpgradeCost(currentAreaId_, itemId_, game.worlds->GetWorld(),
                                                 game.zones->GetZone());
  offer.isBuilt = game.areaValues->HasUpgradeBeenBuilt(currentAreaId_, itemId_);
  // Having exactly the cost is enough: 500 coins buy an upgrade for 500.
  offer.isAffordable = offer.cost <= game.wallet->GetCurrency();
  return offer;
}

// The order decides if several states apply. A locked upgrade counts as Locked even if it is also
// too expensive, and CannotAfford covers both a first build and a further level.
ActivityItemCell::State ActivityItemCell::FindState(const Offer& offer) const {
  if (offer.IsComplete()) {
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
  const Offer offer = GetOffer();
  itemNameText_->SetText(GetTitle(itemId_));
  itemLevel_->SetText(areaMenu_->Localise("upgrade_level", idleSheet, std::to_string(offer.level)));
  ShowButton(offer);

  // GetDescription depends on the new state.
  state_ = FindState(offer);
  itemDescriptionText_->SetText(GetDescription());
  if (stateAnimator_) {
    // The animator receives the state as a number, so reordering the values of State would select
    // other animations.
    stateAnimator_->SetInteger("State", static_cast<int>(state_));
  }
  ShowOutput(offer);
}

void ActivityItemCell::ShowButton(const Offer& offer) const {
  const bool isComplete = offer.IsComplete();
  costText_->SetText(GetCurrencyIcon(areaMenu_->GetEconomy()) +
                     Brumbold::Ui::UiTextFormat::ShortValue(offer.cost));
  // Depends only on the money, so a locked but affordable upgrade leaves the button interactable.
  // BuyPressed is what rejects such a press.
  buyButton_->SetInteractable(offer.isAffordable);
  buyButton_->GetSceneObject()->SetActive(!isComplete);
  // If the row has a sign for complete upgrades, this sign also replaces the upgrade's values.
  if (upgradeCompleteObject_) {
    upgradeCompleteObject_->SetActive(isComplete);
    SetActive(upgradeStatsContainer_, !isComplete);
    if (itemNextOutputText_) {
      itemNextOutputText_->GetSceneObject()->SetActive(!isComplete);
    }
  }
  // The first purchase builds the object, and later ones upgrade it.
  SetText(buyButtonUpgradeText_,
          areaMenu_->Localise(offer.isBuilt ? "upgrade" : "build", idleSheet));
}

// Returns the current value with its icon and the value after the next level without one. The game
// supplies the gain rather than the next value, so the two are added: a rate of 10 with a gain of
// 2 gives "12" as next.
ActivityItemCell::Output ActivityItemCell::GetOutput() const {
  using Brumbold::Ui::UiTextFormat;
  const IdleEconomy& game = areaMenu_->GetEconomy();
  const AreaValues& values = *game.areaValues;
  switch (currentUpgradeType_) {
    case UpgradeType::Rate: {
      // The rate belongs to the whole area, while the gain is what this upgrade's next level adds
      // to it. The other types start from the upgrade's own amount.
      const double rate = values.GetAreaProcessingRate(currentAreaId_);
      const double gain = values.GetNextLevelUpgradeRateGain(currentAreaId_, itemId_);
      return {.now = ratePicture + FormatPlain(rate), .next = FormatPlain(rate + gain)};
    }
    case UpgradeType::Value: {
      const double value = values.GetUpgradeProductValue(currentAreaId_, itemId_);
      const double gain = values.GetNextLevelUpgradeProductValueGain(currentAreaId_, itemId_);
      return {.now = GetCurrencyIcon(game) + UiTextFormat::ShortValue(value, "0", 3),
              .next = UiTextFormat::ShortValue(value + gain, "0", 3)};
    }
    // These amounts have no common unit, so they get no icon.
    case UpgradeType::Misc: {
      const double amount = values.GetUpgradeTotalMisc(currentAreaId_, itemId_);
      const double gain = values.GetNextLevelUpgradeMiscGain(currentAreaId_, itemId_);
      return {.now = FormatPlain(amount), .next = FormatPlain(amount + gain)};
    }
    // Any type not named above is treated as capacity. A new upgrade type with another meaning
    // needs its own case.
    default: {
      const double capacity = values.GetUpgradeCapacity(currentAreaId_, itemId_);
      const double gain = values.GetNextLevelUpgradeCapacityGain(currentAreaId_, itemId_);
      const char* const picture = currentAreaId_ == trainingArea ? pointsPicture : capacityPicture;
      return {.now = picture + FormatPlain(capacity), .next = FormatPlain(capacity + gain)};
    }
  }
}

// With a capacity of 100 and a gain of 20, the text is the icon, "100", the arrow and "120". A
// complete upgrade has no next level, so its text ends after "100".
void ActivityItemCell::ShowOutput(const Offer& offer) const {
  const Output output = GetOutput();
  std::string text = output.now;
  if (!offer.IsComplete()) {
    text += nextMarker + output.next;
  }
  itemCurrentOutputText_->SetText(text);
  SetText(itemNextOutputText_, output.next);
}

void ActivityItemCell::BuyPressed() {
  // Finds the state anew instead of using state_, which is as old as the last Refresh. This stops
  // purchases that are locked, complete or no longer affordable.
  const State state = FindState(GetOffer());
  if (state == State::Unlocked || state == State::Upgrade) {
    areaMenu_->TriggerBuyEffect(buyButton_->GetTransform()->GetPosition());
    // The menu refreshes its rows during this call, so afterwards this row already shows the new
    // level, and its button may be hidden.
    areaMenu_->BuyUpgradePressed(itemId_);
  }
}

}  // namespace Game
