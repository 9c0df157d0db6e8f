#pragma once

#include "framework/ui/toolkit/ui_manager.h"

namespace Template {

// The manager of the user interface with the template's sounds and texts.
class TemplateUiManager : public Brumbold::Ui::UiManager {
 public:
  ENGINE_BASES(TemplateUiManager, Brumbold::Ui::UiManager);

  void SetDataMananger(
      const engine::Ref<Brumbold::Localisation::ILocalisationConverter>& dataManager) {
    SetLocalisationConverter(dataManager);
  }

 protected:
  engine::Ref<Brumbold::Ui::UiSoundManager> GetSoundManager() const override;
};

}  // namespace Template
