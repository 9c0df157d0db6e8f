/*
 * Moves a fan's meter under a shared root when it is created, and from then on places it above the
 * fan late in each frame. The root is held in a service, and its ProgressMeterParent passes the
 * game on to the meters, which gives them the camera to face. Two flags, active_ and visible_,
 * together decide in RefreshShown whether the object is on. Progress and payments both go through
 * SetProgress, which may skip a change, so GetProgress returns what the ring shows and not the
 * last value passed in.
 */
#include "game/stadium/buildings/progress_meter.h"

#include <cmath>

#include "engine/assets/instantiate.h"
#include "engine/base/services.h"
#include "engine/maths/rotation.h"
#include "engine/scene/layer_names.h"
#include "engine/scene/scenes.h"
#include "engine/type/type_builder.h"
#include "engine/ui/canvas.h"
#include "engine/world/camera.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"
#include "game/stadium/buildings/progress_meter_parent.h"

namespace Game {

namespace {

constexpr float updateThreshold = 0.02f;
constexpr float alwaysUpdateAbove = 0.9f;
constexpr const char* rootName = "Progress Meters";

// The parent of all progress meters. If the parent's scene has been unloaded, FindOrCreateRoot
// finds or creates another parent.
struct MeterRoot {
  engine::Ref<engine::SceneObject> object;
};

engine::Ref<engine::SceneObject> FindOrCreateRoot() {
  // This is a reference into the service, so the assignments below also store the root for later
  // calls.
  engine::Ref<engine::SceneObject>& root = engine::GetService<MeterRoot>().object;
  if (root) {
    return root;
  }
  engine::Scenes& scenes = engine::GetService<engine::Scenes>();
  root = scenes.FindActiveObject(rootName);
  if (!root) {
    root = scenes.CreateObject(rootName);
    root->SetLayer(engine::GetService<engine::LayerNames>().Find("UI"));
    root->AddComponent<ProgressMeterParent>();
    root->AddComponent<engine::Canvas>()->SetRenderMode(engine::RenderMode::WorldSpace);
  }
  return root;
}

}  // namespace

void ProgressMeter::Describe(engine::TypeBuilder<ProgressMeter>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(ProgressMeter, background_, progressImage_, animation_, coins_, coinsShadow_,
                 coinsEffect_);
  type.Member("ExtraOffset", &ProgressMeter::extraOffset_);
}
ENGINE_REGISTER_TYPE(ProgressMeter);

void ProgressMeter::OnCreated() {
  // Remember the fan before the meter moves to its new parent, which all meters share.
  owner_ = GetTransform()->GetParent();
  // The ground is at height 0, so this is also the height above the fan's feet.
  height_ = GetTransform()->GetPosition().y;
  const engine::Ref<engine::SceneObject> root = FindOrCreateRoot();
  GetSceneObject()->SetParent(root);
  // Add may call OnInitialise at once if the parent already has its game, so owner_ and height_
  // are set before this.
  if (const auto parent = root->GetComponent<ProgressMeterParent>()) {
    parent->Add(this);
  }
  // active_ starts as true, so this call passes the check in SetActive and really hides the new
  // meter.
  SetActive(false);
}

void ProgressMeter::OnDestroyed() {
  // Reads the service directly, because FindOrCreateRoot could create a new root just for a meter
  // that is going away.
  const engine::Ref<engine::SceneObject>& root = engine::GetService<MeterRoot>().object;
  if (!root) {
    return;
  }
  if (const auto parent = root->GetComponent<ProgressMeterParent>()) {
    parent->Remove(this);
  }
}

void ProgressMeter::OnInitialise(const engine::Ref<IdleGame>& game) {
  camera_ = game->scene->GetCameraController();
  if (camera_) {
    cameraTurns_ = camera_->RefreshProgressTimers().Subscribe([this] { RefreshRotation(); });
  }
  RefreshRotation();
}

void ProgressMeter::OnEnabled() {
  if (progressImage_) {
    progressImage_->SetFillAmount(0);
  }
  RefreshRotation();
}

void ProgressMeter::RefreshRotation() {
  if (!camera_) {
    return;
  }
  if (const auto camera = engine::Camera::GetMain()) {
    GetTransform()->SetRotation(engine::LookRotation(camera->GetTransform()->GetForward()));
  }
}

void ProgressMeter::OnLateFrame() {
  if (owner_) {
    // With a height of 2 and an extra offset of 0.5, the meter floats 2.5 above the fan's
    // position.
    GetTransform()->SetPosition(owner_->GetPosition() + engine::upAxis * (height_ + extraOffset_));
  }
}

float ProgressMeter::GetProgress() const {
  return progressImage_ ? progressImage_->GetFillAmount() : 0;
}

void ProgressMeter::SetProgress(float progress) {
  // Skip small changes to save time, but not near the end, so that the ring gets full.
  const bool isSmallChange = std::abs(progress - GetProgress()) <= updateThreshold;
  // The comparison is with the ring as drawn, so small steps add up: from 0.5, a value of 0.51 is
  // skipped, but 0.53 is drawn. Above 0.9, each value is drawn.
  if (isSmallChange && progress <= alwaysUpdateAbove) {
    return;
  }
  // OnEnabled empties the ring, so the meter is activated before the new amount is set.
  if (!active_) {
    SetActive(true);
  }
  if (progressImage_) {
    progressImage_->SetFillAmount(progress);
  }
  if (background_ && background_->IsActiveSelf() != (progress > 0)) {
    background_->SetActive(progress > 0);
  }
}

void ProgressMeter::SetActive(bool active) {
  if (active != active_) {
    active_ = active;
    RefreshShown();
  }
}

void ProgressMeter::SetVisible(bool visible) {
  if (visible != visible_) {
    visible_ = visible;
    RefreshShown();
  }
}

void ProgressMeter::RefreshShown() {
  const bool shown = active_ && visible_;
  // The payment animation is rewound and switched off too, so that it doesn't reappear half played
  // when the meter is shown again. ShowAmount switches it back on.
  if (!shown && animation_) {
    animation_->Rewind();
    animation_->GetSceneObject()->SetActive(false);
  }
  GetSceneObject()->SetActive(shown);
}

void ProgressMeter::CollectMoney(const std::string& amount) {
  if (!visible_) {
    return;
  }
  SetProgress(0);
  // SetProgress returns early if the ring is already near 0, and then leaves an inactive meter
  // hidden.
  SetActive(true);
  ShowAmount(amount);
  // An activity may have raised the meter.
  extraOffset_ = 0;
  ShowCoinsOnGround();
}

void ProgressMeter::ShowAmount(const std::string& amount) {
  if (animation_) {
    // Deactivating the object for a moment also restarts its other components.
    animation_->GetSceneObject()->SetActive(false);
    animation_->GetSceneObject()->SetActive(true);
    animation_->Rewind();
    animation_->Play();
  }
  for (const engine::Ref<engine::TextGraphic>& text : {coins_, coinsShadow_}) {
    if (text) {
      text->SetText(amount);
    }
  }
}

void ProgressMeter::ShowCoinsOnGround() {
  if (coinsEffect_ && owner_) {
    constexpr float justAboveGround = 0.01f;
    const glm::vec3 place = owner_->GetPosition();
    engine::Instantiate(coinsEffect_, glm::vec3(place.x, justAboveGround, place.z),
                        coinsEffect_->GetTransform()->GetRotation(), FindOrCreateRoot());
  }
}

void ProgressMeter::ToggleProgressHolder(bool shown) {
  if (const auto& root = engine::GetService<MeterRoot>().object) {
    root->SetActive(shown);
  }
}

}  // namespace Game
