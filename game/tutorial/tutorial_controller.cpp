#include "game/tutorial/tutorial_controller.h"

#include <algorithm>

#include "engine/base/services.h"
#include "engine/scene/delayed_calls.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "game/economy/wallet.h"
#include "game/idle/game_scene.h"
#include "game/idle/hud.h"
#include "game/idle/idle_game.h"
#include "game/idle/match_switches.h"
#include "game/idle/menus.h"
#include "game/idle/settings.h"
#include "game/idle/world_input.h"
#include "game/menus/base/game_menu_controller.h"
#include "game/stadium/camera/drag_camera_controller.h"
#include "template/adverts/template_advert_manager.h"

namespace Game {

namespace {

constexpr float nextPhaseDelay = 2;
// If the player can't press the focused button for this many seconds, the phase is skipped. Shorter
// times are normal, for example while a menu slides in.
constexpr float maxStuckTime = 1.5f;

}  // namespace

void TutorialController::Describe(engine::TypeBuilder<TutorialController>& type) {
  using Class = TutorialController;
  type.Base<engine::Component>();
  type.Base<ITutorialController>();
  ENGINE_MEMBERS(Class, tutorialCharacter_, uiBlocker_, arrow_, worldFocusCanvas_,
                 worldFocusPoint_);
  type.Method("SkipTutorial", &Class::SkipTutorial);
  type.Method("SkipCurrent", &Class::SkipCurrent);
  type.Method("GetNextPhase", &Class::GetNextPhase);
}
ENGINE_REGISTER_TYPE(TutorialController);

void TutorialController::OnCreated() {
  SetEnabled(false);
}

void TutorialController::SetActive(const engine::Ref<IdleGame>& game) {
  // Despite its name, this only prepares the phases. Setup starts the first one.
  game_ = game;
  tutorialPhases_.clear();
  if (!engine::GetService<TutorialOptions>().isEnabled) {
    return;
  }
  for (engine::Component* component : GetSceneObject()->GetComponents()) {
    if (const auto phase = engine::Ref<engine::Component>(component).As<TutorialPhase>()) {
      phase->SetTutorialController(this);
      tutorialPhases_.push_back(phase);
    }
  }
  // Until the first phase starts, assume that one will run if any is left.
  active_ = !AllTutorialsDone();
}

void TutorialController::Setup() {
  balanceChanges_ =
      game_->wallet->CurrencyHasChanged().Subscribe([this](double, double) { WakeUp(); });
  languageChanges_ = game_->settings->LanguageHasChanged().Subscribe([this] { Translate(); });
  tutorialCharacter_->Setup();
  Translate();
  arrow_->SetActive(false);
  arrowHeight_ = arrow_->GetTransform()->GetPosition().y;
  for (const engine::Ref<TutorialPhase>& phase : tutorialPhases_) {
    phase->Setup(this);
  }
  // Despite its name, this starts a phase.
  GetNextPhase();
}

bool TutorialController::IsGameLoaded() const {
  // While the game restarts, this component still exists, but the game manager has already been
  // shut down and has no initialiser.
  return game_ && game_->GetInitialiser();
}

void TutorialController::GetNextPhase() {
  // Check IsRunning instead of IsComplete, because a phase can be saved as complete before it ends.
  if (!IsGameLoaded() || IsRunning()) {
    return;
  }
  currentPhase_ = nullptr;
  if (IsNothingOpen()) {
    StartNextPhase();
  } else if (!engine::IsCallPending(this, &TutorialController::GetNextPhase)) {
    engine::CallLater(this, &TutorialController::GetNextPhase, nextPhaseDelay);
  }
  SetEnabled(static_cast<bool>(currentPhase_));
  CheckUI();
}

void TutorialController::StartNextPhase() {
  // Start the first phase that isn't complete and has a step to show now.
  for (const engine::Ref<TutorialPhase>& phase : tutorialPhases_) {
    if (phase->IsComplete() || !phase->GetConditionsMet()) {
      continue;
    }
    const bool hasStarted = phase->GetNextState();
    if (hasStarted) {
      currentPhase_ = phase;
      onPhaseStarted_.Raise(phase->GetPhaseName());
      return;
    }
  }
}

void TutorialController::WakeUp() {
  if (!active_) {
    GetNextPhase();
  }
}

void TutorialController::OnLateFrame() {
  if (IsGameLoaded()) {
    UpdateTutorialState();
  }
}

void TutorialController::UpdateTutorialState() {
  const bool isPhaseRunning = currentPhase_ && currentPhase_->UpdatePhase();
  SetEnabled(isPhaseRunning);
  if (isPhaseRunning) {
    MoveArrow();
    UpdateFocus();
    HelpStuckPlayer();
  } else {
    EndPhase();
    engine::CallLater(this, &TutorialController::GetNextPhase, nextPhaseDelay);
  }
}

void TutorialController::EndPhase() {
  game_->worldInput->SetInputEnabled(true);
  game_->worldInput->SetNewTypeOfInputAllowed(TypeOfInputAllowed::All);
  arrow_->SetActive(false);
  onPhaseEnded_.Raise();
  CheckUI();
}

void TutorialController::UpdateFocus() {
  focus_.Follow();
  // Don't move the coach while a menu slides in or out, or while the coach is disappearing.
  if (!AreMenusSliding() && currentPhase_->GetCurrentState()->ShowsCoach()) {
    tutorialCharacter_->KeepClearOf(focus_.GetRectangle());
  }
}

void TutorialController::HelpStuckPlayer() {
  const TutorialFocus::State state = focus_.GetState();
  const bool isStuck =
      state == TutorialFocus::State::Lost || state == TutorialFocus::State::Disabled;
  if (!isStuck) {
    stuckTime_ = 0;
    return;
  }
  stuckTime_ += engine::GetService<engine::FrameTime>().unscaledDeltaTime;
  if (stuckTime_ > maxStuckTime) {
    stuckTime_ = 0;
    SkipCurrent();
  }
}

void TutorialController::CheckUI() {
  if (active_ != IsEnabled()) {
    active_ = IsEnabled();
    game_->hud->SetSettingsButtonEnabled(!active_);
  }
}

void TutorialController::MarkPhaseComplete() {
  if (currentPhase_) {
    currentPhase_->SetComplete(true);
  }
}

bool TutorialController::GetPhaseIsComplete(int phaseIndex) const {
  return phaseIndex >= 0 && phaseIndex < static_cast<int>(tutorialPhases_.size()) &&
         tutorialPhases_[phaseIndex]->IsComplete();
}

bool TutorialController::AllTutorialsDone() const {
  return std::ranges::all_of(tutorialPhases_, &TutorialPhase::IsComplete);
}

bool TutorialController::AreMenusSliding() const {
  const auto menus = game_->scene->GetGameMenuController().As<GameMenuController>();
  return menus && !menus->IsMenuFullyOpened() && !menus->IsMenuFullyClosed();
}

bool TutorialController::IsNothingOpen() const {
  return !game_->menus->IsAnythingOpen() && !AreMenusSliding() && !game_->IsShowingGdpr() &&
         !game_->GetAdvertManager()->DisplayingAdvert(IdleGame::AdType::VideoReward);
}

bool TutorialController::IsFirstPhase() const {
  return IsEnabled() && currentPhase_ == tutorialPhases_.front();
}

void TutorialController::SkipTutorial() {
  if (game_) {
    // Despite this function's name, the player only skips the first phase. The others follow later.
    if (!tutorialPhases_.empty()) {
      tutorialPhases_.front()->SetComplete(true);
    }
    Skip();
  }
}

void TutorialController::SkipCurrent() {
  if (game_ && currentPhase_) {
    MarkPhaseComplete();
    Skip();
  }
}

void TutorialController::SkipPhase(int index) {
  if (game_ && index >= 0 && index < static_cast<int>(tutorialPhases_.size())) {
    currentPhase_ = tutorialPhases_[index];
    SkipCurrent();
  }
}

void TutorialController::Skip() {
  SetEnabled(false);
  CheckUI();
  AbortPhase();
  arrow_->SetActive(false);
  if (const auto camera = game_->scene->GetCameraController().As<DragCameraController>()) {
    camera->StopFollowing();
    camera->ResetZoomLevel();
  }
  game_->menus->CloseAllMenus();
  game_->worldInput->SetNewTypeOfInputAllowed(TypeOfInputAllowed::All);
  game_->worldInput->SetInputEnabled(true);
  game_->hud->SetUIButtonsEnabled(true);
}

void TutorialController::AbortPhase() {
  if (game_) {
    currentPhase_ = nullptr;
    HideBlocker();
    SetCharacterPosition(CharacterPosition::Disabled);
    SetHandGesture(HandGesture::None);
    // The phase may have changed the chances of balls and hits in the match. Reset them here,
    // because an aborted phase doesn't run its later actions, which would do that.
    game_->matchSwitches->ResetChances();
  }
}

void TutorialController::Reset() {
  if (game_) {
    balanceChanges_.End();
    languageChanges_.End();
    SetEnabled(false);
    game_ = nullptr;
  }
}

const GameScene& TutorialController::GetScene() const {
  return *game_->scene;
}

Brumbold::SaveGameManager& TutorialController::GetSaveGameManager() const {
  return game_->GetSaveGameManager();
}

void TutorialController::MarkStateTime() {
  stateTime_ = engine::GetService<engine::FrameTime>().time;
}

void TutorialController::Translate() {
  SetText(textId_);
  tutorialCharacter_->SetSkipText(game_->Localise("skip", "tutorial"));
}

void TutorialController::SetText(const std::string& textId) {
  const std::string text = game_->Localise(textId, "tutorial");
  // If there is no translation, Localise returns a key that ends with `textId`. Don't show that to
  // the player. An empty `textId` also keeps the previous text.
  const bool isTranslated = !text.ends_with(textId);
  if (isTranslated) {
    textId_ = textId;
    tutorialCharacter_->SetText(text, "");
  }
}

void TutorialController::SetCharacterPosition(CharacterPosition position) {
  tutorialCharacter_->SetPosition(position);
}

void TutorialController::SetHandGesture(HandGesture gesture) {
  tutorialCharacter_->SetGesture(gesture);
}

void TutorialController::FocusOn(const engine::Ref<engine::Component>& element,
                                 const engine::Ref<engine::Component>& button,
                                 const engine::Ref<engine::Canvas>& canvas,
                                 BlockerPointer pointer) {
  focus_.PointAt(uiBlocker_, element, button, canvas, pointer);
}

void TutorialController::ShowBlocker(const engine::Ref<engine::Canvas>& parent,
                                     const engine::Rectangle& hole, const glm::vec2& handPosition,
                                     float handRotation, BlockerPointer pointer) {
  focus_.Clear();
  uiBlocker_->Show(parent, hole, handPosition, handRotation, pointer);
}

void TutorialController::ShowBlocker(const engine::Ref<engine::Canvas>& canvas) {
  focus_.Clear();
  uiBlocker_->Show(canvas);
  // If the hand is shown later without a new position, it must not point at its old place.
  constexpr glm::vec2 offScreen(20000);
  constexpr float handRotation = 45;
  uiBlocker_->SetHandPositionAndRotation(offScreen, handRotation);
}

void TutorialController::ChangeHandRotation(float rotation) {
  uiBlocker_->ChangeHandRotation(rotation);
}

void TutorialController::SetHandPositionAndRotation(const glm::vec2& position, float rotation) {
  uiBlocker_->SetHandPositionAndRotation(position, rotation);
}

void TutorialController::HideBlocker() {
  focus_.Clear();
  if (uiBlocker_) {
    uiBlocker_->Hide();
  }
}

void TutorialController::ShowWorld3DArrow(const engine::Ref<engine::Transform>& location,
                                          const glm::vec3& offset) {
  arrowTarget_ = location;
  arrowOffset_ = offset + glm::vec3(0, arrowHeight_, 0);
  MoveArrow();
  arrow_->SetActive(static_cast<bool>(location));
}

void TutorialController::MoveArrow() {
  if (arrowTarget_) {
    const glm::vec3 place = arrowTarget_->GetPosition();
    arrow_->GetTransform()->SetPosition(glm::vec3(place.x, 0, place.z) + arrowOffset_);
  }
}

}  // namespace Game
