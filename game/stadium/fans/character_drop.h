#pragma once

#include "game/idle/idle_controller.h"
#include "game/stadium/fans/character_spawner.h"

namespace Game {

// A place where fans arrive. Whenever its meter is full, the CharacterSpawner on the same object
// sends a wave of fans.
class CharachterDrop final : public IdleController {
 public:
  static void Describe(engine::TypeBuilder<CharachterDrop>& type);

  void Setup(const engine::Ref<IdleGame>& game) override;
  void Reset() override { time_ = 0; }
  void Restart() override {}
  void RefreshData() override {}

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  engine::Routine Drop();
  void ShowMeter(bool shown);

  engine::Ref<ProgressMeter> progressMeter_;
  // Seconds.
  float waitDelay_ = 30;

  engine::Ref<CharacterSpawner> characterSpawner_;
  engine::RoutineHandle dropRoutine_;
  float time_ = 0;
};

}  // namespace Game
