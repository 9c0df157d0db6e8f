#pragma once

#include <optional>

#include "framework/ui/binding/texts/ui_text_populator.h"
#include "framework/utilities/animation/animation_typewrite.h"

namespace Brumbold::Ui {

// Types each new text letter by letter, in the time of the game.
class UiTypewriteTextPopulator final : public UiTextPopulator {
 public:
  static void Describe(engine::TypeBuilder<UiTypewriteTextPopulator>& type);

 protected:
  void SetText(const std::string& newText) override;

 private:
  // Seconds; negative for the whole text at once.
  float letterPause_ = 0;
  // Stays when it is complete, so that the same text is not typed again.
  std::optional<AnimationTypewrite> typewrite_;
};

}  // namespace Brumbold::Ui
