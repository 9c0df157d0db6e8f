/*
 * Declares the text populators for BitmapText components. UiTextPopulatorOf supplies the node and
 * its text, and UiEngineTextPopulatorCommon supplies the component and its look.
 */
#pragma once

#include "framework/ui/binding/texts/ui_text_populator_common.h"
#include "framework/ui/widgets/scaled_text.h"

namespace Brumbold::Ui {

class UiEngineTextPopulatorCommon : public UiTextPopulatorCommon {
 public:
  static void Describe(engine::TypeBuilder<UiEngineTextPopulatorCommon>& type);

 protected:
  engine::Ref<engine::TextGraphic> GetTextComponent() const override { return text_; }
  void Initialise() override;
  void RefreshLook() override;
  void SetFontSize(int fontSize) override;

 private:
  // Exposed to the type system as "text". Setup fails while this is empty.
  engine::Ref<engine::BitmapText> text_;
  // text_ as a ScaledText, or empty if it isn't one.
  engine::Ref<ScaledText> scaledText_;
  ElementValue<engine::FontStyle> fontStyle_;
};

// Differs from UiRawTextPopulator only in the class of node that Register accepts.
class UiTextPopulator
    : public UiTextPopulatorOf<UiDataStorageNodeText, UiEngineTextPopulatorCommon> {
 public:
  static void Describe(engine::TypeBuilder<UiTextPopulator>& type);
};

class UiRawTextPopulator final
    : public UiTextPopulatorOf<UiDataStorageNodeRawText, UiEngineTextPopulatorCommon> {
 public:
  static void Describe(engine::TypeBuilder<UiRawTextPopulator>& type);
};

}  // namespace Brumbold::Ui
