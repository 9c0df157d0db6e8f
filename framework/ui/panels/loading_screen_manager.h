#pragma once

#include "framework/kernel/manager.h"
#include "framework/ui/panels/loading_screen.h"

namespace Brumbold::Ui {

// Keeps a default loading screen ready, and remembers which loading screen is shown.
class LoadingScreenManager : public Manager {
 public:
  ENGINE_BASES(LoadingScreenManager, Manager);

  using DisplayFlags = LoadingScreen::DisplayFlags;
  using Callback = LoadingScreen::Callback;

  const engine::Ref<UiManager>& GetUiManager() const { return uiManager_; }
  bool IsReady() const { return defaultScreen_ && defaultScreen_->IsReady(); }

  enum class WhenLoaded { StayHidden, Display };
  // Loads the default screen. Throws an InvalidOperationError if called a second time.
  virtual void Initialise(WhenLoaded whenLoaded);
  // Displays the given screen, and hides the one that was shown before.
  virtual void Show(const engine::Ref<LoadingScreen>& loadingScreen, DisplayFlags flags,
                    Callback onFullyVisible = nullptr);
  // Shows the default screen.
  virtual void Display(DisplayFlags flags, Callback onFullyVisible = nullptr);
  // Hides the loading screen. If none is shown, calls the callback immediately, with an empty
  // reference.
  virtual void Hide(Callback onFullyHidden = nullptr);

  void OnRegister() override;

 protected:
  LoadingScreenManager() = default;

  // The name of the default loading screen's panel, which is a separate scene.
  virtual std::string GetLoadingScreenSceneName() const = 0;
  virtual engine::Ref<UiManager> AcquireUiManager() = 0;

 private:
  engine::Ref<LoadingScreen> defaultScreen_;
  engine::Ref<LoadingScreen> currentScreen_;
  engine::Ref<UiManager> uiManager_;
};

}  // namespace Brumbold::Ui
