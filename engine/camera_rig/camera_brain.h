#pragma once

#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>

#include "engine/camera_rig/virtual_camera.h"
#include "engine/world/camera.h"

namespace engine {

// Makes the camera on the same object show the view of the live virtual camera. That is the enabled
// virtual camera with the highest priority. The position, the rotation, the field of view, the
// orthographic size and the clip planes come from the virtual camera. All other settings are the
// camera's own.
//
// Runs after the OnLateFrame hooks of other components. Uses real time, so the view can move while
// the game is paused.
class CameraBrain final : public Component {
 public:
  static void Describe(TypeBuilder<CameraBrain>& type);

  // Returns VirtualCamera::FindLive(), or an empty reference while this component is disabled.
  Ref<VirtualCamera> GetLiveCamera() const;
  // Whether the view is still moving from one virtual camera to the next.
  bool IsBlending() const { return blendSecondsLeft_ > 0; }

  void OnCreated() override;
  void OnLateFrame() override;
  int GetFrameOrder() const override { return 1000; }

  // How long the view takes to move to another virtual camera; 0 switches at once.
  float blendSeconds = 0;

 private:
  struct View {
    glm::vec3 position{0};
    glm::quat rotation{1, 0, 0, 0};
    float fieldOfView = 0;
    float orthographicSize = 0;
  };
  View GetView() const;
  // Shows the view of the virtual camera, or a view on the way to it while the blend lasts.
  void ShowView(const VirtualCamera& live);

  Ref<Camera> camera_;
  Ref<VirtualCamera> shownCamera_;
  bool hasShownCamera_ = false;
  // The view from which the current blend started, and how long it still takes.
  View blendStart_;
  float blendSecondsLeft_ = 0;
};

}  // namespace engine
