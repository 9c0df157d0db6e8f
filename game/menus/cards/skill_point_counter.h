#pragma once

#include "engine/ui/text_graphic.h"

namespace Game {

class GameMenu;

// The player's skill points at the top of a menu that spends them.
class SkillPointCounter final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<SkillPointCounter>& type);

  // Called by the menu at its set-up, before which there is nothing to show.
  void Listen(const GameMenu& menu);

 private:
  engine::Ref<engine::TextGraphic> amount_;
  engine::Subscription changes_;
};

}  // namespace Game
