/*
 * Describes the renderer's alpha as a plain member, since its setter only assigns.
 */
#include "engine/ui/canvas_renderer.h"

#include "engine/type/type_builder.h"

namespace engine {

void CanvasRenderer::Describe(TypeBuilder<CanvasRenderer>& type) {
  type.Base<Component>();
  type.Member("rendererAlpha", &CanvasRenderer::alpha_);
}

}  // namespace engine
