/*
 * Puts the style, size and text of a node on a mesh text and can reveal the text bit by bit.
 * SetText restarts the reveal when the text changes, and each call of RefreshLook advances it by
 * the frame time until the limit is lifted. Between calls, displayTimer_ holds the delay that is
 * left and displayCount_ the amount revealed.
 */
#include "framework/ui/binding/texts/ui_sdf_text_populator.h"

#include <cmath>

#include "engine/text/numbers.h"
#include "framework/ui/binding/texts/text_populator_definition.h"

namespace Brumbold::Ui {

void UiSdfTextPopulatorCommon::Describe(engine::TypeBuilder<UiSdfTextPopulatorCommon>& type) {
  type.Base<UiTextPopulatorCommon>();
  type.Member("text", &UiSdfTextPopulatorCommon::text_).Private();
  type.Member("displayMode", &UiSdfTextPopulatorCommon::displayMode_).Private();
  type.Member("displayRate", &UiSdfTextPopulatorCommon::displayRate_).Private();
  type.Member("displayDelay", &UiSdfTextPopulatorCommon::displayDelay_).Private();
}

void UiSdfTextPopulator::Describe(engine::TypeBuilder<UiSdfTextPopulator>& type) {
  type.Base<UiTextPopulatorOf>();
}

void UiRawSdfTextPopulator::Describe(engine::TypeBuilder<UiRawSdfTextPopulator>& type) {
  type.Base<UiTextPopulatorOf>();
}

ENGINE_REGISTER_TYPE(UiSdfTextPopulator);
ENGINE_REGISTER_TYPE(UiRawSdfTextPopulator);

void UiSdfTextPopulatorCommon::Initialise() {
  const engine::Ref<UiDataStorageNodeTextCommon> node = GetTextNode();
  scaledText_ = text_.As<ScaledSdfText>();
  fontStyle_ = ElementValue<engine::TextStyles>(node, node->sdfFontStyle, text_->GetFontStyle());
  InitialiseFont(SdfTextFontValue(node, node->sdfFont, text_->GetFont()),
                 scaledText_ ? scaledText_->GetTargetFontSize() : text_->GetFontSize());
}

void UiSdfTextPopulatorCommon::RefreshLook() {
  text_->SetFontStyle(fontStyle_.GetValue());
  if (displayMode_ != DisplayMode::None) {
    RefreshDisplay();
  }
}

void UiSdfTextPopulatorCommon::SetFontSize(int fontSize) {
  // An auto-sizing text keeps its own size, but a scaled text still gets the new target size.
  if (!text_->IsAutoSizing()) {
    text_->SetFontSize(static_cast<float>(fontSize));
  }
  if (scaledText_) {
    scaledText_->SetTargetFontSize(static_cast<float>(fontSize));
  }
}

void UiSdfTextPopulatorCommon::SetText(const std::string& newText) {
  if (displayMode_ != DisplayMode::None && newText != text_->GetText()) {
    // Hide everything before the new text is set, so that it doesn't flash up whole.
    displayTimer_ = displayDelay_;
    displayCount_ = 0;
    SetVisibleCount(0);
  }
  UiTextPopulatorCommon::SetText(newText);
}

void UiSdfTextPopulatorCommon::RefreshDisplay() {
  if (displayCount_ >= engine::MeshText::noLimit) {
    return;
  }
  const float deltaTime = GetTextNode()->GetManager()->GetDeltaTime();
  // The call that uses up the delay doesn't count yet, so the reveal starts with the next one.
  if (displayTimer_ > 0) {
    displayTimer_ -= deltaTime;
  } else {
    displayCount_ += deltaTime * displayRate_;
  }
  // Stop limiting the visible characters or words once the whole text is visible, so that the mesh
  // isn't rebuilt any more. Comparing with the size in bytes is safe, because a text never has more
  // characters than bytes.
  if (displayCount_ > static_cast<float>(text_->GetText().size())) {
    displayCount_ = engine::MeshText::noLimit;
  }
  // Rounding up shows a started unit at once. With 20 per second and frames of 0.02 seconds, the
  // first count of 0.4 shows 1, and the third, 1.2, shows 2.
  SetVisibleCount(engine::SaturatingCast<int>(std::ceil(displayCount_)));
}

// Both callers rule out DisplayMode::None, which would be treated like Characters here.
void UiSdfTextPopulatorCommon::SetVisibleCount(int count) {
  if (displayMode_ == DisplayMode::Words) {
    text_->SetMaxVisibleWords(count);
  } else {
    text_->SetMaxVisibleCharacters(count);
  }
}

}  // namespace Brumbold::Ui
