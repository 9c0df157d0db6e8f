#include "framework/ui/panels/ui_panel.h"

#include "engine/type/type_builder.h"
#include "framework/ui/data/ui_data_storage.h"
#include "framework/ui/panels/graphic_raycaster.h"
#include "framework/ui/panels/occluder.h"

namespace Brumbold::Ui {

void UiPanel::Describe(engine::TypeBuilder<UiPanel>& type) {
  type.Base<EngineBehaviour>();
  ENGINE_MEMBERS(UiPanel, dataStorage_, eventSystem_, secondaryDataStorageList_, occluders_,
                 canvases_, legacyRaycasters_);
}
ENGINE_REGISTER_TYPE(UiPanel);

void UiPanel::OnRaycasterAdded(const engine::Ref<GraphicRaycaster>& raycaster) {
  raycasters_.push_back(raycaster);
}

void UiPanel::OnRaycasterRemoved(const engine::Ref<GraphicRaycaster>& raycaster) {
  std::erase(raycasters_, raycaster);
}

}  // namespace Brumbold::Ui
