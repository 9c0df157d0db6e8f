/*
 * Puts a picture, a title and a rating text into one cell of the carousel; the caller prepares all
 * three, so the cell needs no access to the game.
 */
#include "game/menus/league/rank_cell.h"

#include "engine/type/type_builder.h"

namespace Game {

void RankCell::Describe(engine::TypeBuilder<RankCell>& type) {
  type.Base<SwipeCell>();
  ENGINE_MEMBERS(RankCell, rankImage_, rankTitle_, rankRequirements_);
}
ENGINE_REGISTER_TYPE(RankCell);

void RankCell::Setup(const engine::Ref<engine::Sprite>& image, const std::string& title,
                     const std::string& requirements) const {
  rankImage_->SetSprite(image);
  rankTitle_->SetText(title);
  rankRequirements_->SetText(requirements);
}

}  // namespace Game
