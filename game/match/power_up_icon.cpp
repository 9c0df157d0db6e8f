/*
 * Keeps the power-up icon above a team member in step with the match. Update chooses between
 * hidden, small and full size, and Show and Hide touch the canvas only when that size changes.
 * Setup must run first, because it stores the scale that Show multiplies and sets the camera that
 * FaceCamera follows. A tap goes to PowerUpUse::ActivatePowerUp, which checks again whether the
 * power-up can be used, and then hides the icon.
 */
#include "game/match/power_up_icon.h"

#include "engine/maths/rotation.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/image.h"
#include "engine/ui/pointer/raycaster.h"
#include "engine/world/camera.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"
#include "game/match/batting_line_up.h"
#include "game/match/field_manager.h"
#include "game/match/player.h"
#include "game/match/team_manager.h"

namespace Game {

namespace {

constexpr float previewScale = 0.5f;
// How far the catcher's power-up icon is moved to the side, as a share of its width. Otherwise, the
// batter would be in front of it.
constexpr float catcherOffset = 0.7f;

}  // namespace

void PowerUpIcon::Setup() {
  if (!canvas || !image) {
    return;
  }
  // Kept so that Show can start from the prefab's scale each time. If it scaled the current size
  // instead, each preview would halve the icon again.
  originalScale_ = canvas->GetTransform()->GetLocalScale();
  canvas->SetWorldCamera(player_.GetGame().scene->GetMainCam());
  canvas->GetSceneObject()->SetActive(false);
  if (const engine::Ref<engine::Button> button = GetButton()) {
    clicked_ = button->Clicked().Subscribe([this] {
      if (player_.IsHomeTeam()) {
        player_.powerUp.ActivatePowerUp();
      }
    });
  }
}

engine::Ref<engine::Button> PowerUpIcon::GetButton() const {
  return canvas ? canvas->GetSceneObject()->GetComponentInChildren<engine::Button>(
                      engine::Inactive::Include)
                : nullptr;
}

// Does nothing if the prefab has no icon: shownSize_ only leaves Hidden in Show, which Update
// doesn't reach without a canvas and an image. PowerUpUse relies on this, as it calls Hide without
// a check.
void PowerUpIcon::Hide() {
  if (shownSize_ != Size::Hidden) {
    shownSize_ = Size::Hidden;
    canvas->GetSceneObject()->SetActive(false);
  }
}

void PowerUpIcon::Update() {
  if (!canvas || !image) {
    return;
  }
  if (player_.GetTeam().IsExiting()) {
    Hide();
  } else if (player_.powerUp.CanOfferPowerup()) {
    OfferPowerup();
  } else if (HasPowerupForBatting()) {
    Show(Size::Preview);
  } else {
    Hide();
  }
  // The rotation is copied again in each update, because the camera or the team member may have
  // turned since the last one.
  if (shownSize_ != Size::Hidden) {
    FaceCamera();
  }
}

void PowerUpIcon::OfferPowerup() {
  // The player can't use the opponent's power-ups.
  if (player_.IsHomeTeam()) {
    Show(Size::Full);
  }
}

// Update asks this only after CanOfferPowerup has returned false. So the current batter gets the
// small icon while the field is paused, for example.
bool PowerUpIcon::HasPowerupForBatting() const {
  const PowerUpUse& powerUp = player_.powerUp;
  const bool isForBatting = powerUp.GetPowerUp() != PowerUp::Null && powerUp.IsBatterPowerup();
  const bool canBeUsedLater = !powerUp.IsActive() && powerUp.GetRemainingUses() > 0;
  if (player_.GetTeam().IsFielding() || !isForBatting || !canBeUsedLater) {
    return false;
  }
  return player_.IsCurrentBatter() ||
         player_.GetTeam().GetLineUp().IsPlayerInQueue(engine::Ref<Player>(&player_));
}

void PowerUpIcon::Show(Size size) {
  if (shownSize_ == size) {
    return;
  }
  shownSize_ = size;
  if (const auto& buildings = player_.GetGame().scene->GetBuildingsController()) {
    image->SetSprite(buildings->GetSpriteForPowerUp(player_.powerUp.GetPowerUp()));
  }
  const float scale = size == Size::Preview ? previewScale : 1;
  canvas->GetTransform()->SetLocalScale(originalScale_ * scale);
  UpdateSideOffset();
  if (const auto raycaster = canvas->GetComponent<engine::CanvasRaycaster>()) {
    // Small icons ignore taps, because their power-ups can't be used now.
    raycaster->SetEnabled(size == Size::Full);
  }
  canvas->GetSceneObject()->SetActive(true);
}

void PowerUpIcon::UpdateSideOffset() const {
  const engine::Ref<engine::RectTransform> place = image->GetRectTransform();
  const bool isCatcher =
      player_.GetTeam().IsFielding() && player_.GetFieldPosition() == FieldPosition::Catcher;
  // A catcher's icon that is 100 wide moves by 70. Everyone else gets 0, which also brings the
  // icon back when a former catcher has another role.
  const float sideOffset = isCatcher ? catcherOffset * place->GetRectangle().width : 0;
  place->SetAnchoredPosition({sideOffset, place->GetAnchoredPosition().y});
}

void PowerUpIcon::FaceCamera() const {
  // The icon is easiest to read if it has the same rotation as the camera.
  if (const engine::Ref<engine::Camera> camera = canvas->GetWorldCamera()) {
    canvas->GetTransform()->SetRotation(camera->GetTransform()->GetRotation());
  }
}

}  // namespace Game
