#pragma once

#include "engine/scene/component.h"

namespace Game {

// Stands where fans leave a building, and looks the way they go.
class BuildingExit final : public engine::Component {
 public:
  ENGINE_BASES(BuildingExit, engine::Component);
};

}  // namespace Game
