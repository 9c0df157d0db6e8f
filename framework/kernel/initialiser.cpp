#include "framework/kernel/initialiser.h"

#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/platform/clock.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/execution_manager.h"
#include "framework/kernel/hierarchy_helper.h"
#include "framework/kernel/notification_manager.h"

namespace Brumbold::Hierarchy {

namespace {

// A listener's exception must not stop the scene from starting.
void RaiseGuarded(const engine::EventSource<>& event) {
  engine::CatchAndLog(nullptr, [&event] { event.Raise(); });
}

}  // namespace

void Initialiser::InitialisationException(const std::exception_ptr& exception) {
  OnInitialisationException(exception, initialisationMarker_);
}

double Initialiser::GetRealEpochSeconds() const {
  return (engine::GetService<engine::Clock>().GetUtcNow() - GetEpoch()).GetTotalSeconds();
}

void Initialiser::OnInitialise() {
  executionManager_ = AcquireManager<Execution::ExecutionManager>();
  notificationManager_ = AcquireManager<NotificationManagement::NotificationManager>();
}

void Initialiser::OnActivate() {
  activated_ = true;
  RaiseGuarded(initialiserHasActivated_);
}

void Initialiser::OnDeactivate() {
  activated_ = false;
  RaiseGuarded(initialiserHasDeactivated_);
}

void Initialiser::OnShutdown() {
  if (notificationManager_) {
    notificationManager_->StopListener(*this);
  }
}

void Initialiser::OnCreated() {
  // Keep log messages out of the player's terminal. Exceptions still raise
  // Logger::ExceptionReported. To read the messages, enable the logger again after this scene has
  // started.
  engine::Logger& logger = engine::GetService<engine::Logger>();
  logger.SetEnabled(false);
  logger.SetCrashReporterLines(0);
  managerRoot_ = HierarchyHelper::GetChildOfBrumboldRoot<ManagerRoot>();
  EngineBehaviour::OnCreated();
}

engine::Routine Initialiser::OnStartRoutine() {
  SetupManagers();
  OnActivate();
  co_return;
}

void Initialiser::OnDestroyed() {
  OnShutdown();
  EngineBehaviour::OnDestroyed();
}

void Initialiser::OnApplicationPause(bool paused) {
  if (previousPauseState_ != paused) {
    previousPauseState_ = paused;
    if (activated_) {
      OnPause(paused);
    }
  }
}

void Initialiser::OnApplicationQuit() {
  EngineBehaviour::OnApplicationQuit();
  // Quitting counts as a pause, even before this initialiser is activated. Don't report it twice if
  // the application is already paused.
  if (!previousPauseState_) {
    previousPauseState_ = true;
    OnPause(true);
  }
}

void Initialiser::SetupManagers() {
  managerRoot_->BeginManagerAcquisition();
  if (const engine::Ref<Initialiser> previous = FindTransferInitialiser()) {
    // An exception in the previous scene must not stop this one from starting.
    engine::CatchAndLog(previous, [&previous] { previous->OnDeactivate(); });
  }
  try {
    OnInitialise();
  } catch (...) {
    InitialisationException(std::current_exception());
    throw;
  }
  managerRoot_->EndManagerAcquisition();
}

engine::Ref<Initialiser> Initialiser::FindTransferInitialiser() const {
  for (const std::shared_ptr<engine::Scene>& scene :
       engine::GetService<engine::Scenes>().GetLoaded()) {
    const bool isOwnScene = scene.get() == GetSceneObject()->GetScene();
    if (isOwnScene) {
      continue;
    }
    if (const engine::Ref<Initialiser> initialiser = ManagerRoot::GetInitialiser(*scene)) {
      return initialiser;
    }
  }
  return {};
}

}  // namespace Brumbold::Hierarchy
