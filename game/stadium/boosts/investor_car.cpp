/*
 * Ties the investor's payment to the stadium's estimated earnings, and switches the car's reaction
 * to taps on and off through its collider.
 */
#include "game/stadium/boosts/investor_car.h"

#include "engine/text/numbers.h"
#include "engine/type/type_builder.h"
#include "framework/utilities/scene/layer_extensions.h"
#include "game/economy/earning_rates.h"
#include "game/idle/idle_game.h"

namespace Game {

void InvestorCar::Describe(engine::TypeBuilder<InvestorCar>& type) {
  type.Base<RVSceneObject>();
  ENGINE_MEMBERS(InvestorCar, tapCollider_, tapLayer_);
  type.Method("EnableTap", &InvestorCar::EnableTap);
  type.Method("DisableTap", &InvestorCar::DisableTap);
}
ENGINE_REGISTER_TYPE(InvestorCar);

double InvestorCar::CalculateAmount() const {
  // For the investor, the tuning data contains a time here: they pay what the stadium earns in it.
  const int seconds = engine::SaturatingCast<int>(GetTuning().multiplier);
  return GetGame()->earningRates->GetEstimatedEarnings(seconds);
}

void InvestorCar::Activate() {
  // Taps end before the base class starts the effect, so that a tap can't open the popup again for
  // an offer that has already been accepted.
  DisableTap();
  RVSceneObject::Activate();
}

void InvestorCar::EnableTap() {
  // Set the layer first, so that the collider is already on the right one when it becomes active.
  tapCollider_->SetLayer(Brumbold::ExtensionMethods::ToLayer(tapLayer_));
  tapCollider_->SetActive(true);
}

void InvestorCar::DisableTap() {
  tapCollider_->SetActive(false);
}

}  // namespace Game
