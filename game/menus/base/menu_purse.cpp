#include "game/menus/base/menu_purse.h"

#include "engine/type/type_builder.h"
#include "framework/ui/widgets/ui_text_format.h"
#include "game/menus/base/game_menu.h"

namespace Game {

namespace {

void ShowAmount(const engine::Ref<engine::TextGraphic>& text, double amount) {
  text->SetText(Brumbold::Ui::UiTextFormat::ShortValue(amount));
}

}  // namespace

void MenuPurse::Describe(engine::TypeBuilder<MenuPurse>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(MenuPurse, currency_, hardCurrency_);
}
ENGINE_REGISTER_TYPE(MenuPurse);

void MenuPurse::Listen() {
  const engine::Ref<GameMenu> menu = GetSceneObject()->GetComponentInParent<GameMenu>();
  if (!menu || !menu->GetGameManager()) {
    return;
  }
  IdleGameManager& game = *menu->GetGameManager();
  ShowAmount(currency_, game.GetCurrency());
  ShowAmount(hardCurrency_, game.GetHardCurrency());
  currencyChanges_ = game.CurrencyHasChanged().Subscribe(
      [this](double, double balance) { ShowAmount(currency_, balance); });
  hardCurrencyChanges_ = game.HardCurrencyHasChanged().Subscribe(
      [this](double, double balance) { ShowAmount(hardCurrency_, balance); });
}

void MenuPurse::OnDisabled() {
  currencyChanges_.End();
  hardCurrencyChanges_.End();
}

}  // namespace Game
