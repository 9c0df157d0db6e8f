/*
 * Fills a small card with a team member's picture, level, archetype and power-up, and marks it as
 * selected on request. SetInfo can be called again to show another card, and it remembers the
 * player so that the owner of the cell can ask for it later.
 */
#include "game/menus/cards/card_cell_basic.h"

#include "engine/type/type_builder.h"
#include "game/club/cards.h"
#include "game/idle/idle_game.h"
#include "game/menus/cards/card_texts.h"
#include "game/rules/building_data_ui.h"
#include "game/rules/customisation_data.h"

namespace Game {

void CardCellBasic::Describe(engine::TypeBuilder<CardCellBasic>& type) {
  using Class = CardCellBasic;
  type.Base<engine::Component>();
  ENGINE_MEMBERS(Class, cardLevel_, cardImage_, cardBackground_, archetypeIcon_, abilityIcon_,
                 selectedImage_);
}
ENGINE_REGISTER_TYPE(CardCellBasic);

void CardCellBasic::SetInfo(const IdleGame& game, PlayerIndex player) {
  const auto card = game.cards->GetPlayer(player);
  playerIndex_ = player;
  cardLevel_->SetText(GetCardLevelText(game, player));
  cardImage_->SetSprite(GetCustomisation(game).GetPlayerCardSprite(player));
  cardBackground_->SetSprite(GetCustomisation(game).GetPlayerCardBgSprite(player));
  archetypeIcon_->SetSprite(GetBuildingPictures(game).GetArchetypeSprite(card->playerArchetype));
  const bool hasPowerUp = card->powerUp != PowerUp::Null;
  const engine::Ref<engine::SceneObject> abilityFrame = abilityIcon_->GetSceneObject()->GetParent();
  // Set this for cards with and without a power-up, because the cell may have shown a card of the
  // other kind before.
  abilityFrame->SetActive(hasPowerUp);
  if (hasPowerUp) {
    abilityIcon_->SetSprite(GetBuildingPictures(game).GetSpriteForPowerUp(card->powerUp));
  }
}

void CardCellBasic::SetSelected(bool selected) {
  // SetInfo doesn't touch this mark, so whoever gives the cell another player must also update the
  // selection.
  selectedImage_->SetEnabled(selected);
}

}  // namespace Game
