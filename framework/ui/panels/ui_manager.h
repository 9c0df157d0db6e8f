#pragma once

#include <functional>
#include <memory>
#include <string>
#include <type_traits>
#include <unordered_set>
#include <utility>
#include <vector>

#include "engine/ui/pointer/event_system.h"
#include "framework/kernel/managed_object.h"
#include "framework/kernel/manager.h"
#include "framework/persistence/assets/asset_manager.h"
#include "framework/ui/data/ui_data_storage.h"
#include "framework/ui/data/ui_data_storage_node_list.h"
#include "framework/ui/data/ui_manager_services.h"
#include "framework/ui/widgets/ui_text_format.h"
#include "framework/utilities/touch/input_handler_manager.h"

namespace engine {
class Material;
}

namespace Brumbold::Ui {

class UiPanel;
class UiSoundManager;

// Opens and closes the game's panels. Each panel is a separate scene with its own data nodes,
// through which the game reads and changes what the panel shows.
//
// Also blocks input, plays the sounds of buttons, and tells whether panels hide the game world.
class UiManager : public Manager,
                  public IInputHandlerManager,
                  public UiManagerServices,
                  public UiTextFormat {
 public:
  ENGINE_BASES(UiManager, Manager);

  class Panel;
  class InputBlocker;

  using Scene = std::shared_ptr<SceneManagement::IScene>;
  using PanelReference = std::shared_ptr<Panel>;
  using ReferenceMap = UiDataStorageNode::ReferenceMap;

  using ElementState = UiDataStorageNodeList::Element;

  // Whether the panel is shown as soon as it has loaded. Only used by subclasses; see
  // CreateUiLoadingOperation.
  enum class PanelVisibility { Disabled, Enabled };

  // Opens a panel, and blocks input until the panel is open. Fails if a panel of this name is
  // already open or loading.
  //
  // TPanel is Panel or a subclass whose constructor takes the same arguments. A persistent panel
  // stays open when the scene changes.
  template <typename TPanel = Panel>
  AssetManagement::AssetManager::Handle Load(
      const std::string& panelName,
      DefaultAsynchronousOperation<std::type_identity_t<std::shared_ptr<TPanel>>>
          asynchronousOperation = {},
      const AssetManagement::AssetManager::Handle& parentHandle = nullptr,
      std::function<void()> finaliseAction = nullptr,
      PersistDeactivate persistLoadedScene = PersistDeactivate::No,
      PanelVisibility enable = PanelVisibility::Enabled);

  // Shuts the panel down and unloads its scene. Throws an InvalidOperationError if the panel is
  // already closed.
  virtual void Close(Panel& panel);

  // Throws a KeyNotFoundError if no panel of this name is open.
  PanelReference GetPanelByName(const std::string& name) const;
  // Returns null if no panel of this name is open.
  PanelReference TryGetPanelByName(const std::string& name) const;
  void SetActive(Panel& panel, bool active);

  // Blocks all input for panels and the game world until the blocker is disposed or destroyed.
  // Other canvases still react.
  [[nodiscard]] std::shared_ptr<InputBlocker> BlockInput();
  bool IsInputBlocked() const override { return blockInputReferenceCount_ > 0; }

  // Whether the game world must ignore the pointer, because the pointer is over the user interface
  // or input is blocked. Without a pointerId, checks the mouse pointer.
  bool IsHandlingInput() override;
  bool IsHandlingInput(int pointerId) override;

  bool AcquireSingleTouch() override;

  // Seconds since the last frame, for animations of the user interface. Ignores the game's time
  // scale, and is capped after long frames.
  float GetDeltaTime() const override;

  // Whether opaque parts of panels covered any of the screen at the end of the last frame.
  bool IsScreenOccluded() const { return isScreenOccluded_; }
  bool IsRectangleOccluded(const engine::Rectangle& rectangle) const override;
  // Sets `area` to the smallest rectangle around all opaque parts of panels, in pixels. If there
  // are none, returns false and sets `area` to an empty rectangle.
  bool GetOcclusionArea(engine::Rectangle& area) const;
  // Whether any panel has a canvas that is drawn by a camera, not directly on the screen.
  bool HasCameraCanvas() const;

  // Does nothing for ButtonSound::None. The identifier tells listeners what caused the sound.
  void TriggerSound(ButtonSound sound, const std::string& identifier) override;
  engine::Event<ButtonSound, const std::string&>& SoundHasTriggered() { return soundHasTriggered_; }

  // Tells all texts that the player has chosen another language.
  void LanguageChanged() { languageHasChanged_.Raise(); }
  engine::Event<>& LanguageHasChanged() override { return languageHasChanged_; }

  // Clones the list's template element and appends the clone to the list. If the templates of
  // several lists refer to each other, pass the same referenceMap for all of them, so that their
  // clones refer to each other too.
  //
  // elementType is the key under which the panel stores the clone. By default, this is the clone's
  // class. Pass the same type to RemoveListElement.
  engine::Ref<UiDataStorageNode> CloneListElement(ReferenceMap& referenceMap,
                                                  const engine::Type& elementType,
                                                  const Panel& panel, UiDataStorageNodeList& list,
                                                  const std::string& customIdentifier = {},
                                                  ElementState state = ElementState::Enabled);
  engine::Ref<UiDataStorageNode> CloneListElement(ReferenceMap& referenceMap, const Panel& panel,
                                                  UiDataStorageNodeList& list,
                                                  const std::string& customIdentifier = {},
                                                  ElementState state = ElementState::Enabled);
  engine::Ref<UiDataStorageNode> CloneListElement(const Panel& panel, UiDataStorageNodeList& list,
                                                  const std::string& customIdentifier = {},
                                                  ElementState state = ElementState::Enabled);
  engine::Ref<UiDataStorageNode> CloneListElement(const engine::Type& elementType,
                                                  const Panel& panel, UiDataStorageNodeList& list,
                                                  const std::string& customIdentifier = {},
                                                  ElementState state = ElementState::Enabled);
  // Throws an InvalidCastError if the list's element is not a TElement.
  template <typename TElement>
  engine::Ref<TElement> CloneListElement(ReferenceMap& referenceMap, const Panel& panel,
                                         UiDataStorageNodeList& list,
                                         const std::string& customIdentifier = {},
                                         ElementState state = ElementState::Enabled);
  template <typename TElement>
  engine::Ref<TElement> CloneListElement(const Panel& panel, UiDataStorageNodeList& list,
                                         const std::string& customIdentifier = {},
                                         ElementState state = ElementState::Enabled) {
    ReferenceMap referenceMap;
    return CloneListElement<TElement>(referenceMap, panel, list, customIdentifier, state);
  }

  void RemoveListElement(const engine::Type& elementType, const Panel& panel,
                         UiDataStorageNodeList& list, const engine::Ref<UiDataStorageNode>& node);
  void RemoveListElement(const Panel& panel, UiDataStorageNodeList& list,
                         const engine::Ref<UiDataStorageNode>& node);
  template <typename TElement>
  void RemoveListElement(const Panel& panel, UiDataStorageNodeList& list,
                         const std::type_identity_t<engine::Ref<TElement>>& node) {
    RemoveListElement(engine::TypeOf<TElement>(), panel, list, node);
  }

  // Does nothing. Only an editor's panels need copies of their assets.
  void EditorCloneAsset(const Scene& /*scene*/, const engine::Ref<UiDataStorage>& /*data*/) {}

  virtual void LoadDefaultAssets();
  virtual bool IsReady() const;
  const engine::Ref<engine::Material>& GetGreyscaleMaterial() const { return greyscaleMaterial_; }

  const engine::Ref<AssetManagement::AssetManager>& GetAssetManager() const override {
    return assetManager_;
  }
  const engine::Ref<Cache::CacheManager>& GetCacheManager() const override { return cacheManager_; }
  const engine::Ref<engine::EventSystem>& GetUiEventSystem() const { return uiEventSystem_; }
  const engine::Ref<StandaloneInputModuleExtended>& GetInputModule() const override {
    return inputModule_;
  }
  const engine::Ref<Localisation::ILocalisationConverter>& GetLocalisationConverter()
      const override {
    return localisationConverter_;
  }
  void Trigger(const NotificationManagement::INotification& notification) override {
    Manager::Trigger(notification);
  }

  void OnInitialise() override;
  void OnDeactivate() override;
  void OnShutdown() override;
  void OnPause(bool paused) override;
  Execution::UpdateState OnLateUpdate() override;

 protected:
  UiManager() = default;

  // Returns the manager that plays the sounds of buttons, or an empty reference for no sounds.
  virtual engine::Ref<UiSoundManager> GetSoundManager() const = 0;
  // A panel's scene has the name of the panel, followed by this suffix.
  virtual std::string GetPanelSuffix() const { return {}; }
  // Returns additional callbacks for the load of a panel's scene. They run before the callbacks of
  // UiManager.
  virtual DefaultAsynchronousOperation<Scene> CreateUiLoadingOperation(PanelVisibility /*enable*/) {
    return {};
  }

  void SetLocalisationConverter(
      const engine::Ref<Localisation::ILocalisationConverter>& converter) {
    localisationConverter_ = converter;
  }

 private:
  struct OpenPanel {
    std::string name;
    PanelReference panel;
  };
  struct Loading;
  using PanelFactory =
      std::function<PanelReference(const Scene& scene, const engine::Ref<UiDataStorage>& storage,
                                   const std::vector<engine::Ref<UiDataStorage>>& secondary)>;

  AssetManagement::AssetManager::Handle LoadPanel(
      const std::string& panelName, PanelFactory createPanel,
      DefaultAsynchronousOperation<PanelReference> asynchronousOperation,
      const AssetManagement::AssetManager::Handle& parentHandle,
      std::function<void()> finaliseAction, PersistDeactivate persistLoadedScene,
      PanelVisibility enable);
  AssetManagement::AssetManager::Handle StartFailedLoad(
      const std::string& panelName,
      const DefaultAsynchronousOperation<PanelReference>& asynchronousOperation,
      const AssetManagement::AssetManager::Handle& parentHandle,
      std::function<void()> finaliseAction);
  // Marks the load as finished and returns its input blocker, which unblocks input when destroyed.
  // Returns null if the load had already finished.
  std::shared_ptr<InputBlocker> FinishLoading(Loading& loading);
  void OnPanelSceneLoaded(const Scene& scene, Loading& loading);
  PanelReference CreatePanel(const Scene& scene, const Loading& loading);
  void InitialiseShared(const engine::Ref<UiDataStorage>& storage);
  void UnloadShared(const engine::Ref<UiDataStorageAsset>& container);
  void PanelClosed(const Panel& panel);
  // Returns a copy, because callbacks may open and close panels while a caller loops over it.
  std::vector<PanelReference> GetOpenPanels() const;

  void ReleaseInputBlock();
  void ApplyInputBlock();
  static engine::Routine DelayedDispose(std::shared_ptr<InputBlocker> blocker);

  engine::Ref<AssetManagement::AssetManager> assetManager_;
  engine::Ref<Cache::CacheManager> cacheManager_;
  int blockInputReferenceCount_ = 0;
  engine::Ref<engine::EventSystem> uiEventSystem_;
  engine::Ref<StandaloneInputModuleExtended> inputModule_;
  engine::Ref<Localisation::ILocalisationConverter> localisationConverter_;
  // In the order in which they were opened.
  std::vector<OpenPanel> openPanels_;
  std::unordered_set<std::string> loadingPanelNames_;
  // Containers of data nodes that several panels share. Each container is initialised only once.
  std::vector<engine::Ref<UiDataStorageAsset>> sharedContainers_;
  std::int64_t singleTouchFrame_ = 0;
  engine::EventSource<> languageHasChanged_;
  engine::EventSource<ButtonSound, const std::string&> soundHasTriggered_;
  engine::Ref<engine::Material> greyscaleMaterial_;
  float timeScale_ = 1;
  bool isScreenOccluded_ = false;
};

// Blocks input until it is disposed or destroyed.
class UiManager::InputBlocker {
 public:
  // Only for UiManager. Call UiManager::BlockInput instead.
  explicit InputBlocker(const engine::Ref<UiManager>& manager) : manager_(manager) {}
  InputBlocker(const InputBlocker&) = delete;
  InputBlocker& operator=(const InputBlocker&) = delete;
  ~InputBlocker();

