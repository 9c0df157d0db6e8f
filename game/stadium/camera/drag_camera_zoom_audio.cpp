#include "game/stadium/camera/drag_camera_zoom_audio.h"

#include "engine/type/type_builder.h"

namespace Game {

void DragCameraZoomAudio::Describe(engine::TypeBuilder<DragCameraZoomAudio>& type) {
  using Class = DragCameraZoomAudio;
  type.Base<engine::Component>();
  type.Member("mixer", &Class::mixer);
  type.Member("quietMin", &Class::quietMin);
  type.Member("quietMax", &Class::quietMax);
  type.Member("loudMin", &Class::loudMin);
  type.Member("loudMax", &Class::loudMax);
  type.Member("virtualCamera", &Class::virtualCamera);
  type.Member("followZoom", &Class::followZoom);
}
ENGINE_REGISTER_TYPE(DragCameraZoomAudio);

}  // namespace Game
