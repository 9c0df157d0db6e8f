#include "game/match/celebration.h"

#include "engine/animation/animator.h"
#include "engine/audio/audio_source.h"
#include "engine/scene/delayed_calls.h"
#include "engine/type/type_builder.h"
#include "engine/world/particle_system.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"
#include "game/match/ball.h"
#include "game/match/field_manager.h"
#include "game/match/home_team_manager.h"
#include "game/match/player.h"
#include "game/match/player_parameters.h"

namespace Game {

namespace {

constexpr float celebrationTime = 2;

}  // namespace

void Celebration::Describe(engine::TypeBuilder<Celebration>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(Celebration, cheers_, stars_);
}
ENGINE_REGISTER_TYPE(Celebration);

void Celebration::Begin() {
  cheers_->Play();
  PlayStars();
  if (const auto& buildings = field_->GetGame()->scene->GetBuildingsController()) {
    buildings->LetCrowdsCheer();
  }
  // Fielders don't jump, because the place of their gloves decides whether they catch the ball.
  if (field_->IsHomeTeamBatting()) {
    LetTeamCelebrate(true);
  }
  engine::CancelCalls(this, &Celebration::End);
  engine::CallLater(this, &Celebration::End, celebrationTime);
}

void Celebration::PlayStars() const {
  // The fielder who has put a batter or runner out still has the ball. Runs are scored at the
  // plate.
  const glm::vec3 place =
      field_->IsHomeTeamBatting() ? field_->GetPlate() : field_->GetBall()->GetPosition();
  stars_->GetTransform()->SetPosition(place);
  stars_->Play();
}

void Celebration::End() {
  if (const auto& buildings = field_->GetGame()->scene->GetBuildingsController()) {
    buildings->ShowCrowds(field_->IsInGame());
  }
  LetTeamCelebrate(false);
}

void Celebration::LetTeamCelebrate(bool celebrate) const {
  for (const engine::Ref<Player>& player : field_->GetHomeTeam()->GetPlayers()) {
    player->GetAnimator().SetBool(PlayerParameter::celebrate, celebrate);
  }
}

}  // namespace Game
