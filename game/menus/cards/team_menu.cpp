#include "game/menus/cards/team_menu.h"

#include <utility>

#include "engine/type/type_builder.h"
#include "framework/utilities/device/device_helper.h"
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
}
ENGINE_REGISTER_TYPE(TeamMenu);

void TeamMenu::Setup(const engine::Ref<IdleGameManager>& gameManager) {
  GameMenu::Setup(gameManager);
  skillPoints_->Listen(*this);
  if (notch_) {
    notch_->SetActive(Brumbold::Helper::DeviceHelper::isIPhoneX);
  }
  titleText_->SetText(Localise("teammenu_title", idleSheet));
  battingDesc_->SetText(Localise("batting_menu_desc", idleSheet));
  posTitle_->SetText(Localise("positions_title", idleSheet));
  orderTitle_->SetText(Localise("order_title", idleSheet));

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
  ReturnToFieldPositions();
}

void TeamMenu::OnMenuEnabled() {
  GameMenu::OnMenuEnabled();
  CloseCard();
  positionToggle_->SetOn(true);
  SelectPositions(true);
  UpdateInfo();
}

void TeamMenu::OnMenuDisabled() {
  const engine::Ref<IFieldManager>& field = GetGameManager()->GetFieldManager();
  if (std::exchange(positionsChanged_, false) && field) {
    field->UpdatePlayerPositions();
  }
  if (std::exchange(orderChanged_, false) && field) {
    field->UpdateBattingPosition();
  }
}

void TeamMenu::SelectPositions(bool on) {
  if (on) {
    positions_->SetActive(true);
    order_->SetActive(false);
    ReturnToFieldPositions();
    autoButton_->GetSceneObject()->SetActive(true);
  }
}

void TeamMenu::SelectOrder(bool on) {
  if (on) {
    positions_->SetActive(false);
    order_->SetActive(true);
    UpdateBattingOrder();
    autoButton_->GetSceneObject()->SetActive(false);
  }
}

void TeamMenu::ReturnToFieldPositions() {
  // Shows a card, and exchanges none.
  SetSwapping(false);
  UpdateTiles();
  for (const auto& tile : fieldSelects_) {
    if (tile->GetFieldPos() == currentFieldPos_) {
      tile->Select();
    } else {
      tile->Deselect();
    }
  }
}

void TeamMenu::SetSwapping(bool swapping) {
  swapping_ = swapping;
  swappingActive_->SetBool("on", swapping);
}

void TeamMenu::UpdateTiles() const {
  for (const auto& tile : fieldSelects_) {
    tile->UpdateInfo();
  }
}

void TeamMenu::UpdateBattingOrder() const {
  const auto& game = GetGameManager();
  for (std::size_t index = 0; index < battingCells_.size(); ++index) {
    const int slot = static_cast<int>(index);
    battingCells_[index]->SetInfo(game, game->GetPlayerAtBattingPosition(slot), slot);
    battingCells_[index]->SetSelected(battingCells_[index]->GetPlayerIndex() == currentPlayer_);
  }
}

void TeamMenu::DeselectCurrentPosition() const {
  for (const auto& tile : fieldSelects_) {
    if (tile->GetFieldPos() == currentFieldPos_) {
      tile->Deselect();
    }
  }
}

void TeamMenu::SelectPlayer(PlayerIndex player, FieldPosition fieldPosition) {
  DeselectCurrentPosition();
  if (swapping_) {
    IdleGameManager& game = *GetGameManager();
    game.SetPlayerFieldingPosition(currentPlayer_, fieldPosition);
    game.SetPlayerFieldingPosition(player, currentFieldPos_);
    positionsChanged_ |= fieldPosition != currentFieldPos_;
    UpdateTiles();
    SetSwapping(false);
  } else {
    currentPlayer_ = player;
    UpdateSkillSection();
  }
  currentFieldPos_ = fieldPosition;
}

void TeamMenu::SelectBatter(PlayerIndex player) {
  IdleGameManager& game = *GetGameManager();
  if (swapping_) {
    const int slot = game.GetPlayerBattingPosition(player);
    game.SetPlayerBattingPosition(player, game.GetPlayerBattingPosition(currentPlayer_));
    game.SetPlayerBattingPosition(currentPlayer_, slot);
    orderChanged_ |= player != currentPlayer_;
    SetSwapping(false);
  } else {
    currentPlayer_ = player;
    currentFieldPos_ = game.GetPlayerFieldingPosition(player);
  }
  UpdateSkillSection();
  UpdateBattingOrder();
}

void TeamMenu::AutoFillTeam() {
  Game::AutoFillTeam(*GetGameManager());
  positionsChanged_ = true;
  orderChanged_ = true;
  currentPlayer_ = GetGameManager()->GetPlayerAtFieldingPosition(currentFieldPos_);
  UpdateInfo();
}

void TeamMenu::UpdateInfo() {
  UpdateTiles();
  UpdateBattingOrder();
  UpdateSkillSection();
}

void TeamMenu::UpdateSkillSection() const {
  const IdleGameManager& game = *GetGameManager();
  playerName_->SetText(GetCardName(game, currentPlayer_));
  const PowerUp powerUp = game.GetPlayer(currentPlayer_)->powerUp;
  const bool hasPowerUp = powerUp != PowerUp::Null;
  powerupImage_->GetSceneObject()->GetParent()->SetActive(hasPowerUp);
  powerupSection_->SetActive(hasPowerUp);
  if (hasPowerUp) {
    powerupImage_->SetSprite(GetBuildingPictures(game).GetSpriteForPowerUp(powerUp));
    powerupTitle_->SetText(GetPowerUpTitle(game, powerUp));
    powerupDesc_->SetText(GetPowerUpDescription(game, powerUp));
  }
  for (const auto& row : skillInfos_) {
    row->SetInfo(GetGameManager(), currentPlayer_);
  }
}

void TeamMenu::OpenCard() {
  cardCell_->GetSceneObject()->GetParent()->SetActive(true);
  cardCell_->Setup(GetGameManager(), currentPlayer_);
}

void TeamMenu::CloseCard() {
  cardCell_->GetSceneObject()->GetParent()->SetActive(false);
}

void TeamMenu::GoBack() {
  if (cardCell_->GetSceneObject()->IsActiveInHierarchy()) {
    CloseCard();
  } else {
    Close();
  }
}

void TeamMenu::Replace() {
  GetGameManager()->SetPlayerToSwap(currentPlayer_);
  GetGameManager()->OpenMenu("CollectionMenu");
}

}  // namespace Game
