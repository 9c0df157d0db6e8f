#pragma once

#include <memory>
#include <utility>

#include "engine/scene/scene_object.h"
#include "framework/kernel/notification.h"
#include "framework/utilities/audio/audio_clip_properties.h"

namespace Brumbold {

// Requests that the audio manager plays a clip.
class NotificationPlayAudioClip final : public NotificationManagement::BaseNotification {
 public:
  NotificationPlayAudioClip(std::shared_ptr<AudioClipProperties> properties,
                            engine::Ref<engine::SceneObject> parent, float delay)
      : properties(std::move(properties)), parent(parent), delay(delay) {}

  const std::shared_ptr<AudioClipProperties> properties;
  // The object that the clip plays on; may be empty.
  const engine::Ref<engine::SceneObject> parent;
  // In seconds.
  const float delay;
};

}  // namespace Brumbold
