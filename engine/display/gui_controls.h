#pragma once

#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>

#include "engine/display/canvas_painter.h"

namespace engine {

// Draws the controls of the ImmediateGui. The matrix converts from screen pixels to clip space.
void DrawGuiControls(CanvasPainter& painter, const glm::vec2& screenSize,
                     const glm::mat4& pixelsToClip);

}  // namespace engine
