#pragma once

#include <string_view>

#include "engine/fonts/text_layout.h"

namespace engine {

enum class HorizontalOverflow { Wrap = 0, Overflow = 1 };
ENGINE_ENUMERATION(HorizontalOverflow, Wrap, Overflow);
enum class VerticalOverflow { Truncate = 0, Overflow = 1 };
ENGINE_ENUMERATION(VerticalOverflow, Truncate, Overflow);

struct TextGenerationSettings {
  Ref<Font> font;
  int fontSize = 14;
  FontStyle fontStyle = FontStyle::Normal;
  TextMarkup markup = TextMarkup::Rich;
  float lineSpacing = 1;
  HorizontalOverflow horizontalOverflow = HorizontalOverflow::Wrap;
  VerticalOverflow verticalOverflow = VerticalOverflow::Truncate;
  glm::vec2 extents{0};
};

// Lays out a text with an integer font size, and tells how much of it is visible. Calling Populate
// again is cheap if only `fontSize` or `extents` has changed.
class TextGenerator {
 public:
  // Returns false if the font size is 0 or less.
  bool Populate(std::string_view text, const TextGenerationSettings& settings);

  // The number of characters before the first one that was cut off. If nothing was cut off, this is
  // the length of the whole text, including its markup.
  int GetVisibleCharacterCount() const { return visibleCharacterCount_; }
  glm::vec2 GetSize() const { return layout_.GetSize(); }
  const TextLayout& GetLayout() const { return layout_; }

 private:
  TextLayout layout_;
  int visibleCharacterCount_ = 0;
};

}  // namespace engine
