#pragma once

#include <string>

#include "engine/ui/text_graphic.h"

namespace Game {

// Shows how likely a pack is to contain a certain card.
class RateCell final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<RateCell>& type);

  // `rate` is in percent.
  void SetInfo(const std::string& playerName, const std::string& skill, float rate) const;

 private:
  engine::Ref<engine::TextGraphic> playerName_;
  engine::Ref<engine::TextGraphic> skill_;
  engine::Ref<engine::TextGraphic> rate_;
};

}  // namespace Game
