#pragma once

#include "engine/ui/image.h"
#include "engine/world/render_texture.h"

namespace Game {

// A still picture of the stadium behind menus over the whole screen, for which the stadium itself
// is not drawn. It covers the main screen. Lies below the menus, inactive, with a RawImage.
class MenuBackdrop final : public engine::Component {
 public:
  ENGINE_BASES(MenuBackdrop, engine::Component);

  // What the camera sees now. While the backdrop is shown it only takes the new picture.
  void Show(const engine::Ref<engine::Camera>& camera);
  void Hide();

  void OnDestroyed() override { Hide(); }

 private:
  engine::Ref<engine::RenderTexture> texture_;
};

}  // namespace Game
