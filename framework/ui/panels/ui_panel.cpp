#include "framework/ui/panels/ui_panel.h"

#include "engine/type/type_builder.h"
#include "framework/ui/data/ui_data_storage.h"
#include "framework/ui/panels/graphic_raycaster.h"
#include "framework/ui/panels/occluder.h"

namespace Brumbold::Ui {

void UiPanel::Describe(engine::TypeBuilder<UiPanel>& type) {
  type.Base<EngineBehaviour>();
  type.Member("dataStorage", &UiPanel::dataStorage_);
  type.Member("eventSystem", &UiPanel::eventSystem_);
  type.Member("secondaryDataStorageList", &UiPanel::secondaryDataStorageList_);
  type.Member("occluders", &UiPanel::occluders_);
  type.Member("canvases", &UiPanel::canvases_);
  type.Member("legacyRaycasters", &UiPanel::legacyRaycasters_);
}
ENGINE_REGISTER_TYPE(UiPanel);

void UiPanel::OnRaycasterAdded(const engine::Ref<GraphicRaycaster>& raycaster) {
  raycasters_.push_back(raycaster);
}

void UiPanel::OnRaycasterRemoved(const engine::Ref<GraphicRaycaster>& raycaster) {
  std::erase(raycasters_, raycaster);
}

}  // namespace Brumbold::Ui
