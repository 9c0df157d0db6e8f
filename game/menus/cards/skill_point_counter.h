#pragma once

#include "engine/ui/text_graphic.h"

namespace Game {

class IdleEconomy;

// Shows the player's skill points at the top of a menu in which they can spend them.
class SkillPointCounter final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<SkillPointCounter>& type);

  void Refresh(const IdleEconomy& game) const;

 private:
  engine::Ref<engine::TextGraphic> amount_;
};

}  // namespace Game
