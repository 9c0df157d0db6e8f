#pragma once

#include "engine/ui/text_graphic.h"

namespace Game {

class IdleEconomy;

// The player's skill points at the top of a menu that spends them.
class SkillPointCounter final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<SkillPointCounter>& type);

  void Refresh(const IdleEconomy& game) const;

 private:
  engine::Ref<engine::TextGraphic> amount_;
};

}  // namespace Game
