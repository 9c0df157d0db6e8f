#pragma once

#include <glm/vec3.hpp>
#include <string>

#include "engine/maths/geometry.h"

// Texts on the screen that only developers see: "./play --debug lines" shows them. Draw them anew
// in each frame.
namespace Brumbold::Helper::GuiHelper {

// The size that the screen had when it was first asked for. It stays so when the device is turned.
const engine::Rectangle& GetScreenRect();

// In a box over the whole screen.
void RenderGuiFullscreenMessage(std::string message, int fontSize);
// In a box that stands on the object's place. Needs a main camera.
void RenderGuiMessageAboveObject(std::string text, const glm::vec3& objectWorldPosition);

}  // namespace Brumbold::Helper::GuiHelper
