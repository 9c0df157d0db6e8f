#pragma once

#include "engine/ui/rect_transform.h"

namespace Template {

// A part of a sliding menu that fades instead of sliding, such as the dark background or the
// counters. Needs a CanvasGroup on its own object, and a parent menu that covers the whole canvas.
class StillPart final : public engine::Component {
 public:
  ENGINE_BASES(StillPart, engine::Component);

  // Call this whenever the menu moves. menuOffset is the menu's current vertical offset, and
  // hiddenFraction tells how far the menu is hidden, from 0 to 1.
  void KeepInPlace(float menuOffset, float hiddenFraction);

 private:
  // How far the menu had moved vertically at the last call of KeepInPlace.
  float offset_ = 0;
};

}  // namespace Template
