/*
 * Keeps track of the free area while elements use it up.
 */
#include "framework/ui/immediate/gui_positioning.h"

namespace Brumbold::Gui {

void GuiPositioning::Move(float deltaX, float deltaY) {
  // The right and bottom edges stay in place: x 0 and width 100, moved by 10, become 10 and 90.
  position_ = {position_.x + deltaX, position_.y + deltaY, position_.width - deltaX,
               position_.height - deltaY};
}

void GuiPositioning::SetIndentLevel(int level) {
  constexpr float widthPerLevel = 10;
  if (level != indentLevel_) {
    MoveHorizontal(static_cast<float>(level) * widthPerLevel);
    indentLevel_ = level;
  }
}

void GuiPositioning::Reset() {
  position_ = initialPosition_;
  indentLevel_ = 0;
}

}  // namespace Brumbold::Gui
