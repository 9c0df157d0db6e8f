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

// At the root of every UI scene: what the UI manager has to know of the panel in it.
class UiPanel final : public EngineBehaviour {
 public:
  static void Describe(engine::TypeBuilder<UiPanel>& type);

  const engine::Ref<UiDataStorage>& PrimaryDataStorage() const { return dataStorage_; }
  // Containers that the panel shares with others. Every panel has the list, if only an empty one.
  const std::optional<std::vector<engine::Ref<UiDataStorage>>>& SecondaryDataStorage() const {
    return secondaryDataStorageList_;
  }
  // Serves while the scene is tried out alone; destroyed when the panel is loaded.
  const engine::Ref<engine::EventSystem>& RemovableEventSystem() const { return eventSystem_; }
  const std::vector<engine::Ref<Occluder>>& OccluderList() const { return occluders_; }
  const std::vector<engine::Ref<engine::Canvas>>& CanvasList() const { return canvases_; }
  // The framework's raycasters enter and leave by themselves.
  const std::vector<engine::Ref<GraphicRaycaster>>& RaycasterList() const { return raycasters_; }
  const std::vector<engine::Ref<engine::CanvasRaycaster>>& LegacyRaycasterList() const {
    return legacyRaycasters_;
  }

  // An editor is told here what is authored. The game needs no such list.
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
