#pragma once

#include "engine/type/type.h"

namespace Brumbold {

// The distances of an element's edges from its anchors.
struct AnchorInfo {
  static void Describe(engine::TypeBuilder<AnchorInfo>& type) {
    ENGINE_MEMBERS(AnchorInfo, left, right, top, bottom);
  }

  float left = 0;
  float right = 0;
  float top = 0;
  float bottom = 0;
};

}  // namespace Brumbold
