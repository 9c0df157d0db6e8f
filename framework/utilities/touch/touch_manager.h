#pragma once

#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/base/event.h"
#include "engine/platform/input.h"
#include "engine/world/camera.h"
#include "framework/kernel/manager.h"
#include "framework/utilities/touch/touch_notifications.h"
#include "framework/utilities/touch/touched_objects_info.h"

namespace Brumbold {

class TouchableObject;
enum class TouchableObjectInteraction;

// Detects taps, swipes, two-finger gestures and touches of TouchableObjects, and publishes them as
// notifications (see touch_notifications.h).
//
// A finger that goes down on the UI counts as touching the UI until it moves elsewhere.
class TouchManager final : public Manager {
 public:
  ENGINE_BASES(TouchManager, Manager);

  using TouchedObjectsInfo = Brumbold::TouchedObjectsInfo;
  // Some objects only react to a tap: a single finger that is lifted without having moved. Verify
  // checks for this, Assume skips the check.
  enum class TapCheck { Verify, Assume };

  static constexpr std::string_view logCategory = "TouchManager";
  // Additional fingers are ignored.
  static constexpr std::size_t maxTouches = 5;
  static constexpr float doubleTapTimeThreshold = 0.4f;

  // Raised when a finger goes down, unless it is on the UI and no other finger is down.
  engine::Event<const TouchData&>& OnTouchBegin() { return onTouchBegin_; }
  // Raised for each finger in each frame in which it stays down.
  engine::Event<const TouchData&>& OnTouchContinues() { return onTouchContinues_; }
  // Raised when a finger is lifted, or when the system cancels its touch.
  engine::Event<const TouchData&>& OnTouchEnd() { return onTouchEnd_; }

  // The camera that is used to find touchable objects: the camera from SetRayCamera, or the main
  // camera if none has been set.
  engine::Ref<engine::Camera> GetCamera() const;
  void SetRayCamera(const engine::Ref<engine::Camera>& camera) { rayCamera_ = camera; }

  // This offset is added to the position of every finger.
  const glm::vec2& GetTouchOffset() const { return touchOffset_; }
  void SetTouchOffset(const glm::vec2& offset) { touchOffset_ = offset; }
  void ResetTouchOffset() { touchOffset_ = {0, 0}; }

  bool IsPerformingMultiTouch() const { return persistentTouchesCount_ > 1; }

  // Notifies the touchable objects under the finger, and returns them.
  TouchedObjectsInfo CheckForTouchableObjectHit(const TouchData& touch, TapCheck tapCheck);

  // Register the touchable objects of a scene, or of an object and everything below it. When a
  // SceneInitialiser loads an additional scene with assets, the objects in it are registered
  // automatically.
  void RegisterScene(const SceneManagement::IScene& scene);
  void RegisterAsset(const engine::Ref<engine::Object>& asset);
  // Does nothing, because the touchable objects are destroyed together with their scene.
  void DeregisterScene(const SceneManagement::IScene& /*scene*/) {}
  // DeregisterAsset and UnregisterTouchableObject dispose the touchable objects, which then no
  // longer react to touches.
  void DeregisterAsset(const engine::Ref<engine::Object>& asset);
  void UnregisterTouchableObject(TouchableObject& touchableObject);
  // Call this when touchable objects or their layer masks have changed.
  void UpdateLayerMasks() { touchables_.reset(); }

  void OnInitialise() override;
  void OnFrame() override;
  int GetFrameOrder() const override;

 private:
  // The objects and layers that the hit test checks.
  struct Touchables {
    std::vector<engine::Ref<TouchableObject>> objects;
    std::vector<engine::LayerMask> layerMasks;
  };

  void UpdateTouchDetection();
  void CountTouch(const TouchData& touch);
  bool IsUiTouched(int pointerId) const;
  bool HasNewTouchOffUi() const;
  void PublishTouchesOverUi();
  void PublishTouchesEnded();
  void PublishActivity();
  void PublishTouchesBegun();
  void PublishTouchesContinue();
  void UpdateTiltZoomRotate();
  void HandleSingleTouches();
  void HandleSingleUiTouch(const TouchData& touch);
  // Handles a touch outside the UI, which may become a tap or a swipe.
  void HandleSingleTouch(const TouchData& touch);
  void BeginSingleTouch(const TouchData& touch);
  void EndSingleTouch(const TouchData& touch);
  bool IsQuickEnoughForSwipe() const;
  void RaiseForEach(const engine::EventSource<const TouchData&>& event,
                    std::initializer_list<engine::TouchPhase> phases) const;

  std::shared_ptr<const Touchables> AcquireTouchables();
  void NotifyTouchableObject(TouchableObject& touchableObject, const TouchData& touch,
                             const engine::RaycastHit& hit, TapCheck tapCheck);
  // Calls OnTouched of the behaviour, or publishes a notification if it has no OnTouched.
  void DeliverTouch(TouchableObject& touchableObject, const engine::Ref<EngineBehaviour>& behaviour,
                    const TouchData& touch, const engine::RaycastHit& hit);
  void PublishInteraction(TouchableObject& touchableObject,
                          const engine::Ref<EngineBehaviour>& behaviour,
                          TouchableObjectInteraction interaction);
  std::vector<engine::Ref<TouchableObject>> FindTouchableObjects(
      const engine::Ref<engine::Object>& asset) const;

  engine::EventSource<const TouchData&> onTouchBegin_;
  engine::EventSource<const TouchData&> onTouchContinues_;
  engine::EventSource<const TouchData&> onTouchEnd_;
  engine::Ref<engine::Camera> rayCamera_;
  glm::vec2 touchOffset_{0, 0};

  // The fingers of this frame and of the previous one, in the order in which the platform reports
  // them.
  TouchList touches_;
  TouchList previousTouches_;
  int activeTouchesCount_ = 0;
  // The number of fingers that are down, but did not go down in this frame.
  int persistentTouchesCount_ = 0;
  bool touchesAdded_ = false;
  bool touchesRemoved_ = false;
  float inactivityTime_ = 0;

  // Whether the current touch can still become a tap. validSingleTapAndLift_ is for taps outside
  // the UI, validSingleUiTapAndLift_ for taps on the UI, and validSingleTapObjectAndLift_ for taps
  // on touchable objects.
  bool validSingleTapAndLift_ = false;
  bool validSingleUiTapAndLift_ = false;
  bool validSingleTapObjectAndLift_ = false;
  InputSwipeData swipeData_;
  // Only set during a two-finger gesture.
  std::optional<InputTiltData> tiltData_;
  std::optional<InputZoomData> zoomData_;
  std::optional<InputRotateData> rotateData_;

  // Created when needed. Changes replace the whole object instead of modifying it, because a
  // running hit test may still be iterating over the old one.
  std::shared_ptr<const Touchables> touchables_;
};

}  // namespace Brumbold
