#include "engine/fonts/text_shaping.h"

#include <hb.h>
#include <unicode/ubidi.h>
#include <unicode/ubrk.h>
#include <unicode/uchar.h>
#include <unicode/uscript.h>
#include <unicode/ustring.h>
#include <unicode/utf16.h>

#include <algorithm>
#include <span>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/fonts/font_faces.h"
#include "engine/text/culture.h"
#include "engine/text/text.h"

namespace engine {

namespace {

// Objects of HarfBuzz and ICU. All texts share them, because they are expensive to create.
class ShapingTools {
 public:
  ShapingTools() : buffer_(hb_buffer_create()), directions_(ubidi_open()) {}
  ~ShapingTools() {
    hb_buffer_destroy(buffer_);
    ubidi_close(directions_);
    ubrk_close(lineBreaks_);
  }
  ShapingTools(const ShapingTools&) = delete;
  ShapingTools& operator=(const ShapingTools&) = delete;

  hb_buffer_t* GetBuffer() const { return buffer_; }
  UBiDi* GetDirections() const { return directions_; }
  UBreakIterator* GetLineBreaks(const Culture& culture) {
    if (culture_ != &culture) {
      ubrk_close(lineBreaks_);
      UErrorCode error = U_ZERO_ERROR;
      lineBreaks_ = ubrk_open(UBRK_LINE, culture.GetName().c_str(), nullptr, 0, &error);
      if (U_FAILURE(error)) {
        lineBreaks_ = nullptr;
        throw InvalidOperationError("ICU cannot load its rules for line breaks.");
      }
      culture_ = &culture;
    }
    return lineBreaks_;
  }

 private:
  hb_buffer_t* buffer_;
  UBiDi* directions_;
  UBreakIterator* lineBreaks_ = nullptr;
  const Culture* culture_ = nullptr;
};

// The space on each side of an inline sprite, relative to the font size.
constexpr float spriteMargin = 0.16f;

constexpr bool EndsLine(char32_t character) {
  return character == '\n' || character == 0x2028 || character == 0x2029;
}

// Whether the character uses the font and script of the character before it, like a combining
// accent.
bool JoinsNeighbour(char32_t character) {
  const auto code = static_cast<UChar32>(character);
  return u_hasBinaryProperty(code, UCHAR_DEFAULT_IGNORABLE_CODE_POINT) ||
         u_getCombiningClass(code) != 0 || (U_GET_GC_MASK(code) & U_GC_M_MASK) != 0;
}

// Returns USCRIPT_COMMON for characters that belong to no particular script, such as spaces, digits
// and accents.
UScriptCode GetScript(UChar32 character) {
  UErrorCode error = U_ZERO_ERROR;
  const UScriptCode script = uscript_getScript(character, &error);
  return script == USCRIPT_INHERITED ? USCRIPT_COMMON : script;
}

// A stretch of text that the shaper processes in one call.
struct ShapingRun {
  std::size_t start = 0;
  std::size_t end = 0;
  std::uint32_t look = 0;
  std::uint8_t level = 0;
  UScriptCode script = USCRIPT_COMMON;
  const FontFace* face = nullptr;
  // Bold if the strokes must be widened, because the font has no bold face.
  FontWeight weight = FontWeight::Regular;
  enum class Kind { Text, Sprite, LineEnd } kind = Kind::Text;
};

class TextShaper {
 public:
  TextShaper(std::string_view text, const TextFormat& format)
      : format_(format),
        culture_(Culture::GetCurrent()),
        tools_(GetService<ShapingTools>()),
        face_(format.font ? format.font->GetFace() : Font::GetDefault()->GetFace()),
        marked_(ReadMarkup(text, format.styles, format.markup)) {}

