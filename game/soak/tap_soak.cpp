#include "game/soak/tap_soak.h"

#include <cmath>
#include <cstdio>

#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/clock.h"
#include "engine/platform/screen.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/scenes.h"
#include "engine/type/type_builder.h"
#include "engine/ui/pointer/event_system.h"
#include "engine/ui/text_graphic.h"
#include "engine/world/camera.h"
#include "game/club/league.h"
#include "game/club/skill_points.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/idle/debug_tools.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"
#include "game/match/ball.h"
#include "game/match/field_manager.h"
#include "game/program/touch_targets.h"
#include "game/soak/durations.h"
#include "game/soak/field_description.h"
#include "game/stadium/camera/drag_camera_controller.h"
#include "game/tutorial/tutorial_controller.h"
#include "game/tutorial/ui_blocker.h"
#include "template/analytics/game_analytics_sdk.h"

namespace Game::Soak {

using engine::GetService;

namespace {

// The building menu must be available after this many seconds. The limit is high, because random
// touches first have to complete a part of the tutorial.
constexpr double maxWaitForGame = 300;
// The player must be able to return to the stadium with this many touches and presses of the back
// key.
constexpr int maxReturnAttempts = 80;
constexpr int maxDragAttempts = 6;
constexpr double maxSecondsWithoutPitch = 180;
// If the player's money decreases, there must have been a touch within this many seconds before.
constexpr double maxPurchaseDelay = 1;
constexpr int touchesBetweenTextChecks = 5;
constexpr double fortune = 1e12;

double GetNow() {
  return GetService<engine::FrameTime>().preciseUnscaledTime;
}

}  // namespace

void TapSoak::Describe(engine::TypeBuilder<TapSoak>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(TapSoak, count_, touchesOfStage_, touchesBetweenChecks_);
}
ENGINE_REGISTER_TYPE(TapSoak);

void TapSoak::OnCreated() {
  GetService<engine::Scenes>().KeepAcrossScenes(GetSceneObject());
  // Use a separate random generator, so that the touches don't depend on how often the game uses
  // its own generator.
  hand_.emplace(GetService<engine::Random>().Range(0, 1 << 30));
  errors_ = GetService<engine::Logger>().ExceptionReported().Subscribe(
      [this](const std::exception_ptr& exception, const auto&) {
        SaveFault("There was an error: " + engine::DescribeException(exception));
      });
}

engine::Routine TapSoak::OnStartRoutine() {
  co_await WaitForGame();
  for (; touches_ < count_; ++touches_) {
    if (touches_ > 0 && touches_ % touchesBetweenChecks_ == 0) {
      co_await CheckStadium();
      co_await BeginStageIfDue();
    }
    const bool leavesGame = hand_->GetRandom().Range(0, 400) == 0;
    if (leavesGame) {
      LeaveGame();
    }
    if (touches_ % touchesBetweenTextChecks == 0) {
      // Wait for the end of the frame, because menus that open in this frame have no texts until
      // then.
      co_await engine::EndOfFrame();
      CheckTexts();
    }
    co_await TouchAndPause();
  }
  co_await ReturnToStadium();
  std::printf("%d touches in %.0f minutes of the game: all is well.\n", touches_, GetNow() / 60);
  GetService<engine::ApplicationFacts>().quitRequested = true;
}

engine::Routine TapSoak::BeginStageIfDue() {
  // Each stage lasts for several checks, and begins after the first of them.
  const bool isFirstCheckOfStage = touches_ % touchesOfStage_ < touchesBetweenChecks_;
  if (isFirstCheckOfStage) {
    const int stagesBefore = touches_ / touchesOfStage_;
    BeginStage(static_cast<Stage>(stagesBefore % stageCount));
    co_await WaitAndCheck(5);
  }
}

engine::Routine TapSoak::TouchAndPause() {
  const double duration = hand_->TouchAtRandom();
  const bool isPatient = hand_->GetRandom().Range(0, 20) == 0;
  const float maxPause = isPatient ? 5.0f : 0.5f;
  co_await WaitAndCheck(duration + hand_->GetRandom().Range(0.05f, maxPause));
}

engine::Routine TapSoak::WaitForGame() {
  while (!FindBuildButton()) {
    if (GetNow() > maxWaitForGame) {
      Fail("The game has not started.");
    }
    // Press something, because the game may ask for consent first.
    hand_->TouchAtRandom();
    co_await WaitAndCheck(0.5);
  }
  game_ = GetService<engine::Scenes>().FindComponent<IdleGame>();
  Subscribe();
}

engine::Routine TapSoak::CheckStadium() {
  co_await ReturnToStadium();
  co_await CheckMenus();
  co_await CheckView();
}

engine::Routine TapSoak::ReturnToStadium() {
  hand_->AddToHistory("returns to the stadium");
  for (int attempt = 0; !FindBuildButton(); ++attempt) {
    if (attempt == maxReturnAttempts) {
      Fail("There is no way back to the stadium. What can be touched:\n" + ListTouchTargets());
    }
    if (attempt % 2 == 0) {
      hand_->PressBack();
    } else {
      hand_->TouchAtRandom();
    }
    co_await WaitAndCheck(1);
  }
}

engine::Routine TapSoak::CheckMenus() {
  const engine::Ref<IGameMenuController> menus = game_->scene->GetGameMenuController();
  constexpr int maxAttempts = 3;
  for (int attempt = 0; !menus->IsMenuOpen(); ++attempt) {
    if (attempt == maxAttempts) {
      Fail("The building menu does not open.");
    }
    // Close any popup that has opened by itself.
    co_await ReturnToStadium();
    if (const std::optional<glm::vec2> buildButton = FindBuildButton()) {
      hand_->Tap(nullptr, *buildButton);
    }
    co_await WaitAndCheck(1.5);
  }
  co_await ReturnToStadium();
}

bool TapSoak::IsTutorialControllingView() const {
  const auto tutorial = game_->scene->GetTutorialController().As<TutorialController>();
  if (!tutorial->IsRunning()) {
    return false;
  }
  // In some lessons, a mask covers everything but a button.
  return GetService<engine::Scenes>().FindComponent<UIBlocker>() ||
         tutorial->GetCurrentPhase()->GetCurrentState()->GetInputAllowed() ==
             TypeOfInputAllowed::None;
}

engine::Routine TapSoak::CheckView() {
  if (game_->scene->GetMainCam()->cullingMask == engine::LayerMask{}) {
    Fail("The stadium is not drawn.");
  }
  const auto camera = game_->scene->GetCameraController().As<DragCameraController>();
  // Start from the overview, because it shows everything and doesn't move by itself.
  camera->ResetZoomLevel();
  co_await WaitAndCheck(1);
  const glm::vec3 before = camera->GetFollowPosition();
  const engine::Screen& screen = GetService<engine::Screen>();
  const glm::vec2 size(screen.width, screen.height);
  for (int attempt = 0; !IsTutorialControllingView() && camera->GetFollowPosition() == before;
       ++attempt) {
    if (attempt == maxDragAttempts) {
      Fail("The view does not move.");
    }
    // Drag in both directions, because the view may be at its limit. Start at several places of the
    // outfield, because a drag that begins on the icon of a power-up doesn't move the view.
    const float way = attempt % 2 == 0 ? 0.2f : -0.2f;
    const glm::vec2 from(0.3f + 0.1f * static_cast<float>(attempt / 2), 0.6f);
    const glm::vec2 to = from + glm::vec2(way, way / 2);
    hand_->Drag(size * from, size * to);
    co_await WaitAndCheck(1.5);
    co_await ReturnToStadium();
  }
}

engine::Routine TapSoak::WaitAndCheck(double seconds) {
  const double end = GetNow() + seconds;
  while (GetNow() < end) {
    if (hand_->IsDown()) {
      lastTouchTime_ = GetNow();
    }
    co_await engine::NextFrame();
    if (game_) {
      CheckBalances();
      CheckReportedErrors();
      CheckPitches();
    }
    if (!fault_.empty()) {
      Fail(fault_);
    }
  }
}

void TapSoak::BeginStage(Stage stage) {
  hand_->AddToHistory("begins stage " + std::to_string(static_cast<int>(stage)));
  switch (stage) {
    case Stage::Unchanged:
      break;
    case Stage::Rich:
      game_->wallet->AwardCurrency(fortune, "Soak", "Soak");
      game_->wallet->AwardHardCurrency(fortune, "Soak", "Soak");
      break;
    case Stage::AllBuilt:
      game_->debugTools->UpgradeAllBuildings();
      break;
    case Stage::NextWorld: {
      const int next = game_->worlds->GetWorld() + 1;
      const bool exists = static_cast<bool>(game_->worlds->GetWorld(next));
      game_->worlds->SelectWorld(exists ? next : 0);
      break;
    }
  }
}

void TapSoak::LeaveGame() {
  // From 4 seconds (0.001 hours) to 2 days (50 hours).
  const double hours = std::pow(10, hand_->GetRandom().Range(-3.0f, 1.7f));
  hand_->AddToHistory("leaves for " + std::to_string(hours) + " hours");
  game_->OnPause(true);
  if (auto* const clock = dynamic_cast<engine::SimulatedClock*>(&GetService<engine::Clock>())) {
    clock->Advance(engine::TimeSpan::FromSeconds(hours * hour));
  }
  game_->OnPause(false);
}

void TapSoak::Subscribe() {
  balances_.push_back(game_->wallet->CurrencyHasChanged().Subscribe(
      [this](double former, double now) { OnBalanceChanged("Soft", former, now); }));
  balances_.push_back(game_->wallet->HardCurrencyHasChanged().Subscribe(
      [this](double former, double now) { OnBalanceChanged("Hard", former, now); }));
}

void TapSoak::CheckBalances() {
  const auto isValid = [](double balance) { return balance >= 0 && std::isfinite(balance); };
  if (!isValid(game_->wallet->GetCurrency()) || !isValid(game_->wallet->GetHardCurrency()) ||
      game_->skillPoints->GetSkillPoints() < 0 || game_->league->GetELORating() < 0) {
    SaveFault("A balance is negative.");
  }
}

void TapSoak::CheckReportedErrors() {
  namespace Sdk = Brumbold::Analytics::Sdk;
  for (const Sdk::Event& event : GetService<Sdk::GameAnalytics>().TakeEvents()) {
    const auto* const error = std::get_if<Sdk::ErrorEvent>(&event);
    // Ignore errors about missing reward videos, because the test's touches soon use up all
    // available ones.
    if (error != nullptr && !error->message.starts_with("RV request error")) {
      SaveFault("The game reports: " + error->message);
    }
  }
}

void TapSoak::CheckPitches() {
  const auto field = game_->scene->GetFieldManager().As<FieldManager>();
  if (!field) {
    return;
  }
  // Each world has its own ball. After a change of worlds, listen for the pitches of the new ball.
  if (field->GetBall() != ball_) {
    ball_ = field->GetBall();
    lastPitchTime_ = GetNow();
    pitches_ = {};
    if (ball_) {
      pitches_ = ball_->BallPitched().Subscribe([this] { lastPitchTime_ = GetNow(); });
    }
  }
  if (GetNow() - lastPitchTime_ > maxSecondsWithoutPitch) {
    SaveFault("Nobody has pitched for three minutes.\n" + DescribeField(*field));
  }
}

void TapSoak::CheckTexts() {
  for (const auto& text : GetService<engine::Scenes>().FindComponents<engine::TextGraphic>()) {
    const std::string& shown = text->GetText();
    if (shown.find("loc_") != std::string::npos || shown.find("{0}") != std::string::npos) {
      SaveFault("A text shows a key or a placeholder: \"" + shown + "\" on " +
                GetShortName(*text->GetSceneObject()));
    }
  }
}

void TapSoak::OnBalanceChanged(const char* balance, double former, double now) {
  if (now < former && GetNow() - lastTouchTime_ > maxPurchaseDelay) {
    SaveFault(std::string(balance) + " currency fell from " + std::to_string(former) + " to " +
              std::to_string(now) + " without a touch.");
  }
}

std::optional<glm::vec2> TapSoak::FindBuildButton() const {
  const auto button = GetService<engine::Scenes>().FindActiveObject("Build");
  return button ? FindTouchableMiddle(*button) : std::nullopt;
}

void TapSoak::SaveFault(const std::string& fault) {
  if (fault_.empty()) {
    fault_ = fault;
  }
}

void TapSoak::Fail(const std::string& what) {
  // Unsubscribe first, because the exception below isn't a fault of the game.
  errors_ = {};
  GetService<engine::ApplicationFacts>().quitRequested = true;
  throw engine::InvalidOperationError(
      "After " + std::to_string(touches_) + " touches: " + what +
      "\nWhat led there (places are pixels from the upper left corner):\n" +
      hand_->DescribeHistory());
}

}  // namespace Game::Soak
