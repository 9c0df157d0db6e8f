#pragma once

#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>

#include "engine/camera_rig/virtual_camera.h"
#include "engine/world/camera.h"

namespace engine {

// Has the camera on its object show what the live virtual camera sees, after the late callbacks of
// everything else. It works in real time, so a view may move while the game stands still. The kind
// of projection and all other settings stay the camera's own.
class CameraBrain final : public Component {
 public:
  static void Describe(TypeBuilder<CameraBrain>& type);

  // Empty while the brain is switched off.
  Ref<VirtualCamera> GetLiveCamera() const;
  // The view is on its way from one virtual camera to the next.
  bool IsBlending() const { return secondsLeft_ > 0; }

  void OnCreated() override;
  void OnLateFrame() override;
  int GetFrameOrder() const override { return 1000; }

  // How long the view takes from one virtual camera to the next; at once when it is 0.
  float blendSeconds = 0;

 private:
  struct View {
    glm::vec3 position{0};
    glm::quat rotation{1, 0, 0, 0};
    float fieldOfView = 0;
    float orthographicSize = 0;
  };
  View GetView() const;

  Ref<Camera> camera_;
  Ref<VirtualCamera> shown_;
  // From where the present blend leads, and how much of it is still to come.
  View start_;
  float secondsLeft_ = 0;
};

}  // namespace engine
