#include "game/idle/world_input.h"

#include <algorithm>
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
constexpr float collectingTime = 0.35f;
// The name of the object that the player taps to buy buildings. It isn't a building itself.
constexpr char managementObject[] = "Management";

// A tap on a coin also collects coins up to this far away, and from each of them the next ones. The
// unit is the screen's shorter side. In the standard view, this is just enough to get from the
// stores on the left of the gate to those on its right.
constexpr float maxCoinDistance = 0.35f;
// Seconds between two coins that the same tap collects.
constexpr float coinDelay = 0.08f;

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
  if (!buildingTapsAllowed_) {
    return;
  }
  if (scope == TapScope::MoneyOnly || IsCollecting()) {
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

bool WorldInput::CollectFrom(const engine::Ref<IBuilding>& building) {
  const bool canCollect = building->IsVendor() || (buildingTapsAllowed_ && building->IsBuilt());
  if (!canCollect) {
    return false;
  }
  // Find the other coins first, because the building's own coin disappears when it is collected.
  const std::vector<engine::Ref<IBuilding>> others = FindCoinsAround(building);
  const bool hadCoin = building->GetCoinPosition().has_value();
  if (building->OnTapped() != IBuilding::Tap::Collected) {
    return false;
  }
  if (!hadCoin) {
    // The vendor has only said hello.
    return true;
  }
  float delay = 0;
  for (const engine::Ref<IBuilding>& other : others) {
    delay += coinDelay;
    other->CollectMoneyAfter(delay);
  }
  lastCollectionTime_ = engine::GetService<engine::FrameTime>().time;
  return true;
}

std::vector<engine::Ref<IBuilding>> WorldInput::FindCoinsAround(
    const engine::Ref<IBuilding>& building) const {
  const engine::Ref<engine::Camera> camera = engine::Camera::GetMain();
  const engine::Ref<IBuildingsController>& stadium = scene_.GetBuildingsController();
  const std::optional<glm::vec3> firstCoin = building->GetCoinPosition();
  if (!camera || !stadium || !firstCoin) {
    return {};
  }
  struct Coin {
    engine::Ref<IBuilding> building;
    glm::vec2 position;
  };
  std::vector<Coin> remaining;
  for (const engine::Ref<IBuilding>& other : stadium->GetBuildings()) {
    const std::optional<glm::vec3> coin = other->GetCoinPosition();
    if (coin && other != building && buildingTapsAllowed_) {
      remaining.push_back({other, camera->WorldToScreen(*coin)});
    }
  }

  const float maxDistance =
      maxCoinDistance * static_cast<float>(engine::GetService<engine::Screen>().GetShorterSide());
  std::vector<engine::Ref<IBuilding>> found;
  std::vector<glm::vec2> positions = {camera->WorldToScreen(*firstCoin)};
  // The list grows while the loop runs, because each coin that is found can lead to others.
  for (std::size_t index = 0; index < positions.size(); ++index) {
    const glm::vec2 centre = positions[index];
    std::erase_if(remaining, [&](const Coin& coin) {
      if (glm::distance(coin.position, centre) > maxDistance) {
        return false;
      }
      found.push_back(coin.building);
      positions.push_back(coin.position);
      return true;
    });
  }
  return found;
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
  OpenPanelFor(object, building);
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
