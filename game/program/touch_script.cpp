/*
 * Parses touch scripts in two passes. SplitWords cuts the text into steps and words without
 * knowing any verbs; then a StepReader takes the words of one step in order and turns them into a
 * TouchStep. Any mistake throws ArgumentError, so a script is either read completely or not at
 * all. Names of objects are not checked here, because they are looked up only when the step is
 * played.
 */
#include "game/program/touch_script.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/base/errors.h"
#include "engine/text/numbers.h"
#include "engine/text/text.h"

namespace Game {

const char* const touchScriptHelp =
    "Steps for --touch are separated by \";\". In a file, they can also be on separate lines.\n"
    "  tap Settings at 1                a short touch, after 1 second of game time\n"
    "  hold Buy 0.8 at 2                a touch of 0.8 seconds\n"
    "  drag 500,900 500,300 0.3 at 3    from one place to another within 0.3 seconds\n"
    "  pinch 540,960 200 600 0.5 at 4   two fingers around a place, from 200 to 600 pixels apart\n"
    "  back at 5                        the back key\n"
    "  list at 6                        prints what can be touched at that time, and where\n"
    "A place is one of these:\n"
    "  Buy          the name of an object\n"
    "  Shop/Buy     the end of an object's path\n"
    "  \"Buy it\"     the text on an object\n"
    "  Buy#2        the second of several such objects\n"
    "  500,900      a point, in pixels from the upper left corner\n"
    "  +0,-300      the end of a drag, relative to its start; the first number needs a sign\n"
    "Put names and texts with spaces in single or double quotes.\n";

namespace {

// Also used for the back key.
constexpr double tapSeconds = 0.1;

// Remembers the quotes, because "500,900" in quotes is a name and not a point.
struct Word {
  std::string text;
  bool isQuoted = false;
};

// Splits the script into steps, and each step into words.
std::vector<std::vector<Word>> SplitWords(std::string_view script) {
  // Starts with one empty step, so that steps.back() always exists. Empty steps, such as those
  // from blank lines or a ";" at the end, are removed below.
  std::vector<std::vector<Word>> steps(1);
  std::size_t at = 0;
  while (at < script.size()) {
    const char character = script[at];
    if (character == ';' || character == '\n') {
      steps.emplace_back();
      ++at;
    } else if (character == ' ' || character == '\t' || character == '\r') {
      ++at;
    } else if (character == '#') {
      // A comment, which ends with its line.
      at = std::min(script.find('\n', at), script.size());
    } else if (character == '"' || character == '\'') {
      // Only the same kind of quote ends the text, so 'Say "hi"' works, and semicolons and line
      // breaks may stand inside.
      const std::size_t end = script.find(character, at + 1);
      if (end == std::string_view::npos) {
        throw engine::ArgumentError("A quote has no end: " + std::string(script.substr(at)));
      }
      steps.back().push_back(
          {.text = std::string(script.substr(at + 1, end - at - 1)), .isQuoted = true});
      at = end + 1;
    } else {
      // Neither "#" nor a quote ends a word, so "Buy#2" stays whole.
      const std::size_t end = std::min(script.find_first_of(" \t\r\n;", at), script.size());
      steps.back().push_back({.text = std::string(script.substr(at, end - at))});
      at = end;
    }
  }
  std::erase_if(steps, [](const std::vector<Word>& words) { return words.empty(); });
  return steps;
}

// Reads one step's words from left to right.
class StepReader {
 public:
  // Keeps a reference to the words, so they must outlive the reader. The text is put together
  // again from them, with single spaces and double quotes: tap  'Buy it' at 1 becomes tap "Buy it"
  // at 1.
  explicit StepReader(const std::vector<Word>& words) : words_(words) {
    for (const Word& word : words) {
      text_ += text_.empty() ? "" : " ";
      text_ += word.isQuoted ? '"' + word.text + '"' : word.text;
    }
  }

