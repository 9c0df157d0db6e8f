#pragma once

#include <optional>

#include "framework/ui/binding/texts/ui_text_populator.h"
#include "framework/utilities/animation/animation_typewrite.h"

namespace Brumbold::Ui {

// Reveals each new text letter by letter, in game time.
class UiTypewriteTextPopulator final : public UiTextPopulator {
 public:
  static void Describe(engine::TypeBuilder<UiTypewriteTextPopulator>& type);

 protected:
  void SetText(const std::string& newText) override;

 private:
  // Seconds per letter. If negative, the whole text appears at once.
  float letterPause_ = 0;
  // The animation of the current text. It is kept after it has finished, so that the same text
  // isn't typed again.
  std::optional<AnimationTypewrite> typewrite_;
};

}  // namespace Brumbold::Ui
