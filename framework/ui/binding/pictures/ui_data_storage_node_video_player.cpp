/*
 * Registers the video node with the type system. Its three sources are listed as members, but its
 * two events are not.
 */
#include "framework/ui/binding/pictures/ui_data_storage_node_video_player.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiDataStorageNodeVideoPlayer::Describe(
    engine::TypeBuilder<UiDataStorageNodeVideoPlayer>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeVideoPlayer, url, cacheUrl, videoClip);
}

ENGINE_REGISTER_TYPE(UiDataStorageNodeVideoPlayer);

}  // namespace Brumbold::Ui
