#pragma once

#include <functional>
#include <memory>
#include <string>

#include "framework/ui/data/value_nodes.h"
#include "framework/ui/panels/ui_manager.h"
#include "game/idle/main_screen.h"

namespace engine {
class VideoClip;
}
namespace Brumbold::Ui {
class UiDataStorageNodeNumberCountText;
class UiDataStorageNodeParticlePrefab;
}  // namespace Brumbold::Ui

namespace Game {

class CampaignOffer;
class CrossPromotionStrip;
class EarnEffects;
class IdleGameManager;
class OfflinePopup;
class SaveConflictPopup;
class SettingsPopup;
class SpinWheel;
class UiDataPanelIdleMainMenuSpin;

// The main screen: the player's balances, the buttons that open menus, and one popup at a time. The
// popups have classes of their own, which live as long as the panel.
class MainMenuPanel final : public Brumbold::Ui::UiManager::Panel, public IMainScreen {
 public:
  MainMenuPanel(const Brumbold::Ui::UiManager::Scene& uiScene,
                const engine::Ref<Brumbold::Ui::UiDataStorage>& uiData,
                const UiDataStorageList& secondaryDataList);
  ~MainMenuPanel() override;

  // Makes this panel the main screen that each new game manager loads.
  static void Register();

  void Setup(const engine::Ref<IdleGameManager>& gameManager);

  const engine::Ref<UiDataPanelIdleMainMenu>& GetData() const override { return data_; }
  const engine::Ref<UiDataPanelIdleMainMenuSpin>& GetSpinData() const { return spinData_; }
  IdleGameManager& GetGameManager() const { return *gameManager_; }

  MenuState GetCurrentMenuState() const override;
  void SetCurrentMenuState(MenuState state) override;
  void SetDrawn(bool isDrawn) override;
  // Closes the popup if it is a generic menu (MenuState::Generic1 or Generic2).
  void CloseGeneric();
  // Opens the prize wheel, even if the player has no spins left.
  void DebugSpin() { SetCurrentMenuState(MenuState::Spin1); }
  engine::Event<>& MenuStateHasChanged() { return menuStateHasChanged_; }

  bool ShowPopup(const std::string& title, const engine::Ref<engine::SceneObject>& content,
                 std::function<void()> onClose) override;
  bool ShowReview() override;
  bool HasDiscord() const override;
  bool ShowJoinDiscord() override;
  bool ShowCampaign() override;

  // SetWorldMapState makes the button for the world map look active or inactive, and
  // SetPrestigeState the button for the next stadium.
  void SetWorldMapState(bool active);
  void SetPrestigeState(bool active);

  void SetupCurrencyEarnTransform() override;
  void BounceCurrency() override;
  void BounceHardCurrency();
  void ShowCrossPromotion(const Brumbold::Cache::CacheUrl& video, const std::string& storeLink,
                          std::function<void()> onShown, std::function<void()> onClicked) override;
  void ShowCrossPromotion(const engine::Ref<engine::VideoClip>& clip, const std::string& storeLink,
                          std::function<void()> onShown, std::function<void()> onClicked);
  void HideCrossPromotion() override;
  bool IsCrossPromotionAssigned() const;
  bool IsCrossPromotionExpanded() const;
  void SetCrossPromotionExpanded(bool expanded);
  engine::Event<>& CrossPromotionHasAborted() const;

  // Plays the effect, blocks all buttons during the delay, and then runs the action.
  void DisplayEffect(const engine::Ref<Brumbold::Ui::UiDataStorageNodeParticlePrefab>& effect,
                     const engine::Ref<Brumbold::Ui::UiDataStorageNodeFloatValue>& delay,
                     std::function<void()> action);
  // Public, so that the popups can use it.
  using Panel::DelayedAction;

  void OnShutdown() override;

 private:
  using CountText = engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberCountText>;

  void SetupButtons();
  // Updates everything that the screen itself shows. Popups update themselves when they open.
  void Refresh();
  // Animates the number in `text` until it reaches `value`.
  static void CountTo(const CountText& text, double value);
  static void ShowImmediately(const CountText& text, double value);
  // Called by the close button of the popups.
  void CloseByButton();
  // Called by the skills button.
  void OpenTrainingArea();

  engine::Ref<UiDataPanelIdleMainMenu> data_;
  engine::Ref<UiDataPanelIdleMainMenuSpin> spinData_;
  engine::Ref<IdleGameManager> gameManager_;
  engine::EventSource<> menuStateHasChanged_;
  // Called if the player closes the popup of ShowPopup with the close button. May be empty.
  std::function<void()> onPopupClosedByButton_;

  std::unique_ptr<SettingsPopup> settings_;
  std::unique_ptr<SaveConflictPopup> saveConflict_;
  // These popups show videos. They are shared so that the videos' callbacks can find out whether
  // the popup still exists.
  std::shared_ptr<SpinWheel> spin_;
  std::shared_ptr<CampaignOffer> campaign_;
  std::shared_ptr<OfflinePopup> offline_;
  std::unique_ptr<EarnEffects> earnEffects_;
  std::unique_ptr<CrossPromotionStrip> crossPromotion_;

  engine::Subscription banner_;
  engine::Subscription stateChanges_;
  // The index of the world (stadium) that the screen shows. -1 before the first refresh.
  int shownWorld_ = -1;
  engine::Subscription worldWillChange_;
};

}  // namespace Game
