#pragma once

#include <glm/vec3.hpp>
#include <string>

#include "engine/maths/geometry.h"

// Draw debug texts on the screen. Start the game with "./play --debug lines" to see them. Call
// these functions in each frame.
namespace Brumbold::Helper::GuiHelper {

// Returns the size that the screen had at the first call, even if the device has been turned since.
const engine::Rectangle& GetScreenRect();

// Draws the message in a box that covers the whole screen.
void RenderGuiFullscreenMessage(std::string message, int fontSize);
// Draws the text in a box right above the position. Needs a main camera.
void RenderGuiMessageAboveObject(std::string text, const glm::vec3& objectWorldPosition);

}  // namespace Brumbold::Helper::GuiHelper
