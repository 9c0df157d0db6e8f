#pragma once

#include "engine/ui/controls/button.h"
#include "framework/ui/data/button_sound.h"

namespace Brumbold::Ui {

class UiManagerReference;
class UiSoundManager;

// Gives a sound to a plain button, or without one to the other control on its object, such as a
// toggle. A button with a node has the node's sound, and this is silent.
class ButtonSoundTrigger final : public engine::Component, public engine::IPointerClickHandler {
 public:
  static void Describe(engine::TypeBuilder<ButtonSoundTrigger>& type);

  // For what does the same as a press.
  void Play();

  void OnCreated() override;
  void OnPointerClick(engine::PointerEventData& data) override;

 private:
  engine::Ref<UiSoundManager> FindSoundManager();

  engine::Ref<engine::Button> button_;
  ButtonSound buttonSound_ = ButtonSound::Click;
  // Found by the first click.
  engine::Ref<UiManagerReference> managerReference_;
};

}  // namespace Brumbold::Ui
