/*
 * Runs a team member's power-up from its activation to the end of its effect. ActivatePowerUp
 * checks CanOfferPowerup, sets active_, and calls Apply for the steps that are only needed at the
 * start. UpdateEffect then writes the effect according to active_, so DeactivatePowerUp can clear
 * the flag and call it again to undo everything there. Setup must come first, as the class, skill
 * and bonus of the power-up are read from row_. Stealing a base differs: it continues in a
 * routine, which ends the power-up itself.
 */
#include "game/match/power_up_use.h"

#include "engine/animation/animator.h"
#include "engine/world/particle_system.h"
#include "framework/utilities/device/haptic_feedback.h"
#include "game/club/cards.h"
#include "game/idle/idle_game.h"
#include "game/match/ball.h"
#include "game/match/field_manager.h"
#include "game/match/player.h"
#include "game/match/player_parameters.h"

namespace Game {

namespace {

constexpr float stealTime = 0.4f;
constexpr float smokeTime = 1;

}  // namespace

void PowerUpUse::Setup() {
  row_ = player_.GetGame().cards->GetPlayer(player_.GetPlayerIndex());
  remainingUses_ = row_->powerUses;
}

// Tests active_ first, so row_ isn't read while the power-up is off. If an active power-up has a
// powerUpModifier of 2 for running, this returns 2 for running and 0 for the other skills.
float PowerUpUse::GetOwnBonus(Skill skill) const {
  return active_ && row_->powerUpSkill == skill ? row_->powerUpModifier : 0;
}

bool PowerUpUse::IsBatterPowerup() const {
  return row_->powerClass == PowerUpClass::Batter || row_->powerClass == PowerUpClass::Base;
}

bool PowerUpUse::ValidPowerup() const {
  const bool isFielding = player_.GetTeam().IsFielding();
  const FieldPosition position = player_.GetFieldPosition();
  const BatterPosition batterPosition = player_.running.GetPosition();
  switch (row_->powerClass) {
    case PowerUpClass::Fielder:
      return isFielding && position != FieldPosition::Pitcher && position != FieldPosition::Catcher;
    case PowerUpClass::Batter:
      return !isFielding && player_.IsCurrentBatter();
    case PowerUpClass::Pitcher:
      return isFielding && position == FieldPosition::Pitcher;
    case PowerUpClass::Catcher:
      return isFielding && position == FieldPosition::Catcher;
    // Unlike the Batter class, this doesn't depend on being the current batter. It fits anyone in
    // the batting team who is neither waiting nor out.
    case PowerUpClass::Base:
      return !isFielding && batterPosition != BatterPosition::Waiting &&
             batterPosition != BatterPosition::Out;
    case PowerUpClass::Null:
      break;
  }
  return false;
}

bool PowerUpUse::CanOfferPowerup() const {
  if (remainingUses_ <= 0 || active_ || powerUp_ == PowerUp::Null ||
      player_.GetField().IsPaused() || !ValidPowerup()) {
    return false;
  }
  return powerUp_ != PowerUp::StealBase1 || CanStealBase();
}

bool PowerUpUse::CanStealBase() const {
  const BatterPosition base = player_.running.GetPosition();
  const bool hasBase = base == Base::first || base == Base::second || base == Base::third;
  const bool standsOnBase =
      hasBase && !player_.running.IsOnWalk() && player_.IsInPosition() && player_.IsTouchingBase();
  // From third base, the runner steals home, where they score. The batter who stands there doesn't
  // matter.
  return standsOnBase && !player_.GetField().IsBallInPlay() &&
         (base == Base::third || player_.GetTeam().IsNextBaseEmpty(player_));
}

void PowerUpUse::ActivatePowerUp() {
  if (!CanOfferPowerup()) {
    return;
  }
  Brumbold::HapticFeedback::ImpactVibrate(Brumbold::HapticFeedback::ImpactStyle::Heavy);
  // Must be set before Apply, because UpdateEffect and GetOwnBonus read it. If it were still
  // false, the effect would be written as off, with a bonus of 0.
  active_ = true;
  player_.icon.Hide();
  --remainingUses_;
  player_.GetGame().LogDesignEvent(
      {"Powerups", "Powerup Used", engine::GetEnumerationName(powerUp_)});
  Apply();
}

void PowerUpUse::SetTeamBonus(Skill skill, float bonus, PlayerParameter::Id animation) {
  player_.GetTeam().SetTeamPowerup(skill, bonus);
  player_.GetTeam().SetTeamAnimatorBoolean(animation, active_);
}

// SetPowerUpModifier only stores the bonus, so Refresh must follow to change the hit power. The
// animation depends on active_ and not on `bonus`, so active_ must be up to date before this is
// called. A null batter is skipped.
void PowerUpUse::SetHitPowerBonus(const engine::Ref<Player>& batter, float bonus) {
  if (batter) {
    batter->stats.SetPowerUpModifier(Skill::Player_Skill_HitPower_01, bonus);
    batter->stats.Refresh(Skill::Player_Skill_HitPower_01);
    batter->GetAnimator().SetBool(PlayerParameter::activeReducedBatting, active_);
  }
}

void PowerUpUse::Apply() {
  // These steps are only needed at the start. UpdateEffect does the rest, and also runs at the end,
  // to undo it.
  switch (powerUp_) {
    case PowerUp::Fireball1:
      player_.GetBall().SetCanBeCaught(false);
      break;
    case PowerUp::Pitching1:
      player_.GetAnimator().ResetTrigger(PlayerParameter::releaseBall);
      break;
    case PowerUp::StealBase1:
      StealBase();
      break;
    case PowerUp::Pitching2:
      SetHitPowerBonus(player_.GetField().GetCurrentBatter(), row_->powerUpModifier);
      break;
    default:
      break;
  }
  UpdateEffect();
}

void PowerUpUse::UpdateEffect() {
  engine::Animator& animator = player_.GetAnimator();
  const float teamBonus = active_ ? row_->powerUpModifier : 0;
  switch (powerUp_) {
    case PowerUp::Catching1:
      SetTeamBonus(Skill::Player_Skill_Fielding_01, teamBonus, PlayerParameter::activeFielding);
      break;
    case PowerUp::Team1:
      SetTeamBonus(Skill::Player_Skill_Running_01, teamBonus, PlayerParameter::activeRunning);
      break;
    case PowerUp::Fireball1:
      animator.SetBool(PlayerParameter::activeFireBat, active_);
      break;
    case PowerUp::Pitching1:
      // UpdateSkill gets the bonus from GetOwnBonus, which depends on active_. So the same call
      // adds the bonus at the start and removes it at the end.
      player_.stats.UpdateSkill(Skill::Player_Skill_Pitching_01);
      animator.SetBool(PlayerParameter::activePitching, active_);
      break;
    case PowerUp::Running1:
    case PowerUp::Running2:
      player_.stats.UpdateSkill(Skill::Player_Skill_Running_01);
      animator.SetBool(PlayerParameter::activeRunning, active_);
      break;
    case PowerUp::Hitting1:
      player_.stats.UpdateSkill(Skill::Player_Skill_HitAccuracy_01);
      break;
    case PowerUp::Catching2:
      canOverrideCatch_ = active_;
      break;
    case PowerUp::Bunt1:
      player_.batting.SetBunting(active_);
      animator.SetBool(PlayerParameter::activeBunting, active_);
      break;
    default:
      // The other power-ups are handled in Apply, or do nothing.
      break;
  }
}

// Can also run when no power-up is active, as in ResetPowerups; the effect is then just written as
// off again. active_ is cleared first, because UpdateEffect and SetHitPowerBonus read it. The
// spent use isn't given back.
void PowerUpUse::DeactivatePowerUp() {
  active_ = false;
  if (powerUp_ == PowerUp::Fireball1) {
    player_.GetBall().SetCanBeCaught(true);
  } else if (powerUp_ == PowerUp::Pitching2) {
    // The weakened batter may already have hit the ball.
    SetHitPowerBonus(player_.GetField().GetCurrentBatter(), 0);
    SetHitPowerBonus(player_.GetField().GetLastBatter(), 0);
  }
  UpdateEffect();
  // If the opponent's pitcher has weakened this batter, end that, too.
  SetHitPowerBonus(engine::Ref<Player>(&player_), 0);
}

// canTeleport_ is false from StealBase until the routine is nearly done. With Override::No, a
// steal under way is therefore left to TeleportToNextBase, which calls DeactivatePowerUp itself.
void PowerUpUse::ResetPowerUpEffects(Override overrides) {
  if (overrides == Override::Yes || powerUp_ != PowerUp::StealBase1 || canTeleport_) {
    DeactivatePowerUp();
  }
}

void PowerUpUse::ResetPowerups() {
  remainingUses_ = row_->powerUses;
  player_.icon.Hide();
  DeactivatePowerUp();
}

void PowerUpUse::PlaySmoke(const engine::Ref<engine::ParticleSystem>& smoke) {
  if (smoke) {
    // As a child of the field, the smoke stays at its base instead of moving along with the
    // runner. ReattachSmoke gives it back afterwards.
    smoke->GetSceneObject()->SetParent(player_.GetField().GetSceneObject());
    smoke->Play();
  }
}

void PowerUpUse::ReattachSmoke(const engine::Ref<engine::ParticleSystem>& smoke) {
  if (smoke) {
    smoke->GetSceneObject()->SetParent(player_.GetSceneObject());
    smoke->GetTransform()->SetLocalPosition(glm::vec3(0));
  }
}

void PowerUpUse::StealBase() {
  // The position changes first, so that the calls below and the routine already find the target
  // base. A runner on first counts as being on second at once, but is only moved there after
  // stealTime.
  player_.running.SetPosition(FieldPlaces::GetNextPosition(player_.running.GetPosition()));
  player_.movement.AwaitTeleport(
      player_.GetField().GetBase(player_.running.GetPosition())->GetPosition());
  PlaySmoke(smoke1);
  canTeleport_ = false;
  player_.StartRoutine(TeleportToNextBase());
}

engine::Routine PowerUpUse::TeleportToNextBase() {
  co_await engine::Seconds(stealTime);
  FieldManager& field = player_.GetField();
  player_.movement.Teleport(field.GetBase(player_.running.GetPosition())->GetPosition());
  field.UpdateFieldScoreboard();
  PlaySmoke(smoke2);
  // Gives the smoke time on the field before it is reattached. Without the wait, smoke1 would jump
  // from the old base to the runner at the new one.
  co_await engine::Seconds(smokeTime);
  ReattachSmoke(smoke1);
  ReattachSmoke(smoke2);
  canTeleport_ = true;
  DeactivatePowerUp();
}

}  // namespace Game
