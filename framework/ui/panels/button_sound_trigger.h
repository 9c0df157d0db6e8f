#pragma once

#include "engine/ui/controls/button.h"
#include "framework/ui/data/button_sound.h"

namespace Brumbold::Ui {

class UiManagerReference;
class UiSoundManager;

// Plays a sound when the player clicks button_. If button_ is empty, reacts to clicks on another
// control of the same object, such as a toggle. Stays silent if the object has a UiButtonPopulator
// with a data node, because that node plays its own sound.
class ButtonSoundTrigger final : public engine::Component, public engine::IPointerClickHandler {
 public:
  static void Describe(engine::TypeBuilder<ButtonSoundTrigger>& type);

  // Call this for an action that replaces a click on the button, such as the Back key.
  void Play();

  void OnCreated() override;
  void OnPointerClick(engine::PointerEventData& data) override;

 private:
  engine::Ref<UiSoundManager> FindSoundManager();

  engine::Ref<engine::Button> button_;
  ButtonSound buttonSound_ = ButtonSound::Click;
  // Set at the first click.
  engine::Ref<UiManagerReference> managerReference_;
};

}  // namespace Brumbold::Ui