  TouchStep Read() {
    TouchStep step = ReadGesture();
    // For "tap Buy it at 1", the place is only "Buy", so "it" turns up here, which is why the
    // message mentions quotes.
    const std::string& at = Next("\"at\" and the time").text;
    if (at != "at") {
      Fail("\"" + at +
           "\" stands where \"at\" and the time should; a name with spaces needs quotes");
    }
    step.time = ReadNumber("the time");
    // Every word must have been used by now.
    if (next_ != words_.size()) {
      Fail("\"" + words_[next_].text + "\" is too much; steps are separated by \";\"");
    }
    return step;
  }

 private:
  // Reads everything up to the word "at".
  TouchStep ReadGesture() {
    // The gesture is Press by default, so tap and hold don't set it. They differ only in where the
    // duration comes from.
    TouchStep step;
    step.text = text_;
    const std::string& verb = Next("a verb").text;
    if (verb == "tap") {
      step.from = ReadPlace();
      step.duration = tapSeconds;
    } else if (verb == "hold") {
      step.from = ReadPlace();
      step.duration = ReadNumber("the seconds");
    } else if (verb == "drag") {
      step.gesture = TouchGesture::Drag;
      step.from = ReadPlace();
      step.to = ReadPlace();
      step.duration = ReadNumber("the seconds");
    } else if (verb == "pinch") {
      step.gesture = TouchGesture::Pinch;
      step.from = ReadPlace();
      step.startSpread = static_cast<float>(ReadNumber("the first distance"));
      step.endSpread = static_cast<float>(ReadNumber("the last distance"));
      step.duration = ReadNumber("the seconds");
    } else if (verb == "back") {
      step.gesture = TouchGesture::Back;
      step.duration = tapSeconds;
    } else if (verb == "list") {
      step.gesture = TouchGesture::List;
    } else {
      Fail("\"" + verb + "\" is none of tap, hold, drag, pinch, back and list");
    }
    return step;
  }

  [[noreturn]] void Fail(const std::string& reason) const {
    throw engine::ArgumentError("In the touch \"" + text_ + "\", " + reason + ".");
  }

  // Returns the next word. Throws ArgumentError if there is none, and names `expected` as missing.
  const Word& Next(const std::string& expected) {
    if (next_ == words_.size()) {
      Fail(expected + " is missing");
    }
    // The reference stays valid, because it points into words_, which the reader doesn't change.
    return words_[next_++];
  }

  double ReadNumber(const std::string& expected) {
    const std::string& text = Next(expected).text;
    const std::optional<double> number = engine::TryParseReal(text);
    // The negated comparison rejects NaN as well as numbers below 0.
    if (!number || !(*number >= 0) || !std::isfinite(*number)) {
      Fail("\"" + text + "\" stands where " + expected + " should");
    }
    return *number;
  }

  // Reads a point such as "500,900". All other words, and those in quotes, name an object.
  TouchPlace ReadPlace() {
    const Word& word = Next("a place");
    const auto parts = engine::Split(word.text, ',');
    // A word with a comma can still be a name: in "Buy,now" the parts aren't numbers, so it falls
    // through to the object.
    if (!word.isQuoted && parts.size() == 2) {
      const std::optional<double> x = engine::TryParseReal(parts[0]);
      const std::optional<double> y = engine::TryParseReal(parts[1]);
      if (x && y) {
        // The sign of the first number decides: "+0,-300" is relative, but "500,-300" is not.
        const bool isRelative = word.text.starts_with('+') || word.text.starts_with('-');
        return {.point = {*x, *y}, .isRelative = isRelative};
      }
    }
    return {.object = word.text};
  }

  const std::vector<Word>& words_;
  std::size_t next_ = 0;
  // The whole step, for messages.
  std::string text_;
};

}  // namespace

std::vector<TouchStep> ReadTouchScript(std::string_view script) {
  std::vector<TouchStep> steps;
  for (const std::vector<Word>& words : SplitWords(script)) {
    steps.push_back(StepReader(words).Read());
  }
  // The sort is stable, so steps with the same time keep their order in the script: "tap Buy at 1;
  // tap Close at 1" touches Buy first.
  std::stable_sort(steps.begin(), steps.end(), [](const TouchStep& left, const TouchStep& right) {
    return left.time < right.time;
  });
  return steps;
}

}  // namespace Game
