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

// Opens and closes the panels of the game. Each panel is a scene of its own, loaded beside the
// others, with a container of nodes through which the game works with it.
//
// It also holds back the player's input while a panel loads, gives the user interface its time and
// its sounds, and tells when the game world is hidden.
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

  // How a subclass is to show a loaded panel.
  enum class LoadedPanel { Disabled, Enabled };

  // Opens a panel. TPanel is Panel or a class below it, made from the scene, its storage and the
  // secondary ones. A panel that persists stays open when the next scene takes over.
  //
  // Input is blocked from now on until the frame after the completion. The completion comes before
  // the notification that the panel has opened. A name that is open already, or loading, fails.
  template <typename TPanel = Panel>
  AssetManagement::AssetManager::Handle Load(
      const std::string& panelName,
      DefaultAsynchronousOperation<std::type_identity_t<std::shared_ptr<TPanel>>>
          asynchronousOperation = {},
      const AssetManagement::AssetManager::Handle& parentHandle = nullptr,
      std::function<void()> finaliseAction = nullptr,
      PersistDeactivate persistLoadedScene = PersistDeactivate::No,
      LoadedPanel enable = LoadedPanel::Enabled);

  // Shuts the panel down and unloads its scene. An invalid-operation error for a panel that is
  // closed already.
  virtual void Close(Panel& panel);

  // A key-not-found error when no panel of the name is open.
  PanelReference GetPanelByName(const std::string& name) const;
  // Empty in that case.
  PanelReference TryGetPanelByName(const std::string& name) const;
  void SetActive(Panel& panel, bool active);

  // Holds back all input for the user interface and the world until the blocker is disposed or
  // nobody holds it any more.
  [[nodiscard]] std::shared_ptr<InputBlocker> BlockInput();
  bool IsInputBlocked() const override { return blockInputReferenceCount_ > 0; }

  // Whether the pointer, by default that of the mouse, belongs to the user interface.
  bool IsHandlingInput() override;
  bool IsHandlingInput(int pointerId) override;

  bool AcquireSingleTouch() override;

  // Independent of the game's time scale, and cut after long frames.
  float GetDeltaTime() const override;

  // Whether opaque parts of panels hid the world at the end of the last frame.
  bool IsScreenOccluded() const { return isScreenOccluded_; }
  bool IsRectangleOccluded(const engine::Rectangle& rectangle) const override;
  // The smallest rectangle around all opaque parts, in pixels. False, and an empty area, when there
  // are none.
  bool GetOcclusionArea(engine::Rectangle& area) const;
  // Whether any panel is drawn by a camera.
  bool HasCameraCanvas() const;

  // Nothing happens for no sound. The identifier tells the listeners where it came from.
  void TriggerSound(ButtonSound sound, const std::string& identifier) override;
  engine::Event<ButtonSound, const std::string&>& SoundHasTriggered() { return soundHasTriggered_; }

  // Tells all texts that the player has chosen another language.
  void LanguageChanged() { languageHasChanged_.Raise(); }
  engine::Event<>& LanguageHasChanged() override { return languageHasChanged_; }

  // Appends a clone of the list's element. Clones that are made with the same map refer to each
  // other where their templates do. Without a type, the clone is kept with the nodes of its own
  // class; give the same type when it is removed.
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
  // An invalid-cast error when the element is no TElement.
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

  // An editor's panels work on copies of their assets. The game's need none.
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

  // Plays the sounds of buttons; may be empty.
  virtual engine::Ref<UiSoundManager> GetSoundManager() const = 0;
  // What the names of panels lack to be those of their scenes.
  virtual std::string GetPanelSuffix() const { return {}; }
  // Callbacks that run before the manager's own.
  virtual DefaultAsynchronousOperation<Scene> CreateUiLoadingOperation(LoadedPanel /*enable*/) {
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
      LoadedPanel enable);
  AssetManagement::AssetManager::Handle RefuseLoad(
      const std::string& panelName,
      const DefaultAsynchronousOperation<PanelReference>& asynchronousOperation,
      const AssetManagement::AssetManager::Handle& parentHandle,
      std::function<void()> finaliseAction);
  // Gives the load's block to the caller, whose scope ends it. Empty when the load has ended.
  std::shared_ptr<InputBlocker> EndLoading(Loading& loading);
  void OnPanelSceneLoaded(const Scene& scene, Loading& loading);
  PanelReference CreatePanel(const Scene& scene, const Loading& loading);
  void InitialiseShared(const engine::Ref<UiDataStorage>& storage);
  void UnloadShared(const engine::Ref<UiDataStorageAsset>& container);
  void PanelClosed(const Panel& panel);
  // Callbacks may open and close panels meanwhile.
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
  // Containers that panels share, each initialised once.
  std::vector<engine::Ref<UiDataStorageAsset>> sharedAssets_;
  std::int64_t singleTouchFrame_ = 0;
  engine::EventSource<> languageHasChanged_;
  engine::EventSource<ButtonSound, const std::string&> soundHasTriggered_;
  engine::Ref<engine::Material> greyscaleMaterial_;
  float timeScale_ = 1;
  bool isScreenOccluded_ = false;
};

