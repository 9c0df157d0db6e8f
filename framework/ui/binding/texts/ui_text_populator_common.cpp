/*
 * Carries the values of a text node to a text component. Setup has the subclass capture the
 * fallbacks through Initialise and InitialiseFont, and Refresh relies on these values.
 */
#include "framework/ui/binding/texts/ui_text_populator_common.h"

#include <utility>

#include "engine/text/numbers.h"
#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiTextPopulatorCommon::Describe(engine::TypeBuilder<UiTextPopulatorCommon>& type) {
  type.Base<UiPopulator>();
  type.Member("mode", &UiTextPopulatorCommon::mode_).Private();
}

bool UiTextPopulatorCommon::Setup() {
  if (!GetTextComponent() || !GetTextNode()) {
    return false;
  }
  Initialise();
  return true;
}

void UiTextPopulatorCommon::InitialiseFont(FontValue font, float fontSize) {
  const engine::Ref<UiDataStorageNodeTextCommon> node = GetTextNode();
  colourValue_ = ColourValue(node, node->colour, GetTextComponent()->GetColour());
  fontValue_ = std::move(font);
  fontSize_ = FloatValue(node, node->fontSize, fontSize);
  fontScale_ = FloatValue(node, node->fontScale, 1);
}

void UiTextPopulatorCommon::Refresh() {
  const engine::Ref<engine::TextGraphic> component = GetTextComponent();
  component->SetColour(colourValue_.GetValue());
  component->SetFont(fontValue_.GetValue());
  RefreshLook();
  // For example, a size of 24 with a scale of 1.5 gives 36.
  const int fontSize = engine::SaturatingCast<int>(fontSize_.GetValue() * fontScale_.GetValue());
  // An empty appliedFontSize_ is unequal to any number, so the first refresh always sets the size.
  if (fontSize != appliedFontSize_) {
    appliedFontSize_ = fontSize;
    SetFontSize(fontSize);
  }
  // Reuse the memory of shownText_, because this function is called in every frame.
  WriteNodeText(shownText_);
  shownText_ = ModeFormat(std::move(shownText_), mode_);
  SetText(shownText_);
}

void UiTextPopulatorCommon::SetText(const std::string& newText) {
  const engine::Ref<engine::TextGraphic> component = GetTextComponent();
  // Skips the write if the text is already shown. Comparing with the component instead of a stored
  // copy also restores the text after other code has changed it.
  if (newText != component->GetText()) {
    component->SetText(newText);
  }
}

}  // namespace Brumbold::Ui
