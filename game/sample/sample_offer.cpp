/*
 * Shows an amount of coins with two buttons: accepting hands the amount to the caller's action and
 * then closes the popup, while the other button just closes it.
 */
#include "game/sample/sample_offer.h"

#include <utility>

#include "engine/type/type_builder.h"

namespace Game::Sample {

void SampleOfferData::Describe(engine::TypeBuilder<SampleOfferData>& type) {
  type.Base<UiDataStorageNodePanel>();
  type.Member("coins", &SampleOfferData::coins);
  type.Member("accept", &SampleOfferData::accept);
  type.Member("close", &SampleOfferData::close);
}
ENGINE_REGISTER_TYPE(SampleOfferData);

void SampleOffer::Start(double coins, std::function<void(double)> onAccepted) {
  const engine::Ref<SampleOfferData> data = GetPanelData<SampleOfferData>();
  data->coins->SetNumber(coins);
  // The handler owns a copy of the amount and the action, as Start has returned long before a
  // press.
  data->accept->PressedAction().Add([this, coins, onAccepted = std::move(onAccepted)] {
    onAccepted(coins);
    Close();
  });
  data->close->PressedAction().Add([this] { Close(); });
}

}  // namespace Game::Sample
