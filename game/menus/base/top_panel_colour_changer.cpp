#include "game/menus/base/top_panel_colour_changer.h"

#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"

namespace Game {

void TopPanelColourChanger::Describe(engine::TypeBuilder<TopPanelColourChanger>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(TopPanelColourChanger, images_, defaultColour_);
}
ENGINE_REGISTER_TYPE(TopPanelColourChanger);

void TopPanelColourChanger::ChangeColour(const engine::Colour& newColour) {
  FadeTo(newColour, 2.5f);
}

void TopPanelColourChanger::ResetColour() {
  FadeTo(defaultColour_, 5);
}

void TopPanelColourChanger::FadeTo(const engine::Colour& newColour, float speed) {
  if (!images_.empty()) {
    StartRoutine(LerpColour(images_.front()->GetColour(), newColour, speed));
  }
}

engine::Routine TopPanelColourChanger::LerpColour(engine::Colour startColour,
                                                  engine::Colour newColour, float speed) {
  for (float time = 0; time < 1;) {
    time += engine::GetService<engine::FrameTime>().unscaledDeltaTime * speed;
    for (const auto& image : images_) {
      image->SetColour(engine::Lerp(startColour, newColour, time));
    }
    co_await engine::NextFrame();
  }
  for (const auto& image : images_) {
    image->SetColour(newColour);
  }
}

}  // namespace Game
