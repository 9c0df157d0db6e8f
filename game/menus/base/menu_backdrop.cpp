#include "game/menus/base/menu_backdrop.h"

#include <algorithm>
#include <utility>

#include "engine/base/object_heap.h"
#include "engine/base/services.h"
#include "engine/platform/screen.h"
#include "engine/tweens/property_tweens.h"
#include "engine/type/type_builder.h"
#include "engine/world/camera.h"

namespace Game {

namespace {

// The longer side of the stadium's screenshot keeps at least this many pixels. More detail wouldn't
// be visible through the menu's translucent overlay.
constexpr int minLongerSide = 960;
constexpr float fadeDuration = 0.2f;

glm::ivec2 GetScreenSize() {
  const auto& screen = engine::GetService<engine::Screen>();
  return {screen.width, screen.height};
}

}  // namespace

ENGINE_REGISTER_TYPE(MenuBackdrop);

void MenuBackdrop::Show(const engine::Ref<engine::Camera>& camera,
                        std::function<void()> onCovered) {
  camera_ = camera;
  shownLayers_ = camera->cullingMask;
  const bool wasShown = texture_ != nullptr;
  TakePicture();
  if (wasShown) {
    // The old screenshot already covers the stadium, so the new one needn't fade in.
    onCovered();
    return;
  }
  GetSceneObject()->SetActive(true);
  const auto image = GetComponent<engine::RawImage>();
  engine::Colour colour = image->GetColour();
  colour.alpha = 0;
  image->SetColour(colour);
  engine::FadeTo(image, 1, fadeDuration).InRealTime().Then(std::move(onCovered));
}

void MenuBackdrop::OnFrame() {
  // Take a new screenshot of the stadium if the player has resized the window.
  if (screenSize_ != GetScreenSize()) {
    Renew();
  }
}

void MenuBackdrop::Renew() {
  if (!texture_ || !camera_) {
    return;
  }
  const engine::LayerMask currentLayers = camera_->cullingMask;
  camera_->cullingMask = shownLayers_;
  TakePicture();
  camera_->cullingMask = currentLayers;
}

void MenuBackdrop::TakePicture() {
  screenSize_ = GetScreenSize();
  // Scale the picture down to save time.
  const int scaleDivisor = std::max(1, std::max(screenSize_.x, screenSize_.y) / minLongerSide);
  const int width = std::max(1, screenSize_.x / scaleDivisor);
  const int height = std::max(1, screenSize_.y / scaleDivisor);
  if (texture_) {
    engine::Destroy(texture_);
  }
  texture_ = engine::RenderTexture::Create(width, height);
  camera_->SetTargetTexture(texture_);
  camera_->Render();
  camera_->SetTargetTexture(nullptr);
  GetComponent<engine::RawImage>()->SetTexture(texture_);
}

void MenuBackdrop::Hide() {
  if (texture_) {
    // The image is already gone if the whole object is being destroyed.
    if (const auto image = GetComponent<engine::RawImage>()) {
      engine::StopTweens(image);
      image->SetTexture(nullptr);
    }
    engine::Destroy(texture_);
    texture_ = nullptr;
    GetSceneObject()->SetActive(false);
  }
}

}  // namespace Game
