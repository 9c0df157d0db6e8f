#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <typeinfo>
#include <utility>

#include "engine/base/errors.h"
#include "engine/base/event.h"
#include "framework/ui/panels/ui_manager.h"
#include "framework/ui/panels/ui_manager_reference.h"

namespace Template {

class BaseTemplateGameManager;

// A UI manager that can reuse panels. If a panel derives from TemplateUiManager::Panel, closing it
// only deactivates its scene, and loading it again reactivates the scene.
class TemplateUiManager : public Brumbold::Ui::UiManager, public Brumbold::Ui::IUiManager {
 public:
  ENGINE_BASES(TemplateUiManager, Brumbold::Ui::UiManager, Brumbold::Ui::IUiManager);

  using GameManager = engine::Ref<BaseTemplateGameManager>;
  using AssetHandle = Brumbold::AssetManagement::AssetManager::Handle;

  // Whether the panel is being reused instead of loaded for the first time.
  enum class Recycled { No, Yes };

  class Panel;
  template <typename TData>
  class DataPanel;
  // Marks classes that contain the data of a DataPanel. Using it is optional.
  class IPanelData {};

  template <typename TPanel>
  using Operation = Brumbold::DefaultAsynchronousOperation<std::shared_ptr<TPanel>>;

  void SetDataMananger(
      const engine::Ref<Brumbold::Localisation::ILocalisationConverter>& dataManager) {
    SetLocalisationConverter(dataManager);
  }

  void Close(Brumbold::Ui::UiManager::Panel& panel) override;
  engine::Ref<Brumbold::Ui::UiSoundManager> GetSoundManager() const override;

  using UiManager::Load;
  // These functions load a panel and call its Setup before asynchronousOperation completes. They
  // throw InvalidOperationError if a panel of another class already has this name.
  template <typename TPanel>
  AssetHandle Load(
      const std::string& panelName, const GameManager& gameManager,
      Operation<TPanel> asynchronousOperation = {}, const AssetHandle& parentHandle = nullptr,
      std::function<void()> finaliseAction = nullptr,
      Brumbold::PersistDeactivate persistLoadedScene = Brumbold::PersistDeactivate::No);
  template <typename TPanel, typename TData>
  requires std::derived_from<TPanel, DataPanel<TData>> AssetHandle
  Load(const std::string& panelName, const GameManager& gameManager, const TData& data,
       Operation<TPanel> asynchronousOperation = {}, const AssetHandle& parentHandle = nullptr,
       std::function<void()> finaliseAction = nullptr,
       Brumbold::PersistDeactivate persistLoadedScene = Brumbold::PersistDeactivate::No);
  // Loads the panel but keeps it inactive until the next Load.
  template <typename TPanel>
  AssetHandle Preload(
      const std::string& panelName, const AssetHandle& parentHandle = nullptr,
      Brumbold::PersistDeactivate persistLoadedScene = Brumbold::PersistDeactivate::No);

 private:
  template <typename TPanel>
  using SetupAction = std::function<void(TPanel& panel, Recycled recycled)>;
  enum class SceneState { Inactive, Active };

  template <typename TPanel>
  AssetHandle LoadPanel(const std::string& panelName, Operation<TPanel> asynchronousOperation,
                        const AssetHandle& parentHandle, std::function<void()> finaliseAction,
                        Brumbold::PersistDeactivate persistLoadedScene,
                        SetupAction<TPanel> setupAction, SceneState loadedState);
  [[noreturn]] static void ThrowWrongPanelClass(const Brumbold::Ui::UiManager::Panel& loadedPanel,
                                                const std::type_info& requestedClass);
};

// A panel that is kept when it is closed, so that it can be reused.
class TemplateUiManager::Panel : public Brumbold::Ui::UiManager::Panel {
 public:
  using Brumbold::Ui::UiManager::Panel::Panel;

  // Called each time the panel is loaded.
  virtual void Setup(Recycled recycled, const GameManager& gameManager) = 0;
  virtual void OnClose() { hasClosed_.Raise(); }
  // For editors that show panels outside the game. The game never calls this.
  virtual void OnEditorDestroy() {}
  engine::Event<>& HasClosed() { return hasClosed_; }

