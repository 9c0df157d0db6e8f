#include "game/menus/base/menu_backdrop.h"

#include <algorithm>

#include "engine/base/object_heap.h"
#include "engine/base/services.h"
#include "engine/platform/screen.h"
#include "engine/tweens/property_tweens.h"
#include "engine/type/type_builder.h"
#include "engine/world/camera.h"

namespace Game {

namespace {

// Below the veil nobody sees more than this many pixels, which are quick to fetch.
constexpr int longestSide = 960;
constexpr int depthBits = 24;
constexpr float fadeDuration = 0.2f;

}  // namespace

ENGINE_REGISTER_TYPE(MenuBackdrop);

void MenuBackdrop::Show(const engine::Ref<engine::Camera>& camera) {
  const auto& screen = engine::GetService<engine::Screen>();
  const int reduction = std::max(1, std::max(screen.width, screen.height) / longestSide);
  const engine::Ref<engine::RenderTexture> former = texture_;
  texture_ = engine::RenderTexture::Create(std::max(1, screen.width / reduction),
                                           std::max(1, screen.height / reduction), depthBits);
  camera->SetTargetTexture(texture_);
  camera->Render();
  camera->SetTargetTexture(nullptr);

  const auto image = GetComponent<engine::RawImage>();
  image->SetTexture(texture_);
  if (former) {
    engine::Destroy(former);
    return;
  }
  GetSceneObject()->SetActive(true);
  engine::Colour colour = image->GetColour();
  colour.alpha = 0;
  image->SetColour(colour);
  engine::FadeTo(image, 1, fadeDuration).InRealTime();
}

void MenuBackdrop::Hide() {
  if (texture_) {
    // Gone already where the whole object ends.
    if (const auto image = GetComponent<engine::RawImage>()) {
      image->SetTexture(nullptr);
    }
    engine::Destroy(texture_);
    texture_ = nullptr;
    GetSceneObject()->SetActive(false);
  }
}

}  // namespace Game
