/*
 * Applies the size limits of an alignment and looks up the current skin in the ImmediateGui
 * service.
 */
#include "framework/ui/immediate/gui_format.h"

#include <algorithm>

#include "engine/base/services.h"

namespace Brumbold::Gui {

namespace {

// A minimum or maximum of 0 means no limit.
float LimitLength(float length, float minimum, float maximum) {
  if (minimum > 0) {
    length = std::max(minimum, length);
  }
  // The maximum is applied last, so it wins over a larger minimum: length 10 with minimum 50 and
  // maximum 30 becomes 50, then 30.
  if (maximum > 0) {
    length = std::min(length, maximum);
  }
  return length;
}

}  // namespace

float GuiAlignment::CalculateWidth(float width) const {
  return LimitLength(width, minSize.x, maxSize.x);
}

float GuiAlignment::CalculateHeight(float height) const {
  return LimitLength(height, minSize.y, maxSize.y);
}

const engine::GuiSkin& GuiFormat::GetSkin() {
  return engine::GetService<engine::ImmediateGui>().skin;
}

}  // namespace Brumbold::Gui
