#include "framework/ui/binding/effects/ui_typewrite_text_populator.h"

#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiTypewriteTextPopulator::Describe(engine::TypeBuilder<UiTypewriteTextPopulator>& type) {
  type.Base<UiTextPopulator>();
  type.Member("letterPause", &UiTypewriteTextPopulator::letterPause_).Private();
}

ENGINE_REGISTER_TYPE(UiTypewriteTextPopulator);

void UiTypewriteTextPopulator::SetText(const std::string& newText) {
  // Refresh calls this function once per frame. Only start the animation if the text is new.
  if (!typewrite_ || typewrite_->GetFullText() != newText) {
    typewrite_.emplace(newText, letterPause_);
    typewrite_->Play();
  }
  // Reveal the letters that are due in this frame.
  typewrite_->Update(engine::GetService<engine::FrameTime>().deltaTime);
  UiTextPopulator::SetText(std::string(typewrite_->GetText()));
}

}  // namespace Brumbold::Ui
