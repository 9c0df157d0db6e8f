#pragma once

#include <vector>

#include "engine/base/event.h"
#include "framework/persistence/save/template_save_game_manager.h"

namespace Game {

class MainMenuPanel;
enum class MenuState;

// Asks the player which saved game to keep if the one in the cloud differs from the one on this
// device. Waits until no other popup is open.
class SaveConflictPopup {
 public:
  SaveConflictPopup(MainMenuPanel& panel,
                    const engine::Ref<Brumbold::TemplateSaveGameManager>& saves);
  ~SaveConflictPopup();

 private:
  using Game = Brumbold::TemplateSaveGameManager::GameReference;

  void WaitForOffer();
  void Offer(const Game& game);
  // Asks whether to load the game from the cloud.
  void Ask();
  // Asks again if the player has said no, because the game in the cloud will be overwritten.
  void ConfirmOverwrite();
  void AcceptGame();
  // Closes the open question, and opens the popup of `state`.
  void SwitchTo(MenuState state);

  MainMenuPanel& panel_;
  engine::Ref<Brumbold::TemplateSaveGameManager> saves_;
  Game game_;
  engine::Subscription games_;
  engine::Subscription menuStateChanges_;
  // The handlers of the open question's buttons.
  std::vector<engine::Subscription> buttons_;
};

}  // namespace Game
