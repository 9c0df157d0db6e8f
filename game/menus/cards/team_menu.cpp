/*
 * Runs the menu that arranges the home team, with one tab for fielding positions and one for the
 * batting order. The selection is kept as a fielding position, currentFieldPos_, and Refresh
 * derives currentPlayer_ from it, so the handlers change the position or the team first and then
 * call Refresh. Changes go to HomeTeam at once. Two flags record what the players on the field
 * must still take over, which happens in OnMenuDisabled.
 */
#include "game/menus/cards/team_menu.h"

#include "engine/type/type_builder.h"
#include "framework/utilities/device/device_helper.h"
#include "framework/utilities/device/haptic_feedback.h"
#include "game/club/cards.h"
#include "game/club/team_slots.h"
#include "game/idle/game_scene.h"
#include "game/idle/home_team.h"
#include "game/idle/idle_game.h"
#include "game/idle/menus.h"
#include "game/menus/cards/auto_line_up.h"
#include "game/menus/cards/card_texts.h"
#include "game/rules/building_data_ui.h"

namespace Game {

void TeamMenu::Describe(engine::TypeBuilder<TeamMenu>& type) {
  using Class = TeamMenu;
  type.Base<GameMenu>();
  ENGINE_MEMBERS(Class, positions_, order_, notch_, posTitle_, orderTitle_, battingDesc_,
                 positionToggle_, battingToggle_, cardCell_, playerName_, skillInfos_,
                 powerupImage_, powerupTitle_, powerupDesc_, powerupSection_, fieldSelects_,
                 battingCells_, swappingActive_, autoButton_, swapButton_, replaceButton_,
                 openCardButton_, closeCardButton_, skillPoints_);
  type.Method("ApplyChangesButton", &Class::ApplyChangesButton);
}
ENGINE_REGISTER_TYPE(TeamMenu);

void TeamMenu::Setup(const engine::Ref<IdleGame>& game) {
  GameMenu::Setup(game);
  // The notch object is optional, so it is tested before use.
  if (notch_) {
    notch_->SetActive(Brumbold::Helper::DeviceHelper::isIPhoneX);
  }
  positionToggle_->ValueChanged().Add(this, &TeamMenu::SelectPositions);
  battingToggle_->ValueChanged().Add(this, &TeamMenu::SelectOrder);
  autoButton_->Clicked().Add(this, &TeamMenu::AutoFillTeam);
  swapButton_->Clicked().Add(this, &TeamMenu::ToggleSwap);
  replaceButton_->Clicked().Add(this, &TeamMenu::Replace);
  openCardButton_->Clicked().Add(this, &TeamMenu::OpenCard);
  closeCardButton_->Clicked().Add(this, &TeamMenu::CloseCard);
  for (const auto& row : skillInfos_) {
    row->Setup(*this);
  }
  for (const auto& cell : battingCells_) {
    cell->Setup(*this);
  }
  for (const auto& tile : fieldSelects_) {
    tile->Setup(*this);
  }
}

void TeamMenu::OnMenuEnabled() {
  GameMenu::OnMenuEnabled();
  CloseCard();
  positionToggle_->SetOn(true);
  // Called directly so that the page is shown and refreshed even if SetOn reports no change, for
  // instance because the toggle was already on.
  SelectPositions(true);
}

void TeamMenu::Refresh() {
  GameMenu::Refresh();
  const engine::Ref<IdleGame>& game = GetGame();
  battingDesc_->SetText(Localise("batting_menu_desc", idleSheet));
  posTitle_->SetText(Localise("positions_title", idleSheet));
  orderTitle_->SetText(Localise("order_title", idleSheet));
  skillPoints_->Refresh(*game);

  // Another card may play at the selected position now, because the player may have replaced the
  // card in the collection menu, or moved to another stadium.
  currentPlayer_ = game->homeTeam->GetPlayerAtFieldingPosition(currentFieldPos_);
  for (const auto& tile : fieldSelects_) {
    tile->Refresh();
    tile->SetSelected(tile->GetFieldPos() == currentFieldPos_);
  }
  int slot = 0;
  for (const auto& cell : battingCells_) {
    // Slots count from 0 and follow the order of battingCells_, so the first cell shows the card
    // that bats first.
    const PlayerIndex batter = game->homeTeam->GetPlayerAtBattingPosition(slot);
    cell->SetInfo(game, batter, slot);
    cell->SetSelected(batter == currentPlayer_);
    ++slot;
  }
  titleText_->SetText(Localise("teammenu_title", idleSheet));
  ShowSkillSection();
  cardCell_->Refresh();
}

void TeamMenu::OnMenuDisabled() {
  const engine::Ref<IFieldManager>& field = GetGame()->scene->GetFieldManager();
  // Without a field there are no players to move, but the flags are cleared all the same, because
  // HomeTeam already holds the new line-up.
  if (field && positionsChanged_) {
    field->UpdatePlayerPositions();
  }
  if (field && orderChanged_) {
    field->UpdateBattingPosition();
  }
  positionsChanged_ = false;
  orderChanged_ = false;
}

void TeamMenu::SelectPositions(bool on) {
  if (on) {
    ShowPage(Page::Positions);
  }
}

void TeamMenu::SelectOrder(bool on) {
  if (on) {
    ShowPage(Page::Order);
  }
}

void TeamMenu::ShowPage(Page page) {
  positions_->SetActive(page == Page::Positions);
  order_->SetActive(page == Page::Order);
  autoButton_->GetSceneObject()->SetActive(page == Page::Positions);
  Refresh();
}

void TeamMenu::SetSwapping(bool swapping) {
  swapping_ = swapping;
  swappingActive_->SetBool("on", swapping);
}

void TeamMenu::SelectPlayer(PlayerIndex player, FieldPosition fieldPosition) {
  if (swapping_) {
    HomeTeam& team = *GetGame()->homeTeam;
    // Both target positions are known before the first write, so the two calls make a clean
    // exchange. If card 4 is selected at first base and card 7 is pressed at catcher, 4 goes to
    // catcher and 7 to first base. This relies on currentPlayer_ being the card at
    // currentFieldPos_, which Refresh sets up.
    team.SetPlayerFieldingPosition(currentPlayer_, fieldPosition);
    team.SetPlayerFieldingPosition(player, currentFieldPos_);
    // Pressing the selected card itself moves nobody, so the field needs no update, but swap mode
    // still ends.
    if (fieldPosition != currentFieldPos_) {
      positionsChanged_ = true;
    }
    SetSwapping(false);
  }
  // After a swap, this is the new position of the selected card, which stays selected.
  currentFieldPos_ = fieldPosition;
  Refresh();
}

void TeamMenu::SelectBatter(PlayerIndex player) {
  HomeTeam& team = *GetGame()->homeTeam;
  if (swapping_) {
    // Both slots are read before either is written, since a write could change what the second
    // lookup returns. If the selected card bats in slot 2 and the pressed one in slot 5, they end
    // up in 5 and 2.
    const int pressedSlot = team.GetPlayerBattingPosition(player);
    const int selectedSlot = team.GetPlayerBattingPosition(currentPlayer_);
    team.SetPlayerBattingPosition(player, selectedSlot);
    team.SetPlayerBattingPosition(currentPlayer_, pressedSlot);
    if (player != currentPlayer_) {
      orderChanged_ = true;
    }
    SetSwapping(false);
  } else {
    // Refresh selects the card at this position.
    currentFieldPos_ = team.GetPlayerFieldingPosition(player);
  }
  Refresh();
}

void TeamMenu::AutoFillTeam() {
  // Without the qualifier, the name would mean this method, which takes no argument.
  Game::AutoFillTeam(*GetGame());
  // The old and new line-ups are not compared, so the field is updated on closing even if nothing
  // moved.
  positionsChanged_ = true;
  orderChanged_ = true;
  Refresh();
}

void TeamMenu::ShowSkillSection() const {
  const IdleGame& game = *GetGame();
  playerName_->SetText(GetCardName(game, currentPlayer_));
  const PowerUp powerUp = game.cards->GetPlayer(currentPlayer_)->powerUp;
  const bool hasPowerUp = powerUp != PowerUp::Null;
  const engine::Ref<engine::SceneObject> powerUpFrame =
      powerupImage_->GetSceneObject()->GetParent();
  powerUpFrame->SetActive(hasPowerUp);
  powerupSection_->SetActive(hasPowerUp);
  // The picture and texts are looked up only for a real power-up, never for PowerUp::Null.
  if (hasPowerUp) {
    powerupImage_->SetSprite(GetBuildingPictures(game).GetSpriteForPowerUp(powerUp));
    powerupTitle_->SetText(GetPowerUpTitle(game, powerUp));
    powerupDesc_->SetText(GetPowerUpDescription(game, powerUp));
  }
  for (const auto& row : skillInfos_) {
    row->SetInfo(GetGame(), currentPlayer_);
  }
}

void TeamMenu::OpenCard() {
  cardCell_->GetSceneObject()->GetParent()->SetActive(true);
  // SkillsMenu takes its card from Menus when it is enabled, so the selection made here has to be
  // stored there.
  GetGame()->menus->SetCurrentPlayer(currentPlayer_);
  cardCell_->Setup(GetGame(), currentPlayer_);
}

void TeamMenu::CloseCard() {
  cardCell_->GetSceneObject()->GetParent()->SetActive(false);
}

bool TeamMenu::HasOverlay() const {
  // OpenCard and CloseCard switch the cell's parent, so the cell's own active flag would not tell
  // whether the panel is open.
  return cardCell_->GetSceneObject()->IsActiveInHierarchy();
}

void TeamMenu::Replace() {
  IdleGame& game = *GetGame();
  // The card is stored first, so that it is already set when the collection opens.
  game.menus->SetPlayerToSwap(currentPlayer_);
  game.menus->OpenMenu("CollectionMenu");
}

void TeamMenu::ApplyChangesButton() {
  Brumbold::HapticFeedback::ImpactVibrate(Brumbold::HapticFeedback::ImpactStyle::Heavy);
}

}  // namespace Game
