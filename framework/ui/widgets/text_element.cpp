#include "framework/ui/widgets/text_element.h"

#include <utility>

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void TextElement::Describe(engine::TypeBuilder<TextElement>& type) {
  type.Base<engine::BitmapText>();
  type.Base<IDebugLogType>();
  ENGINE_MEMBERS(TextElement, bestFitFontGroup_);
}
ENGINE_REGISTER_TYPE(TextElement);

void TextElement::SetText(std::string text) {
  if (text == GetText()) {
    return;
  }
  // Before OnEnabled, the original font isn't known yet. OnEnabled will fit the text.
  if (initialFontSize_ && bestFitFontGroup_) {
    RefreshBestFit(text);
  }
  BitmapText::SetText(std::move(text));
}

engine::TextGenerationSettings TextElement::GetInitialSettings() const {
  engine::TextGenerationSettings settings = GetGenerationSettings({});
  if (initialFontSize_) {
    settings.font = initialFont_;
    settings.fontSize = *initialFontSize_;
  }
  return settings;
}

float TextElement::GetPreferredWidth() const {
  return Measure(GetInitialSettings(), engine::TextBox::unlimited).x;
}

float TextElement::GetPreferredHeight() const {
  return Measure(GetInitialSettings(), GetPixelAdjustedRectangle().width).y;
}

void TextElement::OnEnabled() {
  BitmapText::OnEnabled();
  if (!initialFontSize_) {
    initialFont_ = GetFont();
    initialFontSize_ = GetFontSize();
    RefreshOnChange();
  }
}

void TextElement::OnDisabled() {
  cachedTextGeneratorForBestFit_.reset();
  BitmapText::OnDisabled();
}

void TextElement::OnRectTransformChanged() {
  BitmapText::OnRectTransformChanged();
  RefreshOnChange();
}

void TextElement::OnParentChanged() {
  BitmapText::OnParentChanged();
  RefreshOnChange();
}

void TextElement::OnCanvasHierarchyChanged() {
  BitmapText::OnCanvasHierarchyChanged();
  RefreshOnChange();
}

void TextElement::RefreshOnChange() {
  if (IsActiveAndEnabled() && initialFontSize_ && bestFitFontGroup_) {
    RefreshBestFit(GetText());
  }
}

void TextElement::RefreshBestFit(const std::string& text) {
  const glm::vec2 extents = GetPixelAdjustedRectangle().Size();
  if (extents.x > 0 && extents.y > 0) {
    const engine::Ref<engine::Font> font = FindBestFont(text, extents);
    const int fontSize = FindLargestFontSizeFittingBounds(text, font, extents);
    if (fontSize > 0) {
      SetFont(font);
      SetFontSize(fontSize);
      return;
    }
  }
  // No size fits, so keep the current one.
  SetFont(bestFitFontGroup_->GetBestFontForSize(GetFontSize()));
}

bool TextElement::FitsExtents(const std::string& text, const engine::Ref<engine::Font>& font,
                              int fontSize, const glm::vec2& extents) {
  if (!cachedTextGeneratorForBestFit_) {
    cachedTextGeneratorForBestFit_.emplace();
  }
  engine::TextGenerationSettings settings = GetGenerationSettings(extents);
  settings.font = font;
  settings.fontSize = fontSize;
  return cachedTextGeneratorForBestFit_->Populate(text, settings) &&
         cachedTextGeneratorForBestFit_->GetVisibleCharacterCount() >=
             engine::CountCharacters(text);
}

engine::Ref<engine::Font> TextElement::FindBestFont(const std::string& text,
                                                    const glm::vec2& extents) {
  for (const engine::Ref<engine::Font>& font : bestFitFontGroup_->GetFonts()) {
    // Choose the first font that must shrink to fit, because enlarging a smaller one would blur it.
    if (!FitsExtents(text, font, font->GetNativeSize(), extents)) {
      return font;
    }
  }
  return bestFitFontGroup_->GetLargestFont();
}

int TextElement::FindLargestFontSizeFittingBounds(const std::string& text,
                                                  const engine::Ref<engine::Font>& font,
                                                  const glm::vec2& extents) {
  int minimum = GetBestFitMinimum();
  int maximum = GetBestFitMaximum();
  while (minimum <= maximum) {
    const int middle = (minimum + maximum) / 2;
    if (FitsExtents(text, font, middle, extents)) {
      minimum = middle + 1;
    } else {
      maximum = middle - 1;
    }
  }
  // `minimum` is now the smallest size that doesn't fit. If not even the best-fit minimum fits, use
  // the next smaller size.
  return minimum - 1;
}

}  // namespace Brumbold::Ui
