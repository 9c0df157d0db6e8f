#include "engine/display/gui_controls.h"

#include <algorithm>
#include <string>

#include "engine/base/services.h"
#include "engine/ui/immediate_gui.h"

namespace engine {

namespace {

using Control = ImmediateGui::Control;

Colour GetBackgroundColour(Control::Kind kind) {
  const float grey = kind == Control::Kind::Box ? 0.0f : 0.3f;
  return {grey, grey, grey, 0.75f};
}

std::string GetText(const Control& control) {
  if (control.kind != Control::Kind::Toggle) {
    return control.content->text;
  }
  const std::string checkBox = control.isOn ? "[x] " : "[  ] ";
  return checkBox + control.content->text;
}

// Draws the control's text. Shrinks the text if it is too wide for `area`, or taller than the
// letter size of the control's style.
void DrawText(CanvasPainter& painter, const Control& control, const Rectangle& area,
              const glm::mat4& pixelsToClip) {
  TextFormat format;
  format.markup = TextMarkup::Plain;
  TextLayout text;
  text.SetText(GetText(control), format);
  TextBox box;
  box.wraps = false;
  box.fontSize = control.style->letterSize.y;
  const glm::vec2 size = text.Measure(box);
  // The check box that GetText adds to a toggle is on the same line as the text.
  const float lines = 1 + static_cast<float>(std::ranges::count(control.content->text, '\n'));
  const float maxHeight = lines * box.fontSize;
  box.fontSize *= std::min({1.0f, area.width / size.x, maxHeight / size.y});
  text.Arrange(box);
  TextPaint paint;
  paint.area = area;
  paint.anchor = control.style->alignment;
  paint.colour = control.style->textColour;
  paint.colour.alpha *= control.enabled ? 1 : 0.5f;
  painter.Draw(text, paint, pixelsToClip);
}

}  // namespace

void DrawGuiControls(CanvasPainter& painter, const glm::vec2& screenSize,
                     const glm::mat4& pixelsToClip) {
  for (const Control& control : GetService<ImmediateGui>().GetControls()) {
    // The controls' positions count from the top of the screen, but drawing from the bottom.
    const Rectangle& place = control.position;
    const Rectangle area{place.x, screenSize.y - place.MaxY(), place.width, place.height};
    if (control.kind != Control::Kind::Label) {
      painter.Draw(area, GetBackgroundColour(control.kind), nullptr, pixelsToClip);
    }
    const glm::vec2 margin = control.style->margin;
    Rectangle inside = Rectangle::FromCorners(area.Min() + margin, area.Max() - margin);
    if (const Ref<Texture>& image = control.content->image) {
      const auto width = static_cast<float>(image->GetWidth());
      const auto height = static_cast<float>(image->GetHeight());
      painter.Draw({inside.x, inside.MaxY() - height, width, height}, white, image, pixelsToClip);
      // The text follows to the right of the image.
      inside = Rectangle::FromEdges(inside.x + width, inside.y, inside.MaxX(), inside.MaxY());
    }
    if (inside.width > 0) {
      DrawText(painter, control, inside, pixelsToClip);
    }
  }
}

}  // namespace engine
