#include "game/idle/world_input.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <vector>

#include "engine/base/services.h"
#include "engine/platform/input.h"
#include "engine/platform/screen.h"
#include "engine/scene/frame_time.h"
#include "engine/ui/pointer/event_system.h"
#include "engine/world/camera.h"
#include "engine/world/collider.h"
#include "engine/world/physics.h"
#include "game/idle/game_scene.h"
#include "game/idle/menus.h"
#include "game/rules/tap_layer.h"
#include "template/game/base_template_game_manager.h"
#include "template/panels/template_ui_manager.h"

namespace Game {

namespace {

// A touch that lasts longer than this many seconds isn't a tap. The limit is long enough for people
// who click slowly.
constexpr float maxTapTime = 0.6f;
// For this many seconds after a collection, taps open nothing. Players tap quickly along a row of
// coins, and sometimes miss.
constexpr float collectingTime = 1;
// The name of the object that the player taps to buy buildings. It isn't a building itself.
constexpr char managementObject[] = "Management";

// A finger that slides over coins checks for them at distances of this fraction of the screen's
// shorter side, which is less than the width of a coin.
constexpr float slideStep = 0.04f;

void RecordPress(const engine::Ref<engine::SceneObject>& object, const glm::vec2& position) {
  if (const engine::Ref<engine::EventSystem> events = engine::EventSystem::GetCurrent()) {
    events->RecordPress(object, position);
  }
}

bool IsDrag(const glm::vec2& pressPosition, const glm::vec2& position) {
  const engine::Ref<engine::EventSystem> events = engine::EventSystem::GetCurrent();
  return events && events->FindDragStart(pressPosition, position);
}

// Returns the object of the stadium at this position of the screen, or an empty reference.
engine::Ref<engine::SceneObject> FindTappedObject(const glm::vec2& position) {
  const engine::Ref<engine::Camera> camera = engine::Camera::GetMain();
  if (!camera) {
    return {};
  }
  const std::optional<engine::RaycastHit> hit = engine::GetService<engine::Physics>().Raycast(
      camera->ScreenPointToRay(position), 1 << tapLayer);
  return hit ? hit->collider->GetSceneObject() : engine::Ref<engine::SceneObject>();
}

// Returns the building that the tapped object belongs to, or an empty reference. A tap on the
// tutorial's arrow counts for the building below it.
engine::Ref<IBuilding> FindBuilding(const engine::SceneObject& object) {
  const engine::Ref<ITutorialController> tutorial =
      object.GetComponentInParent<ITutorialController>();
  return tutorial ? tutorial->GetArrowTarget() : object.GetComponentInParent<IBuilding>();
}

}  // namespace

void WorldInput::SetInputEnabled(bool enable) {
  inputEnabled_ = enable;
  slidePosition_.reset();
  if (scene_.GetCameraController()) {
    scene_.GetCameraController()->SetInputEnabled(enable);
  }
}

void WorldInput::SetNewTypeOfInputAllowed(TypeOfInputAllowed type) {
  if (scene_.GetCameraController()) {
    scene_.GetCameraController()->SetCurrentlyAllowedInput(type);
  }
}

void WorldInput::DetectTap() {
  const std::vector<engine::Touch>& touches = engine::GetService<engine::Input>().GetTouches();
  if (!inputEnabled_ || touches.empty()) {
    return;
  }
  // If another finger moves, this is a pinch and not a tap, even if the first finger doesn't move.
  if (std::any_of(touches.begin() + 1, touches.end(),
                  [](const auto& other) { return other.deltaPosition != glm::vec2(0); })) {
    tapStartTime_.reset();
  }
  if (touches.size() > 1) {
    // The camera needs both fingers, even if the first one is on a coin.
    EndSlide();
  }
  const engine::Touch& touch = touches.front();
  switch (touch.phase) {
    case engine::TouchPhase::Began:
      BeginTouch(touch);
      break;
    case engine::TouchPhase::Moved:
      if (IsDrag(tapStartPosition_, touch.position)) {
        tapStartTime_.reset();
      }
      // The touch may still become a tap until the finger has moved far enough.
      if (!tapStartTime_) {
        SlideTo(touch.position);
      }
      break;
    case engine::TouchPhase::Stationary:
      break;
    case engine::TouchPhase::Cancelled:
      tapStartTime_.reset();
      EndSlide();
      break;
    case engine::TouchPhase::Ended:
      EndTouch(touch);
      break;
  }
}

void WorldInput::BeginTouch(const engine::Touch& touch) {
  const engine::Ref<engine::EventSystem> events = engine::EventSystem::GetCurrent();
  const engine::PointerEventData* const pointer =
      events ? events->FindPointer(touch.fingerId) : nullptr;
  const bool isOnUserInterface = pointer != nullptr && pointer->enteredObject;
  const bool isAccidental = pointer != nullptr && pointer->isAccidental;
  tapStartTime_.reset();
  if (!isOnUserInterface) {
    tapStartTime_ = engine::GetService<engine::FrameTime>().time;
    if (IsOnCoin(touch.position)) {
      BeginSlide(touch.position);
    }
  }
  tapStartPosition_ = touch.position;
  // A press is probably accidental if it belongs to a double click on something that has just
  // disappeared. It may still collect money, because that can't annoy the player.
  tapScope_ = isAccidental ? TapScope::MoneyOnly : TapScope::Everything;
}

void WorldInput::EndTouch(const engine::Touch& touch) {
  const float now = engine::GetService<engine::FrameTime>().time;
  const bool isTap = tapStartTime_ && now - *tapStartTime_ < maxTapTime &&
                     !IsDrag(tapStartPosition_, touch.position);
  tapStartTime_.reset();
  if (isTap) {
    Tap(tapStartPosition_, tapScope_);
  } else {
    SlideTo(touch.position);
  }
  EndSlide();
}

bool WorldInput::IsOnCoin(const glm::vec2& position) const {
  const engine::Ref<engine::SceneObject> object = FindTappedObject(position);
  const engine::Ref<IBuilding> building = object ? FindBuilding(*object) : nullptr;
  return building && building->IsMoneyAvailable() && CanCollectFrom(*building);
}

void WorldInput::BeginSlide(const glm::vec2& position) {
  slidePosition_ = position;
  // Otherwise, the coins would move with the finger.
  if (scene_.GetCameraController()) {
    scene_.GetCameraController()->SetInputEnabled(false);
  }
}

void WorldInput::SlideTo(const glm::vec2& position) {
  if (!slidePosition_) {
    return;
  }
  const glm::vec2 start = *slidePosition_;
  const float stepLength =
      slideStep * static_cast<float>(engine::GetService<engine::Screen>().GetShorterSide());
  const int steps = static_cast<int>(std::ceil(glm::distance(start, position) / stepLength));
  // Begin with the start, because the first coin is there.
  for (int step = 0; step <= steps; ++step) {
    const float progress = steps > 0 ? static_cast<float>(step) / static_cast<float>(steps) : 0;
    const engine::Ref<engine::SceneObject> object =
        FindTappedObject(glm::mix(start, position, progress));
    if (object) {
      CollectFrom(FindBuilding(*object));
    }
  }
  slidePosition_ = position;
}

void WorldInput::EndSlide() {
  if (!slidePosition_) {
    return;
  }
  slidePosition_.reset();
  if (scene_.GetCameraController()) {
    scene_.GetCameraController()->SetInputEnabled(inputEnabled_);
  }
}

bool WorldInput::CanCollectFrom(const IBuilding& building) const {
  return building.IsVendor() || (buildingTapsAllowed_ && building.IsBuilt());
}

bool WorldInput::CollectFrom(const engine::Ref<IBuilding>& building) {
  if (!building || !CanCollectFrom(*building) ||
      building->OnTapped() != IBuilding::Tap::Collected) {
    return false;
  }
  lastCollectionTime_ = engine::GetService<engine::FrameTime>().time;
  return true;
}

void WorldInput::Tap(const glm::vec2& position, TapScope scope) {
  const engine::Ref<engine::SceneObject> object = FindTappedObject(position);
  if (!object) {
    return;
  }
  const engine::Ref<IBuilding> building = FindBuilding(*object);
  // A tap on a building collects its money even if the tutorial asks for something else.
  if (CollectFrom(building)) {
    if (building->IsVendor()) {
      // Remember this press, because the vendor walks on. Otherwise, the second press of a double
      // click would hit what is behind them.
      RecordPress(object, position);
    }
    return;
  }
  if (!buildingTapsAllowed_) {
    return;
  }
  // A tap that misses the icon of a power-up must not open a menu in the middle of a play.
  const engine::Ref<IFieldManager>& field = scene_.GetFieldManager();
  const bool isMeantForPowerUp = field && field->IsTapMeantForPowerUp(position);
  if (scope == TapScope::MoneyOnly || IsCollecting() || isMeantForPowerUp) {
    return;
  }
  OpenMenuFor(*object, building);
  if (scene_.GetGameMenuController() && scene_.GetGameMenuController()->IsMenuOpen()) {
    // Remember this press, so that the second press of a double click doesn't hit the menu.
    RecordPress(object, position);
    // The same sound as for buttons that open menus.
    manager_.GetUiManager()->TriggerSound(Brumbold::Ui::ButtonSound::Open, object->GetName());
  }
}

bool WorldInput::IsCollecting() const {
  const float now = engine::GetService<engine::FrameTime>().time;
  return lastCollectionTime_ && now - *lastCollectionTime_ < collectingTime;
}

void WorldInput::OpenMenuFor(const engine::SceneObject& object,
                             const engine::Ref<IBuilding>& building) {
  const engine::Ref<IRVSceneObject> offer = object.GetComponentInParent<IRVSceneObject>();
  if (offer && scene_.GetAdsController()) {
    scene_.GetAdsController()->OnRVSceneObjectTapped(offer);
    return;
  }
  // A lesson of the tutorial may allow only taps on a certain building, or none.
  const engine::Ref<ITutorialController>& tutorial = scene_.GetTutorialController();
  if (!tutorial || tutorial->AcceptsTap(building)) {
    OpenPanelFor(object, building);
  }
}

void WorldInput::OpenPanelFor(const engine::SceneObject& object,
                              const engine::Ref<IBuilding>& building) {
  if (building) {
    menus_.OpenPanel(building->GetAreaId());
    return;
  }
  if (object.GetName() == managementObject) {
    menus_.OpenPanel("Management");
    return;
  }
  const engine::Ref<IFieldPlayer> player = object.GetComponentInParent<IFieldPlayer>();
  if (!player || !player->IsHomeTeam()) {
    return;
  }
  // While the debug camera is in its follow mode, a tap chooses the person to follow.
  const engine::Ref<IDebugCameraController>& camera = scene_.GetDebugUACameraController();
  if (!camera || !camera->IsFollowActive()) {
    menus_.SetCurrentPlayer(player->GetPlayerIndex());
    menus_.OpenPanel("Skills");
  }
}

}  // namespace Game
