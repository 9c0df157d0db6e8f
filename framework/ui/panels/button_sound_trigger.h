#pragma once

#include "engine/ui/controls/button.h"
#include "framework/ui/data/button_sound.h"

namespace Brumbold::Ui {

class UiManagerReference;
class UiSoundManager;

// Gives a sound to a plain button. One with a node has the node's sound, and this is silent.
class ButtonSoundTrigger final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<ButtonSoundTrigger>& type);

  void OnCreated() override;

 private:
  void OnClicked();
  engine::Ref<UiSoundManager> FindSoundManager();

  engine::Ref<engine::Button> button_;
  ButtonSound buttonSound_ = ButtonSound::Click;
  // Found by the first click.
  engine::Ref<UiManagerReference> managerReference_;
};

}  // namespace Brumbold::Ui
