#pragma once

#include <memory>

#include "framework/ui/data/ui_data_storage_node.h"
#include "framework/utilities/audio/audio_clip_properties.h"

namespace Brumbold::Ui {

// A sound for other nodes. It plays nothing itself.
class UiDataStorageNodeAudioClip final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeAudioClip>& type);

  // One record for all that use this node.
  std::shared_ptr<AudioClipProperties> audioClipProperties;
};

// Asks for the sound of an animation to be played the same on both sides. From then on whoever uses
// the node gets it so. Nothing happens without a node.
void TriggerAnimationAudio(const engine::Ref<UiDataStorageNodeAudioClip>& clip,
                           const engine::Ref<UiManagerServices>& manager);

}  // namespace Brumbold::Ui