  ShapedText Shape() {
    for (const MarkedText::Stretch& stretch : marked_.stretches) {
      result_.looks.push_back(stretch.look);
    }
    if (!marked_.text.empty()) {
      FindDirections();
      FindRuns();
      for (const ShapingRun& run : runs_) {
        const std::size_t first = result_.clusters.size();
        ShapeRun(run);
        CompleteClusters(run, first);
      }
      FindLineBreaks();
    }
    return std::move(result_);
  }

 private:
  const UChar* GetText() const { return marked_.text.data(); }
  std::int32_t GetLength() const { return static_cast<std::int32_t>(marked_.text.size()); }

  void FindDirections() {
    UErrorCode error = U_ZERO_ERROR;
    ubidi_setPara(tools_.GetDirections(), GetText(), GetLength(), UBIDI_DEFAULT_LTR, nullptr,
                  &error);
    const UBiDiLevel* const levels =
        U_SUCCESS(error) ? ubidi_getLevels(tools_.GetDirections(), &error) : nullptr;
    if (levels == nullptr) {
      throw InvalidOperationError("ICU cannot find the directions of the text.");
    }
    levels_ = {levels, marked_.text.size()};
  }

  // Sets the face and weight of `run`, which consists of one character and is not in `runs_` yet.
  void ChooseFace(char32_t character, ShapingRun& run) const {
    const bool followsSimilarText = !runs_.empty() && runs_.back().kind == ShapingRun::Kind::Text &&
                                    runs_.back().look == run.look;
    if (followsSimilarText && JoinsNeighbour(character)) {
      run.face = runs_.back().face;
      run.weight = runs_.back().weight;
      return;
    }
    run.face = &face_;
    if (!face_.HasCharacter(character)) {
      const FontFace* const fallback = GetService<FontFaces>().FindFallback(character);
      if (fallback != nullptr) {
        run.face = fallback;
      }
    }
    if (HasStyle(marked_.stretches[run.look].look.styles, TextStyles::Bold)) {
      const FontFace* const bold = GetService<FontFaces>().FindBold(*run.face);
      if (bold != nullptr) {
        run.face = bold;
      } else {
        run.weight = FontWeight::Bold;
      }
    }
  }

  // Makes a run of each character, and joins it with the run before it if possible.
  void FindRuns() {
    std::size_t stretch = 0;
    std::size_t index = 0;
    while (index < marked_.text.size()) {
      ShapingRun next;
      next.start = index;
      UChar32 code = 0;
      U16_NEXT(marked_.text.data(), index, marked_.text.size(), code);
      next.end = index;
      while (stretch + 1 < marked_.stretches.size() &&
             marked_.stretches[stretch + 1].start <= next.start) {
        ++stretch;
      }
      next.look = static_cast<std::uint32_t>(stretch);
      next.level = levels_[next.start];
      const TextLook& look = marked_.stretches[stretch].look;
      if (EndsLine(static_cast<char32_t>(code))) {
        next.kind = ShapingRun::Kind::LineEnd;
      } else if (look.sprite) {
        next.kind = ShapingRun::Kind::Sprite;
      } else {
        ChooseFace(static_cast<char32_t>(code), next);
        next.script = GetScript(code);
      }
      if (!Extend(next)) {
        runs_.push_back(next);
      }
    }
  }

  // Adds the next character to the last run and returns true, if it has the same properties.
  bool Extend(const ShapingRun& next) {
    if (runs_.empty() || next.kind != ShapingRun::Kind::Text) {
      return false;
    }
    ShapingRun& run = runs_.back();
    const bool sameScript =
        run.script == next.script || run.script == USCRIPT_COMMON || next.script == USCRIPT_COMMON;
    if (run.kind != next.kind || run.look != next.look || run.level != next.level ||
        run.face != next.face || !sameScript) {
      return false;
    }
    run.end = next.end;
    if (run.script == USCRIPT_COMMON) {
      run.script = next.script;
    }
    return true;
  }

