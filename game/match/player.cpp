/*
 * Ties together the parts of one team member and decides in each frame which of them run. OnFrame
 * moves the player first; in a batting team it then only updates the base running, while in a
 * fielding team it updates the hands and the role that fits the field position. Setup must come
 * first, because getters such as GetGame and GetBall go through the field stored there. The parts
 * share the animator's flags, so methods that start a new role or turn also clear poses left from
 * the last one.
 */
#include "game/match/player.h"

#include "engine/animation/animator.h"
#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/world/collider.h"
#include "engine/world/particle_system.h"
#include "game/club/skills.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"
#include "game/idle/match_switches.h"
#include "game/match/ball.h"
#include "game/match/batting_line_up.h"
#include "game/match/field_manager.h"
#include "game/match/home_team_manager.h"
#include "game/match/player_parameters.h"

namespace Game {

namespace {

constexpr const char* baseTag = "Base";

// Lets prefabs set a member of the icon or of the power-up as if it were a member of the Player.
template <typename Part, typename Value>
void AddPartMember(engine::TypeBuilder<Player>& type, const char* name, Part Player::*part,
                   Value Part::*member) {
  // Chains two member pointers: the first picks the part inside the player, the second the value
  // inside that part. The lambdas capture both by value, because they outlive this call.
  type.Property(
      name, [part, member](const Player& player) { return player.*part.*member; },
      [part, member](Player& player, const Value& value) { player.*part.*member = value; });
}

}  // namespace

void Player::Describe(engine::TypeBuilder<Player>& type) {
  type.Base<engine::Component>();
  type.Base<IFieldPlayer>();
  ENGINE_MEMBERS(Player, gender_);
  type.Member("gloveHandPos", &Player::gloveHand_);
  type.Member("throwHandPos", &Player::throwHand_);
  ENGINE_MEMBERS(Player, ballCatchTarget_, outfit);
  AddPartMember(type, "powerUpCanvas", &Player::icon, &PowerUpIcon::canvas);
  AddPartMember(type, "powerUpIcon", &Player::icon, &PowerUpIcon::image);
  AddPartMember(type, "smoke1", &Player::powerUp, &PowerUpUse::smoke1);
  AddPartMember(type, "smoke2", &Player::powerUp, &PowerUpUse::smoke2);
}
ENGINE_REGISTER_TYPE(Player);

void Player::Setup(const engine::Ref<FieldManager>& field, const engine::Ref<TeamManager>& team,
                   PlayerIndex card) {
  // These come first, since the calls below depend on them: GetSwitches goes through the field,
  // and IsHomeTeam through the team.
  field_ = field;
  team_ = team;
  card_ = card;
  animator_ = GetSceneObject()->GetComponentInChildren<engine::Animator>();
  animator_->speed = GetSwitches().GetGameSpeed();
  movement.Setup();
  powerUp.Setup();
  stats.Setup();
  hands.Setup();
  icon.Setup();
  if (IsHomeTeam()) {
    skillLevelChanges_ = GetGame().skills->PlayerSkillHasChangedLevel().Subscribe(
        [this](PlayerIndex changed, Skill skill, int) { OnSkillLevelChanged(changed, skill); });
  }
  if (team->IsFielding()) {
    SetBasePosition();
  } else {
    movement.SetDestination(team->GetLineUp().GetTransform());
  }
}

IdleGame& Player::GetGame() const {
  return *field_->GetGame();
}

const IdleEconomy& Player::GetEconomy() const {
  return GetGame();
}

const MatchSwitches& Player::GetSwitches() const {
  return *GetGame().matchSwitches;
}

Ball& Player::GetBall() const {
  return *field_->GetBall();
}

bool Player::IsHomeTeam() const {
  return team_ && team_->IsHome();
}

void Player::OnSkillLevelChanged(PlayerIndex card, Skill skill) {
  if (card != card_) {
    return;
  }
  // Update the stats before the field refreshes the batter's values, so that it can pick up the
  // new level.
  stats.UpdateSkill(skill);
  if (IsCurrentBatter()) {
    field_->SetCurrentBatterValues();
  }
}

bool Player::IsCurrentBatter() const {
  const engine::Ref<Player>& batter = field_->GetCurrentBatter();
  return batter && &*batter == this;
}

// Starts no walk: SetBasePosition does that, and uses the position stored here. Needs the animator
// and the team from Setup.
void Player::SetFieldPosition(FieldPosition position) {
  // Store this before the power-up check at the end, which must judge the new position and not the
  // old one.
  fieldPosition_ = position;
  // At each hit, the shortstop and the second baseman decide who covers second base.
  if (position == FieldPosition::ShortStop || position == FieldPosition::SecondBase) {
    fielding.ListenToHits();
  } else {
    fielding.IgnoreHits();
  }
  if (position != FieldPosition::Catcher) {
    animator_->SetBool(PlayerParameter::catcher, false);
  }
  if (hands.HasBall()) {
    hands.DropBall();
  }
  // Some power-ups only work at certain positions.
  if (team_->IsFielding() && powerUp.IsActive() && !powerUp.ValidPowerup()) {
    powerUp.DeactivatePowerUp();
  }
}

void Player::PrepareForTurn() {
  // Taken from the team, so the team must have changed sides before this call.
  const bool isFielding = team_->IsFielding();
  const bool isCatcher = fieldPosition_ == FieldPosition::Catcher;
  outfit.Update(isFielding, isCatcher);
  // An interrupted play may have set triggers that no animation has used. Reset them, so that they
  // start nothing now.
  if (isFielding) {
    animator_->ResetTrigger(PlayerParameter::releaseBall);
  } else {
    animator_->SetBool(PlayerParameter::catcher, false);
    animator_->ResetTrigger(PlayerParameter::batHit);
    animator_->ResetTrigger(PlayerParameter::batMiss);
  }
}

const engine::Ref<engine::Transform>& Player::GetBasePosition() const {
  return field_->GetFieldPosition(fieldPosition_);
}

void Player::SetBasePosition() {
  movement.SetDestination(GetBasePosition());
  // Someone who was batting may still be sliding or sitting. PlayerMovement shows neither walk nor
  // sprint while the slide flag is set.
  animator_->SetBool(PlayerParameter::slide, false);
  animator_->SetBool(PlayerParameter::sitting, false);
}

bool Player::AtFieldPosition() const {
  // Measures the real distance, whatever the current destination is. The tolerance is at least
  // 0.3: a stopping distance of 0.1 gives 0.3, and one of 0.5 gives 0.5.
  return glm::distance(GetPosition(), GetBasePosition()->GetPosition()) <= movement.GetTolerance();
}

bool Player::InZone(const glm::vec3& point) const {
  return field_->IsInZone(fieldPosition_, point);
}

void Player::SetPaused(bool paused) {
  paused_ = paused;
  // Hides only the animated model. The Player itself stays active, and OnFrame returns early
  // instead.
  animator_->GetSceneObject()->SetActive(!paused);
}

void Player::Exiting() {
  // Those who are out may be sitting, and have to stand up before they walk away.
  if (running.IsOut()) {
    animator_->SetBool(PlayerParameter::sitting, false);
  }
  batting.IgnorePitches();
}

void Player::ResetBatterValues() {
  running.Reset();
  for (const PlayerParameter::Id pose : {PlayerParameter::catchReady, PlayerParameter::sitting,
                                         PlayerParameter::slide, PlayerParameter::batting}) {
    animator_->SetBool(pose, false);
  }
}

void Player::OnFrame() {
  // Without a team, Setup hasn't run yet, and the parts can't be updated.
  if (paused_ || !team_) {
    return;
  }
  movement.Update();
  icon.Update();
  if (!team_->IsFielding()) {
    running.Update();
    return;
  }
  const float seconds = engine::GetService<engine::FrameTime>().deltaTime;
  // Update the hands first, because the roles below check whether the hands hold the ball. Also do
  // this while the match is paused, so that the hands can finish a catch.
  hands.Update(seconds);
  switch (fieldPosition_) {
    case FieldPosition::Pitcher:
      pitching.Update(seconds);
      break;
    case FieldPosition::Catcher:
      catching.Update();
      break;
    default:
      fielding.Update();
  }
  if (!field_->IsPaused()) {
    // Applies to the pitcher and the catcher too. It comes after the roles, so that it sees what
    // they did with the ball in this frame.
    fielding.GoForLooseBall();
  }
}

void Player::OnTriggerEnter(const engine::Ref<engine::Collider>& other) {
  if (other->GetSceneObject()->GetTag() == baseTag) {
    touchingBase_ = true;
  }
}

void Player::OnTriggerExit(const engine::Ref<engine::Collider>& other) {
  // A destroyed collider has no tag any more, but it may have been a base.
  if (!other || other->GetSceneObject()->GetTag() == baseTag) {
    touchingBase_ = false;
  }
}

void Player::OnDestroyed() {
  batting.IgnorePitches();
  fielding.IgnoreHits();
  // The handler captures this object, so it must not outlive it.
  skillLevelChanges_.End();
  // Empty if Setup never ran.
  if (team_) {
    team_->RemovePlayer(*this);
  }
}

}  // namespace Game