  // Throws an InvalidOperationError if called a second time.
  void Dispose();

 private:
  engine::Ref<UiManager> manager_;
  bool disposed_ = false;
};

// An open panel, through which the game reads and changes what is shown. Subclasses add the panel's
// behaviour.
class UiManager::Panel : public ManagedObject<UiManager>,
                         public std::enable_shared_from_this<UiManager::Panel> {
 public:
  using UiDataStorageList = std::vector<engine::Ref<UiDataStorage>>;

  Panel(const Scene& uiScene, const engine::Ref<UiDataStorage>& uiData,
        const UiDataStorageList& secondaryDataList);

  std::string GetName() const { return scene_->GetName(); }
  const Scene& GetScene() const { return scene_; }
  const engine::Ref<UiDataStorage>& GetData() const { return data_; }
  const UiDataStorageList& GetSecondaryDataList() const { return secondaryDataList_; }
  bool IsPersistent() const { return persistent_; }

  // Closes the panel. A subclass of UiManager may instead hide the panel and reuse it later.
  void Close() { GetManager()->Close(*this); }

  // Hides the panel's whole scene or shows it again. Objects that were already inactive stay
  // inactive.
  void SceneSetActive(bool active) { scene_->SetActive(active); }
  void UnloadScene() { scene_->Unload(SceneManagement::DestroySceneObjects::Yes); }
  // Disables or enables all of the panel's raycasters, even those that were disabled from the
  // start.
  void BlockInput(bool blocked);

  bool GetOcclusionArea(engine::Rectangle& area) const;
  bool HasCameraCanvas() const;
  // The position is in screen pixels. Also works while input is blocked.
  bool IsTouchOver(const glm::vec2& position) const;

  // Returns the panel's only TNode or, if there are several, the one with this identifier. Returns
  // an empty reference if none fits. Throws an ArgumentError if there are several but no identifier
  // is given.
  template <typename TNode>
  engine::Ref<TNode> GetPanelData(const std::string& identifier = {}) const {
    return SelectNode(data_->GetDataStorage<TNode>(), identifier);
  }
  // Like GetPanelData, but searches the containers that the panel shares with other panels.
  template <typename TNode>
  engine::Ref<TNode> GetSecondaryPanelData(const std::string& identifier = {}) const;

  // Returns the panel's first TNode with these identifiers. An empty customIdentifier matches any
  // node.
  template <typename TNode>
  engine::Ref<TNode> FindDataStorageNode(const std::string& identifier,
                                         const std::string& customIdentifier = {}) const;
  template <typename TNode>
  std::vector<engine::Ref<TNode>> FindDataStorageNodeList(const std::string& identifier) const;

  void OnShutdown() override;
  virtual void OnPause(bool /*paused*/) {}

 protected:
  // Calls the action after `delay` seconds, measured with UiManager::GetDeltaTime. If the panel
  // closes first, the action is never called.
  void DelayedAction(float delay, std::function<void()> action);
  // Like DelayedAction, but also blocks input until the action has run or the panel closes.
  void DelayedActionBlocked(float delay, std::function<void()> action);

 private:
  friend class UiManager;

  static engine::Routine RunDelayed(engine::Ref<UiManager> manager, float delay,
                                    std::function<void()> action);
  [[noreturn]] static void ThrowMissingIdentifier(
      const std::vector<engine::Ref<UiDataStorageNode>>& nodes);
  template <typename TNode>
  static engine::Ref<TNode> SelectNode(const std::vector<engine::Ref<TNode>>& nodes,
                                       const std::string& identifier);

  Scene scene_;
  engine::Ref<UiDataStorage> data_;
  UiDataStorageList secondaryDataList_;
  // Holds the scene's raycasters, canvases and occluders.
  engine::Ref<UiPanel> uiPanel_;
  bool persistent_ = false;
  std::vector<engine::RoutineHandle> delayedActions_;
};

// Sent when a panel has opened or closed. If it has opened, the completion callback of
// UiManager::Load has already run.
class NotificationUiPanel final : public NotificationManagement::BaseNotification {
 public:
  enum class State { Opened = 0, Closed = 1 };