// One of the reasons why input is blocked.
class UiManager::InputBlocker {
 public:
  // Only for the manager.
  explicit InputBlocker(const engine::Ref<UiManager>& manager) : manager_(manager) {}
  InputBlocker(const InputBlocker&) = delete;
  InputBlocker& operator=(const InputBlocker&) = delete;
  ~InputBlocker();

  // Once; a second time is an invalid-operation error.
  void Dispose();

 private:
  engine::Ref<UiManager> manager_;
  bool disposed_ = false;
};

// An open panel: the game's access to what it shows. Subclasses add what the panel does.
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

  // The manager may keep the panel for its next use.
  void Close() { GetManager()->Close(*this); }

  // Hides the whole scene, and shows again what was hidden so.
  void SceneSetActive(bool active) { scene_->SetActive(active); }
  void UnloadScene() { scene_->Unload(SceneManagement::DestroySceneObjects::Yes); }
  // Switches all raycasters, however they were authored.
  void BlockInput(bool blocked);

  bool GetOcclusionArea(engine::Rectangle& area) const;
  bool HasCameraCanvas() const;
  // In screen pixels; also while input is blocked.
  bool IsTouchOver(const glm::vec2& position) const;

  // The panel's node of the class. Only when there are several does the identifier choose between
  // them, and must not be empty. Empty when none fits.
  template <typename TNode>
  engine::Ref<TNode> GetPanelData(const std::string& identifier = {}) const {
    return SelectNode(data_->GetDataStorage<TNode>(), identifier);
  }
  // The same among the nodes of all secondary containers.
  template <typename TNode>
  engine::Ref<TNode> GetSecondaryPanelData(const std::string& identifier = {}) const;

  // The first of the panel's nodes; an empty custom identifier fits all.
  template <typename TNode>
  engine::Ref<TNode> FindDataStorageNode(const std::string& identifier,
                                         const std::string& customIdentifier = {}) const;
  template <typename TNode>
  std::vector<engine::Ref<TNode>> FindDataStorageNodeList(const std::string& identifier) const;

  void OnShutdown() override;
  virtual void OnPause(bool /*paused*/) {}

 protected:
  // Calls the action after so many seconds in the time of the user interface, at once for none. An
  // action that still waits when the panel closes is never called.
  void DelayedAction(float delay, std::function<void()> action);
  // Blocks input until the action has run, or the panel closes.
  void DelayedActionBlocked(float delay, std::function<void()> action);

 private:
  friend class UiManager;

  static engine::Routine RunDelayed(engine::Ref<UiManager> manager, float delay,
                                    std::function<void()> action);
  [[noreturn]] static void RefuseMissingIdentifier(
      const std::vector<engine::Ref<UiDataStorageNode>>& nodes);
  template <typename TNode>
  static engine::Ref<TNode> SelectNode(const std::vector<engine::Ref<TNode>>& nodes,
                                       const std::string& identifier);

  Scene scene_;
  engine::Ref<UiDataStorage> data_;
  UiDataStorageList secondaryDataList_;
  // Names the raycasters, canvases and occluders of the scene.
  engine::Ref<UiPanel> uiPanel_;
  bool persistent_ = false;
  std::vector<engine::RoutineHandle> delayedActions_;
};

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
    PersistDeactivate persistLoadedScene, LoadedPanel enable) {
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
    throw engine::InvalidCastError("The list's element is no " +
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
    RefuseMissingIdentifier({nodes.begin(), nodes.end()});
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
