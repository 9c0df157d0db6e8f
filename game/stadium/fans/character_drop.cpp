/*
 * Spawns waves of fans, with a wait of waitDelay_ seconds before each, while the component is
 * enabled. OnEnabled starts the Drop routine and OnDisabled stops it. Drop fills the meter as
 * time_ counts up, hides it, starts the spawner, and counts again only when the spawner has
 * finished.
 */
#include "game/stadium/fans/character_drop.h"

#include "engine/base/services.h"
#include "engine/maths/rotation.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "engine/world/camera.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"

namespace Game {

void CharachterDrop::Describe(engine::TypeBuilder<CharachterDrop>& type) {
  type.Base<IdleController>();
  ENGINE_MEMBERS(CharachterDrop, progressMeter_, waitDelay_);
}
ENGINE_REGISTER_TYPE(CharachterDrop);

void CharachterDrop::OnCreated() {
  IdleController::OnCreated();
  characterSpawner_ = GetComponent<CharacterSpawner>();
}

void CharachterDrop::Setup(const engine::Ref<IdleGame>& game) {
  IdleController::Setup(game);
  if (const auto camera = game->scene->GetMainCam(); camera && progressMeter_) {
    progressMeter_->GetTransform()->SetRotation(
        engine::LookRotation(camera->GetTransform()->GetForward()));
  }
}

engine::Routine CharachterDrop::Drop() {
  while (true) {
    do {
      co_await engine::EndOfFrame();
      // The meter has been hidden while the last wave arrived.
      ShowMeter(true);
      time_ += engine::GetService<engine::FrameTime>().deltaTime;
      if (progressMeter_) {
        // With a delay of 4 seconds, the meter shows 0.5 after 2 seconds. A delay of zero fails
        // the comparison and gives 1, without a division by zero.
        progressMeter_->SetProgress(time_ < waitDelay_ ? time_ / waitDelay_ : 1);
      }
    } while (time_ < waitDelay_);
    ShowMeter(false);
    time_ = 0;
    characterSpawner_->Spawn();
    while (characterSpawner_->IsSpawning()) {
      co_await engine::NextFrame();
    }
  }
}

void CharachterDrop::ShowMeter(bool shown) {
  if (progressMeter_) {
    progressMeter_->SetActive(shown);
  }
}

void CharachterDrop::OnEnabled() {
  ShowMeter(true);
  dropRoutine_ = StartRoutine(Drop());
}

void CharachterDrop::OnDisabled() {
  // time_ keeps its value, so an interrupted wait continues from the same point.
  StopRoutine(dropRoutine_);
  ShowMeter(false);
}

}  // namespace Game
