#pragma once

#include <deque>
#include <string>

#include "game/idle/idle_controller.h"
#include "game/idle/scene_controllers.h"

namespace Game {

// Opens the menu at the end of a match once for each match that has ended: as soon as the players
// have celebrated, and no other menu and no tutorial is in the way. It lies beside the menu
// controller.
class MatchEndOpener final : public IdleController {
 public:
  static void Describe(engine::TypeBuilder<MatchEndOpener>& type);

  // Of the match whose menu is open, or was the last one.
  const MatchResult& GetResult() const { return result_; }

  void Setup(const engine::Ref<IdleGameManager>& gameManager) override;
  void Reset() override;
  void Restart() override {}
  void RefreshData() override {}
  void OnFrame() override;

 private:
  // Whoever leaves the game before the menu has opened gets his points when he returns.
  void Load();
  void Store() const;

  // Authored.
  std::string menuKey_ = "MatchEnd";
  // Seconds of game time.
  float delay_ = 2.5f;

  // Those that the player has not seen yet.
  std::deque<MatchResult> ended_;
  float timer_ = 0;
  MatchResult result_;
  engine::Subscription matchEnds_;
};

}  // namespace Game
