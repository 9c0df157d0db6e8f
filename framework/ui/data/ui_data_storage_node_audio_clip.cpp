#include "framework/ui/data/ui_data_storage_node_audio_clip.h"

#include "engine/type/type_builder.h"
#include "framework/ui/data/ui_manager_services.h"
#include "framework/utilities/audio/notification_play_audio_clip.h"

namespace Brumbold::Ui {

void UiDataStorageNodeAudioClip::Describe(engine::TypeBuilder<UiDataStorageNodeAudioClip>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeAudioClip, audioClipProperties);
}

ENGINE_REGISTER_TYPE(UiDataStorageNodeAudioClip);

void TriggerAnimationAudio(const engine::Ref<UiDataStorageNodeAudioClip>& clip,
                           const engine::Ref<UiManagerServices>& manager) {
  if (clip && clip->audioClipProperties != nullptr && manager) {
    // Sounds of the user interface have no position in the world.
    clip->audioClipProperties->spatialBlend = 0;
    const engine::Ref<engine::SceneObject> noParent;
    constexpr float noDelay = 0;
    manager->Trigger(NotificationPlayAudioClip(clip->audioClipProperties, noParent, noDelay));
  }
}

}  // namespace Brumbold::Ui
