#pragma once

#include <cstddef>
#include <cstdint>
#include <glm/vec2.hpp>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/fonts/text_anchor.h"
#include "engine/fonts/text_shaping.h"
#include "engine/maths/colour.h"
#include "engine/maths/geometry.h"

namespace engine {

class Culture;
class UiMesh;

enum class TextOverflow { Overflow = 0, Truncate = 1, Ellipsis = 2 };
ENGINE_ENUMERATION(TextOverflow, Overflow, Truncate, Ellipsis);

// The space for a text, and how it is filled.
struct TextBox {
  static constexpr float unlimited = std::numeric_limits<float>::infinity();

  float width = unlimited;
  float height = unlimited;
  float fontSize = 16;
  bool wraps = true;
  TextOverflow overflow = TextOverflow::Overflow;
  // Added between characters, in parts of the font's size.
  float characterSpacing = 0;
  // From line to line, as a multiple of the font's own distance.
  float lineSpacing = 1;

  bool operator==(const TextBox&) const = default;
};

// How a text that has been arranged is shown.
struct TextPaint {
  Rectangle area;
  TextAnchor anchor = TextAnchor::UpperLeft;
  Colour colour = white;
  int maxCharacters = std::numeric_limits<int>::max();
  int maxWords = std::numeric_limits<int>::max();
  // What is thinner vanishes between the pixels of the screen.
  float thinnestLine = 0;
};

struct TextLine {
  // Clusters of the shaped text.
  std::size_t first = 0;
  std::size_t end = 0;
  // Without white space at the end, which begins at `inkEnd`.
  float width = 0;
  std::size_t inkEnd = 0;
  bool hasEllipsis = false;
  // From the text's top, downwards.
  float baseline = 0;
  float top = 0;
  float bottom = 0;
};

// A text on its way to the screen: shaped once, broken into lines for a box, placed. Each step is
// done anew only when what it depends on has changed. It needs no window.
class TextLayout {
 public:
  void SetText(std::string_view text, const TextFormat& format);

  // Without changing the lines.
  glm::vec2 Measure(const TextBox& box);
  // Whether the whole text has its place in the box, with no word torn apart.
  bool Fits(const TextBox& box);
  // The largest size at which the text fits, to an eighth of a pixel; the smallest when none does.
  float FindFontSize(TextBox box, float smallest, float largest);

  // Breaks and places the lines; the other methods below tell about them.
  void Arrange(const TextBox& box);
  const std::vector<TextLine>& GetLines() const { return lines_; }
  glm::vec2 GetSize() const;
  // Up to the first one that was cut off.
  int GetVisibleCharacterCount() const { return visibleCharacters_; }
  int GetCharacterCount() const { return static_cast<int>(shaped_.characterCount); }

  void AddTo(UiMesh& mesh, const TextPaint& paint) const;

  // The place in front of a character, or after the last one: a line as high as the text's,
  // without a width.
  Rectangle GetCaret(int character, const TextPaint& paint) const;
  // The character whose caret is nearest.
  int FindCharacter(const glm::vec2& point, const TextPaint& paint) const;

 private:
  // A cluster on its line, from the line's left end.
  struct Placed {
    std::size_t cluster = 0;
    std::size_t line = 0;
    float x = 0;
    float width = 0;
  };

  float GetFontSize(const TextCluster& cluster, const TextBox& box) const;
  float GetWidth(const TextCluster& cluster, const TextBox& box) const;
  const FontFace& GetFace() const;
  // Both ends of a line without the white space after it.
  void MeasureLine(TextLine& line, const TextBox& box) const;
  enum class Words { Whole, Torn };
  Words BreakLines(const TextBox& box, std::vector<TextLine>& lines) const;
  void StackLines(const TextBox& box, std::vector<TextLine>& lines) const;
  // Leaves out what has no place in the box, where that is asked for.
  void CutOff(const TextBox& box);
  void Shorten(TextLine& line, const TextBox& box);
  void PlaceLine(std::size_t lineIndex, const TextBox& box);
  glm::vec2 GetOrigin(const TextLine& line, const TextPaint& paint) const;

  std::string text_;
  TextFormat format_;
  // The text was shaped by its rules; nullptr at first.
  const Culture* culture_ = nullptr;
  ShapedText shaped_;
  // How many of the shaped clusters are the text's; after them is the ellipsis, once it was
  // needed.
  std::size_t clusterCount_ = 0;

  // What the lines were made for.
  std::optional<TextBox> box_;
  std::vector<TextLine> lines_;
  std::vector<Placed> placed_;
  int visibleCharacters_ = 0;
  // Kept for their memory.
  std::vector<TextLine> measured_;
  std::vector<std::size_t> order_;
  std::vector<std::uint8_t> levels_;
  std::vector<std::int32_t> visualOrder_;
};

}  // namespace engine
