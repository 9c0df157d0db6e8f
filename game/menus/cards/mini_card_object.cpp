/*
 * Switches a collection cell between an owned card and a placeholder, and passes presses on to the
 * collection menu. The menu connects the cell once with Setup, then reuses it for different cards
 * through SetInfo.
 */
#include "game/menus/cards/mini_card_object.h"

#include "engine/type/type_builder.h"
#include "game/club/cards.h"
#include "game/club/idle_economy.h"
#include "game/club/team_slots.h"
#include "game/menus/cards/collection_menu.h"

namespace Game {

void MiniCardObject::Describe(engine::TypeBuilder<MiniCardObject>& type) {
  using Class = MiniCardObject;
  type.Base<engine::Component>();
  ENGINE_MEMBERS(Class, lockedObject_, selectedObject_, cardObject_, cardCell_, button_);
}
ENGINE_REGISTER_TYPE(MiniCardObject);

void MiniCardObject::Setup(CollectionMenu& menu) {
  menu_ = &menu;
  button_->Clicked().Add(this, &MiniCardObject::OnButtonPressed);
}

void MiniCardObject::SetInfo(PlayerIndex playerId) {
  id_ = playerId;
  const IdleEconomy& economy = menu_->GetEconomy();
  const bool isOwned = economy.cards->GetPlayerUnlocked(playerId);
  cardObject_->SetActive(isOwned);
  lockedObject_->SetActive(!isOwned);
  // The team mark also requires ownership, so a placeholder never shows it.
  selectedObject_->SetActive(isOwned && economy.teamSlots->PlayerInCurrentTeam(playerId));
  // For a locked card the old contents stay in place, hidden with cardObject_.
  if (isOwned) {
    cardCell_->Setup(menu_->GetGame(), playerId);
  }
}

void MiniCardObject::OnButtonPressed() {
  // Ownership is looked up at the time of the press, so a placeholder doesn't react.
  if (menu_->GetEconomy().cards->GetPlayerUnlocked(id_)) {
    menu_->ButtonPressed(id_);
  }
}

}  // namespace Game
