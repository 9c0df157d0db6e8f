#pragma once

#include <functional>
#include <memory>
#include <utility>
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

  void Offer(const Game& game);
  void Ask();
  void AcceptGame();
  void DetachButtons();
  void Close(MenuState state);

  MainMenuPanel& panel_;
  engine::Ref<Brumbold::TemplateSaveGameManager> saves_;
  Game game_;
  engine::Subscription games_;
  engine::Subscription menuState_;
  std::vector<std::pair<engine::Event<>*, engine::Event<>::Token>> buttons_;
};

}  // namespace Game
