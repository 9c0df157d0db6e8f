/*
 * Supplies the base UI manager with the sound manager, asking the initialiser again on each call.
 */
#include "template/core/template_ui_manager.h"

#include "framework/kernel/initialiser.h"
#include "framework/ui/toolkit/ui_sound_manager.h"

namespace Template {

engine::Ref<Brumbold::Ui::UiSoundManager> TemplateUiManager::GetSoundManager() const {
  return GetInitialiser()->TryGetManager<Brumbold::Ui::UiSoundManager>();
}

}  // namespace Template
