/*
 * Decides whether the gem row at a given list index can be upgraded, and colours its images from a
 * theme. The menu picks the theme and calls ThemeCell, while IsAffordable reads the item's level,
 * its cost and the wallet from the economy.
 */
#include "game/menus/stadium/iap_upgrade_cell.h"

#include "engine/type/type_builder.h"
#include "game/club/idle_economy.h"
#include "game/economy/hard_currency_items.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/menus/base/game_menu.h"

namespace Game {

void IapUpgradeCell::ThemedImage::Describe(engine::TypeBuilder<ThemedImage>& type) {
  ENGINE_MEMBERS(ThemedImage, image, colourEnum);
}

void IapUpgradeCell::Describe(engine::TypeBuilder<IapUpgradeCell>& type) {
  type.Base<UpgradeCell>();
  ENGINE_MEMBERS(IapUpgradeCell, progressBar, themedImages_);
}
ENGINE_REGISTER_TYPE(IapUpgradeCell);

// An item with 5 levels uses 0 to 4, so at level 4 the next would be 5 and the answer is false
// before a cost is requested.
bool IapUpgradeCell::IsAffordable() const {
  const IdleEconomy& game = GetGameMenu()->GetEconomy();
  const auto& item = game.tuning->GetHardCurrencyItemList().at(static_cast<std::size_t>(index));
  const int nextLevel = game.hardCurrencyItems->GetHardCurrencyItemLevel(item) + 1;
  const bool hasNextLevel = nextLevel < item->GetLevelCount();
  return hasNextLevel && game.hardCurrencyItems->GetHardCurrencyItemUpgradeCost(item) <=
                             game.wallet->GetHardCurrency();
}

void IapUpgradeCell::OnInstantiate() {
  UpgradeCell::OnInstantiate();
  SetCanHoldBuy(true);
}

void IapUpgradeCell::ThemeCell(const IAPThemeData::Theme& theme) {
  for (const ThemedImage& themed : themedImages_) {
    themed.image->SetColour(theme.GetColour(themed.colourEnum));
  }
}

}  // namespace Game