  void ShapeRun(const ShapingRun& run) {
    switch (run.kind) {
      case ShapingRun::Kind::Text:
        ShapeGlyphs(run);
        break;
      case ShapingRun::Kind::Sprite:
        AddSprite(run);
        break;
      case ShapingRun::Kind::LineEnd:
        starts_.push_back(run.start);
        result_.clusters.push_back({});
        break;
    }
  }

  void ShapeGlyphs(const ShapingRun& run) {
    hb_buffer_t* const buffer = tools_.GetBuffer();
    hb_buffer_clear_contents(buffer);
    // Pass the text around the run as well. The shaper needs it to connect letters across runs, for
    // example in an Arabic word whose colour changes.
    hb_buffer_add_utf16(buffer, reinterpret_cast<const std::uint16_t*>(GetText()), GetLength(),
                        static_cast<unsigned>(run.start), static_cast<int>(run.end - run.start));
    const bool isRightToLeft = run.level % 2 != 0;
    hb_buffer_set_direction(buffer, isRightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    if (run.script != USCRIPT_COMMON) {
      hb_buffer_set_script(buffer, hb_script_from_string(uscript_getShortName(run.script), -1));
    }
    // Set the language, because some characters look different in different languages.
    hb_buffer_set_language(buffer, hb_language_from_string(culture_.GetName().c_str(), -1));
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(run.face->GetShaper(), buffer, nullptr, 0);
    AddShapedGlyphs(run);
  }

  // Copies the glyphs of a run from HarfBuzz's buffer to the result, and groups them into clusters.
  void AddShapedGlyphs(const ShapingRun& run) {
    hb_buffer_t* const buffer = tools_.GetBuffer();
    unsigned count = 0;
    const hb_glyph_info_t* const infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* const positions = hb_buffer_get_glyph_positions(buffer, &count);
    const std::size_t firstCluster = result_.clusters.size();
    constexpr float unit = 1.0f / FontFace::shaperScale;
    for (unsigned index = 0; index < count; ++index) {
      const bool startsCluster = index == 0 || infos[index].cluster != infos[index - 1].cluster;
      if (startsCluster) {
        TextCluster cluster;
        cluster.firstGlyph = static_cast<std::uint32_t>(result_.glyphs.size());
        result_.clusters.push_back(cluster);
        starts_.push_back(infos[index].cluster);
      }
      const hb_glyph_position_t& position = positions[index];
      const ShapedGlyph glyph{run.face,
                              run.weight,
                              infos[index].codepoint,
                              static_cast<float>(position.x_offset) * unit,
                              static_cast<float>(position.y_offset) * unit,
                              static_cast<float>(position.x_advance) * unit};
      result_.glyphs.push_back(glyph);
      result_.clusters.back().glyphCount++;
      result_.clusters.back().advance += glyph.advance;
    }
    // HarfBuzz returns the glyphs from left to right, but the clusters must be in reading order.
    const bool isRightToLeft = run.level % 2 != 0;
    if (isRightToLeft) {
      const auto first = static_cast<std::ptrdiff_t>(firstCluster);
      std::reverse(result_.clusters.begin() + first, result_.clusters.end());
      std::reverse(starts_.begin() + first, starts_.end());
    }
  }

  void AddSprite(const ShapingRun& run) {
    TextCluster cluster;
    const Ref<TextSprites> sheet = format_.sprites ? format_.sprites : TextSprites::GetDefault();
    const Ref<Sprite> sprite = sheet ? sheet->Find(*result_.looks[run.look].sprite) : Ref<Sprite>();
    // A missing sprite still gets a cluster, because it counts as a character.
    if (sprite && sprite->GetSize().y > 0) {
      cluster.firstGlyph = static_cast<std::uint32_t>(result_.glyphs.size());
      cluster.glyphCount = 1;
      cluster.advance = sprite->GetSize().x / sprite->GetSize().y + 2 * spriteMargin;
      result_.glyphs.push_back({nullptr, FontWeight::Regular,
                                static_cast<std::uint32_t>(result_.sprites.size()), spriteMargin, 0,
                                cluster.advance});
      result_.sprites.push_back(sprite);
    }
    starts_.push_back(run.start);
    result_.clusters.push_back(cluster);
  }

  // Sets the look, direction, characters and word of a run's clusters.
  void CompleteClusters(const ShapingRun& run, std::size_t first) {
    for (std::size_t index = first; index < result_.clusters.size(); ++index) {
      TextCluster& cluster = result_.clusters[index];
      const std::size_t start = starts_[index];
      const std::size_t end = index + 1 < starts_.size() ? starts_[index + 1] : run.end;
      cluster.look = run.look;
      cluster.level = run.level;
      cluster.character = result_.characterCount;
      cluster.characterCount = static_cast<std::uint32_t>(
          u_countChar32(GetText() + start, static_cast<std::int32_t>(end - start)));
      result_.characterCount += cluster.characterCount;
      cluster.isSpace = u_isUWhiteSpace(marked_.text[start]) != 0;
      if (!cluster.isSpace && afterSpace_) {
        ++words_;
      }
      afterSpace_ = cluster.isSpace;
      // Spaces belong to the word before them, or to the first word at the start of the text.
      cluster.word = words_ > 0 ? words_ - 1 : 0;
      if (run.kind == ShapingRun::Kind::LineEnd) {
        cluster.breakAfter = LineBreak::Required;
      }
    }
  }

  // Sets the possible line breaks, and the direction of each cluster's paragraph.
  void FindLineBreaks() {
    UBreakIterator* const breaks = tools_.GetLineBreaks(culture_);
    UErrorCode error = U_ZERO_ERROR;
    ubrk_setText(breaks, GetText(), GetLength(), &error);
    UBiDiLevel paragraphLevel = 0;
    std::int32_t paragraphEnd = 0;
    std::int32_t next = ubrk_first(breaks);
    for (std::size_t index = 0; index < result_.clusters.size(); ++index) {
      TextCluster& cluster = result_.clusters[index];
      const auto start = static_cast<std::int32_t>(starts_[index]);
      if (start >= paragraphEnd) {
        ubidi_getParagraph(tools_.GetDirections(), start, nullptr, &paragraphEnd, &paragraphLevel,
                           &error);
      }
      cluster.paragraphLevel = paragraphLevel;
      const std::int32_t end =
          index + 1 < starts_.size() ? static_cast<std::int32_t>(starts_[index + 1]) : GetLength();
      // Skip breaks within the cluster, because its glyphs can't be separated.
      while (next != UBRK_DONE && next < end) {
        next = ubrk_next(breaks);
      }
      if (next == end && cluster.breakAfter == LineBreak::None) {
        cluster.breakAfter = LineBreak::Allowed;
      }
    }
  }

  const TextFormat& format_;
  const Culture& culture_;
  ShapingTools& tools_;
  const FontFace& face_;
  const MarkedText marked_;
  std::span<const UBiDiLevel> levels_;
  std::vector<ShapingRun> runs_;
  // Where in the text each cluster begins.
  std::vector<std::size_t> starts_;
  // The number of words so far.
  std::uint32_t words_ = 0;
  // Whether the next character that isn't a space starts a word.
  bool afterSpace_ = true;
  ShapedText result_;
};

}  // namespace

ShapedText ShapeText(std::string_view text, const TextFormat& format) {
  return TextShaper(text, format).Shape();
}

int CountCharacters(std::string_view text) {
  int count = 0;
  for (const char16_t unit : ToUtf16(text)) {
    // The second half of a surrogate pair belongs to the same character as the first.
    const bool startsCharacter = !U16_IS_TRAIL(unit);
    // ReadMarkup removes carriage returns.
    if (startsCharacter && unit != u'\r') {
      ++count;
    }
  }
  return count;
}

}  // namespace engine
