/*
 * Takes a loading screen's panel from its load through its transitions to its disposal. Setup
 * starts the load, and OnMainPanelLoaded then stores the panel's data and connects both ends of
 * the transition to this class. Display and Hide play the transition forwards or backwards, and
 * its end runs the waiting callbacks before the notification is sent. Both use panelData_ without
 * a check, so they must be called only between the end of the load and Dispose.
 */
#include "framework/ui/panels/loading_screen.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

using engine::Ref;
using State = UiDataStorageNodeAnimate::State;

namespace {

// The flags are bits: a value of 3 contains both Instant (1) and DisposeWhenHidden (2), while None
// (0) contains neither.
bool HasDisplayFlag(LoadingScreen::DisplayFlags flags, LoadingScreen::DisplayFlags flag) {
  return (static_cast<int>(flags) & static_cast<int>(flag)) != 0;
}

}  // namespace

void LoadingScreen::Setup(const Ref<Hierarchy::IInitialiser>& initialiser,
                          const Ref<UiManager>& manager, const std::string& screenName,
                          const DefaultAsynchronousOperation<Ref<LoadingScreen>>& callbacks,
                          const AssetManagement::AssetManager::Handle& parentHandle) {
  Setup(initialiser);
  uiManager_ = manager;
  SetName(screenName);
  const std::function<void()> noFinaliseAction;
  // PersistDeactivate::Yes keeps the screen open when the scene changes.
  panelLoadHandle_ = uiManager_->Load<UiManager::Panel>(
      screenName,
      DefaultAsynchronousOperation<UiManager::PanelReference>(
          [self = Ref<LoadingScreen>(this), callbacks](const UiManager::PanelReference& panel) {
            self->OnMainPanelLoaded(panel);
            // Clear the handle before the callback runs, so that a Dispose called from there finds
            // no finished load to cancel.
            self->panelLoadHandle_ = nullptr;
            callbacks.OnComplete(self);
          },
          callbacks),
      parentHandle, noFinaliseAction, PersistDeactivate::Yes);
}

void LoadingScreen::OnMainPanelLoaded(const UiManager::PanelReference& loadingPanel) {
  panel_ = loadingPanel;
  panelData_ = panel_->GetPanelData<UiDataPanelLoadingScreen>();
  UiDataStorageNodeAnimate& transition = *panelData_->mainLoadingTransition;
  transition.ReachedEndOfPlaybackEvent().Add(this, &LoadingScreen::OnTransitionInComplete);
  transition.ReachedStartOfPlaybackEvent().Add(this, &LoadingScreen::OnTransitionOutComplete);
  // The panel stays out of sight after its load until Display enables the canvas.
  panelData_->canvas->disabled.SetValue(true);
}

void LoadingScreen::Display(DisplayFlags flags, Callback onFullyVisible) {
  displayFlags_ = flags;
  // Add the callback before the transition is touched, because an instant display can reach the
  // end within this call.
  if (onFullyVisible) {
    fullyVisibleEvent_.Add(std::move(onFullyVisible));
  }
  panelData_->canvas->disabled.SetValue(false);
  Trigger(NotificationLoadingScreenStart(this));
  if (HasDisplayFlag(flags, DisplayFlags::Instant)) {
    // Jump to the end of the transition.
    panelData_->mainLoadingTransition->ReachedEndOfPlayback();
  } else {
    panelData_->mainLoadingTransition->SetAnimateState(State::Forward);
  }
}

void LoadingScreen::Hide(Callback onFullyHidden) {
  if (onFullyHidden) {
    fullyHiddenEvent_.Add(std::move(onFullyHidden));
  }
  panelData_->mainLoadingTransition->SetAnimateState(State::Backward);
}

void LoadingScreen::OnTransitionInComplete() {
  RaiseOnce(fullyVisibleEvent_);
  Trigger(NotificationOnLoadingScreenFullyVisible(this));
}

void LoadingScreen::OnTransitionOutComplete() {
  RaiseOnce(fullyHiddenEvent_);
  Trigger(NotificationOnLoadingScreenFullyHidden(this));
  // The flags come from the latest Display, so that call decides whether the screen survives being
  // hidden.
  if (HasDisplayFlag(displayFlags_, DisplayFlags::DisposeWhenHidden)) {
    Dispose();
  } else if (panelData_) {
    // No callback has disposed the screen, so it may be displayed again.
    panelData_->canvas->disabled.SetValue(true);
  }
}

void LoadingScreen::RaiseOnce(ScreenEvent& event) {
  const ScreenEvent raised = std::move(event);
  raised.Raise(this);
}

void LoadingScreen::Dispose() {
  Helper::HandleHelper::CancelAndMakeDefault(panelLoadHandle_);
  panelData_ = nullptr;
  // Empty panel_ before closing the panel, so that a repeated or nested Dispose doesn't close it
  // twice. IsReady returns false from here on.
  const UiManager::PanelReference panel = std::exchange(panel_, nullptr);
  // The panel has no manager if it is already closed, for example because the manager has shut
  // down.
  if (panel != nullptr && panel->GetManager()) {
    uiManager_->Close(*panel);
  }
  BaseNotificationObject::Dispose();
}

}  // namespace Brumbold::Ui
