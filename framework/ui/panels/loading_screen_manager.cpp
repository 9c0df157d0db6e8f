/*
 * Loads one default loading screen and tracks the shown one in currentScreen_. OnRegister must run
 * before Initialise, because it acquires the UI manager that the load uses. Display passes the
 * default screen to Show, which replaces the current screen at once, whereas Hide forgets it only
 * when its transition has ended.
 */
#include "framework/ui/panels/loading_screen_manager.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void LoadingScreenManager::Initialise(WhenLoaded whenLoaded) {
  // defaultScreen_ is set as soon as the load has been started, so a second call also throws while
  // the panel is still loading.
  if (defaultScreen_) {
    throw engine::InvalidOperationError("Loading screen is already loaded/loading");
  }
  const auto onLoaded = [self = engine::Ref<LoadingScreenManager>(this),
                         whenLoaded](const engine::Ref<LoadingScreen>& screen) {
    if (whenLoaded == WhenLoaded::Display) {
      self->Show(screen, DisplayFlags::None);
    }
  };
  defaultScreen_ =
      LoadingScreen::Create(GetInitialiser(), uiManager_, GetLoadingScreenSceneName(), onLoaded);
}

void LoadingScreenManager::Show(const engine::Ref<LoadingScreen>& loadingScreen, DisplayFlags flags,
                                Callback onFullyVisible) {
  // If this is the same screen, Display below cancels the hiding before the next frame.
  if (currentScreen_) {
    // Passes no callback, so the end of this transition doesn't change currentScreen_, which
    // belongs to the new screen by then.
    currentScreen_->Hide();
  }
  currentScreen_ = loadingScreen;
  loadingScreen->Display(flags, std::move(onFullyVisible));
}

void LoadingScreenManager::Display(DisplayFlags flags, Callback onFullyVisible) {
  Show(defaultScreen_, flags, std::move(onFullyVisible));
}

void LoadingScreenManager::Hide(Callback onFullyHidden) {
  if (!currentScreen_) {
    if (onFullyHidden) {
      onFullyHidden(nullptr);
    }
    return;
  }
  currentScreen_->Hide([self = engine::Ref<LoadingScreenManager>(this),
                        onFullyHidden](const engine::Ref<LoadingScreen>& screen) {
    // Another screen may have been shown during the transition.
    if (self->currentScreen_ == screen) {
      self->currentScreen_ = nullptr;
    }
    // Runs after currentScreen_ is updated, and also if another screen has taken over in the
    // meantime.
    if (onFullyHidden) {
      onFullyHidden(screen);
    }
  });
}

void LoadingScreenManager::OnRegister() {
  Manager::OnRegister();
  uiManager_ = AcquireUiManager();
}

}  // namespace Brumbold::Ui
