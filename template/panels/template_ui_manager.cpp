/*
 * Closing a reusable panel just deactivates its scene, which lets LoadPanel find the panel by name
 * later and set it up again with Recycled::Yes; other panels go to the base class.
 */
#include "template/panels/template_ui_manager.h"

#include "engine/type/value_type.h"
#include "framework/kernel/initialiser.h"
#include "framework/ui/widgets/ui_sound_manager.h"

namespace Template {

engine::Ref<Brumbold::Ui::UiSoundManager> TemplateUiManager::GetSoundManager() const {
  return GetInitialiser()->TryGetManager<Brumbold::Ui::UiSoundManager>();
}

void TemplateUiManager::Close(Brumbold::Ui::UiManager::Panel& panel) {
  if (Panel* const reusable = dynamic_cast<Panel*>(&panel)) {
    // Keep the panel loaded, so that the next Load can show it again.
    reusable->OnClose();
    // This comes after OnClose, so HasClosed handlers run before the scene is deactivated.
    reusable->SceneSetActive(false);
  } else {
    UiManager::Close(panel);
  }
}

void TemplateUiManager::ThrowWrongPanelClass(const Brumbold::Ui::UiManager::Panel& loadedPanel,
                                             const std::type_info& requestedClass) {
  // typeid of the reference gives the panel's actual class, not the base class.
  throw engine::InvalidOperationError(
      "Panel was previously loaded as a: " + engine::GetCppTypeName(typeid(loadedPanel)) +
      ": but is now being loaded as a: " + engine::GetCppTypeName(requestedClass));
}

}  // namespace Template
