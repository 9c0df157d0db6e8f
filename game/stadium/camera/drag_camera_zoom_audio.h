#pragma once

#include "engine/audio/audio_mixer.h"
#include "engine/camera_rig/follow_zoom.h"
#include "engine/camera_rig/virtual_camera.h"

namespace Game {

// How loud the stadium's sounds are in near and far views. This component only stores the values.
class DragCameraZoomAudio final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<DragCameraZoomAudio>& type);

  engine::Ref<engine::AudioMixer> mixer;
  float quietMin = 0;
  float quietMax = 0;
  float loudMin = 0;
  float loudMax = 0;
  engine::Ref<engine::VirtualCamera> virtualCamera;
  engine::Ref<engine::FollowZoom> followZoom;

  float lastZoomLevel = 0;
};

}  // namespace Game
