#include "game/hud/save_conflict_popup.h"

#include "framework/persistence/save/template_save_game.h"
#include "framework/ui/binding/controls/ui_data_storage_node_button.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"
#include "game/hud/main_menu_panel.h"
#include "game/nodes/main_menu_nodes.h"

namespace Game {

SaveConflictPopup::SaveConflictPopup(MainMenuPanel& panel,
                                     const engine::Ref<Brumbold::TemplateSaveGameManager>& saves)
    : panel_(panel), saves_(saves) {
  WaitForOffer();
}

SaveConflictPopup::~SaveConflictPopup() = default;

void SaveConflictPopup::WaitForOffer() {
  games_ = saves_->RegisterGameLoadedAction([this](const Game& game) { Offer(game); });
}

void SaveConflictPopup::Offer(const Game& game) {
  game_ = game;
  panel_.GetData()->saveGameName->text.SetValue(game->name);
  Ask();
}

void SaveConflictPopup::Ask() {
  if (panel_.GetCurrentMenuState() != MenuState::None) {
    // Try again when the open popup closes.
    menuStateChanges_ = panel_.MenuStateHasChanged().Subscribe([this] { Ask(); });
    return;
  }
  menuStateChanges_.End();
  // Remove the button handlers from the last time that the popup was open. They still exist if the
  // player has closed it without an answer.
  buttons_.clear();
  panel_.SetCurrentMenuState(MenuState::LoadGame);
  const UiDataPanelIdleMainMenu& data = *panel_.GetData();
  buttons_.push_back(data.loadGameYesButton->PressedAction().Subscribe([this] { AcceptGame(); }));
  buttons_.push_back(
      data.loadGameNoButton->PressedAction().Subscribe([this] { ConfirmOverwrite(); }));
}

void SaveConflictPopup::ConfirmOverwrite() {
  SwitchTo(MenuState::SaveGame);
  const UiDataPanelIdleMainMenu& data = *panel_.GetData();
  buttons_.push_back(data.saveGameLoadButton->PressedAction().Subscribe([this] { AcceptGame(); }));
  buttons_.push_back(data.saveGameOverwriteButton->PressedAction().Subscribe([this] {
    saves_->RejectGame();
    SwitchTo(MenuState::None);
  }));
}

void SaveConflictPopup::AcceptGame() {
  saves_->ReplaceGame(game_);
  // If the restart fails, the game is offered again.
  WaitForOffer();
  SwitchTo(MenuState::None);
}

void SaveConflictPopup::SwitchTo(MenuState state) {
  buttons_.clear();
  panel_.SetCurrentMenuState(state);
}

}  // namespace Game
