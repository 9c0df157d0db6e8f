#pragma once

#include "game/idle/idle_controller.h"
#include "game/stadium/fans/character_spawner.h"

namespace Game {

// A place where fans arrive. A progress meter shows the time until the next wave of fans, which the
// CharacterSpawner on the same object creates.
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
  // Seconds from the end of one wave of fans to the start of the next.
  float waitDelay_ = 30;

  engine::Ref<CharacterSpawner> characterSpawner_;
  engine::RoutineHandle dropRoutine_;
  float time_ = 0;
};

}  // namespace Game
