#pragma once

#include "engine/ui/text_graphic.h"

namespace Game {

class GameMenu;

// The player's money at the top of a menu, which covers the main screen's counters.
class MenuPurse final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<MenuPurse>& type);

  // Called by the menu once it is set up, and then at each opening.
  void Listen();

  void OnEnabled() override { Listen(); }
  void OnDisabled() override;

 private:
  engine::Ref<engine::TextGraphic> currency_;
  engine::Ref<engine::TextGraphic> hardCurrency_;
  engine::Subscription currencyChanges_;
  engine::Subscription hardCurrencyChanges_;
};

}  // namespace Game
