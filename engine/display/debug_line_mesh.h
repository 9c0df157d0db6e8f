#pragma once

#include "engine/display/camera_view.h"
#include "engine/fonts/ui_mesh.h"
#include "engine/world/debug_lines.h"

namespace engine {

// Adds the line as a thin rectangle. On the screen, both ends have the same width, however far away
// they are.
void AddDebugLine(const DebugLine& line, const CameraView& view, UiMesh& mesh);

}  // namespace engine