  NotificationUiPanel(UiManager::PanelReference panel, State panelState)
      : panel(std::move(panel)), panelState(panelState) {}

  const UiManager::PanelReference panel;
  const State panelState;
};

class ScreenHasBecomeOccludedByUiNotification final
    : public NotificationManagement::BaseNotification {};
class ScreenHasStoppedBeingOccludedByUiNotification final
    : public NotificationManagement::BaseNotification {};

template <typename TPanel>
AssetManagement::AssetManager::Handle UiManager::Load(
    const std::string& panelName,
    DefaultAsynchronousOperation<std::type_identity_t<std::shared_ptr<TPanel>>>
        asynchronousOperation,
    const AssetManagement::AssetManager::Handle& parentHandle, std::function<void()> finaliseAction,
    PersistDeactivate persistLoadedScene, PanelVisibility enable) {
  return LoadPanel(
      panelName,
      [this](const Scene& scene, const engine::Ref<UiDataStorage>& storage,
             const std::vector<engine::Ref<UiDataStorage>>& secondary) -> PanelReference {
        return CreateManagedObject<TPanel>(scene, storage, secondary);
      },
      DefaultAsynchronousOperation<PanelReference>(
          [asynchronousOperation](const PanelReference& panel) {
            asynchronousOperation.OnComplete(std::static_pointer_cast<TPanel>(panel));
          },
          asynchronousOperation),
      parentHandle, std::move(finaliseAction), persistLoadedScene, enable);
}

template <typename TElement>
engine::Ref<TElement> UiManager::CloneListElement(ReferenceMap& referenceMap, const Panel& panel,
                                                  UiDataStorageNodeList& list,
                                                  const std::string& customIdentifier,
                                                  ElementState state) {
  const engine::Ref<TElement> clone = CloneListElement(referenceMap, engine::TypeOf<TElement>(),
                                                       panel, list, customIdentifier, state)
                                          .template As<TElement>();
  if (!clone) {
    throw engine::InvalidCastError("The list's element is not a " +
                                   engine::TypeOf<TElement>().GetShortName() + ".");
  }
  return clone;
}

template <typename TNode>
engine::Ref<TNode> UiManager::Panel::GetSecondaryPanelData(const std::string& identifier) const {
  std::vector<engine::Ref<TNode>> nodes;
  for (const engine::Ref<UiDataStorage>& storage : secondaryDataList_) {
    const std::vector<engine::Ref<TNode>> part = storage->GetDataStorage<TNode>();
    nodes.insert(nodes.end(), part.begin(), part.end());
  }
  return SelectNode(nodes, identifier);
}

template <typename TNode>
engine::Ref<TNode> UiManager::Panel::SelectNode(const std::vector<engine::Ref<TNode>>& nodes,
                                                const std::string& identifier) {
  if (nodes.size() == 1) {
    return nodes.front();
  }
  if (!nodes.empty() && identifier.empty()) {
    ThrowMissingIdentifier({nodes.begin(), nodes.end()});
  }
  for (const engine::Ref<TNode>& node : nodes) {
    if (node->identifier == identifier) {
      return node;
    }
  }
  return {};
}

template <typename TNode>
engine::Ref<TNode> UiManager::Panel::FindDataStorageNode(
    const std::string& identifier, const std::string& customIdentifier) const {
  for (const engine::Ref<TNode>& node : FindDataStorageNodeList<TNode>(identifier)) {
    if (customIdentifier.empty() || node->customIdentifier == customIdentifier) {
      return node;
    }
  }
  return {};
}

template <typename TNode>
std::vector<engine::Ref<TNode>> UiManager::Panel::FindDataStorageNodeList(
    const std::string& identifier) const {
  std::vector<engine::Ref<TNode>> nodes = data_->GetDataStorage<TNode>();
  std::erase_if(nodes, [&identifier](const engine::Ref<TNode>& node) {
    return node->identifier != identifier;
  });
  return nodes;
}

}  // namespace Brumbold::Ui
