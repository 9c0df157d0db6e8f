#pragma once

#include <functional>

#include "engine/scene/layer_mask.h"
#include "engine/ui/image.h"
#include "engine/world/render_texture.h"

namespace Game {

// A still picture of the stadium behind menus over the whole screen, for which the stadium itself
// is not drawn. It covers the main screen. Lies below the menus, inactive, with a RawImage.
class MenuBackdrop final : public engine::Component {
 public:
  ENGINE_BASES(MenuBackdrop, engine::Component);

  // What the camera sees now. While the backdrop is shown it only takes the new picture. Else it
  // fades in over the stadium, which must be drawn until the call.
  void Show(const engine::Ref<engine::Camera>& camera, std::function<void()> onCovered);
  void Hide();
  // What the camera sees by now, if the backdrop is shown.
  void Renew();

  void OnFrame() override;
  void OnDestroyed() override { Hide(); }

 private:
  void TakePicture();

  engine::Ref<engine::Camera> camera_;
  // What is drawn, as the camera sees nothing while the backdrop stands in for it.
  engine::LayerMask shownLayers_;
  // Of the screen when the picture was taken.
  glm::ivec2 screenSize_{};
  engine::Ref<engine::RenderTexture> texture_;
};

}  // namespace Game
