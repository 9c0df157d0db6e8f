/*
 * Connects an engine BitmapText to a text node. Initialise captures the component's own style,
 * font and size as fallbacks for values that the node lacks. RefreshLook then writes the style in
 * each refresh, while SetFontSize runs only when the computed size changes.
 */
#include "framework/ui/binding/texts/ui_text_populator.h"

#include "framework/ui/binding/texts/text_populator_definition.h"

namespace Brumbold::Ui {

void UiEngineTextPopulatorCommon::Describe(engine::TypeBuilder<UiEngineTextPopulatorCommon>& type) {
  type.Base<UiTextPopulatorCommon>();
  type.Member("text", &UiEngineTextPopulatorCommon::text_).Private();
}

void UiTextPopulator::Describe(engine::TypeBuilder<UiTextPopulator>& type) {
  type.Base<UiTextPopulatorOf>();
}

void UiRawTextPopulator::Describe(engine::TypeBuilder<UiRawTextPopulator>& type) {
  type.Base<UiTextPopulatorOf>();
}

ENGINE_REGISTER_TYPE(UiTextPopulator);
ENGINE_REGISTER_TYPE(UiRawTextPopulator);

void UiEngineTextPopulatorCommon::Initialise() {
  const engine::Ref<UiDataStorageNodeTextCommon> node = GetTextNode();
  // Has to come before InitialiseFont, whose fallback size is the target size of scaledText_ if
  // there is one.
  scaledText_ = text_.As<ScaledText>();
  fontStyle_ = ElementValue<engine::FontStyle>(node, node->fontStyle, text_->GetFontStyle());
  InitialiseFont(
      FontValue(node, node->font, text_->GetFont()),
      static_cast<float>(scaledText_ ? scaledText_->GetTargetFontSize() : text_->GetFontSize()));
}

void UiEngineTextPopulatorCommon::RefreshLook() {
  text_->SetFontStyle(fontStyle_.GetValue());
}

void UiEngineTextPopulatorCommon::SetFontSize(int fontSize) {
  text_->SetFontSize(fontSize);
  // The target size has to follow, because Initialise reads it as the original size.
  if (scaledText_) {
    scaledText_->SetTargetFontSize(fontSize);
  }
}

}  // namespace Brumbold::Ui
