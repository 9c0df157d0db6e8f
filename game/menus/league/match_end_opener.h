#pragma once

#include <string>

#include "game/idle/idle_controller.h"
#include "game/idle/scene_controllers.h"

namespace Game {

// Opens the menu with the result after a match. Waits until the banner on the field has
// disappeared, no other menu or popup is open, and no lesson of the tutorial is running. If several
// matches end in the meantime, only the last result is shown. If the menu is still open when the
// next match ends, it changes to the new result. Belongs on the menu controller's object.
class MatchEndOpener final : public IdleController {
 public:
  static void Describe(engine::TypeBuilder<MatchEndOpener>& type);

  void Setup(const engine::Ref<IdleGame>& game) override;
  void Reset() override { isWaiting_ = false; }
  void Restart() override {}
  void RefreshData() override {}
  void OnFrame() override;

 private:
  // Whether neither a popup, another menu nor the tutorial is in the way.
  bool CanShowResult() const;

  // Set by the prefab.
  std::string menuKey_ = "MatchEnd";
  // The time between the end of a match and the menu, in seconds of game time.
  float delay_ = 2.5f;

  bool isWaiting_ = false;
  float timer_ = 0;
  engine::Subscription matchEnds_;
  engine::Subscription worldChanges_;
};

}  // namespace Game
