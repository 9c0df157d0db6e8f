/*
 * Puts a card's name, skill and chance into one row of the odds list.
 */
#include "game/menus/cards/rate_cell.h"

#include "engine/text/culture.h"
#include "engine/type/type_builder.h"

namespace Game {

void RateCell::Describe(engine::TypeBuilder<RateCell>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(RateCell, playerName_, skill_, rate_);
}
ENGINE_REGISTER_TYPE(RateCell);

void RateCell::SetInfo(const std::string& playerName, const std::string& skill, float rate) const {
  playerName_->SetText(playerName);
  skill_->SetText(skill);
  // Shows at most two decimals and drops trailing zeros, so 12.50 becomes "12.5%" and 3 becomes
  // "3%".
  rate_->SetText(engine::Culture::GetCurrent().FormatNumber(static_cast<double>(rate), "0.##") +
                 "%");
}

}  // namespace Game
