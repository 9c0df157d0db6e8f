#pragma once

#include <optional>
#include <vector>

#include "engine/ui/canvas.h"
#include "engine/ui/pointer/event_system.h"
#include "engine/ui/pointer/raycaster.h"
#include "framework/kernel/engine_behaviour.h"

namespace Brumbold::Ui {

class GraphicRaycaster;
class Occluder;
class UiDataStorage;
class UiPopulator;

// Tells the UI manager what belongs to a panel. Every panel's scene must have this component on a
// root object.
class UiPanel final : public EngineBehaviour {
 public:
  static void Describe(engine::TypeBuilder<UiPanel>& type);

  const engine::Ref<UiDataStorage>& PrimaryDataStorage() const { return dataStorage_; }
  // Containers that the panel shares with other panels. Every panel must set this list, even if it
  // is empty. Otherwise, the panel can't be opened.
  const std::optional<std::vector<engine::Ref<UiDataStorage>>>& SecondaryDataStorage() const {
    return secondaryDataStorageList_;
  }
  // An event system that is only used when an editor runs the panel's scene alone. The UI manager
  // destroys it when it opens the panel.
  const engine::Ref<engine::EventSystem>& RemovableEventSystem() const { return eventSystem_; }
  const std::vector<engine::Ref<Occluder>>& OccluderList() const { return occluders_; }
  const std::vector<engine::Ref<engine::Canvas>>& CanvasList() const { return canvases_; }
  // The panel's GraphicRaycasters. They add themselves when they are created, and remove themselves
  // when they are destroyed.
  const std::vector<engine::Ref<GraphicRaycaster>>& RaycasterList() const { return raycasters_; }
  const std::vector<engine::Ref<engine::CanvasRaycaster>>& LegacyRaycasterList() const {
    return legacyRaycasters_;
  }

  // RegisterElement and RegisterDataStorage do nothing. Only an editor needs to know which elements
  // and storages exist.
  static void RegisterElement(const engine::Ref<UiPopulator>& /*element*/) {}
  static void RegisterDataStorage(const engine::Ref<UiDataStorage>& /*dataStorage*/) {}

  void OnRaycasterAdded(const engine::Ref<GraphicRaycaster>& raycaster);
  void OnRaycasterRemoved(const engine::Ref<GraphicRaycaster>& raycaster);

 private:
  engine::Ref<UiDataStorage> dataStorage_;
  engine::Ref<engine::EventSystem> eventSystem_;
  std::optional<std::vector<engine::Ref<UiDataStorage>>> secondaryDataStorageList_;
  std::vector<engine::Ref<Occluder>> occluders_;
  std::vector<engine::Ref<engine::Canvas>> canvases_;
  std::vector<engine::Ref<GraphicRaycaster>> raycasters_;
  std::vector<engine::Ref<engine::CanvasRaycaster>> legacyRaycasters_;
};

}  // namespace Brumbold::Ui
