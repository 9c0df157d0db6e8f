#pragma once

#include <unordered_set>

#include "game/stadium/buildings/progress_meter.h"

namespace Game {

// Belongs on the common parent of all progress meters (see ProgressMeter), and keeps a list of
// them. After OnInitialise, all meters face the stadium's camera, including meters that are added
// later.
class ProgressMeterParent final : public engine::Component {
 public:
  ENGINE_BASES(ProgressMeterParent, engine::Component);

  void OnInitialise(const engine::Ref<IdleGame>& game);

  // Each meter calls Add when it is created, and Remove when it is destroyed.
  void Add(const engine::Ref<ProgressMeter>& meter);
  void Remove(const engine::Ref<ProgressMeter>& meter) { meters_.erase(meter); }
  const std::unordered_set<engine::Ref<ProgressMeter>>& GetMeters() const { return meters_; }

 private:
  engine::Ref<IdleGame> game_;
  std::unordered_set<engine::Ref<ProgressMeter>> meters_;
};

}  // namespace Game
