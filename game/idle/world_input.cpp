#include "game/idle/world_input.h"

#include <algorithm>
#include <utility>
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
#include "template/game/base_template_game_manager.h"
#include "template/panels/template_ui_manager.h"

namespace Game {

namespace {

// A touch that lasts longer than this many seconds isn't a tap. The limit is long enough for people
// who click slowly.
constexpr float maxTapTime = 0.6f;

void RecordPress(const engine::Ref<engine::SceneObject>& object, const glm::vec2& position) {
  if (const engine::Ref<engine::EventSystem> events = engine::EventSystem::GetCurrent()) {
    events->RecordPress(object, position);
  }
}

bool IsDrag(const glm::vec2& pressPosition, const glm::vec2& position) {
  const engine::Ref<engine::EventSystem> events = engine::EventSystem::GetCurrent();
  return events && events->FindDragStart(pressPosition, position);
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
  const float now = engine::GetService<engine::FrameTime>().time;
  switch (touch.phase) {
    case engine::TouchPhase::Began: {
      const engine::Ref<engine::EventSystem> events = engine::EventSystem::GetCurrent();
      const engine::PointerEventData* const pointer =
          events ? events->FindPointer(touch.fingerId) : nullptr;
      tapStartTime_ =
          pointer != nullptr && pointer->enteredObject ? std::nullopt : std::optional(now);
      tapStartPosition_ = touch.position;
      tapScope_ =
          pointer != nullptr && pointer->isAccidental ? TapScope::MoneyOnly : TapScope::Everything;
      break;
    }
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
      if (const std::optional<float> began = std::exchange(tapStartTime_, std::nullopt);
          began && now - *began < maxTapTime && !IsDrag(tapStartPosition_, touch.position)) {
        Tap(tapStartPosition_, tapScope_);
      }
      break;
  }
}

void WorldInput::Tap(const glm::vec2& position, TapScope scope) {
  const engine::Ref<engine::Camera> camera = engine::Camera::GetMain();
  if (!camera) {
    return;
  }
  const std::optional<engine::RaycastHit> hit = engine::GetService<engine::Physics>().Raycast(
      camera->ScreenPointToRay(position), 1 << tapLayer);
  if (!hit) {
    return;
  }
  const engine::Ref<engine::SceneObject>& object = hit->collider->GetSceneObject();
  // A tap on a lesson's arrow counts for the building below it.
  const auto lesson = object->GetComponentInParent<ITutorialController>();
  const engine::Ref<IBuilding> building =
      lesson ? lesson->GetArrowTarget() : object->GetComponentInParent<IBuilding>();
  if (building && building->IsVendor()) {
    building->OnTapped();
    // Remember this press, because the vendor walks on. Otherwise, the second press of a double
    // click would hit what is behind them.
    RecordPress(object, position);
    return;
  }
  if (!buildingTapsAllowed_) {
    return;
  }
  // A tap on a building collects its money even if the tutorial asks for something else.
  if (building && building->IsBuilt() && building->OnTapped() == IBuilding::Tap::Collected) {
    return;
  }
  if (scope == TapScope::MoneyOnly) {
    return;
  }
  const engine::Ref<ITutorialController>& tutorial = scene_.GetTutorialController();
  if (const auto offer = object->GetComponentInParent<IRVSceneObject>();
      offer && scene_.GetAdsController()) {
    scene_.GetAdsController()->OnRVSceneObjectTapped(offer);
  } else if (!tutorial || tutorial->AcceptsTap(building)) {
    OpenPanelFor(*object, building);
  }
  if (scene_.GetGameMenuController() && scene_.GetGameMenuController()->IsMenuOpen()) {
    RecordPress(object, position);
    // The same sound as for buttons that open menus.
    manager_.GetUiManager()->TriggerSound(Brumbold::Ui::ButtonSound::Open, object->GetName());
  }
}

void WorldInput::OpenPanelFor(const engine::SceneObject& object,
                              const engine::Ref<IBuilding>& building) {
  if (building) {
    menus_.OpenPanel(building->GetAreaId());
  } else if (object.GetName() == "Management") {
    menus_.OpenPanel("Management");
  } else if (const auto player = object.GetComponentInParent<IFieldPlayer>();
             player && player->IsHomeTeam()) {
    const engine::Ref<IDebugCameraController>& camera = scene_.GetDebugUACameraController();
    if (!camera || !camera->IsFollowActive()) {
      menus_.SetCurrentPlayer(player->GetPlayerIndex());
      menus_.OpenPanel("Skills");
    }
  }
}

}  // namespace Game
