#pragma once

#include "framework/kernel/manager.h"
#include "framework/ui/panels/loading_screen.h"

namespace Brumbold::Ui {

// Keeps a loading screen ready for the game, and knows which one is shown.
class LoadingScreenManager : public Manager {
 public:
  ENGINE_BASES(LoadingScreenManager, Manager);

  using DisplayFlags = LoadingScreen::DisplayFlags;
  using Callback = LoadingScreen::Callback;

  const engine::Ref<UiManager>& GetUiManager() const { return uiManager_; }
  bool IsReady() const { return defaultScreen_ && defaultScreen_->IsReady(); }

  // Loads the default screen; an invalid-operation error the second time.
  enum class WhenLoaded { StayHidden, Display };
  virtual void Initialise(WhenLoaded whenLoaded);
  // Hides the screen that is shown and displays this one.
  virtual void Show(const engine::Ref<LoadingScreen>& loadingScreen, DisplayFlags flags,
                    Callback onFullyVisible = nullptr);
  // Shows the default screen.
  virtual void Display(DisplayFlags flags, Callback onFullyVisible = nullptr);
  // Calls back at once, without a screen, when none is shown.
  virtual void Hide(Callback onFullyHidden = nullptr);

  void OnRegister() override;

 protected:
  LoadingScreenManager() = default;

  // The panel of the default screen.
  virtual std::string GetLoadingScreenSceneName() const = 0;
  virtual engine::Ref<UiManager> AcquireUiManager() = 0;

 private:
  engine::Ref<LoadingScreen> defaultScreen_;
  engine::Ref<LoadingScreen> currentScreen_;
  engine::Ref<UiManager> uiManager_;
};

}  // namespace Brumbold::Ui
