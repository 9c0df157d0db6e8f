#pragma once

#include "engine/scene/component.h"

namespace Game {

// Marks the place where fans leave a building, and the direction in which they go.
class BuildingExit final : public engine::Component {
 public:
  ENGINE_BASES(BuildingExit, engine::Component);
};

}  // namespace Game
