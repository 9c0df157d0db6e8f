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
  games_ = saves_->RegisterGameLoadedAction([this](const Game& game) { Offer(game); });
}

SaveConflictPopup::~SaveConflictPopup() = default;

void SaveConflictPopup::Offer(const Game& game) {
  game_ = game;
  panel_.GetData()->saveGameName->text.SetValue(game->name);
  Ask();
}

void SaveConflictPopup::Ask() {
  if (panel_.GetCurrentMenuState() != MenuState::None) {
    menuState_ = panel_.MenuStateHasChanged().Subscribe([this] { Ask(); });
    return;
  }
  menuState_.End();
  // Remove the button handlers from the last time that the popup was open. They still exist if the
  // player has closed it without an answer.
  DetachButtons();
  const UiDataPanelIdleMainMenu& data = *panel_.GetData();
  panel_.SetCurrentMenuState(MenuState::LoadGame);
  const auto attach = [this](const auto& button, std::function<void()> action) {
    engine::Event<>& pressed = button->PressedAction();
    buttons_.emplace_back(&pressed, pressed.Add(std::move(action)));
  };
  attach(data.loadGameYesButton, [this] { AcceptGame(); });
  attach(data.loadGameNoButton, [this, attach, &data] {
    Close(MenuState::SaveGame);
    attach(data.saveGameLoadButton, [this] { AcceptGame(); });
    attach(data.saveGameOverwriteButton, [this] {
      saves_->RejectGame();
      Close(MenuState::None);
    });
  });
}

void SaveConflictPopup::AcceptGame() {
  saves_->ReplaceGame(game_);
  Close(MenuState::None);
}

void SaveConflictPopup::DetachButtons() {
  for (const auto& [pressed, token] : std::exchange(buttons_, {})) {
    pressed->Remove(token);
  }
}

void SaveConflictPopup::Close(MenuState state) {
  DetachButtons();
  panel_.SetCurrentMenuState(state);
}

}  // namespace Game
