/*
 * Connects the main screen's data nodes to the game manager: balances and flags flow from the
 * manager into the nodes, and button presses flow back as calls to the manager or as a new menu
 * state. Register installs the loader, which creates the panel and then calls Setup. The
 * constructor only fetches the data, so the game manager and the popup objects can't be used
 * before Setup. One selector holds the menu state, and the methods that offer a popup of their own
 * accord give up if that state isn't None. OnShutdown takes apart what Setup has made.
 */
#include "game/hud/main_menu_panel.h"

#include <utility>

#include "engine/base/services.h"
#include "engine/ui/canvas_group.h"
#include "framework/kernel/initialiser.h"
#include "framework/persistence/files/cache_url.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "framework/ui/binding/controls/ui_data_storage_node_button.h"
#include "framework/ui/binding/effects/particle_nodes.h"
#include "framework/ui/binding/texts/ui_data_storage_node_number_count_text.h"
#include "framework/ui/binding/ui_data_storage_node_enable.h"
#include "framework/ui/data/selector_nodes.h"
#include "framework/ui/data/text_value_nodes.h"
#include "framework/ui/data/ui_data_storage_node_animate.h"
#include "game/club/skill_points.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/hud/campaign_offer.h"
#include "game/hud/cross_promotion_strip.h"
#include "game/hud/earn_effects.h"
#include "game/hud/offline_popup.h"
#include "game/hud/save_conflict_popup.h"
#include "game/hud/settings_popup.h"
#include "game/hud/spin_wheel.h"
#include "game/idle/game_scene.h"
#include "game/idle/hud.h"
#include "game/idle/idle_game_manager.h"
#include "game/idle/match_hud.h"
#include "game/idle/menus.h"
#include "game/idle/rate_prompt.h"
#include "game/idle/state_changes.h"
#include "game/nodes/main_menu_nodes.h"
#include "game/nodes/menu_button.h"
#include "template/configuration/runtime_configuration.h"
#include "template/panels/template_ui_manager.h"
#include "template/widgets/bounce.h"

