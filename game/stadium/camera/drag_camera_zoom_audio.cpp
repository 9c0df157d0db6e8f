/*
 * Lists the mixer, volume limits and camera references for the type system; lastZoomLevel stays
 * out of that list and starts at 0.
 */
#include "game/stadium/camera/drag_camera_zoom_audio.h"

#include "engine/type/type_builder.h"

namespace Game {

void DragCameraZoomAudio::Describe(engine::TypeBuilder<DragCameraZoomAudio>& type) {
  using Class = DragCameraZoomAudio;
  type.Base<engine::Component>();
  ENGINE_MEMBERS(Class, mixer, quietMin, quietMax, loudMin, loudMax, virtualCamera, followZoom);
}
ENGINE_REGISTER_TYPE(DragCameraZoomAudio);

}  // namespace Game
