#include "framework/ui/binding/pictures/ui_data_storage_node_video_player.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiDataStorageNodeVideoPlayer::Describe(
    engine::TypeBuilder<UiDataStorageNodeVideoPlayer>& type) {
  type.Base<UiDataStorageNode>();
  type.Member("url", &UiDataStorageNodeVideoPlayer::url);
  type.Member("cacheUrl", &UiDataStorageNodeVideoPlayer::cacheUrl);
  type.Member("videoClip", &UiDataStorageNodeVideoPlayer::videoClip);
}

ENGINE_REGISTER_TYPE(UiDataStorageNodeVideoPlayer);

}  // namespace Brumbold::Ui
