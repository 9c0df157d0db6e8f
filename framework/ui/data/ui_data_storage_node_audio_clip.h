#pragma once

#include <memory>

#include "framework/ui/data/ui_data_storage_node.h"
#include "framework/utilities/audio/audio_clip_properties.h"

namespace Brumbold::Ui {

// A sound that other nodes can play.
class UiDataStorageNodeAudioClip final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeAudioClip>& type);

  // Changes to these properties affect everything that plays this node's sound.
  std::shared_ptr<AudioClipProperties> audioClipProperties;
};

// Plays `clip`, the sound of an animation, as a 2D sound. This changes the properties of `clip`, so
// other code that plays it later gets a 2D sound too. Does nothing if `clip` is empty.
void TriggerAnimationAudio(const engine::Ref<UiDataStorageNodeAudioClip>& clip,
                           const engine::Ref<UiManagerServices>& manager);

}  // namespace Brumbold::Ui
