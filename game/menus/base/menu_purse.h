#pragma once

#include "engine/ui/text_graphic.h"

namespace Game {

class IdleEconomy;

// Shows the player's money at the top of a menu that covers the main screen's counters.
class MenuPurse final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<MenuPurse>& type);

  void Refresh(const IdleEconomy& game) const;

 private:
  engine::Ref<engine::TextGraphic> currency_;
  engine::Ref<engine::TextGraphic> hardCurrency_;
};

}  // namespace Game
