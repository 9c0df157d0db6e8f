#pragma once

#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>

#include "engine/display/canvas_painter.h"

namespace engine {

// Draws what the immediate GUI holds. The matrix leads from pixels of the screen to the view.
void DrawGuiControls(CanvasPainter& painter, const glm::vec2& screenSize,
                     const glm::mat4& pixelsToView);

}  // namespace engine
