/*
 * Writes the wallet's two balances into their text fields, and only does so when Refresh is
 * called, so the caller must call it again after the money changes.
 */
#include "game/menus/base/menu_purse.h"

#include <cmath>

#include "engine/type/type_builder.h"
#include "framework/ui/widgets/ui_text_format.h"
#include "game/club/idle_economy.h"
#include "game/economy/wallet.h"

namespace Game {

void MenuPurse::Describe(engine::TypeBuilder<MenuPurse>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(MenuPurse, currency_, hardCurrency_);
}
ENGINE_REGISTER_TYPE(MenuPurse);

void MenuPurse::Refresh(const IdleEconomy& game) const {
  using Brumbold::Ui::UiTextFormat;
  // Round down, like the counter on the main screen.
  currency_->SetText(UiTextFormat::ShortValue(std::floor(game.wallet->GetCurrency())));
  // Not rounded down here, unlike the currency above.
  hardCurrency_->SetText(UiTextFormat::ShortValue(game.wallet->GetHardCurrency()));
}

}  // namespace Game
