#pragma once

#include <memory>
#include <utility>

#include "engine/base/event.h"
#include "game/idle/main_screen.h"

namespace Game {

class GameScene;

// The main screen: what of it shows and can be pressed. Without one, nothing happens.
class Hud {
 public:
  explicit Hud(const GameScene& scene) : scene_(scene) {}
  Hud(const Hud&) = delete;
  Hud& operator=(const Hud&) = delete;

  // Nullptr while none is loaded.
  IMainScreen* GetMainScreen() const { return mainScreen_.get(); }
  void SetMainScreen(std::shared_ptr<IMainScreen> screen) { mainScreen_ = std::move(screen); }
  // What it shows; empty without it.
  engine::Ref<UiDataPanelIdleMainMenu> FindData() const;

  bool CanTapHUD() const { return canTapHud_; }
  void SetCanTapHUD(bool canTap) { canTapHud_ = canTap; }
  void SetSettingsButtonEnabled(bool enabled);
  // With the offers of videos.
  void SetUIButtonsEnabled(bool enabled);
  bool AreUIButtonsEnabled() const { return areButtonsEnabled_; }
  // There is something to build.
  void SetBuildNotifications(bool active);
  void SetShowScoreboardButtons(bool show);
  bool GetShowScoreboardButtons() const { return showScoreboardButtons_; }
  // False when another popup shows.
  bool ShowCampaign();

  // The screen counts as covered until the last of these handles has ended.
  [[nodiscard]] std::shared_ptr<void> SetScreenCovered();
  engine::Event<bool>& UiHasCoveredScreen() { return *uiHasCoveredScreen_; }

 private:
  const GameScene& scene_;
  std::shared_ptr<IMainScreen> mainScreen_;
  bool canTapHud_ = true;
  bool areButtonsEnabled_ = true;
  bool showScoreboardButtons_ = true;
  // Handles may outlive the game.
  std::shared_ptr<engine::EventSource<bool>> uiHasCoveredScreen_ =
      std::make_shared<engine::EventSource<bool>>();
  std::weak_ptr<void> screenCover_;
};

}  // namespace Game
