#pragma once

#include <string>

#include "game/idle/idle_controller.h"
#include "game/idle/scene_controllers.h"

namespace Game {

// Opens the menu with a match's result, once the team has celebrated and neither another menu nor
// the coach is in the way. If several matches have ended by then, only the last result is shown. If
// the menu is still open when the next match ends, it changes to that result. Lies on the menu
// controller's object.
class MatchEndOpener final : public IdleController {
 public:
  static void Describe(engine::TypeBuilder<MatchEndOpener>& type);

  void Setup(const engine::Ref<IdleGame>& game) override;
  void Reset() override { isWaiting_ = false; }
  void Restart() override {}
  void RefreshData() override {}
  void OnFrame() override;

  // Whether there is a result that the player has not seen yet.
  bool IsWaiting() const { return isWaiting_; }

 private:
  // Set by the prefab.
  std::string menuKey_ = "MatchEnd";
  // Seconds of game time.
  float delay_ = 2.5f;

  bool isWaiting_ = false;
  float timer_ = 0;
  engine::Subscription matchEnds_;
  engine::Subscription worldChanges_;
};

}  // namespace Game
