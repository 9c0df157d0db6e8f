/*
 * Fills in the icon, title and description of a card's power-up, or hides the section and the
 * icon's frame if it has none.
 */
#include "game/menus/cards/power_up_view.h"

#include "game/club/cards.h"
#include "game/idle/idle_game.h"
#include "game/menus/base/optional_parts.h"
#include "game/menus/cards/card_texts.h"
#include "game/rules/building_data_ui.h"

namespace Game {

void PowerUpView::Show(const IdleGame& game, PlayerIndex card) const {
  const PowerUp powerUp = game.cards->GetPlayer(card)->powerUp;
  const bool hasPowerUp = powerUp != PowerUp::Null;
  SetActive(section, hasPowerUp);
  if (icon) {
    // Switching the frame also hides the icon, which is its child.
    const engine::Ref<engine::SceneObject> frame = icon->GetSceneObject()->GetParent();
    frame->SetActive(hasPowerUp);
  }
  // The old texts and sprite may remain, because they are hidden.
  if (!hasPowerUp) {
    return;
  }
  SetText(title, GetPowerUpTitle(game, powerUp));
  SetText(description, GetPowerUpDescription(game, powerUp));
  if (icon) {
    icon->SetSprite(GetBuildingPictures(game).GetSpriteForPowerUp(powerUp));
  }
}

}  // namespace Game
