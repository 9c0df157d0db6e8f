#pragma once

#include <string>

#include "engine/ui/text_graphic.h"

namespace Game {

// How likely a pack holds a certain card.
class RateCell final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<RateCell>& type);

  // The rate in percent.
  void SetInfo(const std::string& playerName, const std::string& skill, float rate) const;

 private:
  engine::Ref<engine::TextGraphic> playerName_;
  engine::Ref<engine::TextGraphic> skill_;
  engine::Ref<engine::TextGraphic> rate_;
};

}  // namespace Game
