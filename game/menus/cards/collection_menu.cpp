/*
 * Fills a page with the cards of one rarity and lets the player swap one of them into the team. A
 * tab sets the current rarity and refreshes the page, which reuses its pool of small cards.
 * Pressing an owned card opens the detail panel, and that card becomes the selected one. Replacing
 * gives it the slot, fielding position and batting position of the card chosen in the team menu,
 * then returns there.
 */
#include "game/menus/cards/collection_menu.h"

#include "engine/type/type_builder.h"
#include "game/club/cards.h"
#include "game/club/team_slots.h"
#include "game/idle/home_team.h"
#include "game/idle/idle_game.h"
#include "game/idle/menus.h"

namespace Game {

namespace {

// Returns the card's place among the nine cards of the team.
int FindTeamSlot(const TeamSlots& slots, PlayerIndex card) {
  for (int slot = 0; slot < TeamSlots::slotCount; ++slot) {
    if (slots.GetPlayerInTeam(slot) == card) {
      return slot;
    }
  }
  // Only reached if the saved line-up is damaged. Then the team menu may offer to replace a card
  // that isn't in the team, and any place will do.
  return 0;
}

}  // namespace

void CollectionMenu::Describe(engine::TypeBuilder<CollectionMenu>& type) {
  using Class = CollectionMenu;
  type.Base<GameMenu>();
  ENGINE_MEMBERS(Class, miniCardPrefab_, miniCardParent_, cardCell_, toggles_, replaceButton_,
                 closeCardButton_);
}
ENGINE_REGISTER_TYPE(CollectionMenu);

void CollectionMenu::Setup(const engine::Ref<IdleGame>& game) {
  GameMenu::Setup(game);
  // The order must match both Rarity and the toggles, because the index alone links a tab to its
  // handler. With fewer than four toggles, at() throws.
  constexpr std::array handlers{&CollectionMenu::SetToCommon, &CollectionMenu::SetToRare,
                                &CollectionMenu::SetToEpic, &CollectionMenu::SetToLegendary};
  for (std::size_t index = 0; index < handlers.size(); ++index) {
    toggles_.at(index)->ValueChanged().Add(this, handlers[index]);
  }
  replaceButton_->Clicked().Add(this, &CollectionMenu::Replace);
  closeCardButton_->Clicked().Add(this, &CollectionMenu::CloseCard);
}

void CollectionMenu::OnMenuEnabled() {
  GameMenu::OnMenuEnabled();
  // A card may still be open from the last visit, so it is put away first.
  CloseCard();
  toggles_.front()->SetOn(true);
}

void CollectionMenu::Close() {
  GetGame()->menus->OpenMenu("TeamManagement");
}

void CollectionMenu::SetRarity(Rarity rarity, bool on) {
  // Changing tabs affects two toggles, and the one that goes off must not choose the page.
  if (on) {
    currentRarity_ = rarity;
    Refresh();
  }
}

void CollectionMenu::Refresh() {
  GameMenu::Refresh();
  const std::vector<PlayerIndex>& cards = GetGame()->cards->GetPlayersOfRarity(currentRarity_);
  // Setup runs only for new cells, so each button is connected once. Going from 12 cards to 5
  // hides the last 7 cells.
  miniCards_.SetCount(cards.size(), miniCardPrefab_, miniCardParent_->GetSceneObject(),
                      [this](MiniCardObject& card) { card.Setup(*this); });
  for (std::size_t index = 0; index < cards.size(); ++index) {
    miniCards_[index].SetInfo(cards[index]);
  }
  if (HasOverlay()) {
    cardCell_->Refresh();
    // A card that is already in the team can't be chosen again, which would put it in two slots.
    replaceButton_->GetSceneObject()->SetActive(
        !GetGame()->teamSlots->PlayerInCurrentTeam(selectedPlayer_));
  }
}

bool CollectionMenu::HasOverlay() const {
  // The panel's own active flag is the only record of whether a card is open.
  return cardCell_->GetSceneObject()->GetParent()->IsActiveSelf();
}

void CollectionMenu::ButtonPressed(PlayerIndex id) {
  // The panel has to be active before Refresh, which updates the card and the replace button only
  // while HasOverlay is true.
  cardCell_->GetSceneObject()->GetParent()->SetActive(true);
  GetGame()->menus->SetCurrentPlayer(id);
  cardCell_->Setup(GetGame(), id);
  selectedPlayer_ = id;
  Refresh();
}

void CollectionMenu::CloseCard() {
  cardCell_->GetSceneObject()->GetParent()->SetActive(false);
}

void CollectionMenu::Replace() {
  IdleGame& game = *GetGame();
  const PlayerIndex replaced = game.menus->GetPlayerToSwap();
  // Both positions are read before the line-up changes, while the replaced card still holds them.
  const FieldPosition fieldPosition = game.homeTeam->GetPlayerFieldingPosition(replaced);
  const int battingPosition = game.homeTeam->GetPlayerBattingPosition(replaced);
  game.teamSlots->SetPlayerInTeam(selectedPlayer_, FindTeamSlot(*game.teamSlots, replaced));
  game.homeTeam->SetPlayerFieldingPosition(selectedPlayer_, fieldPosition);
  game.homeTeam->SetPlayerBattingPosition(selectedPlayer_, battingPosition);
  CloseCard();
  game.menus->OpenMenu("TeamManagement");
}

}  // namespace Game
