/*
 * Describes a video clip to the type system, with its file and length as private members.
 */
#include "engine/world/video_clip.h"

#include "engine/type/type_builder.h"

namespace engine {

void VideoClip::Describe(TypeBuilder<VideoClip>& type) {
  type.Base<DataAsset>();
  type.Member("file", &VideoClip::file_).Private();
  type.Member("length", &VideoClip::length_).Private();
}

ENGINE_REGISTER_TYPE(VideoClip);

}  // namespace engine
