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
class GlyphAtlas;
class UiMesh;

enum class TextOverflow { Overflow = 0, Truncate = 1, Ellipsis = 2 };
ENGINE_ENUMERATION(TextOverflow, Overflow, Truncate, Ellipsis);

// The space for a text, and how the text fills it.
struct TextBox {
  static constexpr float unlimited = std::numeric_limits<float>::infinity();

  float width = unlimited;
  float height = unlimited;
  float fontSize = 16;
  bool wraps = true;
  TextOverflow overflow = TextOverflow::Overflow;
  // Extra space between characters, relative to the font size.
  float characterSpacing = 0;
  // The distance from line to line, as a multiple of the font's line height.
  float lineSpacing = 1;

  bool operator==(const TextBox&) const = default;
};

// How a text is drawn after Arrange has placed its lines.
struct TextPaint {
  Rectangle area;
  TextAnchor anchor = TextAnchor::UpperLeft;
  Colour colour = white;
  int maxCharacters = std::numeric_limits<int>::max();
  int maxWords = std::numeric_limits<int>::max();
  // The minimum thickness of underlines and strikethroughs; thinner lines could vanish between two
  // pixels.
  float minLineThickness = 0;
};

struct TextLine {
  // The line's clusters (see TextCluster), as indexes into the ShapedText: from `first` (included)
  // to `end` (excluded).
  std::size_t first = 0;
  std::size_t end = 0;
  // The width of the line without the white space at its end. That white space starts at the
  // cluster `trailingSpaceStart`.
  float width = 0;
  std::size_t trailingSpaceStart = 0;
  bool hasEllipsis = false;
  // These distances are measured downwards from the top of the text.
  float baseline = 0;
  float top = 0;
  float bottom = 0;
};

// Lays out a text: shapes it, breaks it into lines for a box, and places the lines. Repeats only
// what is necessary after a change. Works without a window.
class TextLayout {
 public:
  void SetText(std::string_view text, const TextFormat& format);

  // Returns the size that the text would have in this box. Does not change the lines.
  glm::vec2 Measure(const TextBox& box);
  // Whether the whole text fits into the box without breaking a word.
  bool Fits(const TextBox& box);
  // Returns the largest font size at which the text fits, in steps of an eighth of a pixel. Returns
  // `smallest` if it never fits.
  float FindFontSize(TextBox box, float smallest, float largest);

  // Breaks the text into lines and places them. Call this before the methods below.
  void Arrange(const TextBox& box);
  const std::vector<TextLine>& GetLines() const { return lines_; }
  glm::vec2 GetSize() const;
  // The number of characters before the first one that was cut off.
  int GetVisibleCharacterCount() const { return visibleCharacters_; }
  int GetCharacterCount() const { return static_cast<int>(shaped_.characterCount); }

  void AddTo(UiMesh& mesh, const TextPaint& paint) const;

 private:
  // The place of a cluster (see TextCluster) on its line. x is measured from the line's left end.
  struct Placed {
    std::size_t cluster = 0;
    std::size_t line = 0;
    float x = 0;
    float width = 0;
  };

  float GetFontSize(const TextCluster& cluster, const TextBox& box) const;
  float GetWidth(const TextCluster& cluster, const TextBox& box) const;
  const FontFace& GetFace() const;
  // Sets the line's `trailingSpaceStart` and `width`.
  void MeasureLine(TextLine& line, const TextBox& box) const;
  enum class Words { Whole, Broken };
  Words BreakLines(const TextBox& box, std::vector<TextLine>& lines) const;
  void StackLines(const TextBox& box, std::vector<TextLine>& lines) const;
  // Removes lines below the box, and shortens lines that are too wide.
  void CutOff(const TextBox& box);
  // Cuts off the end of a line to make it fit, and adds the ellipsis if the box wants one.
  void Shorten(TextLine& line, const TextBox& box);
  // Shapes the ellipsis at the first call, and stores it in `shaped_`, after the text itself.
  const TextCluster& GetEllipsis();
  void PlaceLine(std::size_t lineIndex, const TextBox& box);
  glm::vec2 GetOrigin(const TextLine& line, const TextPaint& paint) const;
  // Adds the cluster's glyphs, underline and strikethrough.
  void AddCluster(const Placed& placed, const TextPaint& paint, GlyphAtlas& atlas,
                  UiMesh& mesh) const;

  std::string text_;
  TextFormat format_;
  // The culture for which the text was shaped; nullptr at first.
  const Culture* culture_ = nullptr;
  ShapedText shaped_;
  // The number of clusters (see TextCluster) in the text itself. If an ellipsis was needed, its
  // cluster comes after them in `shaped_`.
  std::size_t clusterCount_ = 0;

  // The box for which `lines_` was calculated.
  std::optional<TextBox> box_;
  std::vector<TextLine> lines_;
  std::vector<Placed> placed_;
  int visibleCharacters_ = 0;
  // Temporary data. These are members instead of local variables, so that their memory can be
  // reused.
  std::vector<TextLine> measured_;
  std::vector<std::size_t> order_;
  std::vector<std::uint8_t> levels_;
  std::vector<std::int32_t> visualOrder_;
};

}  // namespace engine
