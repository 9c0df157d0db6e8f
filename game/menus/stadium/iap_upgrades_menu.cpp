/*
 * Lists the hard currency items in a recycling scroll list and sells their upgrades. Opening the
 * menu sets the item count on the list. UpdateCell fills a row from the item at the same index in
 * the tuning list, and Refresh repeats this for the rows that currently have a cell. A purchase
 * upgrades the item first and then refreshes, so that the rows show the new level and cost.
 */
#include "game/menus/stadium/iap_upgrades_menu.h"

#include <algorithm>

#include "engine/text/numbers.h"
#include "engine/type/type_builder.h"
#include "game/club/idle_economy.h"
#include "game/economy/hard_currency_items.h"
#include "game/economy/tuning_tables.h"

namespace Game {

namespace {

// In units per second.
constexpr float scrollSpeed = 100;

// Returns what the level adds: a percentage if the item multiplies something, otherwise a number.
std::string FormatBadge(const MetaDataStorageIdleHardCurrencyItem& item, int level) {
  const MetaDataStorageIdleHardCurrencyItem::Level& row =
      item.levelList[static_cast<std::size_t>(level)];
  // The kind of item is judged by all its levels, not by this one. Otherwise, an item whose first
  // multiplier is 1 would show its offset there instead of "+0%".
  const bool multiplies =
      std::ranges::any_of(item.levelList, [](const auto& each) { return each.multiplier > 1; });
  if (!multiplies) {
    return "+" + std::to_string(row.offset);
  }
  // The part above 1 is the bonus: a multiplier of 1.5 gives "+50%".
  const float percent = engine::RoundHalfToEven((row.multiplier - 1) * 100);
  return "+" + std::to_string(engine::SaturatingCast<int>(percent)) + "%";
}

}  // namespace

void IAPUpgradesMenu::SpriteReference::Describe(engine::TypeBuilder<SpriteReference>& type) {
  ENGINE_MEMBERS(SpriteReference, id, sprite);
}

void IAPUpgradesMenu::Describe(engine::TypeBuilder<IAPUpgradesMenu>& type) {
  type.Base<BaseFullscreenMenu>();
  ENGINE_MEMBERS(IAPUpgradesMenu, spriteList_);
  type.Member("iAPThemeData", &IAPUpgradesMenu::iapThemeData_);
}
ENGINE_REGISTER_TYPE(IAPUpgradesMenu);

void IAPUpgradesMenu::OnMenuEnabled() {
  BaseFullscreenMenu::OnMenuEnabled();
  // Refresh and OnMenuDisabled use this reference, so the menu must have been enabled before they
  // run.
  scrollRect_ = GetSceneObject()->GetComponentInChildren<engine::RecyclingScrollList>(
      engine::Inactive::Include);
  scrollRect_->SetItemCount(
      static_cast<int>(GetEconomy().tuning->GetHardCurrencyItemList().size()));
  ShowTopPanelColour();
  scrollRect_->ScrollToCell(0, scrollSpeed);
}

void IAPUpgradesMenu::OnMenuDisabled() {
  scrollRect_->ClearCells();
}

void IAPUpgradesMenu::Refresh() {
  BaseFullscreenMenu::Refresh();
  SetText(titleText_, Localise("title", modifiersSheet));
  SetText(descriptionText_, Localise("subtitle", modifiersSheet));
  for (int index = 0; index < scrollRect_->GetItemCount(); ++index) {
    if (const engine::Ref<engine::SceneObject> cell = scrollRect_->FindCell(index)) {
      UpdateCell(*cell->GetComponent<IapUpgradeCell>(), index);
    }
  }
}

void IAPUpgradesMenu::UpdateCell(UpgradeCell& upgradeCell, int index) {
  IapUpgradeCell& cell = dynamic_cast<IapUpgradeCell&>(upgradeCell);
  const IdleEconomy& game = GetEconomy();
  const auto& item = game.tuning->GetHardCurrencyItemList().at(static_cast<std::size_t>(index));
  const int level = game.hardCurrencyItems->GetHardCurrencyItemLevel(item);
  const int lastLevel = item->GetLevelCount() - 1;
  cell.titleText->SetText(Localise(item->id + "_title", modifiersSheet));
  cell.desciptionText->SetText(Localise(item->id + "_description", modifiersSheet));
  ShowLevel(cell, level, lastLevel);
  cell.badgeText->SetText(FormatBadge(*item, level));

  // The last level has no next one, so the button is disabled and no cost is requested.
  const bool isComplete = level == lastLevel;
  cell.buyButton->SetInteractable(!isComplete);
  if (isComplete) {
    cell.costText->SetText(Localise("maximum", modifiersSheet));
  } else {
    const auto gems = engine::SaturatingCast<std::int64_t>(
        game.hardCurrencyItems->GetHardCurrencyItemUpgradeCost(item));
    cell.costText->SetText(Localise("upgrade", modifiersSheet) + " " + std::to_string(gems));
  }

  const auto picture = std::ranges::find(spriteList_, item->id, &SpriteReference::id);
  cell.icon->SetSprite(picture != spriteList_.end() ? picture->sprite : nullptr);
  const std::vector<IAPThemeData::Theme>& themes = iapThemeData_->GetThemes();
  // With 3 themes, the rows 0 to 4 get the themes 0, 1, 2, 0 and 1. The list of themes must not be
  // empty, because its size is the divisor.
  cell.ThemeCell(themes.at(static_cast<std::size_t>(index) % themes.size()));
}

void IAPUpgradesMenu::ShowLevel(const IapUpgradeCell& cell, int level, int lastLevel) const {
  cell.levelText->SetText(Localise("level", modifiersSheet) + " " + std::to_string(level + 1));
  // The text is pale until the player has upgraded the item.
  engine::Colour colour = cell.levelText->GetColour();
  colour.alpha = level != 0 ? 1 : 0.5f;
  cell.levelText->SetColour(colour);
  // Level 2 with a last level of 4 fills half the bar. An item with a single level has a last
  // level of 0, so it counts as full instead of dividing by zero.
  cell.progressBar->progress =
      lastLevel > 0 ? static_cast<float>(level) / static_cast<float>(lastLevel) : 1;
}

bool IAPUpgradesMenu::BuyPressed(UpgradeCell* cell, const glm::vec2& position,
                                 IdleUpgrade idleUpgrade) {
  GetEconomy().hardCurrencyItems->UpgradeHardCurrencyItem(
      GetEconomy().tuning->GetHardCurrencyItemList().at(static_cast<std::size_t>(cell->index)));
  Refresh();
  return BaseFullscreenMenu::BuyPressed(cell, position, idleUpgrade);
}

}  // namespace Game
