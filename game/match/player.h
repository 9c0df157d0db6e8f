#pragma once

#include "engine/scene/component.h"
#include "game/idle/scene_controllers.h"
#include "game/match/ball_handling.h"
#include "game/match/base_running.h"
#include "game/match/batting.h"
#include "game/match/catching.h"
#include "game/match/fielding.h"
#include "game/match/pitching.h"
#include "game/match/player_movement.h"
#include "game/match/player_outfit.h"
#include "game/match/player_stats.h"
#include "game/match/power_up_icon.h"
#include "game/match/power_up_use.h"

namespace engine {
class Animator;
}

namespace Game {

class Ball;
class FieldManager;
class IdleEconomy;
class MatchSwitches;
class TeamManager;

// A member of one of the two teams, while on the field. Roles such as batting, and abilities such
// as walking, have their own classes.
class Player final : public engine::Component, public IFieldPlayer {
 public:
  static void Describe(engine::TypeBuilder<Player>& type);

  // Called by the TeamManager in the frame in which it creates this object.
  void Setup(const engine::Ref<FieldManager>& field, const engine::Ref<TeamManager>& team,
             PlayerIndex card);

  FieldManager& GetField() const { return *field_; }
  TeamManager& GetTeam() const { return *team_; }
  IdleGame& GetGame() const;
  const IdleEconomy& GetEconomy() const;
  const MatchSwitches& GetSwitches() const;
  Ball& GetBall() const;
  engine::Animator& GetAnimator() const { return *animator_; }

  PlayerIndex GetPlayerIndex() const override { return card_; }
  bool IsHomeTeam() const override;
  PlayerGender GetGender() const { return gender_; }
  PlayerArchetype GetArchetype() const { return archetype_; }
  void SetArchetype(PlayerArchetype archetype) { archetype_ = archetype; }

  FieldPosition GetFieldPosition() const { return fieldPosition_; }
  // Gives this team member another role. They drop the ball, and lose a power-up that doesn't fit.
  void SetFieldPosition(FieldPosition position);
  // Changes the outfit for fielding or for batting, depending on what the team is doing, and resets
  // the animations.
  void PrepareForTurn();
  // Walks to the fielding position.
  void SetBasePosition();
  const engine::Ref<engine::Transform>& GetBasePosition() const;
  bool AtFieldPosition() const;
  bool InZone(const glm::vec3& point) const;

  // Whether this is the batter at the plate or on the way there.
  bool IsCurrentBatter() const;
  // The place in the batting order, counted from 0.
  int GetBattingLineUpPosition() const { return battingLineUpPosition_; }
  void SetBattingLineUpPosition(int position) { battingLineUpPosition_ = position; }
  // Whether this team member has reached their destination.
  bool IsInPosition() const { return movement.IsInPosition(); }
  // Whether this team member is inside the collider of any base.
  bool IsTouchingBase() const { return touchingBase_; }

  // A paused team member has left the field, and is hidden until the next match.
  bool IsPaused() const { return paused_; }
  void SetPaused(bool paused);
  // Called when the team is sent off the field.
  void Exiting();
  void ResetBatterValues();

  glm::vec3 GetPosition() const { return GetTransform()->GetPosition(); }
  const engine::Ref<engine::Transform>& GetGloveHand() const { return gloveHand_; }
  const engine::Ref<engine::Transform>& GetThrowHand() const { return throwHand_; }
  // Where other team members aim when they throw the ball to this one.
  const engine::Ref<engine::Transform>& GetBallCatchTarget() const { return ballCatchTarget_; }

  void OnFrame() override;
  void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override;
  void OnTriggerExit(const engine::Ref<engine::Collider>& other) override;
  void OnDestroyed() override;

  PlayerOutfit outfit;

  PlayerStats stats{*this};
  PlayerMovement movement{*this};
  BallHandling hands{*this};
  Batting batting{*this};
  BaseRunning running{*this};
  Pitching pitching{*this};
  Catching catching{*this};
  Fielding fielding{*this};

  // Prefabs set some members of these two.
  PowerUpUse powerUp{*this};
  PowerUpIcon icon{*this};

 private:
  void OnSkillLevelChanged(PlayerIndex card, Skill skill);

  // Set by the prefab.
  PlayerGender gender_ = PlayerGender::Female1;
  engine::Ref<engine::Transform> gloveHand_;
  engine::Ref<engine::Transform> throwHand_;
  engine::Ref<engine::Transform> ballCatchTarget_;

  engine::Ref<FieldManager> field_;
  engine::Ref<TeamManager> team_;
  engine::Ref<engine::Animator> animator_;
  PlayerIndex card_{};
  PlayerArchetype archetype_{};
  FieldPosition fieldPosition_{};
  int battingLineUpPosition_ = 0;
  bool touchingBase_ = false;
  bool paused_ = false;
  engine::Subscription skillLevelChanges_;
};

}  // namespace Game
