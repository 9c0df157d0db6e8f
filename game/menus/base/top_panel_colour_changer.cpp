/*
 * Fades a group of images together in a routine that advances once per frame. ChangeColour and
 * ResetColour differ only in target and speed, and both go through FadeTo. The first image's
 * current colour is the starting point for the whole group.
 */
#include "game/menus/base/top_panel_colour_changer.h"

#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"

namespace Game {

namespace {

// In fades per second.
constexpr float changeSpeed = 2.5f;
// A fade lasts 1 / speed seconds, so about 0.2 s here and 0.4 s for changeSpeed.
constexpr float resetSpeed = 5;

}  // namespace

void TopPanelColourChanger::Describe(engine::TypeBuilder<TopPanelColourChanger>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(TopPanelColourChanger, images_, defaultColour_);
}
ENGINE_REGISTER_TYPE(TopPanelColourChanger);

void TopPanelColourChanger::ChangeColour(const engine::Colour& newColour) {
  FadeTo(newColour, changeSpeed);
}

void TopPanelColourChanger::ResetColour() {
  FadeTo(defaultColour_, resetSpeed);
}

void TopPanelColourChanger::FadeTo(const engine::Colour& newColour, float speed) {
  if (!images_.empty()) {
    StartRoutine(LerpColour(images_.front()->GetColour(), newColour, speed));
  }
}

// Takes the colours by value, because the routine outlives the call that started it.
engine::Routine TopPanelColourChanger::LerpColour(engine::Colour startColour,
                                                  engine::Colour newColour, float speed) {
  float progress = 0;
  while (progress < 1) {
    progress += engine::GetService<engine::FrameTime>().unscaledDeltaTime * speed;
    for (const auto& image : images_) {
      image->SetColour(engine::Lerp(startColour, newColour, progress));
    }
    co_await engine::NextFrame();
  }
  for (const auto& image : images_) {
    image->SetColour(newColour);
  }
}

}  // namespace Game
