#pragma once

#include "engine/scene/component.h"

namespace engine {

// The ears of the player, at the place of the object.
class AudioListener final : public Component {
 public:
  ENGINE_BASES(AudioListener, Component);
};

// All that the player hears. A service.
//
// Sources and mixers keep their state and their time, but nothing sounds yet. A sound device
// belongs here: once a frame it takes over which sources play, and how, relative to the enabled
// listener.
struct AudioOutput {
  // 0 to 1, on top of every source's own.
  float volume = 1;
};

}  // namespace engine
