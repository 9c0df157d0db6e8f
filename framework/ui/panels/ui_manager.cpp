/*
 * Loads each panel's scene through the asset manager, builds the panel object from it, and keeps
 * the list of open panels that the other queries loop over. LoadPanel blocks input and starts the
 * load, and its callbacks all go through FinishLoading, which lets just one of them take effect.
 * On success, OnPanelSceneLoaded creates and lists the panel, calls the caller back, and frees
 * input one frame later. Input blocks are counted, so raycasters change just when the count leaves
 * or reaches zero. OnInitialise must run before a load, because it acquires the asset manager.
 */
#include "framework/ui/panels/ui_manager.h"

#include <algorithm>

#include "engine/base/logger.h"
#include "engine/base/object_heap.h"
#include "engine/pictures/material.h"
#include "engine/platform/screen.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/scenes.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/initialiser.h"
#include "framework/persistence/files/cache_manager.h"
#include "framework/time/time_helper.h"
#include "framework/ui/panels/ui_panel.h"
#include "framework/ui/widgets/standalone_input_module_extended.h"
#include "framework/ui/widgets/ui_sound_manager.h"
#include "framework/utilities/maths/rect_extensions.h"

namespace Brumbold::Ui {

using AssetManagement::AssetManager;

// A panel that is being loaded.
struct UiManager::Loading {
  std::string panelName;
  PanelFactory createPanel;
  DefaultAsynchronousOperation<PanelReference> operation;
  PersistDeactivate persistence;
  // Also marks the load as unfinished: FinishLoading takes it out, and a null blocker tells later
  // callbacks to do nothing.
  std::shared_ptr<InputBlocker> blocker;
};

namespace {

// Throws an InvalidOperationError if one of the members that every UiPanel must set is empty.
void ThrowIfIncomplete(const UiPanel& panel, const std::string& panelName) {
  if (!panel.PrimaryDataStorage()) {
    throw engine::InvalidOperationError("Panel's dataStorage field is null in the scene: " +
                                        panelName);
  }
  if (!panel.RemovableEventSystem()) {
    throw engine::InvalidOperationError("Panel's eventSystem field is null in scene: " + panelName);
  }
  if (!panel.SecondaryDataStorage()) {
    // Don't correct "secondard", because the text of this message must not change.
    throw engine::InvalidOperationError(
        "Panel's secondard data storage node list is null in scene: " + panelName);
  }
}

// Returns the scene's first UiPanel. Throws an InvalidOperationError if there is none, or if it is
// incomplete.
engine::Ref<UiPanel> FindUiPanel(const SceneManagement::IScene& scene,
                                 const std::string& panelName) {
  for (const engine::Ref<engine::SceneObject>& root : scene.GetRootSceneObjectList()) {
    // The first root object with a UiPanel decides: if that panel is incomplete, later roots
    // aren't tried.
    if (const engine::Ref<UiPanel> panel = root->GetComponent<UiPanel>()) {
      ThrowIfIncomplete(*panel, panelName);
      return panel;
    }
  }
  throw engine::InvalidOperationError("Could not find the UiPanel object in the scene: " +
                                      panelName);
}

}  // namespace

AssetManager::Handle UiManager::LoadPanel(
    const std::string& panelName, PanelFactory createPanel,
    DefaultAsynchronousOperation<PanelReference> asynchronousOperation,
    const AssetManager::Handle& parentHandle, std::function<void()> finaliseAction,
    PersistDeactivate persistLoadedScene, PanelVisibility enable) {
  // A name is taken while its scene loads and while its panel is open. Two panels of one name
  // would make TryGetPanelByName find just the older one.
  if (TryGetPanelByName(panelName) != nullptr || loadingPanelNames_.contains(panelName)) {
    return StartFailedLoad(panelName, asynchronousOperation, parentHandle,
                           std::move(finaliseAction));
  }
  DefaultAsynchronousOperation<Scene> operation = CreateUiLoadingOperation(enable);
  // Shared by the callbacks, so that the blocker taken by one of them is gone for the others.
  // BlockInput runs here, before the load starts.
  const auto loading =
      std::make_shared<Loading>(Loading{.panelName = panelName,
                                        .createPanel = std::move(createPanel),
                                        .operation = std::move(asynchronousOperation),
                                        .persistence = persistLoadedScene,
                                        .blocker = BlockInput()});
  operation.completionAction.Add(
      [this, loading](const Scene& scene) { OnPanelSceneLoaded(scene, *loading); });
  // The callbacks below hold the blocker, so that input stays blocked until the caller has reacted.
  // There is no blocker if the load has already finished: after an exception in the completion
  // callback, the asset manager also cancels the load.
  operation.cancelAction.Add([this, loading] {
    if (const auto blocker = FinishLoading(*loading)) {
      loading->operation.OnCancel();
    }
  });
  operation.exceptionAction.Add([this, loading](const std::exception_ptr& exception) {
    if (const auto blocker = FinishLoading(*loading)) {
      loading->operation.OnException(exception);
    }
  });
  operation.failedAction.Add([this, loading](const std::shared_ptr<Error::IError>& error) {
    if (const auto blocker = FinishLoading(*loading)) {
      loading->operation.OnFailed(error);
    }
  });
  // Reserve the name before the load starts. If a callback ran during LoadAssetScene and the name
  // was added afterwards, nothing would erase it, and the panel could never be loaded again.
  loadingPanelNames_.insert(panelName);
  try {
    return assetManager_->LoadAssetScene(panelName + GetPanelSuffix(), operation, parentHandle,
                                         std::move(finaliseAction), persistLoadedScene);
  } catch (...) {
    // Destroys the returned blocker at once, which unblocks input.
    FinishLoading(*loading);
    // The name is free again as well, so the caller may try the same panel later.
    throw;
  }
}

AssetManager::Handle UiManager::StartFailedLoad(
    const std::string& panelName,
    const DefaultAsynchronousOperation<PanelReference>& asynchronousOperation,
    const AssetManager::Handle& parentHandle, std::function<void()> finaliseAction) {
  // Start an empty load that reports the error, so that the caller gets the error asynchronously,
  // as from any other load.
  const auto error =
      std::make_shared<Error::LogError>(*this, "The panel is open already: " + panelName);
  // Takes no blocker and reserves no name, so the panel or load that owns the name is unaffected.
  return assetManager_->CreateAssetLoadGroup(
      DefaultAsynchronousOperation<>(
          [asynchronousOperation, error] { asynchronousOperation.OnFailed(error); },
          asynchronousOperation),
      parentHandle, std::move(finaliseAction));
}

std::shared_ptr<UiManager::InputBlocker> UiManager::FinishLoading(Loading& loading) {
  // Without this check, a late cancel could erase the name of a newer load of the same panel,
  // which was started after this one had finished.
  if (loading.blocker == nullptr) {
    return nullptr;
  }
  loadingPanelNames_.erase(loading.panelName);
  return std::exchange(loading.blocker, nullptr);
}

void UiManager::OnPanelSceneLoaded(const Scene& scene, Loading& loading) {
  // If anything below throws before DelayedDispose has its copy, leaving this method destroys the
  // blocker and unblocks input.
  const std::shared_ptr<InputBlocker> blocker = FinishLoading(loading);
  PanelReference panel;
  try {
    panel = CreatePanel(scene, loading);
  } catch (...) {
    // Unload the scene here, because there is no panel that could unload it later.
    scene->Unload(SceneManagement::DestroySceneObjects::Yes);
    throw;
  }
  // List the panel before the completion callback runs, so that the callback can find it by name
  // or close it.
  openPanels_.push_back({loading.panelName, panel});
  // Input is already blocked, but that has only disabled the raycasters of the other panels. The
  // end of the block enables those of all open panels again.
  panel->BlockInput(true);
  loading.operation.OnComplete(panel);
  // Unblock input in the next frame, after the panel has been drawn for the first time.
  StartRoutine(DelayedDispose(blocker));
  // Compare the panel itself, because another one may be open under the same name by now.
  if (TryGetPanelByName(loading.panelName) != panel) {
    // The completion callback has closed the panel.
    return;
  }
  const bool staysOpenWhenSceneChanges = loading.persistence == PersistDeactivate::Yes;
  // Persistence is applied after the callback, so a panel that was closed there is never kept
  // across scenes.
  if (staysOpenWhenSceneChanges) {
    PersistManagedObject(*panel);
    scene->Persist();
  }
  Trigger(NotificationUiPanel(panel, NotificationUiPanel::State::Opened));
}

UiManager::PanelReference UiManager::CreatePanel(const Scene& scene, const Loading& loading) {
  const engine::Ref<UiPanel> uiPanel = FindUiPanel(*scene, loading.panelName);
  const engine::Ref<UiDataStorage>& storage = uiPanel->PrimaryDataStorage();
  try {
    // The primary and the shared storages are initialised before createPanel, because the panel's
    // constructor receives them and may use their nodes.
    storage->Initialise(engine::Ref<UiManager>(this));
    // The panel must use uiEventSystem_. Its own event system is only for an editor.
    engine::Destroy(uiPanel->RemovableEventSystem()->GetSceneObject());
    for (const engine::Ref<UiDataStorage>& secondary : *uiPanel->SecondaryDataStorage()) {
      InitialiseShared(secondary);
    }
    const PanelReference panel =
        loading.createPanel(scene, storage, *uiPanel->SecondaryDataStorage());
    // createPanel receives neither of these two values, so a subclass's constructor can't rely on
    // them.
    panel->uiPanel_ = uiPanel;
    panel->persistent_ = loading.persistence == PersistDeactivate::Yes;
    return panel;
  } catch (...) {
    // Shut down the panel's nodes, because they may have registered with nodes that other panels
    // use too.
    engine::CatchAndLog(engine::Ref<engine::Object>(this), [&storage] { storage->Shutdown(); });
    // Shared containers stay in sharedContainers_, since other panels may use them. Just the
    // panel's own storage is unloaded.
    storage->Unload();
    throw;
  }
}

void UiManager::InitialiseShared(const engine::Ref<UiDataStorage>& storage) {
  // Storages are matched by their asset. If two panels list the same container, the first load
  // initialises and records it, and the second finds it here and skips it.
  const engine::Ref<UiDataStorageAsset> container = storage->GetUiAsset();
  const bool isInitialised = std::find(sharedContainers_.begin(), sharedContainers_.end(),
                                       container) != sharedContainers_.end();
  if (!isInitialised) {
    storage->Initialise(engine::Ref<UiManager>(this));
    // Recorded after Initialise has succeeded, so a container that failed is tried again by the
    // next panel that lists it.
    sharedContainers_.push_back(container);
  }
}

void UiManager::UnloadShared(const engine::Ref<UiDataStorageAsset>& container) {
  if (container) {
    container->Shutdown();
    container->Unload();
  }
}

void UiManager::Close(Panel& panel) {
  // Keep the panel alive, because ReleaseManagedObject may drop the last other reference to it.
  const PanelReference closedPanel = panel.shared_from_this();
  ReleaseManagedObject(panel);
  panel.UnloadScene();
}

void UiManager::PanelClosed(const Panel& panel) {
  const auto found =
      std::find_if(openPanels_.begin(), openPanels_.end(),
                   [&panel](const OpenPanel& open) { return open.panel.get() == &panel; });
  if (found == openPanels_.end()) {
    throw engine::KeyNotFoundError("The panel is not open.");
  }
  const PanelReference closedPanel = found->panel;
  // Erase before the notification, so that listeners no longer find the panel and may load one of
  // the same name.
  openPanels_.erase(found);
  // A listener's exception must not leave the panel half closed.
  engine::CatchAndLog(engine::Ref<engine::Object>(this), [this, &closedPanel] {
    Trigger(NotificationUiPanel(closedPanel, NotificationUiPanel::State::Closed));
  });
}

UiManager::PanelReference UiManager::GetPanelByName(const std::string& name) const {
  PanelReference panel = TryGetPanelByName(name);
  if (panel == nullptr) {
    throw engine::KeyNotFoundError("There is no open panel \"" + name + "\".");
  }
  return panel;
}

// Null is an ordinary answer here: LoadPanel uses it to see that a name is free, and
// OnPanelSceneLoaded to notice a panel closed by its callback.
UiManager::PanelReference UiManager::TryGetPanelByName(const std::string& name) const {
  for (const OpenPanel& open : openPanels_) {
    if (open.name == name) {
      return open.panel;
    }
  }
  return nullptr;
}

void UiManager::SetActive(Panel& panel, bool active) {
  panel.SceneSetActive(active);
}

std::vector<UiManager::PanelReference> UiManager::GetOpenPanels() const {
  std::vector<PanelReference> panels;
  for (const OpenPanel& open : openPanels_) {
    panels.push_back(open.panel);
  }
  return panels;
}

std::shared_ptr<UiManager::InputBlocker> UiManager::BlockInput() {
  const auto blocker = std::make_shared<InputBlocker>(this);
  // Blocks may overlap. With two blockers the count goes 1, 2, 1, 0: raycasters are disabled at
  // the first step and enabled at the last, and the steps between change nothing.
  ++blockInputReferenceCount_;
  if (blockInputReferenceCount_ == 1) {
    ApplyInputBlock();
  }
  return blocker;
}

void UiManager::ReleaseInputBlock() {
  // Runs once for each blocker, because InputBlocker's disposed_ flag prevents a second release.
  // Otherwise the count could fall below zero and miss the next block.
  --blockInputReferenceCount_;
  if (blockInputReferenceCount_ == 0) {
    ApplyInputBlock();
  }
}

void UiManager::ApplyInputBlock() {
  // IsInputBlocked reads the counter, so callers must change it first.
  for (const PanelReference& panel : GetOpenPanels()) {
    panel->BlockInput(IsInputBlocked());
  }
}

UiManager::InputBlocker::~InputBlocker() {
  if (!disposed_ && manager_) {
    manager_->ReleaseInputBlock();
  }
}

void UiManager::InputBlocker::Dispose() {
  if (disposed_) {
    throw engine::InvalidOperationError("DisableHandle has already been disposed");
  }
  // Set before the release, so that the destructor doesn't release again even if ReleaseInputBlock
  // throws.
  disposed_ = true;
  manager_->ReleaseInputBlock();
}

engine::Routine UiManager::DelayedDispose(std::shared_ptr<InputBlocker> blocker) {
  // The routine owns its copy of the pointer. If it is destroyed before the next frame, the
  // blocker's destructor can still unblock input.
  co_await engine::NextFrame();
  blocker->Dispose();
}

bool UiManager::IsHandlingInput() {
  return IsHandlingInput(engine::mousePointerId);
}

bool UiManager::IsHandlingInput(int pointerId) {
  return IsInputBlocked() || uiEventSystem_->IsPointerOver(pointerId);
}

bool UiManager::AcquireSingleTouch() {
  const std::int64_t frame = engine::GetService<engine::FrameTime>().frameCount;
  // In frame 120, the first caller stores 120 and gets true, and a second one finds 120 and gets
  // false. In frame 121, the next caller gets true again.
  if (singleTouchFrame_ == frame) {
    // Another button has already handled a press in this frame.
    return false;
  }
  singleTouchFrame_ = frame;
  return true;
}

float UiManager::GetDeltaTime() const {
  return Helper::TimeHelper::CappedUnscaledDeltaTime() * timeScale_;
}

bool UiManager::IsRectangleOccluded(const engine::Rectangle& rectangle) const {
  engine::Rectangle area;
  return GetOcclusionArea(area) && area.Overlaps(rectangle);
}

bool UiManager::GetOcclusionArea(engine::Rectangle& area) const {
  area = {};
  bool found = false;
  for (const OpenPanel& open : openPanels_) {
    engine::Rectangle part;
    if (open.panel->GetOcclusionArea(part)) {
      // The first part is taken as it is, because joining it with the empty start value could
      // stretch it to the origin. For example, parts from x = 200 to 300 and from x = 400 to 500
      // give 200 to 500.
      area = found ? RectExtensions::Union(area, part) : part;
      found = true;
    }
  }
  return found;
}

bool UiManager::HasCameraCanvas() const {
  return std::any_of(openPanels_.begin(), openPanels_.end(),
                     [](const OpenPanel& open) { return open.panel->HasCameraCanvas(); });
}

void UiManager::TriggerSound(ButtonSound sound, const std::string& identifier) {
  if (sound == ButtonSound::None) {
    return;
  }
  soundHasTriggered_.Raise(sound, identifier);
  if (const engine::Ref<UiSoundManager> soundManager = GetSoundManager()) {
    constexpr float fullVolume = 1;
    soundManager->Play(sound, fullVolume);
  }
}

engine::Ref<UiDataStorageNode> UiManager::CloneListElement(
    ReferenceMap& referenceMap, const engine::Type& elementType, const Panel& panel,
    UiDataStorageNodeList& list, const std::string& customIdentifier, ElementState state) {
  // The clone is stored in the panel's asset under elementType, which RemoveListElement needs
  // again to find it.
  const engine::Ref<UiDataStorageNode> node = panel.GetData()->GetUiAsset()->AddNode(
      referenceMap, elementType, list.element, customIdentifier);
  // Nodes that are remapped with this referenceMap now refer to the clone, not to the template.
  referenceMap.AddMapping(list.element, node);
  list.AddNode(node, state);
  node->RemapReferences(referenceMap);
  return node;
}

engine::Ref<UiDataStorageNode> UiManager::CloneListElement(ReferenceMap& referenceMap,
                                                           const Panel& panel,
                                                           UiDataStorageNodeList& list,
                                                           const std::string& customIdentifier,
                                                           ElementState state) {
  return CloneListElement(referenceMap, engine::TypeOfObject(*list.element), panel, list,
                          customIdentifier, state);
}

engine::Ref<UiDataStorageNode> UiManager::CloneListElement(const Panel& panel,
                                                           UiDataStorageNodeList& list,
                                                           const std::string& customIdentifier,
                                                           ElementState state) {
  ReferenceMap referenceMap;
  return CloneListElement(referenceMap, panel, list, customIdentifier, state);
}

engine::Ref<UiDataStorageNode> UiManager::CloneListElement(const engine::Type& elementType,
                                                           const Panel& panel,
                                                           UiDataStorageNodeList& list,
                                                           const std::string& customIdentifier,
                                                           ElementState state) {
  ReferenceMap referenceMap;
  return CloneListElement(referenceMap, elementType, panel, list, customIdentifier, state);
}

void UiManager::RemoveListElement(const engine::Type& elementType, const Panel& panel,
                                  UiDataStorageNodeList& list,
                                  const engine::Ref<UiDataStorageNode>& node) {
  // Copy `node`, because it may refer to an entry of the list, which RemoveNode erases.
  const engine::Ref<UiDataStorageNode> removed = node;
  // Undoes both steps of CloneListElement: the node leaves the list and then the panel's asset.
  list.RemoveNode(removed);
  panel.GetData()->GetUiAsset()->RemoveNode(elementType, removed);
}

void UiManager::RemoveListElement(const Panel& panel, UiDataStorageNodeList& list,
                                  const engine::Ref<UiDataStorageNode>& node) {
  // Fits clones stored under their own class. A clone made with another elementType needs the
  // overload that takes it.
  RemoveListElement(engine::TypeOfObject(*node), panel, list, node);
}

void UiManager::LoadDefaultAssets() {
  // IsReady stays false until the callback has stored the material. The load is persistent, so a
  // change of scene doesn't drop it.
  assetManager_->LoadAsset<engine::Material>(
      "material_ui_defaultgreyscale",
      [this](const engine::Ref<engine::Material>& material) { greyscaleMaterial_ = material; },
      nullptr, nullptr, PersistDeactivate::Yes);
}

bool UiManager::IsReady() const {
  return static_cast<bool>(greyscaleMaterial_);
}

void UiManager::OnInitialise() {
  Manager::OnInitialise();
  assetManager_ = GetInitialiser()->AcquireManager<AssetManager>();
  cacheManager_ = GetInitialiser()->AcquireManager<Cache::CacheManager>();
  engine::Scenes& scenes = engine::GetService<engine::Scenes>();
  // This one event system serves all panels. It must outlive scene changes, because CreatePanel
  // destroys the event system of each panel's scene.
  const engine::Ref<engine::SceneObject> object = scenes.CreateObject("UiManagerEventSystem");
  scenes.KeepAcrossScenes(object);
  uiEventSystem_ = object->AddComponent<engine::EventSystem>();
  inputModule_ = object->AddComponent<StandaloneInputModuleExtended>();
  RegisterForUpdate(Execution::UpdateType::LateUpdate);
}

void UiManager::OnDeactivate() {
  // Keep only the containers that must survive the change of the scene.
  const std::vector<engine::Ref<UiDataStorageAsset>> containers =
      std::exchange(sharedContainers_, {});
  // Loops over the old list, because push_back on the vector being looped over would invalidate
  // its iterators.
  for (const engine::Ref<UiDataStorageAsset>& container : containers) {
    if (container && container->IsPersistent()) {
      sharedContainers_.push_back(container);
    } else {
      // Since the container is no longer recorded, InitialiseShared initialises it again for the
      // next panel that lists it.
      UnloadShared(container);
    }
  }
  Manager::OnDeactivate();
}

void UiManager::OnShutdown() {
  UnregisterForUpdate(Execution::UpdateType::LateUpdate);
  for (const engine::Ref<UiDataStorageAsset>& container : sharedContainers_) {
    UnloadShared(container);
  }
  sharedContainers_.clear();
  // Manager::OnShutdown closes the panels, but doesn't unload their scenes.
  for (const PanelReference& panel : GetOpenPanels()) {
    panel->UnloadScene();
  }
  engine::Destroy(uiEventSystem_->GetSceneObject());
  // Runs last, because it closes the panels, and the loop above must still find them in
  // openPanels_.
  Manager::OnShutdown();
}

void UiManager::OnPause(bool paused) {
  Manager::OnPause(paused);
  for (const PanelReference& panel : GetOpenPanels()) {
    panel->OnPause(paused);
  }
}

Execution::UpdateState UiManager::OnLateUpdate() {
  const engine::Screen& screen = engine::GetService<engine::Screen>();
  const bool occluded = IsRectangleOccluded(
      {0, 0, static_cast<float>(screen.width), static_cast<float>(screen.height)});
  // Notify on a change only. If four frames are clear, covered, covered and clear, listeners get
  // one notification in the second and one in the fourth.
  if (occluded != isScreenOccluded_) {
    // Set before Trigger, so that a listener that calls IsScreenOccluded gets the new state.
    isScreenOccluded_ = occluded;
    if (occluded) {
      Trigger(ScreenHasBecomeOccludedByUiNotification());
    } else {
      Trigger(ScreenHasStoppedBeingOccludedByUiNotification());
    }
  }
  return Execution::UpdateState::Updating;
}

}  // namespace Brumbold::Ui
