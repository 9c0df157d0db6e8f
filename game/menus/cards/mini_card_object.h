#pragma once

#include "engine/ui/controls/button.h"
#include "game/menus/cards/card_cell.h"

namespace Game {

class CollectionMenu;

// A card in the collection, or a placeholder if the player doesn't own it.
class MiniCardObject final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<MiniCardObject>& type);

  void Setup(CollectionMenu& menu);
  void SetInfo(PlayerIndex playerId);
  // Shows the card in detail if the player owns it.
  void OnButtonPressed();

 private:
  engine::Ref<engine::SceneObject> lockedObject_;
  engine::Ref<engine::SceneObject> selectedObject_;
  engine::Ref<engine::SceneObject> cardObject_;
  engine::Ref<CardCell> cardCell_;
  engine::Ref<engine::Button> button_;

  engine::Ref<CollectionMenu> menu_;
  PlayerIndex id_{};
};

}  // namespace Game