 private:
  engine::EventSource<> hasClosed_;
};

// A reusable panel that receives the data to show.
template <typename TData>
class TemplateUiManager::DataPanel : public TemplateUiManager::Panel {
 public:
  using TemplateUiManager::Panel::Panel;

  void Setup(Recycled /*recycled*/, const GameManager& /*gameManager*/) final {
    throw engine::InvalidOperationError("This method must not be called");
  }
  virtual void Setup(Recycled recycled, const GameManager& gameManager, const TData& data) = 0;
};

template <typename TPanel>
TemplateUiManager::AssetHandle TemplateUiManager::Load(
    const std::string& panelName, const GameManager& gameManager,
    Operation<TPanel> asynchronousOperation, const AssetHandle& parentHandle,
    std::function<void()> finaliseAction, Brumbold::PersistDeactivate persistLoadedScene) {
  return LoadPanel<TPanel>(
      panelName, std::move(asynchronousOperation), parentHandle, std::move(finaliseAction),
      persistLoadedScene,
      [gameManager](TPanel& panel, Recycled recycled) { panel.Setup(recycled, gameManager); },
      SceneState::Active);
}

template <typename TPanel, typename TData>
requires std::derived_from<TPanel, TemplateUiManager::DataPanel<TData>>
    TemplateUiManager::AssetHandle TemplateUiManager::Load(
        const std::string& panelName, const GameManager& gameManager, const TData& data,
        Operation<TPanel> asynchronousOperation, const AssetHandle& parentHandle,
        std::function<void()> finaliseAction, Brumbold::PersistDeactivate persistLoadedScene) {
  return LoadPanel<TPanel>(
      panelName, std::move(asynchronousOperation), parentHandle, std::move(finaliseAction),
      persistLoadedScene,
      [gameManager, data](TPanel& panel, Recycled recycled) {
        panel.Setup(recycled, gameManager, data);
      },
      SceneState::Active);
}

template <typename TPanel>
TemplateUiManager::AssetHandle TemplateUiManager::Preload(
    const std::string& panelName, const AssetHandle& parentHandle,
    Brumbold::PersistDeactivate persistLoadedScene) {
  return LoadPanel<TPanel>(panelName, {}, parentHandle, nullptr, persistLoadedScene, nullptr,
                           SceneState::Inactive);
}

template <typename TPanel>
TemplateUiManager::AssetHandle TemplateUiManager::LoadPanel(
    const std::string& panelName, Operation<TPanel> asynchronousOperation,
    const AssetHandle& parentHandle, std::function<void()> finaliseAction,
    Brumbold::PersistDeactivate persistLoadedScene, SetupAction<TPanel> setupAction,
    SceneState loadedState) {
  const PanelReference loadedPanel = TryGetPanelByName(panelName);
  if (loadedPanel == nullptr) {
    return UiManager::Load<TPanel>(panelName,
                                   Operation<TPanel>(
                                       [setupAction, loadedState, asynchronousOperation](
                                           const std::shared_ptr<TPanel>& panel) {
                                         if (setupAction) {
                                           setupAction(*panel, Recycled::No);
                                         }
                                         panel->SceneSetActive(loadedState == SceneState::Active);
                                         asynchronousOperation.OnComplete(panel);
                                       },
                                       asynchronousOperation),
                                   parentHandle, std::move(finaliseAction), persistLoadedScene);
  }
  const std::shared_ptr<TPanel> panel = std::dynamic_pointer_cast<TPanel>(loadedPanel);
  if (panel == nullptr) {
    ThrowWrongPanelClass(*loadedPanel, typeid(TPanel));
  }
  // There is nothing to load. An empty load group runs the callbacks that the caller expects.
  return GetAssetManager()->CreateAssetLoadGroup(
      Brumbold::DefaultAsynchronousOperation<>(
          [setupAction, loadedState, panel, asynchronousOperation] {
            if (setupAction) {
              setupAction(*panel, Recycled::Yes);
            }
            if (loadedState == SceneState::Active) {
              panel->SceneSetActive(true);
            }
            asynchronousOperation.OnComplete(panel);
          },
          asynchronousOperation),
      parentHandle, std::move(finaliseAction), persistLoadedScene);
}

}  // namespace Template
