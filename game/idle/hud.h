#pragma once

#include <memory>
#include <utility>

#include "engine/base/event.h"
#include "game/idle/main_screen.h"

namespace Game {

class GameScene;

// Decides which parts of the main screen are visible and can be pressed. Does nothing if there is
// no main screen.
class Hud {
 public:
  explicit Hud(const GameScene& scene) : scene_(scene) {}
  Hud(const Hud&) = delete;
  Hud& operator=(const Hud&) = delete;

  // nullptr until the main screen is loaded.
  IMainScreen* GetMainScreen() const { return mainScreen_.get(); }
  void SetMainScreen(std::shared_ptr<IMainScreen> screen) { mainScreen_ = std::move(screen); }
  // The data of the main screen. Empty if there is no screen.
  engine::Ref<UiDataPanelIdleMainMenu> FindData() const;

  bool CanTapHUD() const { return canTapHud_; }
  void SetCanTapHUD(bool canTap) { canTapHud_ = canTap; }
  void SetSettingsButtonEnabled(bool enabled);
  // Shows or hides the main screen's buttons and the offers of a reward for watching a video.
  void SetUIButtonsEnabled(bool enabled);
  bool AreUIButtonsEnabled() const { return areButtonsEnabled_; }
  // Shows or hides the badge which tells the player that they can build something.
  void SetBuildNotifications(bool active);
  void SetShowScoreboardButtons(bool show);
  bool GetShowScoreboardButtons() const { return showScoreboardButtons_; }
  // Opens the popup of the advertising campaign. Returns false if another popup is open.
  bool ShowCampaign();

  // Call this when something covers the screen, and keep the returned handle until the screen is
  // visible again.
  [[nodiscard]] std::shared_ptr<void> SetScreenCovered();
  // Raised with true when the screen is covered, and with false when all handles have been
  // released.
  engine::Event<bool>& UiHasCoveredScreen() { return *uiHasCoveredScreen_; }

 private:
  const GameScene& scene_;
  std::shared_ptr<IMainScreen> mainScreen_;
  bool canTapHud_ = true;
  bool areButtonsEnabled_ = true;
  bool showScoreboardButtons_ = true;
  // A shared pointer, because the handles that SetScreenCovered returns may outlive the game.
  std::shared_ptr<engine::EventSource<bool>> uiHasCoveredScreen_ =
      std::make_shared<engine::EventSource<bool>>();
  std::weak_ptr<void> screenCover_;
};

}  // namespace Game
