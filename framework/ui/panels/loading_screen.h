#pragma once

#include <functional>
#include <string>

#include "framework/kernel/base_notification_object.h"
#include "framework/ui/panels/ui_data_panel_loading_screen.h"
#include "framework/ui/panels/ui_manager.h"

namespace Brumbold::Ui {

// A panel that covers the game while something loads. It stays loaded across scene changes until
// Dispose is called.
class LoadingScreen : public EngineWrapper::BaseNotificationObject<> {
 public:
  ENGINE_BASES(LoadingScreen, EngineWrapper::BaseNotificationObject<>);

  // Instant shows the screen without a transition. DisposeWhenHidden is for a screen that is used
  // only once.
  enum class DisplayFlags { None = 0, Instant = 1, DisposeWhenHidden = 2 };
  using Callback = std::function<void(const engine::Ref<LoadingScreen>&)>;

  template <typename TScreen = LoadingScreen>
  static engine::Ref<TScreen> Create(
      const engine::Ref<Hierarchy::IInitialiser>& initialiser,
      const engine::Ref<UiManager>& uiManager, const std::string& screenName,
      const DefaultAsynchronousOperation<engine::Ref<LoadingScreen>>& callbacks = {},
      const AssetManagement::AssetManager::Handle& parentHandle = nullptr) {
    const engine::Ref<TScreen> created = engine::CreateDataAsset<TScreen>();
    static_cast<LoadingScreen&>(*created).Setup(initialiser, uiManager, screenName, callbacks,
                                                parentHandle);
    return created;
  }

  // Whether the panel has loaded. Only then can the screen be displayed and hidden.
  bool IsReady() const { return panel_ != nullptr; }

  // The callback is called once, when the transition has finished.
  virtual void Display(DisplayFlags flags, Callback onFullyVisible = nullptr);
  virtual void Hide(Callback onFullyHidden = nullptr);

  // Closes the panel, or cancels its load.
  void Dispose() override;

 protected:
  using BaseNotificationObject::Setup;
  void Setup(const engine::Ref<Hierarchy::IInitialiser>& initialiser,
             const engine::Ref<UiManager>& manager, const std::string& screenName,
             const DefaultAsynchronousOperation<engine::Ref<LoadingScreen>>& callbacks,
             const AssetManagement::AssetManager::Handle& parentHandle);

  virtual void OnMainPanelLoaded(const UiManager::PanelReference& loadingPanel);

 private:
  using ScreenEvent = engine::EventSource<const engine::Ref<LoadingScreen>&>;

  void OnTransitionInComplete();
  void OnTransitionOutComplete();
  // Calls the event's callbacks and removes them. If a callback adds another one, that one waits
  // until the event is raised again.
  void RaiseOnce(ScreenEvent& event);

  engine::Ref<UiManager> uiManager_;
  DisplayFlags displayFlags_ = DisplayFlags::None;
  UiManager::PanelReference panel_;
  engine::Ref<UiDataPanelLoadingScreen> panelData_;
  AssetManagement::AssetManager::Handle panelLoadHandle_;
  ScreenEvent fullyVisibleEvent_;
  ScreenEvent fullyHiddenEvent_;
};

class LoadingScreenNotification : public NotificationManagement::BaseNotification {
 public:
  explicit LoadingScreenNotification(const engine::Ref<LoadingScreen>& loadingScreen)
      : loadingScreen(loadingScreen) {}

  const engine::Ref<LoadingScreen> loadingScreen;
};

class NotificationLoadingScreenStart final : public LoadingScreenNotification {
 public:
  using LoadingScreenNotification::LoadingScreenNotification;
};
class NotificationOnLoadingScreenFullyVisible final : public LoadingScreenNotification {
 public:
  using LoadingScreenNotification::LoadingScreenNotification;
};
class NotificationOnLoadingScreenFullyHidden final : public LoadingScreenNotification {
 public:
  using LoadingScreenNotification::LoadingScreenNotification;
};

}  // namespace Brumbold::Ui
