#include "engine/fonts/text_generator.h"

namespace engine {

bool TextGenerator::Populate(std::string_view text, const TextGenerationSettings& settings) {
  visibleCharacterCount_ = 0;
  if (settings.fontSize <= 0) {
    return false;
  }
  // This cast works because both types have the same values for normal, bold and italic.
  const auto styles = static_cast<TextStyles>(settings.fontStyle);
  layout_.SetText(text, {settings.font, styles, settings.markup, nullptr});

  TextBox box;
  box.fontSize = static_cast<float>(settings.fontSize);
  box.lineSpacing = settings.lineSpacing;
  box.wraps = settings.horizontalOverflow == HorizontalOverflow::Wrap;
  box.width = box.wraps ? settings.extents.x : TextBox::unlimited;
  if (settings.verticalOverflow == VerticalOverflow::Truncate) {
    box.height = settings.extents.y;
    box.overflow = TextOverflow::Truncate;
  }
  layout_.Arrange(box);
  // If nothing was cut off, also count the characters of the markup, because callers compare the
  // result with the length of the whole text.
  const int visible = layout_.GetVisibleCharacterCount();
  visibleCharacterCount_ = visible == layout_.GetCharacterCount() ? CountCharacters(text) : visible;
  return true;
}

}  // namespace engine
