#include "engine/fonts/text_layout.h"

#include <unicode/ubidi.h>

#include <algorithm>
#include <cmath>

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

ByteColour GetInk(const TextLook& look, const Colour& colour) {
  Colour ink = look.colour ? FromBytes(*look.colour) : look.sprite ? white : colour;
  ink.alpha = (look.colour ? ink.alpha : 1) * colour.alpha * static_cast<float>(look.alpha) / 255;
  return ToBytes(ink);
}

void AddPicture(UiMesh& mesh, const GlyphAtlas::Entry& picture, const glm::vec2& origin, float size,
                float slant, const ByteColour& colour) {
  if (picture.IsEmpty()) {
    return;
  }
  const std::size_t first = mesh.vertices.size();
  // Use pixels instead of UVs here, because the texture may still grow while the text is built.
  // AddTo converts them at the end.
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
  return {width, measured_.back().bottom};
}

bool TextLayout::Fits(const TextBox& box) {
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
  if (largest <= smallest || fits(largest)) {
    return std::max(smallest, largest);
  }
  // Binary search for the number of steps above the smallest size. `tooMany` is known to be too
  // large.
  int tooMany = static_cast<int>(std::ceil((largest - smallest) / step));
  int steps = 0;
  while (tooMany - steps > 1) {
    const int middle = steps + (tooMany - steps) / 2;
    (fits(smallest + static_cast<float>(middle) * step) ? steps : tooMany) = middle;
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
  std::size_t first = 0;
  const auto endLine = [&](std::size_t end) {
    TextLine line;
    line.first = first;
    line.end = end;
    MeasureLine(line, box);
    lines.push_back(line);
    first = end;
  };

  float width = 0;
  // The last place so far where the line can be broken: the index of the cluster that would start
  // the next line.
  std::size_t possibleEnd = 0;
  for (std::size_t index = 0; index < clusterCount_; ++index) {
    const TextCluster& cluster = shaped_.clusters[index];
    width += GetWidth(cluster, box);
    if (box.wraps && !cluster.isSpace && width > box.width + textTolerance && index > first) {
      if (possibleEnd <= first) {
        words = Words::Broken;
        possibleEnd = index;
      }
      endLine(possibleEnd);
      index = first;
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
  if (first < clusterCount_ || lines.empty() ||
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
    float size = line.first == line.end ? box.fontSize : 0;
    for (std::size_t index = line.first; index < line.end; ++index) {
      size = std::max(size, GetFontSize(shaped_.clusters[index], box));
    }
    line.top = top;
    line.baseline = top + face.GetAscent() * size;
    line.bottom = top + face.GetLineHeight() * size;
    top += face.GetLineHeight() * size * box.lineSpacing;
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
  if (tooLow != lines_.end()) {
    // Keep at least one line for the ellipsis.
    const std::size_t kept = std::max<std::size_t>(
        static_cast<std::size_t>(tooLow - lines_.begin()), wantsEllipsis ? 1 : 0);
    if (kept < lines_.size()) {
      visibleCharacters_ = static_cast<int>(lines_[kept].first < clusterCount_
                                                ? shaped_.clusters[lines_[kept].first].character
                                                : shaped_.characterCount);
      lines_.resize(kept);
      if (wantsEllipsis) {
        Shorten(lines_.back(), box);
      }
    }
  }
  for (TextLine& line : lines_) {
    if (line.width > box.width + textTolerance) {
      Shorten(line, box);
    }
  }
}

void TextLayout::Shorten(TextLine& line, const TextBox& box) {
  float ellipsisWidth = 0;
  if (box.overflow == TextOverflow::Ellipsis) {
    if (shaped_.clusters.size() == clusterCount_) {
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
    line.hasEllipsis = true;
    ellipsisWidth = GetWidth(shaped_.clusters.back(), box);
  }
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
  float spaceBehind = 0;
  for (std::size_t index = line.first; index < line.end; ++index) {
    const TextCluster& cluster = shaped_.clusters[index];
    order_.push_back(index);
    // White space at the end of a line has the direction of the paragraph.
    levels_.push_back(index < line.trailingSpaceStart ? cluster.level : paragraphLevel);
    spaceBehind += index < line.trailingSpaceStart ? 0 : GetWidth(cluster, box);
  }
  if (line.hasEllipsis) {
    order_.push_back(clusterCount_);
    levels_.push_back(paragraphLevel);
  }
  visualOrder_.resize(order_.size());
  ubidi_reorderVisual(levels_.data(), static_cast<std::int32_t>(levels_.size()),
                      visualOrder_.data());
  float x = paragraphLevel % 2 != 0 ? -spaceBehind : 0;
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
    if (static_cast<std::int64_t>(cluster.character) >= paint.maxCharacters ||
        static_cast<std::int64_t>(cluster.word) >= paint.maxWords) {
      continue;
    }
    const TextLook& look = shaped_.looks[cluster.look];
    const float size = GetFontSize(cluster, *box_);
    const ByteColour ink = GetInk(look, paint.colour);
    const float slant = HasStyle(look.styles, TextStyles::Italic) ? italicSlant : 0;
    const glm::vec2 start = GetOrigin(lines_[placed.line], paint) + glm::vec2(placed.x, 0);
    glm::vec2 pen = start;
    for (std::uint32_t index = 0; index < cluster.glyphCount; ++index) {
      const ShapedGlyph& glyph = shaped_.glyphs[cluster.firstGlyph + index];
      if (glyph.face == nullptr) {
        AddPicture(mesh, atlas.GetSprite(shaped_.sprites[glyph.glyph]),
                   pen + glm::vec2(glyph.x, spriteBottom) * size, size, 0, ink);
      } else {
        AddPicture(mesh, atlas.GetGlyph(*glyph.face, glyph.glyph, glyph.weight),
                   pen + glm::vec2(glyph.x, glyph.y) * size, size, slant, ink);
      }
      pen.x += glyph.advance * size;
    }
    const auto addLine = [&](TextStyles style, float height) {
      if (HasStyle(look.styles, style)) {
        const GlyphAtlas::Entry block = atlas.GetBlock();
        const float half = std::max(lineThickness * size, paint.minLineThickness) / 2;
        mesh.AddQuad(start + glm::vec2(0, height * size - half),
                     start + glm::vec2(placed.width, height * size + half), ink, block.pixelMin,
                     block.pixelMax);
      }
    };
    addLine(TextStyles::Underline, underlineHeight);
    addLine(TextStyles::Strikethrough, strikethroughHeight);
  }
  const glm::vec2 textureSize = atlas.GetTextureSize();
  for (std::size_t index = firstVertex; index < mesh.vertices.size(); ++index) {
    mesh.vertices[index].uv /= textureSize;
  }
}

Rectangle TextLayout::GetCaret(int character, const TextPaint& paint) const {
  const TextLine* line = &lines_.back();
  float x = 0;
  for (const Placed& placed : placed_) {
    const TextCluster& cluster = shaped_.clusters[placed.cluster];
    const int into = character - static_cast<int>(cluster.character);
    const int count = static_cast<int>(cluster.characterCount);
    const bool isLast = character == GetCharacterCount() && into == count &&
                        cluster.breakAfter != LineBreak::Required;
    if (placed.cluster < clusterCount_ && into >= 0 && (into < count || isLast)) {
      const float share = static_cast<float>(into) / static_cast<float>(count);
      x = placed.x + placed.width * (cluster.level % 2 != 0 ? 1 - share : share);
      line = &lines_[placed.line];
      break;
    }
  }
  const glm::vec2 origin = GetOrigin(*line, paint);
  const float top = origin.y + line->baseline - line->top;
  return Rectangle::FromEdges(origin.x + x, top - (line->bottom - line->top), origin.x + x, top);
}

int TextLayout::FindCharacter(const glm::vec2& point, const TextPaint& paint) const {
  int best = 0;
  // Compare the vertical distance first, so that the line at the point's height is preferred.
  glm::vec2 bestDistance(TextBox::unlimited);
  for (int character = 0; character <= GetCharacterCount(); ++character) {
    const Rectangle caret = GetCaret(character, paint);
    const float above = std::max({caret.y - point.y, point.y - caret.MaxY(), 0.0f});
    const float beside = std::abs(caret.x - point.x);
    if (above < bestDistance.x || (above == bestDistance.x && beside < bestDistance.y)) {
      bestDistance = {above, beside};
      best = character;
    }
  }
  return best;
}

}  // namespace engine
