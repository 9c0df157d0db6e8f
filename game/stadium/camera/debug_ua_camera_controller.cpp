/*
 * Provides extra camera views of the stadium, which are switched through debug options: timed
 * shots of an area, a camera that follows a character or the ball, and fixed cameras. A shot is a
 * routine that SetAreaId starts and ResetCams cleans up, while OnFrame does the following. Both
 * ways of following share currentCharacter_ and the follow camera, so each setter prepares them
 * anew. OnInitialise must run first, because the shots, taps and fixed cameras use the main camera
 * that it stores. Offline earnings and a camera slider can be shown as well.
 */
#include "game/stadium/camera/debug_ua_camera_controller.h"

#include <algorithm>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"
#include "engine/world/physics.h"
#include "framework/kernel/debug_manager.h"
#include "framework/ui/widgets/ui_text_format.h"
#include "game/economy/offline_pay.h"
#include "game/economy/worlds.h"
#include "game/idle/absence_tracker.h"
#include "game/idle/game_scene.h"
#include "game/idle/state_changes.h"
#include "game/rules/tap_layer.h"

namespace Game {

namespace {

constexpr float characterViewSize = 6.1f;
constexpr float ballViewSize = 8.7f;
constexpr float ballZoom = 10;
// In degrees. A little more than one turn.
constexpr float circlingShotDegrees = 370;
// How long the last picture stays before ResetCams brings back the usual view.
constexpr float secondsAtEnd = 0.5f;

}  // namespace

void DebugUACameraController::CamDollyPair::Describe(engine::TypeBuilder<CamDollyPair>& type) {
  // The name in the data ends in "ID", unlike the field's name, so this member is registered
  // separately.
  type.Member("internalAreaID", &CamDollyPair::internalAreaId);
  ENGINE_MEMBERS(CamDollyPair, dolly, cam);
}

void DebugUACameraController::RotateCamPair::Describe(engine::TypeBuilder<RotateCamPair>& type) {
  type.Member("internalAreaID", &RotateCamPair::internalAreaId);
  ENGINE_MEMBERS(RotateCamPair, cam, lookAt);
}

void DebugUACameraController::Describe(engine::TypeBuilder<DebugUACameraController>& type) {
  using Class = DebugUACameraController;
  type.Base<ManagedBehaviour>();
  ENGINE_MEMBERS(Class, scrollSpeed_, delayTime_, dollyPairs_, rotatePairs_, staticCameras_);
  // Keep the misspelt names here and below, because data files use them.
  type.Member("uiTExt", &Class::uiText_);
  ENGINE_MEMBERS(Class, followCam_, camFollow_, canvas_);

  // Makes a property from a getter and a setter and marks it as an option of the DebugManager. The
  // first name is the property's, the second is the option's.
  const auto option = [&type](const char* property, const char* name, auto get, auto set) {
    type.Property(property, get, set)
        .SerialisedOnly()
        .Mark(Brumbold::DebugManager::OptionAttribute{.name = name});
  };
  option("Orthographic", "UA/Projection Mode", &Class::GetOrthographic, &Class::SetOrthographic);
  option("ScrollSpeed", "UA/Cam Speed", &Class::GetScrollSpeed, &Class::SetScrollSpeed);
  option("AreaId", "UA/Run Area Cam", &Class::GetAreaId, &Class::SetAreaId);
  option("FolllowActive", "UA/Toggle Follow Cam", &Class::IsFollowActive, &Class::SetFollowActive);
  option("DebugShowOfflineEarnings", "Idle Template/Show Offline Earnings",
         &Class::IsShowingOfflineEarnings, &Class::SetShowOfflineEarnings);
  option("FolllowBallActive", "UA/Toggle Follow Ball", &Class::IsFollowBallActive,
         &Class::SetFollowBallActive);
  // The names of these properties count from 1, but the indices into staticCameras_ count from 0.
  option(
      "ToggleStaticCam1", "UA/Toggle Static Cam - Batter Front",
      [](const Class& cameras) { return cameras.IsStaticCamActive(0); },
      [](Class& cameras, bool active) { cameras.SetStaticCamActive(0, active); });
  option(
      "ToggleStaticCam2", "UA/Toggle Static Cam - Batter Back",
      [](const Class& cameras) { return cameras.IsStaticCamActive(1); },
      [](Class& cameras, bool active) { cameras.SetStaticCamActive(1, active); });
}
ENGINE_REGISTER_TYPE(DebugUACameraController);

void DebugUACameraController::OnInitialise(const engine::Ref<IdleGame>& ownerManager) {
  ManagedBehaviour::OnInitialise(ownerManager);
  mainCam_ = ownerManager->scene->GetMainCam();
}

// True means a perspective view here, so the camera's orthographic flag gets the opposite value.
void DebugUACameraController::SetOrthographic(bool perspective) {
  GetManager()->scene->GetCameraController().As<DragCameraController>()->SetProjectionMode(
      perspective);
  mainCam_->orthographic = !perspective;
}

void DebugUACameraController::SetAreaId(InternalAreaId area) {
  GetSceneObject()->SetActive(true);
  currentAreaId_ = area;
  // This stops a shot that is still running, so that two routines don't move the same cameras. It
  // also restores the projection before Run stores it again; otherwise, Run could remember the
  // shot's own perspective view as the usual one.
  ResetCams();
  run_ = StartRoutine(Run(area));
}

engine::Routine DebugUACameraController::Run(InternalAreaId area) {
  // This shot is filmed from near the ground, and its camera has a perspective view. The cameras of
  // all other shots are orthographic.
  if (area == InternalAreaId::Stadium_SideBottom) {
    orthographicBefore_ = mainCam_->orthographic;
    mainCam_->orthographic = false;
  }
  // Show the first picture for a moment before the cameras move.
  StartShots(area, 0);
  co_await engine::Seconds(delayTime_);
  // This second call puts everything back to the start, so the movement begins with the picture
  // shown during the delay.
  StartShots(area, scrollSpeed_);
  // Without this check, an area that has no shots would wait forever, because HasShotEnded would
  // stay false.
  if (HasShots(area)) {
    while (!HasShotEnded(area)) {
      co_await engine::NextFrame();
    }
    co_await engine::Seconds(secondsAtEnd);
  }
  // Keep this at the end: ResetCams stops run_, which is this routine.
  ResetCams();
}

// Starts all dollies and circling cameras of the area together. With a speed of 0, they show their
// first picture and stand still.
void DebugUACameraController::StartShots(InternalAreaId area, float speed) {
  for (const CamDollyPair& pair : dollyPairs_) {
    if (pair.internalAreaId == area) {
      pair.dolly->SetPosition(0);
      pair.dolly->speed = speed;
      pair.cam->SetActive(true);
    }
  }
  for (const RotateCamPair& pair : rotatePairs_) {
    if (pair.internalAreaId == area) {
      pair.lookAt->Restart();
      pair.lookAt->SetSpeed(speed);
      pair.cam->SetActive(true);
    }
  }
}

bool DebugUACameraController::HasShots(InternalAreaId area) const {
  const auto belongs = [area](const auto& pair) { return pair.internalAreaId == area; };
  return std::any_of(dollyPairs_.begin(), dollyPairs_.end(), belongs) ||
         std::any_of(rotatePairs_.begin(), rotatePairs_.end(), belongs);
}

// The first camera to finish ends the shot for the whole area, even if others are still moving. On
// a path of length 40, a dolly has finished at position 40; a circling camera has finished after
// 370 degrees.
bool DebugUACameraController::HasShotEnded(InternalAreaId area) const {
  for (const CamDollyPair& pair : dollyPairs_) {
    if (pair.internalAreaId == area && pair.dolly->GetPosition() >= pair.dolly->path->GetLength()) {
      return true;
    }
  }
  for (const RotateCamPair& pair : rotatePairs_) {
    if (pair.internalAreaId == area && pair.lookAt->GetRotation() >= circlingShotDegrees) {
      return true;
    }
  }
  return false;
}

void DebugUACameraController::ResetCams() {
  StopRoutine(run_);
  run_ = nullptr;
  for (const CamDollyPair& pair : dollyPairs_) {
    pair.dolly->SetPosition(0);
    pair.dolly->speed = 0;
    pair.cam->SetActive(false);
  }
  for (const RotateCamPair& pair : rotatePairs_) {
    pair.cam->SetActive(false);
  }
  // There is only a stored value if Run has changed the projection. After other shots, the camera
  // stays as it is.
  if (orthographicBefore_ && mainCam_) {
    mainCam_->orthographic = *orthographicBefore_;
  }
  // If the value were kept, a later reset would undo a projection that was chosen in the meantime.
  orthographicBefore_.reset();
}

void DebugUACameraController::SetFollowActive(bool active) {
  GetSceneObject()->SetActive(true);
  followActive_ = active;
  // Show the usual view until a tap chooses whom to follow (see OnFrame).
  currentCharacter_ = nullptr;
  SetFollowCamEnabled(false);
  // Set the size each time, because following the ball leaves a different one on the same camera.
  if (active && followCam_) {
    followCam_->orthographicSize = characterViewSize;
  }
}

void DebugUACameraController::Tap(const glm::vec2& position) {
  // The mask has a single bit, so the ray only meets objects on the tap layer. For a layer
  // numbered 3, it would be 8.
  const std::optional<engine::RaycastHit> hit = engine::GetService<engine::Physics>().Raycast(
      mainCam_->ScreenPointToRay(position), 1 << tapLayer);
  if (!hit) {
    return;
  }
  const engine::Ref<engine::SceneObject>& object = hit->collider->GetSceneObject();
  const engine::Ref<IBuilding> building = object->GetComponentInParent<IBuilding>();
  // The collider may belong to a child object, so the parents are searched too. After a tap on
  // anything else, there is still nobody to follow, and OnFrame waits for another tap.
  if (object->GetComponentInParent<IFieldPlayer>() || (building && building->IsVendor())) {
    currentCharacter_ = object->GetTransform();
    UpdateFollowPosition();
  }
}

void DebugUACameraController::SetFollowBallActive(bool active) {
  const engine::Ref<IFieldManager>& field = GetManager()->scene->GetFieldManager();
  const engine::Ref<engine::Transform> ball = field ? field->GetBallTransform() : nullptr;
  // Check this before changing anything, so that a failed call leaves the present view alone.
  // Switching off works without a ball.
  if (active && !ball) {
    throw engine::InvalidOperationError("No Ball Found");
  }
  GetSceneObject()->SetActive(true);
  followBallActive_ = active;
  currentCharacter_ = ball;
  // OnFrame enables the camera again if it has something to follow.
  SetFollowCamEnabled(false);
  if (active) {
    PrepareToFollowBall(ball);
  }
}

void DebugUACameraController::PrepareToFollowBall(const engine::Ref<engine::Transform>& ball) {
  // Both are needed, because SetFollowCamEnabled doesn't turn on the follow camera without
  // camFollow_.
  if (followCam_ && camFollow_) {
    followCam_->orthographicSize = ballViewSize;
  } else {
    // Without a camera of its own, the ball is followed by the stadium's camera.
    const auto camera = GetManager()->scene->GetCameraController().As<DragCameraController>();
    constexpr bool replacePreviousTarget = false;
    camera->FollowTransform(ball, replacePreviousTarget);
    camera->SetZoomLevel(ballZoom);
  }
}

void DebugUACameraController::OnFrame() {
  if (followActive_ && !currentCharacter_) {
    // The next tap chooses whom to follow.
    const std::vector<engine::Touch>& touches = engine::GetService<engine::Input>().GetTouches();
    // Only the frame in which the first finger comes down counts. A finger that is held or dragged
    // chooses nobody.
    if (!touches.empty() && touches.front().phase == engine::TouchPhase::Began) {
      Tap(touches.front().position);
    }
  }
  if (followActive_ || followBallActive_) {
    // While nobody has been chosen, the follow camera stays off.
    SetFollowCamEnabled(static_cast<bool>(currentCharacter_));
    UpdateFollowPosition();
  }
}

void DebugUACameraController::UpdateFollowPosition() {
  if (currentCharacter_ && camFollow_) {
    const glm::vec3 place = currentCharacter_->GetPosition();
    // The height is left out so that the view doesn't bob up and down. A ball at (3, 5, 8) puts
    // camFollow_ at (3, 0, 8).
    camFollow_->SetPosition({place.x, 0, place.z});
  }
}

void DebugUACameraController::SetFollowCamEnabled(bool enabled) {
  if (followCam_) {
    followCam_->SetEnabled(enabled && camFollow_);
  }
}

void DebugUACameraController::SetStaticCamActive(std::size_t index, bool active) {
  GetSceneObject()->SetActive(true);
  staticActive_[index] = active;
  staticCameras_.at(index)->SetEnabled(active);
  if (active) {
    HideOtherStaticCams(index);
  }
  // The main camera is off while the fixed camera is in use, and returns when that is switched
  // off.
  mainCam_->SetEnabled(!active);
}

void DebugUACameraController::HideOtherStaticCams(std::size_t index) {
  for (std::size_t other = 0; other < staticCameras_.size(); ++other) {
    if (other != index) {
      staticCameras_[other]->SetEnabled(false);
    }
  }
}

void DebugUACameraController::SetShowOfflineEarnings(bool show) {
  showOfflineEarnings_ = show;
  // End the old subscription before anything else. Hiding the text then stops its updates, and
  // showing it twice doesn't subscribe twice.
  stateChanges_.End();
  if (!uiText_) {
    return;
  }
  uiText_->GetSceneObject()->SetActive(show);
  if (show) {
    GetSceneObject()->SetActive(true);
    // Fill in the text now, because the event only brings later changes.
    RefreshOfflineEarnings();
    stateChanges_ = GetManager()->stateChanges->RefreshIsNeeded().Subscribe(
        [this] { RefreshOfflineEarnings(); });
  }
}

// Shows the reward for the longest absence that the tracker allows, not for a real one. The caller
// must have checked that uiText_ exists.
void DebugUACameraController::RefreshOfflineEarnings() {
  IdleGame& game = *GetManager();
  uiText_->SetText(game.worlds->GetWorldCurrencyPrefix(game.worlds->GetWorld()) +
                   Brumbold::Ui::UiTextFormat::ShortValue(game.offlinePay->GetOfflineReward(
                       game.absenceTracker->GetOfflineMaximum())));
}

void DebugUACameraController::ShowCameraSlider(bool show) {
  const auto camera = GetManager()->scene->GetCameraController().As<DragCameraController>();
  // The camera is null if the scene uses another kind of controller. There is nothing for the
  // slider to control then.
  if (canvas_ && camera) {
    GetSceneObject()->SetActive(true);
    canvas_->ShowCameraSlider(camera, show);
  }
}

}  // namespace Game
