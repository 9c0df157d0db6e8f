#pragma once

#include <string>

#include "game/idle/idle_controller.h"
#include "game/idle/scene_controllers.h"

namespace Game {

// Opens the menu at the end of a match, as soon as the players have celebrated and neither another
// menu nor the coach is in the way. When several matches have ended meanwhile, the menu tells of
// the last one. While it stays open, it goes on to each next match. It lies beside the menu
// controller.
class MatchEndOpener final : public IdleController {
 public:
  static void Describe(engine::TypeBuilder<MatchEndOpener>& type);

  void Setup(const engine::Ref<IdleGame>& game) override;
  void Reset() override { isWaiting_ = false; }
  void Restart() override {}
  void RefreshData() override {}
  void OnFrame() override;

  // The player has not seen the result yet.
  bool IsWaiting() const { return isWaiting_; }

 private:
  // Authored.
  std::string menuKey_ = "MatchEnd";
  // Seconds of game time.
  float delay_ = 2.5f;

  bool isWaiting_ = false;
  float timer_ = 0;
  engine::Subscription matchEnds_;
  engine::Subscription worldChanges_;
};

}  // namespace Game
