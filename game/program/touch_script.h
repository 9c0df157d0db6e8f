#pragma once

#include <glm/vec2.hpp>
#include <string>
#include <string_view>
#include <vector>

namespace Game {

struct TouchPlace {
  // The name or path of an object, or the text that it shows. Empty if the place is a point on the
  // screen.
  std::string object;
  // In pixels from the upper left corner of the screen. If isRelative is set, in pixels from the
  // start of the gesture.
  glm::vec2 point{0};
  bool isRelative = false;
};

enum class TouchGesture { Press, Drag, Pinch, Back, List };

struct TouchStep {
  TouchGesture gesture = TouchGesture::Press;
  // In seconds of game time.
  double time = 0;
  double duration = 0;
  TouchPlace from;
  TouchPlace to;
  // The distance between the two fingers of a pinch at the start and at the end, in pixels.
  float startSpread = 0;
  float endSpread = 0;
  // The step as it was written, for messages.
  std::string text;
};

// The description of touch scripts in the program's help.
extern const char* const touchScriptHelp;

// Returns the script's steps, sorted by time. Throws ArgumentError if one is faulty. A ";" or a new
// line separates two steps. A "#" at the start of a word begins a comment.
std::vector<TouchStep> ReadTouchScript(std::string_view script);

}  // namespace Game
