#pragma once

#include <glm/vec2.hpp>
#include <string>
#include <string_view>
#include <vector>

namespace Game {

// Where a finger goes.
struct TouchPlace {
  // The name or path of an object, or the text that it shows; empty for a point.
  std::string object;
  // In pixels of the picture, from its upper left corner; or from where the gesture begins.
  glm::vec2 point{0};
  bool isRelative = false;
};

enum class TouchGesture { Press, Drag, Pinch, Back, List };

struct TouchStep {
  TouchGesture gesture = TouchGesture::Press;
  // In seconds of the game's time.
  double time = 0;
  double duration = 0;
  TouchPlace from;
  TouchPlace to;
  // How far the two fingers of a pinch are apart, in pixels, at its start and its end.
  float startSpread = 0;
  float endSpread = 0;
  // As it was written, for reports.
  std::string text;
};

// The lines of such a script, for the program's help.
extern const std::string_view touchScriptHelp;

// Reads steps that are separated by ";" or by lines. What follows a "#" at the start of a word is a
// comment. The steps come back in the order of their times. Raises an ArgumentError that names the
// faulty step.
std::vector<TouchStep> ReadTouchScript(std::string_view script);

}  // namespace Game
