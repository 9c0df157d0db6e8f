/*
 * Switches an empty lot's sign between three looks and writes the price on the two that carry one.
 */
#include "game/stadium/buildings/price_sign.h"

#include "engine/type/type_builder.h"
#include "framework/ui/widgets/ui_text_format.h"

namespace Game {

void PriceSign::Describe(engine::TypeBuilder<PriceSign>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(PriceSign, locked_, tooExpensive_, affordable_);
}
ENGINE_REGISTER_TYPE(PriceSign);

void PriceSign::Show(AreaUnlockState offer, double price, const std::string& currencyPrefix) {
  locked_->SetActive(offer == AreaUnlockState::PreviousLocked);
  tooExpensive_->SetActive(offer == AreaUnlockState::TooExpensive);
  affordable_->SetActive(offer == AreaUnlockState::CanUnlock);
  // An empty shownPrice_ equals no number, so the first call writes the text even for a price of
  // 0.
  if (shownPrice_ == price) {
    return;
  }
  shownPrice_ = price;
  const std::string text = currencyPrefix + Brumbold::Ui::UiTextFormat::ShortValue(price);
  for (const engine::Ref<engine::SceneObject>& look : {tooExpensive_, affordable_}) {
    // At most one look is active, so the search must include inactive objects.
    look->GetComponentInChildren<engine::TextRenderer>(engine::Inactive::Include)->text = text;
  }
}

}  // namespace Game
