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

// Lays a text out with whole font sizes, and tells how much of it can be seen. Populating it again
// costs little when only the size or the extents have changed.
class TextGenerator {
 public:
  // Fails without a font size.
  bool Populate(std::string_view text, const TextGenerationSettings& settings);

  // All characters of the text, its markup included, when none was cut off.
  int GetVisibleCharacterCount() const { return visibleCharacterCount_; }
  glm::vec2 GetSize() const { return layout_.GetSize(); }
  const TextLayout& GetLayout() const { return layout_; }

 private:
  TextLayout layout_;
  int visibleCharacterCount_ = 0;
};

}  // namespace engine
