#include "game/idle/world_input.h"

#include <algorithm>
#include <vector>

#include "engine/base/services.h"
#include "engine/platform/input.h"
#include "engine/scene/frame_time.h"
#include "engine/ui/pointer/event_system.h"
#include "engine/world/camera.h"
#include "engine/world/collider.h"
#include "engine/world/physics.h"
#include "game/idle/game_scene.h"
#include "game/idle/menus.h"
#include "game/rules/tap_layer.h"

namespace Game {

namespace {

// A touch that lasts longer than this many seconds isn't a tap. The limit is long enough for people
// who click slowly.
constexpr float maxTapTime = 0.6f;
// The name of the object that the player taps to buy buildings. It isn't a building itself.
constexpr char managementObject[] = "Management";

void RecordPress(const engine::Ref<engine::SceneObject>& object, const glm::vec2& position) {
  if (const engine::Ref<engine::EventSystem> events = engine::EventSystem::GetCurrent()) {
    events->RecordPress(object, position);
  }
}

bool IsDrag(const glm::vec2& pressPosition, const glm::vec2& position) {
  const engine::Ref<engine::EventSystem> events = engine::EventSystem::GetCurrent();
  return events && events->FindDragStart(pressPosition, position);
}

// Returns the object of the stadium that the ray hits first, or an empty reference.
engine::Ref<engine::SceneObject> FindTappedObject(const engine::Ray& ray) {
  const std::optional<engine::RaycastHit> hit =
      engine::GetService<engine::Physics>().Raycast(ray, 1 << tapLayer);
  return hit ? hit->collider->GetSceneObject() : engine::Ref<engine::SceneObject>();
}

}  // namespace

void WorldInput::SetInputEnabled(bool enable) {
  inputEnabled_ = enable;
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
  const engine::Touch& touch = touches.front();
  switch (touch.phase) {
    case engine::TouchPhase::Began:
      BeginTouch(touch);
      break;
    case engine::TouchPhase::Moved:
      if (IsDrag(tapStartPosition_, touch.position)) {
        tapStartTime_.reset();
      }
      break;
    case engine::TouchPhase::Stationary:
      break;
    case engine::TouchPhase::Cancelled:
      tapStartTime_.reset();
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
  const engine::Ref<engine::Camera> camera = engine::Camera::GetMain();
  tapStartTime_.reset();
  if (camera && !isOnUserInterface) {
    tapStartTime_ = engine::GetService<engine::FrameTime>().time;
    tapRay_ = camera->ScreenPointToRay(touch.position);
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
    Tap(tapRay_, tapStartPosition_, tapScope_);
  }
}

void WorldInput::Tap(const glm::vec2& position) {
  if (const engine::Ref<engine::Camera> camera = engine::Camera::GetMain()) {
    Tap(camera->ScreenPointToRay(position), position, TapScope::Everything);
  }
}

void WorldInput::Tap(const engine::Ray& ray, const glm::vec2& position, TapScope scope) {
  const engine::Ref<engine::SceneObject> object = FindTappedObject(ray);
  if (!object) {
    return;
  }
  const engine::Ref<IBuilding> building = object->GetComponentInParent<IBuilding>();
  if (building && CollectFrom(building)) {
    if (building->IsVendor()) {
      // Remember this press, because the vendor walks on. Otherwise, the second press of a double
      // click would hit what is behind them.
      RecordPress(object, position);
    }
    return;
  }
  if (!buildingTapsAllowed_ || scope == TapScope::MoneyOnly) {
    return;
  }
  OpenMenuFor(*object, building);
  if (scene_.GetGameMenuController() && scene_.GetGameMenuController()->IsMenuOpen()) {
    // Remember this press, so that the second press of a double click doesn't hit the menu.
    RecordPress(object, position);
  }
}

bool WorldInput::CollectFrom(const engine::Ref<IBuilding>& building) {
  const bool canCollect = building->IsVendor() || (buildingTapsAllowed_ && building->IsBuilt());
  return canCollect && building->OnTapped() == IBuilding::Tap::Collected;
}

void WorldInput::OpenMenuFor(const engine::SceneObject& object,
                             const engine::Ref<IBuilding>& building) {
  if (building && building->IsBuilt()) {
    menus_.OpenPanel(building->GetAreaId());
    return;
  }
  if (building || object.GetName() == managementObject) {
    menus_.OpenPanel("Management");
    return;
  }
  const engine::Ref<IFieldPlayer> player = object.GetComponentInParent<IFieldPlayer>();
  // While the debug camera is in its follow mode, a tap chooses the person to follow.
  const engine::Ref<IDebugCameraController>& camera = scene_.GetDebugUACameraController();
  const bool isChoosingPerson = camera && camera->IsFollowActive();
  if (player && player->IsHomeTeam() && !isChoosingPerson) {
    menus_.SetCurrentPlayer(player->GetPlayerIndex());
    menus_.OpenPanel("Skills");
    return;
  }
  const engine::Ref<IRVSceneObject> offer = object.GetComponentInParent<IRVSceneObject>();
  if (offer && scene_.GetAdsController()) {
    scene_.GetAdsController()->OnRVSceneObjectTapped(offer);
  }
}

}  // namespace Game
