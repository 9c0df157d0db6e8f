/*
 * Plays a button's sound by one of two routes. If button_ is set, its Clicked event calls Play,
 * otherwise the pointer handler does so for another control on the same object. Play then asks
 * FindSoundManager for the sound manager, which it reaches through a shared UiManagerReference.
 */
#include "framework/ui/panels/button_sound_trigger.h"

#include "engine/type/type_builder.h"
#include "engine/ui/pointer/event_system.h"
#include "framework/ui/binding/controls/ui_button_populator.h"
#include "framework/ui/panels/ui_manager_reference.h"
#include "framework/ui/widgets/ui_sound_manager.h"

namespace Brumbold::Ui {

void ButtonSoundTrigger::Describe(engine::TypeBuilder<ButtonSoundTrigger>& type) {
  type.Base<engine::Component>();
  type.Member("button", &ButtonSoundTrigger::button_).Private();
  type.Member("buttonSound", &ButtonSoundTrigger::buttonSound_).Private();
}
ENGINE_REGISTER_TYPE(ButtonSoundTrigger);

void ButtonSoundTrigger::OnCreated() {
  if (button_) {
    button_->Clicked().Add(this, &ButtonSoundTrigger::Play);
  }
}

void ButtonSoundTrigger::OnPointerClick(engine::PointerEventData&) {
  const auto control = GetComponent<engine::Selectable>();
  // With button_ set, Clicked already leads to Play, so reacting here too would play the sound
  // twice for one click. A control that isn't interactable stays silent.
  if (!button_ && control && control->IsInteractable()) {
    Play();
  }
}

void ButtonSoundTrigger::Play() {
  const auto populator = GetComponent<UiButtonPopulator>();
  if (populator && populator->HasButtonData()) {
    // The populator's data node already plays a sound.
    return;
  }
  if (const engine::Ref<UiSoundManager> soundManager = FindSoundManager()) {
    constexpr float fullVolume = 1;
    soundManager->Play(buttonSound_, fullVolume);
  }
}

engine::Ref<UiSoundManager> ButtonSoundTrigger::FindSoundManager() {
  if (!managerReference_) {
    // All triggers share the UiManagerReference on the event system's object. There is always an
    // event system here, because it has reported the press.
    const engine::Ref<engine::SceneObject>& object =
        engine::EventSystem::GetCurrent()->GetSceneObject();
    managerReference_ = object->GetComponent<UiManagerReference>();
    // The first trigger that gets here adds the component, and later ones find it.
    if (!managerReference_) {
      managerReference_ = object->AddComponent<UiManagerReference>();
    }
  }
  // Only the UiManagerReference is cached. The manager is requested for each sound, and if there
  // is none, the empty result makes Play do nothing.
  const engine::Ref<IUiManager>& manager = managerReference_->GetUiManager();
  return manager ? manager->GetSoundManager() : engine::Ref<UiSoundManager>();
}

}  // namespace Brumbold::Ui
