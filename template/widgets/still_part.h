#pragma once

#include "engine/ui/rect_transform.h"

namespace Template {

// A part of a menu that does not slide with it but fades where it stands: the veil and the
// counters. Beside a CanvasGroup, below a menu that covers the canvas.
class StillPart final : public engine::Component {
 public:
  ENGINE_BASES(StillPart, engine::Component);

  // How far below its place the menu is, as a part of the whole way.
  void HoldAgainst(float menuOffset, float hiddenPart);

 private:
  // Taken back by the next call.
  float offset_ = 0;
};

}  // namespace Template