namespace Game {

using Brumbold::Ui::UiDataStorageNodeAnimate;

namespace {

// Saved as true when the player presses the review button, and read by ShowReview. With a
// different text here, the answers in existing saves would no longer be found.
constexpr std::string_view acceptedReviewKey = "IdleGameManager_MainMenu_AcceptedReview";

}  // namespace

void MainMenuPanel::Register() {
  engine::GetService<MainScreenLoader>().load =
      [](const engine::Ref<IdleGameManager>& gameManager,
         const std::shared_ptr<Brumbold::AssetManagement::IAssetHandle>& parentHandle,
         const MainScreenLoader::OnLoaded& onLoaded) {
        // The inner function holds copies of both captures, because the references that were
        // passed in may be gone by the time the scene has loaded.
        gameManager->GetUiManager()->Load<MainMenuPanel>(
            "uiscene_idle",
            [gameManager, onLoaded](const std::shared_ptr<MainMenuPanel>& panel) {
              // Call onLoaded first. It tells the game manager about the panel, and Setup uses the
              // panel through the game manager.
              onLoaded(panel);
              panel->Setup(gameManager);
            },
            parentHandle);
      };
}

MainMenuPanel::MainMenuPanel(const Brumbold::Ui::UiManager::Scene& uiScene,
                             const engine::Ref<Brumbold::Ui::UiDataStorage>& uiData,
                             const UiDataStorageList& secondaryDataList)
    : Panel(uiScene, uiData, secondaryDataList),
      data_(GetPanelData<UiDataPanelIdleMainMenu>()),
      spinData_(GetSecondaryPanelData<UiDataPanelIdleMainMenuSpin>()) {
}

// Defined here, where the popup classes are complete types. The header only declares them, and
// std::unique_ptr needs the full type to destroy its object.
MainMenuPanel::~MainMenuPanel() = default;

void MainMenuPanel::Setup(const engine::Ref<IdleGameManager>& gameManager) {
  // Assign this before the popups are created, because they receive the panel, and GetGameManager
  // dereferences this member.
  gameManager_ = gameManager;

  // Leave room for a banner advert if one is available. Only react to the first change of the
  // availability, so that the layout changes at most once.
  data_->bannerSelector->SetCurrentBooleanState(
      gameManager_->HasAdvert(IdleGameManager::AdType::Banner));
  banner_ = gameManager_->BannerAvailabilityHasChanged().Subscribe([this](bool available) {
    data_->bannerSelector->SetCurrentBooleanState(available);
    // Ends the subscription from inside its own callback, once the first change has been applied.
    // Later changes no longer reach the panel.
    banner_.End();
  });

  settings_ = std::make_unique<SettingsPopup>(*this);
  saveConflict_ = std::make_unique<SaveConflictPopup>(
      *this, gameManager_->GetInitialiser()->GetManager<Brumbold::TemplateSaveGameManager>());
  // The wheel has to exist before the call of Refresh below, which uses it without a check.
  spin_ = std::make_shared<SpinWheel>(*this, *gameManager_);
  // The campaign comes before the offline popup, which is given a reference to it.
  campaign_ = std::make_shared<CampaignOffer>(*this);
  offline_ = std::make_shared<OfflinePopup>(*this, *campaign_);
  earnEffects_ = std::make_unique<EarnEffects>(*this);
  crossPromotion_ = std::make_unique<CrossPromotionStrip>(*this);
  SetupButtons();
  Refresh();
  stateChanges_ = gameManager_->stateChanges->RefreshIsNeeded().Subscribe([this] { Refresh(); });
  worldWillChange_ = gameManager_->worlds->WorldWillChange().Subscribe([this] {
    CloseAll();
    // Pay the wheel's prize now, because each world has its own money.
    spin_->PayOut();
  });
}

// Runs once from Setup and again for each state change, so it has to give the same result when
// nothing has changed. It reads all values anew from the game manager and doesn't need to know
// what caused the call.
void MainMenuPanel::Refresh() {
  const int world = gameManager_->worlds->GetWorld();
  // shownWorld_ starts at -1, so the first refresh counts as a new world and shows the balances
  // without an animation.
  const bool isNewWorld = world != shownWorld_;
  shownWorld_ = world;
  data_->currencyPrefixString->Override(gameManager_->worlds->GetWorldCurrencyPrefix(world));
  // The selector counts the worlds from 1.
  data_->worldSelector->index.SetValue(world + 1);
  // A text that already has the right target is left alone, so that an unrelated state change
  // doesn't restart its count. For example, if the target is 500 and the world is the same, a
  // value of 500 does nothing and 650 starts a count. After a change of world, even 500 is set at
  // once.
  const auto show = [isNewWorld](const CountText& text, double value) {
    if (isNewWorld) {
      // Don't count from the old world's balance to the new one's, because they are unrelated.
      ShowImmediately(text, value);
    } else if (text->GetTargetValue() != value) {
      CountTo(text, value);
    }
  };
  show(data_->currencyText, gameManager_->wallet->GetCurrency());
  show(data_->hardCurrencyText, gameManager_->wallet->GetHardCurrency());
  show(data_->skillPointsText, gameManager_->skillPoints->GetSkillPoints());
  gameManager_->matchHud->UpdateMaxSkillPoints();
  data_->managerSelector->SetCurrentBooleanState(gameManager_->HasManager());
  data_->campaignNoAdvertsEnable->enabledSelf.SetValue(gameManager_->IsNoAdsMode());
  spin_->Refresh();
}

// Begins at the value that the text has now, not at its old target, so that the number doesn't
// jump if a count is still running. If the text has got to 120 on its way to 200, a call with 300
// counts from 120 to 300.
void MainMenuPanel::CountTo(const CountText& text, double value) {
  text->SetCountValues(text->GetRawCurrentValue(), value);
  // Go back to the start before playing, because the animation may have been left at its end by an
  // earlier count.
  text->animateCountDataStorage->SetAnimateState(UiDataStorageNodeAnimate::State::Start);
  text->animateCountDataStorage->SetAnimateState(UiDataStorageNodeAnimate::State::Forward);
}

void MainMenuPanel::ShowImmediately(const CountText& text, double value) {
  // With the same start and end, the count has no other number to show, whichever frame is played.
  text->SetCountValues(value, value);
  // Jump to the end of the animation, and play its last frame, because nodes that follow an
  // animation are only updated while it plays.
  text->animateCountDataStorage->SetAnimateState(UiDataStorageNodeAnimate::State::End);
  text->animateCountDataStorage->SetAnimateState(UiDataStorageNodeAnimate::State::Forward);
}

// Must run only once for each panel, because it adds actions to the buttons: after a second call,
// each press would act twice.
void MainMenuPanel::SetupButtons() {
  const auto onPress = [](const auto& button, std::function<void()> action) {
    // Buttons that this game doesn't use are null.
    if (button) {
      button->PressedAction().Add(std::move(action));
    }
  };
  // `onPress` can be captured by reference because it is only used while SetupButtons runs. The
  // stored action outlives this call, so it has its own copy of `state`.
  const auto openStateOnPress = [this, &onPress](const auto& button, MenuState state) {
    onPress(button, [this, state] { SetCurrentMenuState(state); });
  };
  onPress(data_->closeMenuButton, [this] { CloseByButton(); });
  openStateOnPress(data_->genericMenu1Button, MenuState::Generic1);
  openStateOnPress(data_->genericMenu2Button, MenuState::Generic2);
  onPress(data_->worldMapMenuButton, [this] { gameManager_->menus->OpenPanel("WorldMap"); });
  onPress(data_->prestigeMenuButton, [this] { gameManager_->menus->OpenPanel("Prestige"); });
  // These buttons carry the name of their panel themselves, so a new one needs no code here.
  // Unlike the buttons above, they do nothing while CanTapHUD returns false, which is asked at the
  // time of the press.
  for (const auto& button : Panel::GetData()->GetDataStorage<UiDataStorageNodeIdleMenuButton>()) {
    button->PressedAction().Add([this, menuId = button->menuId] {
      if (gameManager_->hud->CanTapHUD()) {
        gameManager_->menus->OpenPanel(menuId);
      }
    });
  }
  onPress(data_->skillsButton, [this] { OpenTrainingArea(); });
  onPress(data_->modifierMenuButton, [this] { gameManager_->menus->OpenMenu("Upgrades"); });
  onPress(data_->achievementsMenuButton, [this] { gameManager_->menus->OpenMenu("Achievements"); });

  onPress(data_->reviewButton, [this] {
    // The press itself counts as acceptance. What the player then does in the rating prompt isn't
    // looked at.
    gameManager_->GetSaveGameManager().SetBoolean(acceptedReviewKey, true);
    engine::GetService<RatePrompt>().ForceShow();
    SetCurrentMenuState(MenuState::None);
  });
}

void MainMenuPanel::OpenTrainingArea() {
  const auto& menuController = gameManager_->scene->GetGameMenuController();
  // If there is no menu controller, no menu counts as open.
  const bool isMenuOpen = menuController && menuController->IsMenuOpen();
  // While a tutorial lesson hides the other buttons, the skills button stays visible, but must do
  // nothing.
  const bool areButtonsShown = data_->uAButtonsActiveSelector->GetCurrentBooleanState();
  if (areButtonsShown && !isMenuOpen) {
    gameManager_->menus->OpenPanel(trainingArea);
  }
}

// The selector is the only place where the state is stored, so there is no second copy that could
// differ from it.
MenuState MainMenuPanel::GetCurrentMenuState() const {
  return data_->menuStateSelector->GetCurrentState();
}

// Setting the state that is already set raises no event and keeps the close callback. A real
// change drops the callback without calling it, so code that needs the callback must copy it
// first, as CloseByButton does.
void MainMenuPanel::SetCurrentMenuState(MenuState state) {
  const MenuState previous = GetCurrentMenuState();
  data_->menuStateSelector->SetCurrentState(state);
  if (state != previous) {
    // Clear the callback before raising the event. A listener may open a popup with ShowPopup, and
    // the callback of that popup would be lost if it were cleared afterwards.
    onPopupClosedByButton_ = nullptr;
    menuStateHasChanged_.Raise();
  }
}

// Changes only the opacity of the whole panel. The menu state stays as it is, and Refresh
// continues to update the nodes, so the screen is up to date when it is drawn again.
void MainMenuPanel::SetDrawn(bool isDrawn) {
  Panel::GetData()->GetComponent<engine::CanvasGroup>()->SetAlpha(isDrawn ? 1 : 0);
}

void MainMenuPanel::CloseGeneric() {
  const MenuState state = GetCurrentMenuState();
  if (state == MenuState::Generic1 || state == MenuState::Generic2) {
    CloseAll();
  }
}

void MainMenuPanel::SetWorldMapState(bool active) {
  data_->worldMapButtonActiveSelector->SetCurrentBooleanState(active);
}

void MainMenuPanel::SetPrestigeState(bool active) {
  data_->prestigeButtonActiveSelector->SetCurrentBooleanState(active);
}

// Returns false if another popup is open. Nothing is queued in that case, so the caller has to try
// again later. `onClose` runs only after CloseByButton; if the state changes in another way, it is
// discarded.
bool MainMenuPanel::ShowPopup(const std::string& title,
                              const engine::Ref<engine::SceneObject>& content,
                              std::function<void()> onClose) {
  if (GetCurrentMenuState() != MenuState::None) {
    return false;
  }
  // Set the title and the content before the state, so that the popup doesn't open with those of
  // the previous one.
  data_->popupTitle->text.SetValue(title);
  data_->popupPrefab->prefab.SetValue(content);
  SetCurrentMenuState(MenuState::Popup);
  // Set this last, because SetCurrentMenuState clears it.
  onPopupClosedByButton_ = std::move(onClose);
  return true;
}

void MainMenuPanel::CloseByButton() {
  // Copy the callback, because SetCurrentMenuState clears it.
  const std::function<void()> onClosed = onPopupClosedByButton_;
  SetCurrentMenuState(MenuState::None);
  // The state is None by now, so the callback can open the next popup with ShowPopup without being
  // refused.
  if (onClosed) {
    onClosed();
  }
}

// Closing this popup without pressing the review button saves nothing, so a later call can show it
// again.
bool MainMenuPanel::ShowReview() {
  if (GetCurrentMenuState() != MenuState::None ||
      ReadSavedBoolean(gameManager_->GetSaveGameManager(), acceptedReviewKey, false)) {
    return false;
  }
  SetCurrentMenuState(MenuState::Review);
  return true;
}

bool MainMenuPanel::HasDiscord() const {
  return !gameManager_->GetRuntimeConfiguration()->discordUrl.empty();
}

// Doesn't check HasDiscord, so the caller has to ask that first.
bool MainMenuPanel::ShowJoinDiscord() {
  if (GetCurrentMenuState() != MenuState::None) {
    return false;
  }
  SetCurrentMenuState(MenuState::Discord);
  return true;
}

bool MainMenuPanel::ShowCampaign() {
  return campaign_->Show();
}

void MainMenuPanel::SetupCurrencyEarnTransform() {
  earnEffects_->CreateCamera();
}

void MainMenuPanel::BounceCurrency() {
  data_->currencyBounce->Trigger();
}

void MainMenuPanel::BounceHardCurrency() {
  data_->hardCurrencyBounce->Trigger();
}

// Both overloads lead to the same function of the strip. Each passes an empty value for the source
// that it doesn't have: no clip here, and an empty CacheUrl in the other.
void MainMenuPanel::ShowCrossPromotion(const Brumbold::Cache::CacheUrl& video,
                                       const std::string& storeLink, std::function<void()> onShown,
                                       std::function<void()> onClicked) {
  crossPromotion_->Show(nullptr, video, storeLink, std::move(onShown), std::move(onClicked));
}

void MainMenuPanel::ShowCrossPromotion(const engine::Ref<engine::VideoClip>& clip,
                                       const std::string& storeLink, std::function<void()> onShown,
                                       std::function<void()> onClicked) {
  crossPromotion_->Show(clip, {}, storeLink, std::move(onShown), std::move(onClicked));
}

// Like the methods around it, this needs the strip, which exists from Setup until OnShutdown.
void MainMenuPanel::HideCrossPromotion() {
  crossPromotion_->Hide();
}

bool MainMenuPanel::IsCrossPromotionAssigned() const {
  return crossPromotion_->IsAssigned();
}

bool MainMenuPanel::IsCrossPromotionExpanded() const {
  return crossPromotion_->IsExpanded();
}

void MainMenuPanel::SetCrossPromotionExpanded(bool expanded) {
  crossPromotion_->SetExpanded(expanded);
}

engine::Event<>& MainMenuPanel::CrossPromotionHasAborted() const {
  return crossPromotion_->HasAborted();
}

// Both nodes are optional. Without `effect` nothing is played, and without `delay` the action is
// scheduled with a delay of 0, so the action doesn't depend on how the screen is equipped.
void MainMenuPanel::DisplayEffect(
    const engine::Ref<Brumbold::Ui::UiDataStorageNodeParticlePrefab>& effect,
    const engine::Ref<Brumbold::Ui::UiDataStorageNodeFloatValue>& delay,
    std::function<void()> action) {
  if (effect) {
    effect->Trigger();
  }
  DelayedActionBlocked(delay ? delay->GetAssignedValue() : 0, std::move(action));
}

void MainMenuPanel::OnShutdown() {
  // Destroy these objects now, because they subscribe to events of the game manager, which outlives
  // the panel.
  crossPromotion_.reset();
  earnEffects_.reset();
  // The offline popup goes before the campaign, because it was given a reference to it.
  offline_.reset();
  campaign_.reset();
  // The wheel doesn't exist if the panel shuts down before Setup.
  if (spin_ != nullptr) {
    // Pay a prize that is still due while the wheel exists, because afterwards nothing in the
    // panel knows about it.
    spin_->PayOut();
  }
  spin_.reset();
  saveConflict_.reset();
  settings_.reset();
  // The callbacks of these subscriptions use `this`, so they must end before the panel is
  // destroyed.
  banner_.End();
  stateChanges_.End();
  worldWillChange_.End();
  Panel::OnShutdown();
}

}  // namespace Game
