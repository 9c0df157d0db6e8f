/*
 * Creates menus from prefabs on demand, keeps them by id, and slides them in and out over the
 * stadium. Opening runs from GetMenu through MakeCurrent to the Slide routine, which enables and
 * refreshes the new menu, moves both menus and finally hides the old one. While animating_ is set,
 * requests to open or close a menu and the back key are ignored. currentMenu_ changes before a
 * slide begins, so it names the menu that will be open at the end. Behind a full-screen menu, a
 * backdrop replaces the stadium, which then isn't drawn.
 */
#include "game/menus/base/game_menu_controller.h"

#include <algorithm>

#include "engine/assets/instantiate.h"
#include "engine/audio/audio_source.h"
#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/base/object_heap.h"
#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/platform/input.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine/world/camera.h"
#include "framework/ui/binding/controls/ui_button_populator.h"
#include "framework/ui/panels/button_sound_trigger.h"
#include "framework/utilities/device/device_helper.h"
#include "game/idle/game_scene.h"
#include "game/idle/hud.h"
#include "game/idle/idle_game.h"
#include "game/idle/main_screen.h"
#include "game/idle/state_changes.h"
#include "game/idle/world_input.h"
#include "game/menus/base/menu_backdrop.h"

namespace Game {

namespace {

// Keeps menus below the screen's notch.
constexpr float notchOffset = -85;

// `menu` may be null.
void MoveMenu(const engine::Ref<GameMenu>& menu, float y) {
  if (menu) {
    const auto element = menu->GetTransform().As<engine::RectTransform>();
    element->SetAnchoredPosition({element->GetAnchoredPosition().x, y});
  }
}

}  // namespace

void GameMenuController::MenuEntry::Describe(engine::TypeBuilder<MenuEntry>& type) {
  ENGINE_MEMBERS(MenuEntry, key, menuPrefab);
}

void GameMenuController::Describe(engine::TypeBuilder<GameMenuController>& type) {
  using Class = GameMenuController;
  type.Base<engine::Component>();
  ENGINE_MEMBERS(Class, root_, backdrop_, transitionDuration_, slideInCurve_, slideOutCurve_,
                 menuPrefabs_, buildingPictures_, customisation_);
}
ENGINE_REGISTER_TYPE(GameMenuController);

void GameMenuController::Setup(const engine::Ref<IdleGame>& game) {
  game_ = game;
  canvas_ = GetTransform().As<engine::RectTransform>();
  if (Brumbold::Helper::DeviceHelper::isIPhoneX) {
    // The menus are children of root_, so lowering its top edge by 85 units moves the top of their
    // area too.
    root_->SetOffsetMax({root_->GetOffsetMax().x, notchOffset});
  }
  if (const engine::Ref<engine::Camera> camera = game->scene->GetMainCam()) {
    // ShowWorld puts this mask back after hiding the stadium.
    cullingMask_ = camera->cullingMask;
  }
  // The handler looks up currentMenu_ when it runs, so one subscription serves whichever menu is
  // open. Closed menus catch up through the Refresh in Slide.
  stateChanges_ = game->stateChanges->RefreshIsNeeded().Subscribe([this] {
    if (currentMenu_) {
      currentMenu_->Refresh();
    }
  });
}

// Returns null during a slide, so callers must check the result. If the menu is already open, it
// is returned without a new slide.
engine::Ref<IGameMenu> GameMenuController::OpenMenu(const std::string& menuId) {
  if (animating_) {
    return {};
  }
  return MakeCurrent(GetMenu(menuId, engine::KeepPose::World));
}

engine::Ref<IGameMenu> GameMenuController::OpenVideoRewardPopup(
    const std::string& menuId, const engine::Ref<IAdPowerUpButton>& powerUp) {
  if (animating_) {
    return {};
  }
  const engine::Ref<GameMenu> menu = GetMenu(menuId, engine::KeepPose::Local);
  const auto popup = menu.As<IVideoRewardPopup>();
  if (!popup) {
    throw engine::InvalidCastError("The menu \"" + menuId + "\" is not a video reward popup.");
  }
  // The popup must know its power-up before MakeCurrent, because Slide enables and refreshes the
  // menu.
  popup->Show(powerUp);
  return MakeCurrent(menu);
}

// `keep` matters only when the menu is created. A menu that already exists is returned as it is.
engine::Ref<GameMenu> GameMenuController::GetMenu(const std::string& menuId,
                                                  engine::KeepPose keep) {
  const auto known = menuInstances_.find(menuId);
  // The stored reference may be null if other code destroyed the menu. In that case a new one is
  // created and replaces the entry.
  if (known != menuInstances_.end() && known->second) {
    return known->second;
  }
  const engine::Ref<GameMenu> menu = CreateMenu(menuId);
  menuInstances_[menuId] = menu;
  const engine::Ref<engine::SceneObject> object = menu->GetSceneObject();
  object->SetParent(root_->GetSceneObject(), keep);
  if (keep == engine::KeepPose::World) {
    // KeepPose::World has changed the menu's scale and offsets. Reset them, so that the menu fills
    // the area between its anchors.
    const auto element = object->GetTransform().As<engine::RectTransform>();
    element->SetLocalScale(glm::vec3(1));
    element->SetOffsetMin({0, 0});
    element->SetOffsetMax({0, 0});
  }
  return menu;
}

engine::Ref<GameMenu> GameMenuController::CreateMenu(const std::string& menuId) const {
  const engine::Ref<engine::SceneObject> prefab = GetMenuPrefab(menuId);
  if (!prefab) {
    throw engine::ArgumentError("There is no prefab for the menu \"" + menuId + "\".");
  }
  const engine::Ref<engine::SceneObject> object = engine::Instantiate(prefab);
  const engine::Ref<GameMenu> menu = object->GetComponent<GameMenu>();
  if (!menu) {
    // Don't leave the useless instance in the scene when reporting the error.
    engine::Destroy(object);
    throw engine::ArgumentError("The prefab of the menu \"" + menuId + "\" has no GameMenu.");
  }
  menu->Setup(game_);
  return menu;
}

// Returns null both for an unknown id and for an entry without a prefab, and CreateMenu turns
// either into an exception. If a key occurs twice, the first entry wins.
engine::Ref<engine::SceneObject> GameMenuController::GetMenuPrefab(
    const std::string& menuId) const {
  const auto entry = std::find_if(menuPrefabs_.begin(), menuPrefabs_.end(),
                                  [&menuId](const MenuEntry& row) { return row.key == menuId; });
  if (entry == menuPrefabs_.end()) {
    engine::GetService<engine::Logger>().Log(engine::LogType::Log,
                                             "Could not find menu for " + menuId);
    return {};
  }
  if (!entry->menuPrefab) {
    engine::GetService<engine::Logger>().Log(engine::LogType::Error,
                                             "Menu for " + menuId + " is invalid");
  }
  return entry->menuPrefab;
}

engine::Ref<GameMenu> GameMenuController::MakeCurrent(const engine::Ref<GameMenu>& menu) {
  // Do nothing if this menu is already open. Otherwise, it would slide in and out at the same time,
  // and end up hidden.
  if (menu != currentMenu_) {
    // Slide needs the former menu to move it out, so save it before currentMenu_ changes.
    const engine::Ref<GameMenu> former = currentMenu_;
    currentMenu_ = menu;
    StartRoutine(Slide(menu, former));
  }
  return menu;
}

void GameMenuController::OnFrame() {
  if (animating_ || !currentMenu_ ||
      !engine::GetService<engine::Input>().WentDown(engine::InputButton::Back)) {
    return;
  }
  // The back key works only while the close button could be pressed: it must exist, be visible and
  // be interactable.
  const engine::Ref<engine::Button>& button = currentMenu_->GetCloseButton();
  if (!button || !button->GetSceneObject()->IsActiveInHierarchy() || !button->IsInteractable()) {
    return;
  }
  // Ignore the back key if something else covers the menu, because the key closes that instead.
  const engine::Ref<engine::SceneObject> topmost =
      Brumbold::Ui::UiButtonPopulator::FindTopmost(*button->GetSceneObject());
  if (topmost && topmost->GetComponentInParent<GameMenu>() == currentMenu_) {
    // The key doesn't click the button, so the button's sound has to be started here. GoBack then
    // closes only an overlay if there is one.
    if (const auto sound = button->GetComponent<Brumbold::Ui::ButtonSoundTrigger>()) {
      sound->Play();
    }
    currentMenu_->GoBack();
  }
}

void GameMenuController::PlayBuySound() const {
  // Let each note play for a moment. Otherwise, a held button, which buys up to 20 times a second,
  // would cut every note short.
  constexpr double minNoteTime = 0.14;
  const auto sound = GetComponent<engine::AudioSource>();
  // With 20 purchases a second, those 0.05 and 0.10 seconds after a note began are silent, and the
  // one at 0.15 seconds restarts it, if the note is still playing.
  if (sound && (!sound->IsPlaying() || sound->GetPlayedSeconds() > minNoteTime)) {
    sound->Play();
  }
}

void GameMenuController::CloseMenu() {
  if (!animating_) {
    game_->worldInput->SetInputEnabled(true);
    const engine::Ref<GameMenu> former = currentMenu_;
    // Clear this before the slide. State changes then no longer refresh the departing menu, and
    // the end of the slide doesn't cover the stadium again.
    currentMenu_ = nullptr;
    StartRoutine(Slide(nullptr, former));
  }
}

// Closes the menu at once, without starting a slide. It therefore has to undo by itself what an
// open menu changed: the backdrop, the hidden stadium and the disabled input.
void GameMenuController::ForceCloseMenu() {
  if (currentMenu_) {
    currentMenu_->GetSceneObject()->SetActive(false);
    currentMenu_ = nullptr;
    backdrop_->Hide();
    ShowWorld(true);
    game_->worldInput->SetInputEnabled(true);
  }
}

// Leaves currentMenu_ unchanged, so the back key and state changes still go to the menu that was
// current before.
void GameMenuController::Transition(const engine::Ref<GameMenu>& slideIn,
                                    const engine::Ref<GameMenu>& slideOut) {
  StartRoutine(Slide(slideIn, slideOut));
}

void GameMenuController::RenewBackdrop() const {
  backdrop_->Renew();
}

void GameMenuController::DestroyMenu(const std::string& menuId) {
  const auto known = menuInstances_.find(menuId);
  // The menu's object may have been destroyed by other code.
  if (known == menuInstances_.end() || !known->second || known->second == currentMenu_) {
    return;
  }
  // Hold a reference of our own, because erasing the entry destroys the one in the map, and the
  // menu is still needed for finding its object. Shutdown comes first, while that object still
  // exists.
  const engine::Ref<GameMenu> menu = known->second;
  menu->Shutdown();
  menuInstances_.erase(menuId);
  engine::Destroy(menu->GetSceneObject());
}

// The menus are passed by value, because the coroutine continues after its caller has returned,
// when references to the caller's variables could dangle.
engine::Routine GameMenuController::Slide(engine::Ref<GameMenu> slideIn,
                                          engine::Ref<GameMenu> slideOut) {
  // The vertical position at which a menu is completely below the screen.
  const float hiddenY = -canvas_->GetRectangle().height;
  if (slideIn) {
    slideIn->GetSceneObject()->SetActive(true);
    slideIn->OnMenuEnabled();
    slideIn->Refresh();
  }
  // Draw the stadium while the menus slide, because the player may see it, and the backdrop needs a
  // new screenshot of it.
  ShowWorld(true);
  // Before a full-screen menu, the backdrop may stay, because CoverWorld shows it again after the
  // slide.
  if (!slideIn || !slideIn->IsFullScreen()) {
    backdrop_->Hide();
  }
  animating_ = true;
  float time = 0;
  while (time <= transitionDuration_) {
    // A duration of zero would divide by zero. Instead, the loop runs once with progress 1.
    const float progress = transitionDuration_ > 0 ? time / transitionDuration_ : 1;
    // With a canvas 1000 units high, hiddenY is -1000. If both curves give 0.25, the new menu is
    // at -750 and the old one at -250.
    MoveMenu(slideIn, engine::Lerp(hiddenY, 0.0f, slideInCurve_.Evaluate(progress)));
    MoveMenu(slideOut, engine::Lerp(0.0f, hiddenY, slideOutCurve_.Evaluate(progress)));
    time += engine::GetService<engine::FrameTime>().unscaledDeltaTime;
    co_await engine::EndOfFrame();
  }
  // The last frame rarely falls exactly on the end of the transition, so set the final positions
  // explicitly.
  MoveMenu(slideIn, 0);
  MoveMenu(slideOut, hiddenY);
  if (slideOut) {
    slideOut->GetSceneObject()->SetActive(false);
    slideOut->OnMenuDisabled();
  }
  // Clear this before covering the world and raising the event. The backdrop's callback hides the
  // stadium only when no slide is running, and OpenMenu refuses to work during one.
  animating_ = false;
  // Check currentMenu_ and not slideIn, because ForceCloseMenu may have cleared it during the
  // slide.
  if (currentMenu_ && currentMenu_->IsFullScreen()) {
    CoverWorld();
  }
  // Raise this last, because its handlers may open the next menu.
  transitionDoneAction_.Raise(currentMenu_);
}

void GameMenuController::CoverWorld() {
  const engine::Ref<engine::Camera> camera = game_->scene->GetMainCam();
  if (!camera) {
    return;
  }
  backdrop_->Show(camera, [this] {
    // If the next menu is already sliding in, keep the stadium visible, so that the backdrop can
    // take a new screenshot of it.
    if (!animating_) {
      ShowWorld(false);
    }
  });
}

// Sets the state outright, so repeated calls with the same value do no harm. Showing restores the
// mask saved in Setup, which discards later changes to the camera's mask.
void GameMenuController::ShowWorld(bool show) const {
  if (const engine::Ref<engine::Camera> camera = game_->scene->GetMainCam()) {
    camera->cullingMask = show ? cullingMask_ : engine::LayerMask{};
  }
  if (IMainScreen* const screen = game_->hud->GetMainScreen()) {
    screen->SetDrawn(show);
  }
  if (const engine::Ref<IAdsController>& offers = game_->scene->GetAdsController()) {
    offers->SetDrawn(show);
  }
}

}  // namespace Game
