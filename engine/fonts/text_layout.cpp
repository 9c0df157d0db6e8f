#include "engine/fonts/text_layout.h"

#include <unicode/ubidi.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/services.h"
#include "engine/fonts/glyph_atlas.h"
#include "engine/fonts/ui_mesh.h"
#include "engine/text/culture.h"

namespace engine {

namespace {

// Because of rounding, a text may be slightly larger than the size that was calculated for it.
constexpr float textTolerance = 0.01f;

// These lengths are relative to the font size.
constexpr float italicSlant = 0.2f;
constexpr float spriteBottom = -0.15f;
constexpr float underlineHeight = -0.11f;
constexpr float strikethroughHeight = 0.3f;
constexpr float lineThickness = 0.06f;

// Returns the colour in which a stretch of text is drawn.
ByteColour GetInk(const TextLook& look, const Colour& textColour) {
  Colour ink = textColour;
  if (look.colour) {
    ink = FromBytes(*look.colour);
    ink.alpha *= textColour.alpha;
  } else if (look.sprite) {
    // Keep the colours of the sprite's picture. The text only makes it transparent.
    ink = white;
    ink.alpha = textColour.alpha;
  }
  ink.alpha = ink.alpha * static_cast<float>(look.alpha) / 255;
  return ToBytes(ink);
}

void AddPicture(UiMesh& mesh, const GlyphAtlas::Entry& picture, const glm::vec2& origin, float size,
                float slant, const ByteColour& colour) {
  if (picture.IsEmpty()) {
    return;
  }
  const std::size_t first = mesh.vertices.size();
  // Use pixels instead of UVs here, because the texture may still grow while the text is built.
  // TextLayout::AddTo converts them at the end.
  mesh.AddQuad(origin + picture.min * size, origin + picture.max * size, colour, picture.pixelMin,
               picture.pixelMax);
  if (slant != 0) {
    for (std::size_t index = first; index < mesh.vertices.size(); ++index) {
      glm::vec3& position = mesh.vertices[index].position;
      position.x += (position.y - origin.y) * slant;
    }
  }
}

}  // namespace

void TextLayout::SetText(std::string_view text, const TextFormat& format) {
  // Upper case letters and line breaks depend on the culture.
  const Culture& culture = Culture::GetCurrent();
  if (culture_ == &culture && text_ == text && format_ == format) {
    return;
  }
  text_ = text;
  format_ = format;
  shaped_ = ShapeText(text, format);
  clusterCount_ = shaped_.clusters.size();
  box_.reset();
  culture_ = &culture;
}

const FontFace& TextLayout::GetFace() const {
  return format_.font ? format_.font->GetFace() : Font::GetDefault()->GetFace();
}

float TextLayout::GetFontSize(const TextCluster& cluster, const TextBox& box) const {
  const TextLook& look = shaped_.looks[cluster.look];
  return look.size ? *look.size : box.fontSize * look.scale;
}

float TextLayout::GetWidth(const TextCluster& cluster, const TextBox& box) const {
  const float spacing = cluster.breakAfter == LineBreak::Required ? 0 : box.characterSpacing;
  return (cluster.advance + spacing) * GetFontSize(cluster, box);
}

glm::vec2 TextLayout::Measure(const TextBox& box) {
  BreakLines(box, measured_);
  float width = 0;
  for (const TextLine& line : measured_) {
    width = std::max(width, line.width);
  }
  // There is always at least one line, even if the text is empty.
  return {width, measured_.back().bottom};
}

bool TextLayout::Fits(const TextBox& box) {
  // There is always at least one line, even if the text is empty.
  if (BreakLines(box, measured_) == Words::Broken ||
      measured_.back().bottom > box.height + textTolerance) {
    return false;
  }
  return std::all_of(measured_.begin(), measured_.end(), [&box](const TextLine& line) {
    return line.width <= box.width + textTolerance;
  });
}

float TextLayout::FindFontSize(TextBox box, float smallest, float largest) {
  constexpr float step = 0.125f;
  const auto fits = [this, &box](float size) {
    box.fontSize = size;
    return Fits(box);
  };
  if (largest <= smallest) {
    return smallest;
  }
  if (fits(largest)) {
    return largest;
  }
  // Binary search for the largest number of steps above the smallest size at which the text fits.
  int tooManySteps = static_cast<int>(std::ceil((largest - smallest) / step));
  int steps = 0;
  while (tooManySteps - steps > 1) {
    const int middle = steps + (tooManySteps - steps) / 2;
    if (fits(smallest + static_cast<float>(middle) * step)) {
      steps = middle;
    } else {
      tooManySteps = middle;
    }
  }
  return smallest + static_cast<float>(steps) * step;
}

void TextLayout::MeasureLine(TextLine& line, const TextBox& box) const {
  line.trailingSpaceStart = line.end;
  while (line.trailingSpaceStart > line.first &&
         shaped_.clusters[line.trailingSpaceStart - 1].isSpace) {
    --line.trailingSpaceStart;
  }
  line.width = 0;
  for (std::size_t index = line.first; index < line.trailingSpaceStart; ++index) {
    line.width += GetWidth(shaped_.clusters[index], box);
  }
}

TextLayout::Words TextLayout::BreakLines(const TextBox& box, std::vector<TextLine>& lines) const {
  lines.clear();
  Words words = Words::Whole;
  std::size_t lineStart = 0;
  // Adds the current line. The next line starts at the cluster `end`.
  const auto endLine = [&](std::size_t end) {
    TextLine line;
    line.first = lineStart;
    line.end = end;
    MeasureLine(line, box);
    lines.push_back(line);
    lineStart = end;
  };

  float width = 0;
  // The last place so far where the line can be broken: the index of the cluster that would start
  // the next line.
  std::size_t possibleEnd = 0;
  for (std::size_t index = 0; index < clusterCount_; ++index) {
    const TextCluster& cluster = shaped_.clusters[index];
    width += GetWidth(cluster, box);
    // White space may reach beyond the box, because it is invisible there.
    const bool isTooWide = !cluster.isSpace && width > box.width + textTolerance;
    if (box.wraps && isTooWide && index > lineStart) {
      if (possibleEnd <= lineStart) {
        // The line consists of a single word, so break the word.
        words = Words::Broken;
        possibleEnd = index;
      }
      endLine(possibleEnd);
      // Go back to the start of the new line, and measure from there.
      index = lineStart;
      width = GetWidth(shaped_.clusters[index], box);
    }
    if (shaped_.clusters[index].breakAfter == LineBreak::Required) {
      endLine(index + 1);
      width = 0;
    } else if (shaped_.clusters[index].breakAfter == LineBreak::Allowed) {
      possibleEnd = index + 1;
    }
  }
  // An empty text has one empty line. A line break at the end of the text also starts an empty
  // line.
  if (lineStart < clusterCount_ || lines.empty() ||
      shaped_.clusters[clusterCount_ - 1].breakAfter == LineBreak::Required) {
    endLine(clusterCount_);
  }
  StackLines(box, lines);
  return words;
}

void TextLayout::StackLines(const TextBox& box, std::vector<TextLine>& lines) const {
  const FontFace& face = GetFace();
  float top = 0;
  for (TextLine& line : lines) {
    // The largest text determines the height of the line. An empty line is as high as normal text.
    const bool isEmpty = line.first == line.end;
    float largestSize = isEmpty ? box.fontSize : 0;
    for (std::size_t index = line.first; index < line.end; ++index) {
      largestSize = std::max(largestSize, GetFontSize(shaped_.clusters[index], box));
    }
    line.top = top;
    line.baseline = top + face.GetAscent() * largestSize;
    line.bottom = top + face.GetLineHeight() * largestSize;
    top += face.GetLineHeight() * largestSize * box.lineSpacing;
  }
}

void TextLayout::Arrange(const TextBox& box) {
  if (box_ == box) {
    return;
  }
  BreakLines(box, lines_);
  visibleCharacters_ = GetCharacterCount();
  if (box.overflow != TextOverflow::Overflow) {
    CutOff(box);
  }
  placed_.clear();
  for (std::size_t index = 0; index < lines_.size(); ++index) {
    PlaceLine(index, box);
  }
  box_ = box;
}

void TextLayout::CutOff(const TextBox& box) {
  const auto tooLow = std::find_if(lines_.begin(), lines_.end(), [&box](const TextLine& line) {
    return line.bottom > box.height + textTolerance;
  });
  const bool wantsEllipsis = box.overflow == TextOverflow::Ellipsis;
  // Keep at least one line for the ellipsis.
  const std::size_t minLines = wantsEllipsis ? 1 : 0;
  const std::size_t kept = std::max(static_cast<std::size_t>(tooLow - lines_.begin()), minLines);
  if (kept < lines_.size()) {
    const std::size_t firstHidden = lines_[kept].first;
    // If the text ends with a line break, its last line has no clusters and hides no characters.
    visibleCharacters_ =
        static_cast<int>(firstHidden < clusterCount_ ? shaped_.clusters[firstHidden].character
                                                     : shaped_.characterCount);
    lines_.resize(kept);
    if (wantsEllipsis) {
      Shorten(lines_.back(), box);
    }
  }
  for (TextLine& line : lines_) {
    if (line.width > box.width + textTolerance) {
      Shorten(line, box);
    }
  }
}

const TextCluster& TextLayout::GetEllipsis() {
  // The ellipsis is stored after the clusters of the text itself.
  const bool isShaped = shaped_.clusters.size() > clusterCount_;
  if (!isShaped) {
    TextFormat format = format_;
    format.markup = TextMarkup::Plain;
    const ShapedText ellipsis = ShapeText("…", format);
    TextCluster cluster = ellipsis.clusters.front();
    cluster.look = static_cast<std::uint32_t>(shaped_.looks.size());
    cluster.firstGlyph = static_cast<std::uint32_t>(shaped_.glyphs.size());
    cluster.character = shaped_.characterCount;
    shaped_.looks.push_back(ellipsis.looks.front());
    shaped_.glyphs.insert(shaped_.glyphs.end(), ellipsis.glyphs.begin(), ellipsis.glyphs.end());
    shaped_.clusters.push_back(cluster);
  }
  return shaped_.clusters.back();
}

void TextLayout::Shorten(TextLine& line, const TextBox& box) {
  float ellipsisWidth = 0;
  if (box.overflow == TextOverflow::Ellipsis) {
    line.hasEllipsis = true;
    ellipsisWidth = GetWidth(GetEllipsis(), box);
  }
  // Remove clusters from the end, together with the white space before them, until the rest fits.
  line.end = line.trailingSpaceStart;
  while (line.end > line.first && line.width > box.width - ellipsisWidth + textTolerance) {
    --line.end;
    visibleCharacters_ =
        std::min(visibleCharacters_, static_cast<int>(shaped_.clusters[line.end].character));
    MeasureLine(line, box);
    line.end = line.trailingSpaceStart;
  }
  line.width += ellipsisWidth;
}

void TextLayout::PlaceLine(std::size_t lineIndex, const TextBox& box) {
  const TextLine& line = lines_[lineIndex];
  order_.clear();
  levels_.clear();
  const std::uint8_t paragraphLevel =
      line.first < clusterCount_ ? shaped_.clusters[line.first].paragraphLevel : 0;
  float trailingSpaceWidth = 0;
  for (std::size_t index = line.first; index < line.end; ++index) {
    const TextCluster& cluster = shaped_.clusters[index];
    order_.push_back(index);
    if (index < line.trailingSpaceStart) {
      levels_.push_back(cluster.level);
    } else {
      // White space at the end of a line has the direction of the paragraph.
      levels_.push_back(paragraphLevel);
      trailingSpaceWidth += GetWidth(cluster, box);
    }
  }
  if (line.hasEllipsis) {
    // The ellipsis is stored after the clusters of the text itself.
    order_.push_back(clusterCount_);
    levels_.push_back(paragraphLevel);
  }
  visualOrder_.resize(order_.size());
  ubidi_reorderVisual(levels_.data(), static_cast<std::int32_t>(levels_.size()),
                      visualOrder_.data());
  // A line from right to left ends on the left. Its trailing white space lies outside the line's
  // width there, so it starts at a negative x.
  const bool isRightToLeft = paragraphLevel % 2 != 0;
  float x = isRightToLeft ? -trailingSpaceWidth : 0;
  for (const std::int32_t logical : visualOrder_) {
    const std::size_t cluster = order_[static_cast<std::size_t>(logical)];
    const float width = GetWidth(shaped_.clusters[cluster], box);
    placed_.push_back({cluster, lineIndex, x, width});
    x += width;
  }
}

glm::vec2 TextLayout::GetSize() const {
  float width = 0;
  for (const TextLine& line : lines_) {
    width = std::max(width, line.width);
  }
  return {width, lines_.empty() ? 0 : lines_.back().bottom};
}

glm::vec2 TextLayout::GetOrigin(const TextLine& line, const TextPaint& paint) const {
  const float freeHeight = paint.area.height - lines_.back().bottom;
  return {paint.area.x + (paint.area.width - line.width) * GetFractionOnLeft(paint.anchor),
          paint.area.MaxY() - freeHeight * GetFractionAbove(paint.anchor) - line.baseline};
}

void TextLayout::AddTo(UiMesh& mesh, const TextPaint& paint) const {
  GlyphAtlas& atlas = GetService<GlyphAtlas>();
  const std::size_t firstVertex = mesh.vertices.size();
  for (const Placed& placed : placed_) {
    const TextCluster& cluster = shaped_.clusters[placed.cluster];
    if (std::cmp_less(cluster.character, paint.maxCharacters) &&
        std::cmp_less(cluster.word, paint.maxWords)) {
      AddCluster(placed, paint, atlas, mesh);
    }
  }
  // AddCluster has stored positions in pixels. Convert them to UVs now that the texture has its
  // final size.
  const glm::vec2 textureSize = atlas.GetTextureSize();
  for (std::size_t index = firstVertex; index < mesh.vertices.size(); ++index) {
    mesh.vertices[index].uv /= textureSize;
  }
}

void TextLayout::AddCluster(const Placed& placed, const TextPaint& paint, GlyphAtlas& atlas,
                            UiMesh& mesh) const {
  const TextCluster& cluster = shaped_.clusters[placed.cluster];
  const TextLook& look = shaped_.looks[cluster.look];
  const float size = GetFontSize(cluster, *box_);
  const ByteColour ink = GetInk(look, paint.colour);
  const float slant = HasStyle(look.styles, TextStyles::Italic) ? italicSlant : 0;
  const glm::vec2 start = GetOrigin(lines_[placed.line], paint) + glm::vec2(placed.x, 0);
  glm::vec2 pen = start;
  for (std::uint32_t index = 0; index < cluster.glyphCount; ++index) {
    const ShapedGlyph& glyph = shaped_.glyphs[cluster.firstGlyph + index];
    const bool isSprite = glyph.face == nullptr;
    if (isSprite) {
      constexpr float noSlant = 0;
      AddPicture(mesh, atlas.GetSprite(shaped_.sprites[glyph.glyph]),
                 pen + glm::vec2(glyph.x, spriteBottom) * size, size, noSlant, ink);
    } else {
      AddPicture(mesh, atlas.GetGlyph(*glyph.face, glyph.glyph, glyph.weight),
                 pen + glm::vec2(glyph.x, glyph.y) * size, size, slant, ink);
    }
    pen.x += glyph.advance * size;
  }
  const auto addLine = [&](float height) {
    const GlyphAtlas::Entry block = atlas.GetBlock();
    const float halfThickness = std::max(lineThickness * size, paint.minLineThickness) / 2;
    mesh.AddQuad(start + glm::vec2(0, height * size - halfThickness),
                 start + glm::vec2(placed.width, height * size + halfThickness), ink,
                 block.pixelMin, block.pixelMax);
  };
  if (HasStyle(look.styles, TextStyles::Underline)) {
    addLine(underlineHeight);
  }
  if (HasStyle(look.styles, TextStyles::Strikethrough)) {
    addLine(strikethroughHeight);
  }
}

}  // namespace engine
