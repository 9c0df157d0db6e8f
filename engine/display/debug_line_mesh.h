#pragma once

#include "engine/display/camera_view.h"
#include "engine/fonts/ui_mesh.h"
#include "engine/world/debug_lines.h"

namespace engine {

// Adds a band in the world that is as wide on the screen at both ends, whatever their distance.
void AddDebugLine(const DebugLine& line, const CameraView& view, UiMesh& mesh);

}  // namespace engine
