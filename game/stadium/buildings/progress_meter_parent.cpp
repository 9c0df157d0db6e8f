/*
 * Hands the game to progress meters, whether they register before or after it arrives.
 */
#include "game/stadium/buildings/progress_meter_parent.h"

#include "engine/type/type_builder.h"

namespace Game {

ENGINE_REGISTER_TYPE(ProgressMeterParent);

void ProgressMeterParent::OnInitialise(const engine::Ref<IdleGame>& game) {
  game_ = game;
  for (const engine::Ref<ProgressMeter>& meter : meters_) {
    meter->OnInitialise(game);
  }
}

void ProgressMeterParent::Add(const engine::Ref<ProgressMeter>& meter) {
  // A meter that is already in the set isn't initialised again.
  if (meters_.insert(meter).second && game_) {
    meter->OnInitialise(game_);
  }
}

}  // namespace Game
