#pragma once

#include "engine/type/type.h"

namespace Brumbold {

// How far an element's edges lie from their anchors.
struct AnchorInfo {
  static void Describe(engine::TypeBuilder<AnchorInfo>& type) {
    type.Member("left", &AnchorInfo::left);
    type.Member("right", &AnchorInfo::right);
    type.Member("top", &AnchorInfo::top);
    type.Member("bottom", &AnchorInfo::bottom);
  }

  float left = 0;
  float right = 0;
  float top = 0;
  float bottom = 0;
};

}  // namespace Brumbold
