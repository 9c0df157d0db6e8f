#pragma once

#include <functional>

#include "engine/scene/layer_mask.h"
#include "engine/ui/image.h"
#include "engine/world/render_texture.h"

namespace Game {

// Shows a screenshot of the stadium behind a full-screen menu, so that the game needn't draw the
// stadium. It also covers the main screen. Its object must lie behind the menus, have a RawImage,
// and be inactive at the start.
class MenuBackdrop final : public engine::Component {
 public:
  ENGINE_BASES(MenuBackdrop, engine::Component);

  // Takes a screenshot of what the camera sees, and fades it in if the backdrop is not shown yet.
  // Keep drawing the stadium until `onCovered` is called.
  void Show(const engine::Ref<engine::Camera>& camera, std::function<void()> onCovered);
  void Hide();
  // Takes a new screenshot of the stadium if the backdrop is shown.
  void Renew();

  void OnFrame() override;
  void OnDestroyed() override { Hide(); }

 private:
  void TakePicture();

  engine::Ref<engine::Camera> camera_;
  // The camera's culling mask from before the backdrop was shown. Renew needs it, because the
  // camera may draw nothing while the backdrop covers the stadium.
  engine::LayerMask shownLayers_;
  // The screen's size when the screenshot was taken.
  glm::ivec2 screenSize_{};
  engine::Ref<engine::RenderTexture> texture_;
};

}  // namespace Game
