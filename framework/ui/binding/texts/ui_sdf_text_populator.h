#pragma once

#include "framework/ui/binding/texts/ui_text_populator_common.h"
#include "framework/ui/widgets/scaled_sdf_text.h"

namespace Brumbold::Ui {

// Shows a text node on a mesh text. The text can appear gradually, when it is first shown and each
// time it changes.
class UiSdfTextPopulatorCommon : public UiTextPopulatorCommon {
 public:
  // Whether the text appears gradually, and in which units.
  enum class DisplayMode { None = 0, Characters = 1, Words = 2 };

  static void Describe(engine::TypeBuilder<UiSdfTextPopulatorCommon>& type);

 protected:
  engine::Ref<engine::TextGraphic> GetTextComponent() const override { return text_; }
  void Initialise() override;
  void RefreshLook() override;
  void SetFontSize(int fontSize) override;
  void SetText(const std::string& newText) override;

 private:
  void RefreshDisplay();
  void SetVisibleCount(int count);

  engine::Ref<engine::MeshText> text_;
  // text_ as a ScaledSdfText, or empty if it isn't one.
  engine::Ref<ScaledSdfText> scaledText_;
  ElementValue<engine::TextStyles> fontStyle_;

  DisplayMode displayMode_ = DisplayMode::None;
  // displayRate_ is the speed in characters or words per second. displayDelay_ is the time in
  // seconds before the text starts to appear.
  float displayRate_ = 20;
  float displayDelay_ = 0;
  float displayTimer_ = 0;
  float displayCount_ = 0;
};
ENGINE_ENUMERATION(UiSdfTextPopulatorCommon::DisplayMode, None, Characters, Words);

class UiSdfTextPopulator final
    : public UiTextPopulatorOf<UiDataStorageNodeText, UiSdfTextPopulatorCommon> {
 public:
  static void Describe(engine::TypeBuilder<UiSdfTextPopulator>& type);
};

class UiRawSdfTextPopulator final
    : public UiTextPopulatorOf<UiDataStorageNodeRawText, UiSdfTextPopulatorCommon> {
 public:
  static void Describe(engine::TypeBuilder<UiRawSdfTextPopulator>& type);
};

}  // namespace Brumbold::Ui
