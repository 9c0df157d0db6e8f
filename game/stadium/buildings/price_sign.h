#pragma once

#include <optional>
#include <string>

#include "engine/scene/component.h"
#include "engine/world/renderer.h"
#include "game/economy/areas.h"

namespace Game {

// The sign of an empty lot. Shows what the building costs, and whether the player can buy it now.
class PriceSign final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<PriceSign>& type);

  // `currencyPrefix` is the markup of the coin in front of the price.
  void Show(AreaUnlockState offer, double price, const std::string& currencyPrefix);

 private:
  // Set in data files. Only the one for the current offer is active.
  engine::Ref<engine::SceneObject> locked_;
  engine::Ref<engine::SceneObject> tooExpensive_;
  engine::Ref<engine::SceneObject> affordable_;

  std::optional<double> shownPrice_;
};

}  // namespace Game
