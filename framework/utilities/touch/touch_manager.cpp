#include "framework/utilities/touch/touch_manager.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "engine/ui/pointer/event_system.h"
#include "framework/kernel/frame_order.h"
#include "framework/kernel/initialiser.h"
#include "framework/kernel/scene_notifications.h"
#include "framework/utilities/touch/input_handler_manager.h"

namespace Brumbold {

using engine::TouchPhase;

void TouchManager::OnInitialise() {
  Manager::OnInitialise();
  touches_.reserve(maxTouches);
  previousTouches_.reserve(maxTouches);
  Listen<NotificationAssetSceneLoaded>(*this,
                                       [this](const NotificationAssetSceneLoaded& notification) {
                                         RegisterScene(*notification.loadedScene);
                                       });
}

int TouchManager::GetFrameOrder() const {
  return TouchOrder;
}

engine::Ref<engine::Camera> TouchManager::GetCamera() const {
  return rayCamera_ ? rayCamera_ : engine::Camera::GetMain();
}

void TouchManager::OnFrame() {
  UpdateTouchDetection();
  // If a new finger goes down in the same frame in which the previous finger is lifted, `touches_`
  // contains both. This still counts as a single touch.
  const bool isSingleTouch = touches_.size() == 1 || (activeTouchesCount_ == 1 && touchesAdded_);
  const bool isFirstFingerOnUi = !touches_.empty() && touches_.front().hasAlwaysBeenOverUi;

  if (isSingleTouch) {
    PublishTouchesOverUi();
  }
  if (touchesRemoved_) {
    PublishTouchesEnded();
  }
  PublishActivity();
  // A single finger on the UI only concerns the UI, but a second finger is always published.
  const bool hasNewTouch = activeTouchesCount_ >= 2 ? touchesAdded_ : HasNewTouchOffUi();
  if (hasNewTouch) {
    PublishTouchesBegun();
  }
  if (!isFirstFingerOnUi) {
    PublishTouchesContinue();
  }
  if (!IsPerformingMultiTouch()) {
    // The next two-finger gesture starts from new positions.
    tiltData_.reset();
    zoomData_.reset();
    rotateData_.reset();
  }
  if (isFirstFingerOnUi) {
    // A tap on the UI must not reach the objects behind it.
    validSingleTapObjectAndLift_ = false;
  }
  if (isSingleTouch) {
    HandleSingleTouches();
  }
}

void TouchManager::UpdateTouchDetection() {
  std::swap(touches_, previousTouches_);
  touches_.clear();
  activeTouchesCount_ = 0;
  persistentTouchesCount_ = 0;
  touchesAdded_ = false;
  touchesRemoved_ = false;

  for (const engine::Touch& touch : engine::GetService<engine::Input>().GetTouches()) {
    if (touches_.size() == maxTouches) {
      break;
    }
    const bool isOverUi = IsUiTouched(touch.fingerId);
    if (isOverUi) {
      validSingleTapObjectAndLift_ = false;
    }
    // If the finger was already down, keep its data, such as its start position.
    const auto previous = std::find_if(
        previousTouches_.begin(), previousTouches_.end(),
        [&touch](const TouchData& candidate) { return candidate.fingerId == touch.fingerId; });
    const bool wasDown = previous != previousTouches_.end();
    TouchData& data = touches_.emplace_back(wasDown ? *previous : TouchData(touch));
    data.UpdateTouchData(touch, touchOffset_, isOverUi);
    CountTouch(data);
  }
}

void TouchManager::CountTouch(const TouchData& touch) {
  if (!touch.IsActive()) {
    touchesRemoved_ = true;
    return;
  }
  ++activeTouchesCount_;
  if (touch.phase == TouchPhase::Began) {
    touchesAdded_ = true;
  } else {
    ++persistentTouchesCount_;
  }
}

bool TouchManager::IsUiTouched(int pointerId) const {
  const auto& handlers = GetInitialiser()->GetManagerImplementerList<IInputHandlerManager>();
  if (std::any_of(handlers.begin(), handlers.end(),
                  [pointerId](const engine::Ref<IInputHandlerManager>& handler) {
                    return handler->IsHandlingInput(pointerId);
                  })) {
    return true;
  }
  const engine::Ref<engine::EventSystem> system = engine::EventSystem::GetCurrent();
  return system && system->IsPointerOver(pointerId);
}

bool TouchManager::HasNewTouchOffUi() const {
  return std::any_of(touches_.begin(), touches_.end(), [](const TouchData& touch) {
    return touch.phase == TouchPhase::Began && !touch.hasAlwaysBeenOverUi;
  });
}

void TouchManager::PublishTouchesOverUi() {
  for (const TouchData& touch : touches_) {
    if (!touch.hasAlwaysBeenOverUi || touch.phase == TouchPhase::Ended) {
      continue;
    }
    if (touch.phase == TouchPhase::Began) {
      Trigger(NotificationFirstTouchBegunOverUi(touch));
    } else {
      Trigger(NotificationSingleTouchContinuesOverUi(touch));
    }
  }
}

void TouchManager::PublishTouchesEnded() {
  Trigger(NotificationTouchedLifted(touches_));
  RaiseForEach(onTouchEnd_, {TouchPhase::Ended, TouchPhase::Cancelled});
}

void TouchManager::PublishActivity() {
  if (activeTouchesCount_ > 0) {
    Trigger(NotificationIsTouchingScreen());
    RaiseForEach(onTouchContinues_, {TouchPhase::Moved, TouchPhase::Stationary});
    inactivityTime_ = 0;
  } else {
    Trigger(NotificationNoTouches(inactivityTime_));
    inactivityTime_ += engine::GetService<engine::FrameTime>().unscaledDeltaTime;
  }
}

void TouchManager::PublishTouchesBegun() {
  RaiseForEach(onTouchBegin_, {TouchPhase::Began});
  if (activeTouchesCount_ >= 2) {
    // A touch with two fingers is no tap, even if one of them is lifted.
    validSingleTapAndLift_ = false;
    validSingleUiTapAndLift_ = false;
    validSingleTapObjectAndLift_ = false;
    // Stop recording the swipe. Otherwise, if the first finger is lifted, the path would continue
    // with the other finger.
    swipeData_.swipeTimer = InputSwipeData::swipeDuration;
    Trigger(NotificationAdditionalTouchBegun(touches_));
  }
}

void TouchManager::PublishTouchesContinue() {
  if (activeTouchesCount_ == 1) {
    const TouchData& touch = touches_.front();
    if (touch.hasBeenIntentionallyMovedDuringLifespan) {
      validSingleTapObjectAndLift_ = false;
      validSingleTapAndLift_ = false;
    }
    // The first touch can have ended in this frame, while another finger is still down.
    if (touch.phase != TouchPhase::Began && touch.phase != TouchPhase::Ended) {
      Trigger(NotificationSingleTouchContinues(
          touch, CheckForTouchableObjectHit(touch, TapCheck::Verify)));
    }
  }
  if (persistentTouchesCount_ >= 1) {
    Trigger(NotificationMultiTouchContinues(touches_));
  }
  if (IsPerformingMultiTouch()) {
    UpdateTiltZoomRotate();
  }
}

void TouchManager::UpdateTiltZoomRotate() {
  // Ignore fingers that were lifted in this frame. There are at least two others, because this
  // function is only called during a two-finger gesture.
  const auto isActive = [](const TouchData& touch) { return touch.IsActive(); };
  const auto first = std::find_if(touches_.begin(), touches_.end(), isActive);
  const auto second = std::find_if(first + 1, touches_.end(), isActive);
  const glm::vec2 firstPosition = first->position;
  const glm::vec2 secondPosition = second->position;
  const glm::vec3 firstPoint(firstPosition, 0);
  const glm::vec3 secondPoint(secondPosition, 0);

  if (!tiltData_) {
    tiltData_.emplace(firstPosition, secondPosition);
    zoomData_.emplace(firstPoint, secondPoint);
    rotateData_.emplace(firstPosition, secondPosition);
  } else {
    // Each object keeps pointers to the other two, so that listeners can compare the gestures. The
    // updates don't use these pointers, so their order doesn't matter.
    tiltData_->UpdateTilt(firstPosition, secondPosition, &*zoomData_, &*rotateData_);
    zoomData_->UpdateZoom(firstPoint, secondPoint, &*tiltData_, &*rotateData_);
    rotateData_->UpdateRotate(firstPosition, secondPosition, &*tiltData_, &*zoomData_);
  }
  Trigger(NotificationInputTilt(*tiltData_));
  Trigger(NotificationInputZoom(*zoomData_));
  Trigger(NotificationInputRotate(*rotateData_));
}

void TouchManager::HandleSingleTouches() {
  for (const TouchData& touch : touches_) {
    if (touch.hasAlwaysBeenOverUi) {
      HandleSingleUiTouch(touch);
    } else {
      HandleSingleTouch(touch);
    }
  }
}

void TouchManager::HandleSingleUiTouch(const TouchData& touch) {
  if (touch.phase == TouchPhase::Began) {
    validSingleUiTapAndLift_ = true;
    // Reset these values, so that an earlier tap or swipe doesn't affect this finger if it leaves
    // the UI.
    validSingleTapAndLift_ = false;
    swipeData_ = InputSwipeData();
  } else if (touch.phase == TouchPhase::Ended && validSingleUiTapAndLift_ &&
             !touch.hasBeenIntentionallyMovedDuringLifespan) {
    Trigger(NotificationSingleUiTouchAndLift(touch));
    validSingleUiTapAndLift_ = false;
  }
}

void TouchManager::HandleSingleTouch(const TouchData& touch) {
  if (touch.phase == TouchPhase::Began) {
    BeginSingleTouch(touch);
  } else if (touch.phase == TouchPhase::Moved && IsQuickEnoughForSwipe()) {
    swipeData_.touchPositions.push_back(touch.position);
  } else if (touch.phase == TouchPhase::Ended) {
    EndSingleTouch(touch);
  }
  swipeData_.swipeTimer += engine::GetService<engine::FrameTime>().deltaTime;
}

void TouchManager::BeginSingleTouch(const TouchData& touch) {
  swipeData_ = InputSwipeData();
  swipeData_.touchPositions.push_back(touch.position);
  const TouchedObjectsInfo touched = CheckForTouchableObjectHit(touch, TapCheck::Verify);
  if (touched.hasTouchedObject) {
    validSingleTapObjectAndLift_ = true;
  }
  Trigger(NotificationFirstTouchBegun(touch, touched));
  // Despite its name, this notification includes the first finger.
  Trigger(NotificationAdditionalTouchBegun(touches_));
  validSingleTapAndLift_ = true;
}

void TouchManager::EndSingleTouch(const TouchData& touch) {
  const TouchedObjectsInfo touched = CheckForTouchableObjectHit(touch, TapCheck::Verify);
  if (validSingleTapAndLift_ && !touch.hasBeenIntentionallyMovedDuringLifespan) {
    Trigger(NotificationSingleTouchAndLift(touch, touched.hasTouchedObject));
  }
  // Only the first move must be long enough, because it also determines the swipe's direction.
  const std::vector<glm::vec2>& positions = swipeData_.touchPositions;
  if (IsQuickEnoughForSwipe() && positions.size() >= 2 &&
      glm::distance(positions[0], positions[1]) > InputSwipeData::swipeDistance) {
    Trigger(NotificationInputSwipe(swipeData_));
  }
}

bool TouchManager::IsQuickEnoughForSwipe() const {
  return swipeData_.swipeTimer < InputSwipeData::swipeDuration;
}

void TouchManager::RaiseForEach(const engine::EventSource<const TouchData&>& event,
                                std::initializer_list<TouchPhase> phases) const {
  for (const TouchData& touch : touches_) {
    if (std::find(phases.begin(), phases.end(), touch.phase) != phases.end()) {
      event.Raise(touch);
    }
  }
}

}  // namespace Brumbold
