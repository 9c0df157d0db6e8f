#pragma once

#include <vector>

#include "engine/camera_rig/virtual_camera.h"
#include "engine/paths/dolly_cart.h"
#include "engine/ui/text_graphic.h"
#include "framework/kernel/managed_behaviour.h"
#include "game/idle/idle_game.h"
#include "game/stadium/camera/track_rotate.h"
#include "game/stadium/camera/ua_debug_canvas.h"

namespace Game {

enum class InternalAreaId { Ball, Stadium_Side, Stadium_Top, Stadium_All, Stadium_SideBottom };
ENGINE_ENUMERATION(InternalAreaId, Ball, Stadium_Side, Stadium_Top, Stadium_All,
                   Stadium_SideBottom);

// Cameras for recording videos of the stadium. They move around it, follow a person or the ball, or
// stand still near the batter. The debug menu switches them on.
class DebugUACameraController final : public Brumbold::ManagedBehaviour<IdleGame>,
                                      public IDebugCameraController {
 public:
  static void Describe(engine::TypeBuilder<DebugUACameraController>& type);

  // A camera that films one area from a cart on a track.
  struct CamDollyPair {
    static void Describe(engine::TypeBuilder<CamDollyPair>& type);

    InternalAreaId internalAreaId{};
    engine::Ref<engine::DollyCart> dolly;
    engine::Ref<engine::SceneObject> cam;
  };
  // A camera that films one area while `lookAt` moves it in a circle.
  struct RotateCamPair {
    static void Describe(engine::TypeBuilder<RotateCamPair>& type);

    InternalAreaId internalAreaId{};
    engine::Ref<engine::SceneObject> cam;
    engine::Ref<TrackRotate> lookAt;
  };

  void OnInitialise(const engine::Ref<IdleGame>& ownerManager) override;

  // Despite the names, true means perspective and false means orthographic, because that is how the
  // option in the debug menu works.
  bool GetOrthographic() const { return !mainCam_->orthographic; }
  void SetOrthographic(bool perspective);
  float GetScrollSpeed() const { return scrollSpeed_; }
  void SetScrollSpeed(float speed) { scrollSpeed_ = speed; }
  InternalAreaId GetAreaId() const { return currentAreaId_; }
  // Stops the current camera movements, and starts those for the area.
  void SetAreaId(InternalAreaId area);
  void ResetCams();

  bool IsFollowActive() const override { return followActive_; }
  // Follows the team member or vendor who is tapped next.
  void SetFollowActive(bool active);
  void Tap(const glm::vec2& position);
  bool IsFollowBallActive() const { return followBallActive_; }
  void SetFollowBallActive(bool active);

  // Camera 0 is in front of the batter, camera 1 behind them.
  bool IsStaticCamActive(std::size_t index) const { return staticActive_[index]; }
  void SetStaticCamActive(std::size_t index, bool active);
  void HideOtherStaticCams(std::size_t index);

  // Shows how much money the player would get after the longest absence that the game pays for.
  bool IsShowingOfflineEarnings() const { return showOfflineEarnings_; }
  void SetShowOfflineEarnings(bool show);
  void ShowCameraSlider(bool show) override;

  void OnFrame() override;

 private:
  engine::Routine Run(InternalAreaId area);
  // Starts all camera movements for the area from the beginning.
  void StartShots(InternalAreaId area, float speed);
  bool HasShots(InternalAreaId area) const;
  bool HasShotEnded(InternalAreaId area) const;
  void PrepareToFollowBall(const engine::Ref<engine::Transform>& ball);
  void UpdateFollowPosition();
  void SetFollowCamEnabled(bool enabled);
  void RefreshOfflineEarnings();

  float scrollSpeed_ = 5;
  float delayTime_ = 3;
  std::vector<CamDollyPair> dollyPairs_;
  std::vector<RotateCamPair> rotatePairs_;
  std::vector<engine::Ref<engine::Camera>> staticCameras_;
  engine::Ref<engine::TextGraphic> uiText_;
  engine::Ref<engine::VirtualCamera> followCam_;
  engine::Ref<engine::Transform> camFollow_;
  engine::Ref<UADebugCanvas> canvas_;

  engine::Ref<engine::Camera> mainCam_;
  InternalAreaId currentAreaId_{};
  engine::RoutineHandle run_;
  // The main camera's projection before a recording changed it.
  std::optional<bool> orthographicBefore_;
  engine::Ref<engine::Transform> currentCharacter_;
  bool followActive_ = false;
  bool followBallActive_ = false;
  bool showOfflineEarnings_ = false;
  engine::Subscription stateChanges_;
  std::array<bool, 2> staticActive_{};
};

}  // namespace Game
