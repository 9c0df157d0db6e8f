#include <algorithm>

#include "engine/scene/routine.h"
#include "engine/ui/canvas.h"
#include "framework/ui/panels/graphic_raycaster.h"
#include "framework/ui/panels/occluder.h"
#include "framework/ui/panels/ui_manager.h"
#include "framework/ui/panels/ui_panel.h"
#include "framework/utilities/maths/rect_extensions.h"

namespace Brumbold::Ui {

namespace {

// Removes a closing panel's nodes from the lists in shared containers, which stay in use.
void RemoveFromSharedLists(const engine::Ref<UiDataStorageAsset>& container,
                           const std::vector<engine::Ref<UiDataStorage>>& sharedStorages) {
  for (const engine::Ref<UiDataStorage>& storage : sharedStorages) {
    if (!storage || !storage->GetUiAsset()) {
      continue;
    }
    for (const auto& list : storage->GetDataStorage<UiDataStorageNodeList>()) {
      // Loop over a copy, because RemoveNode changes the list.
      const UiDataStorageNodeList::NodeList nodes = list->GetNodeList();
      for (const engine::Ref<UiDataStorageNode>& node : nodes) {
        if (node && node->GetAsset() == container) {
          list->RemoveNode(node);
        }
      }
    }
  }
}

}  // namespace

UiManager::Panel::Panel(const Scene& uiScene, const engine::Ref<UiDataStorage>& uiData,
                        const UiDataStorageList& secondaryDataList)
    : scene_(uiScene), data_(uiData), secondaryDataList_(secondaryDataList) {
}

void UiManager::Panel::BlockInput(bool blocked) {
  if (!uiPanel_) {
    return;
  }
  const auto setAllEnabled = [blocked](const auto& raycasters) {
    for (const auto& raycaster : raycasters) {
      if (raycaster) {
        raycaster->SetEnabled(!blocked);
      }
    }
  };
  setAllEnabled(uiPanel_->LegacyRaycasterList());
  // Loop over a copy, because enabling a raycaster may cause others to register.
  setAllEnabled(std::vector(uiPanel_->RaycasterList()));
}

bool UiManager::Panel::GetOcclusionArea(engine::Rectangle& area) const {
  area = {};
  if (!uiPanel_) {
    return false;
  }
  bool found = false;
  for (const engine::Ref<Occluder>& occluder : uiPanel_->OccluderList()) {
    engine::Rectangle part;
    if (occluder && occluder->GetOccludedArea(part)) {
      // NonInverted gives a single area the same form as Union: its size is never negative.
      area = found ? RectExtensions::Union(area, part) : RectExtensions::NonInverted(part);
      found = true;
    }
  }
  return found;
}

bool UiManager::Panel::HasCameraCanvas() const {
  if (!uiPanel_) {
    return false;
  }
  const std::vector<engine::Ref<engine::Canvas>>& canvases = uiPanel_->CanvasList();
  return std::any_of(
      canvases.begin(), canvases.end(), [](const engine::Ref<engine::Canvas>& canvas) {
        return canvas && canvas->GetRenderMode() != engine::RenderMode::ScreenSpaceOverlay;
      });
}

bool UiManager::Panel::IsTouchOver(const glm::vec2& position) const {
  std::vector<engine::RaycastResult> results;
  if (uiPanel_) {
    for (const engine::Ref<GraphicRaycaster>& raycaster : uiPanel_->RaycasterList()) {
      raycaster->Raycast(position, results);
    }
  }
  return !results.empty();
}

void UiManager::Panel::OnShutdown() {
  if (!GetManager()) {
    // The panel is already closed. UiManager::Close will throw an error for this.
    return;
  }
  SceneSetActive(false);
  // Empty delayedActions_ before the loop. Stopping a routine destroys its action, and the
  // destructors that this runs may add other actions.
  const std::vector<engine::RoutineHandle> routines = std::exchange(delayedActions_, {});
  for (const engine::RoutineHandle& routine : routines) {
    GetManager()->StopRoutine(routine);
  }
  GetManager()->PanelClosed(*this);
  RemoveFromSharedLists(data_->GetUiAsset(), secondaryDataList_);
  data_->Shutdown();
  data_->Unload();
  ManagedObject::OnShutdown();
}

void UiManager::Panel::DelayedAction(float delay, std::function<void()> action) {
  // Forget the actions that have already run.
  std::erase_if(delayedActions_,
                [](const engine::RoutineHandle& routine) { return !routine->IsRunning(); });
  const engine::RoutineHandle routine =
      GetManager()->StartRoutine(RunDelayed(GetManager(), delay, std::move(action)));
  // Without a delay, StartRoutine has already run the action.
  if (routine->IsRunning()) {
    delayedActions_.push_back(routine);
  }
}

void UiManager::Panel::DelayedActionBlocked(float delay, std::function<void()> action) {
  // The routine owns the blocker, so input is unblocked even if the action throws or never runs.
  DelayedAction(delay, [action = std::move(action), blocker = GetManager()->BlockInput()] {
    action();
    blocker->Dispose();
  });
}

engine::Routine UiManager::Panel::RunDelayed(engine::Ref<UiManager> manager, float delay,
                                             std::function<void()> action) {
  while (delay > 0) {
    delay -= manager->GetDeltaTime();
    co_await engine::NextFrame();
  }
  action();
}

void UiManager::Panel::ThrowMissingIdentifier(
    const std::vector<engine::Ref<UiDataStorageNode>>& nodes) {
  std::string message = "There are two configs in the data and no identifier was specified: ";
  for (const engine::Ref<UiDataStorageNode>& node : nodes) {
    message += (node == nodes.front() ? "" : ", ") + engine::TypeOfObject(*node).GetShortName() +
               "[" + node->identifier + "]";
  }
  throw engine::ArgumentError(message);
}

}  // namespace Brumbold::Ui
