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

// Turns the fingers on the screen into taps, swipes and two-finger gestures, once in each frame,
// and finds the touchable objects under a single finger. All of it is published as notifications,
// see touch_notifications.h; the records in them, and those of the events, belong to the manager
// and change with the next frame.
//
// A touch that began over the UI belongs to the UI until it leaves it.
class TouchManager final : public Manager {
 public:
  ENGINE_BASES(TouchManager, Manager);

  using TouchedObjectsInfo = Brumbold::TouchedObjectsInfo;
  // What an object that wants a clean tap goes by: the touch as it was followed, or no condition.
  enum class TapAndLift { AsTracked, Forced };

  static constexpr std::string_view logCategory = "TouchManager";
  // Further fingers are ignored.
  static constexpr std::size_t maxTouches = 5;
  static constexpr float doubleTapTimeThreshold = 0.4f;

  // Each for one finger: in the frame in which it goes down, in those in which it stays down, and
  // in the one in which it is lifted or lost.
  engine::Event<const TouchData&>& OnTouchBegin() { return onTouchBegin_; }
  engine::Event<const TouchData&>& OnTouchContinues() { return onTouchContinues_; }
  engine::Event<const TouchData&>& OnTouchEnd() { return onTouchEnd_; }

  // Looks for touchable objects; the main camera when none is set.
  engine::Ref<engine::Camera> GetCamera() const;
  void SetRayCamera(const engine::Ref<engine::Camera>& camera) { rayCamera_ = camera; }

  // Added to every finger's position.
  const glm::vec2& GetTouchOffset() const { return touchOffset_; }
  void SetTouchOffset(const glm::vec2& offset) { touchOffset_ = offset; }
  void ResetTouchOffset() { touchOffset_ = {0, 0}; }

  bool IsPerformingMultiTouch() const { return persistentTouchesCount_ > 1; }

  // Tells the objects under the finger of it, and returns them.
  TouchedObjectsInfo CheckForTouchableObjectHit(const TouchData& touch, TapAndLift tapAndLift);

  // Takes over the touchable objects of a scene, which happens by itself for each asset scene, or
  // those of an object or component with all below it.
  void RegisterScene(const SceneManagement::IScene& scene);
  void RegisterAsset(const engine::Ref<engine::Object>& asset);
  // Nothing to do: the objects of a scene end with it.
  void DeregisterScene(const SceneManagement::IScene& /*scene*/) {}
  // Ends them.
  void DeregisterAsset(const engine::Ref<engine::Object>& asset);
  void UnregisterTouchableObject(TouchableObject& touchableObject);
  // The registered objects, or their masks, have changed.
  void UpdateLayerMasks() { touchables_.reset(); }

  void OnInitialise() override;
  void OnFrame() override;
  int GetFrameOrder() const override;

 private:
  // What the hit test goes through.
  struct Touchables {
    std::vector<engine::Ref<TouchableObject>> objects;
    std::vector<engine::LayerMask> layerMasks;
  };

  void UpdateTouchDetection();
  bool IsUiTouched(int pointerId) const;
  bool HasBegunOffUi() const;
  void PublishTouchesOverUi();
  void PublishTouchesEnded();
  void PublishActivity();
  void PublishTouchesBegun();
  void PublishTouchesContinue();
  void UpdateTiltZoomRotate();
  void HandleSingleUiTouch(const TouchData& touch);
  void HandleSingleTouch(const TouchData& touch);
  void RaiseForEach(const engine::EventSource<const TouchData&>& event,
                    std::initializer_list<engine::TouchPhase> phases) const;

  std::shared_ptr<const Touchables> AcquireTouchables();
  void TellTouchableObject(TouchableObject& touchableObject, const TouchData& touch,
                           const engine::RaycastHit& hit, TapAndLift tapAndLift);
  std::vector<engine::Ref<TouchableObject>> FindTouchableObjects(
      const engine::Ref<engine::Object>& asset) const;

  engine::EventSource<const TouchData&> onTouchBegin_;
  engine::EventSource<const TouchData&> onTouchContinues_;
  engine::EventSource<const TouchData&> onTouchEnd_;
  engine::Ref<engine::Camera> rayCamera_;
  glm::vec2 touchOffset_{0, 0};

  // The fingers of this frame in the platform's order, and those of the frame before.
  TouchList touches_;
  TouchList previousTouches_;
  int activeTouchesCount_ = 0;
  // Those that neither began nor ended in this frame.
  int persistentTouchesCount_ = 0;
  bool touchesAdded_ = false;
  bool touchesRemoved_ = false;
  float inactivityTime_ = 0;

  // Whether the present touch can still become a tap: off the UI, over it, or on an object.
  bool validSingleTapAndLift_ = false;
  bool validSingleUiTapAndLift_ = false;
  bool validSingleTapObjectAndLift_ = false;
  InputSwipeData swipeData_;
  // All set while a two-finger gesture runs.
  std::optional<InputTiltData> tiltData_;
  std::optional<InputZoomData> zoomData_;
  std::optional<InputRotateData> rotateData_;

  // Never changed, only replaced, since a hit test may still go through it. Made when it is needed.
  std::shared_ptr<const Touchables> touchables_;
};

}  // namespace Brumbold
