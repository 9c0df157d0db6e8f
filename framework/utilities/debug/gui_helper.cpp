#include "framework/utilities/debug/gui_helper.h"

#include <memory>
#include <utility>

#include "engine/base/services.h"
#include "engine/platform/screen.h"
#include "engine/ui/immediate_gui.h"
#include "engine/world/camera.h"

namespace Brumbold::Helper::GuiHelper {

namespace {

// The first size of the screen. This is a service instead of a static variable, so that tests that
// start several applications get one for each.
struct FirstScreenRect {
  const engine::Rectangle value{0, 0,
                                static_cast<float>(engine::GetService<engine::Screen>().width),
                                static_cast<float>(engine::GetService<engine::Screen>().height)};
};

std::shared_ptr<engine::GuiStyle> CopyBoxStyle(engine::TextAnchor alignment) {
  auto style =
      std::make_shared<engine::GuiStyle>(*engine::GetService<engine::ImmediateGui>().skin.box);
  style->alignment = alignment;
  style->textColour = engine::white;
  return style;
}

}  // namespace

const engine::Rectangle& GetScreenRect() {
  return engine::GetService<FirstScreenRect>().value;
}

void RenderGuiFullscreenMessage(std::string message, int fontSize) {
  const std::shared_ptr<engine::GuiStyle> style = CopyBoxStyle(engine::TextAnchor::MiddleCenter);
  // Scale the width by the same factor as the height, so that the letters keep their proportions.
  style->letterSize *= static_cast<float>(fontSize) / style->letterSize.y;
  engine::GetService<engine::ImmediateGui>().Box(
      GetScreenRect(), engine::GuiContent::FromText(std::move(message)), style);
}

void RenderGuiMessageAboveObject(std::string text, const glm::vec3& objectWorldPosition) {
  const std::shared_ptr<engine::GuiStyle> style = CopyBoxStyle(engine::TextAnchor::UpperLeft);
  const auto content = engine::GuiContent::FromText(std::move(text));
  const glm::vec2 size = style->CalculateSize(*content);
  const glm::vec3 place = engine::Camera::GetMain()->WorldToScreen(objectWorldPosition);
  // The GUI measures y from the top, WorldToScreen from the bottom.
  const float top =
      static_cast<float>(engine::GetService<engine::Screen>().height) - place.y - size.y;
  engine::GetService<engine::ImmediateGui>().Box({place.x - size.x / 2, top, size.x, size.y},
                                                 content, style);
}

}  // namespace Brumbold::Helper::GuiHelper
