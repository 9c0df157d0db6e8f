#pragma once

#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"

namespace engine {

// Returns the size of a screen pixel in units of the graphic's canvas. Returns 0 if it is unknown,
// such as for a canvas in the world.
inline float GetPixelSize(const Graphic& graphic) {
  const Ref<Canvas> canvas = graphic.GetCanvas();
  // Ask the root canvas, because nested canvases have no scale of their own.
  const Ref<Canvas> root = canvas ? canvas->GetRootCanvas() : nullptr;
  return root && root->GetRenderMode() != RenderMode::WorldSpace && root->GetScaleFactor() > 0
             ? 1 / root->GetScaleFactor()
             : 0;
}

}  // namespace engine
