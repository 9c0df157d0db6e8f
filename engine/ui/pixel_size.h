#pragma once

#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"

namespace engine {

// How large a pixel of the screen is in the units of a graphic's canvas; 0 where no canvas says it,
// as in the world.
inline float GetPixelSize(const Graphic& graphic) {
  const Ref<Canvas> canvas = graphic.GetCanvas();
  // One further in has no scale of its own.
  const Ref<Canvas> root = canvas ? canvas->GetRootCanvas() : nullptr;
  return root && root->GetRenderMode() != RenderMode::WorldSpace && root->GetScaleFactor() > 0
             ? 1 / root->GetScaleFactor()
             : 0;
}

}  // namespace engine
