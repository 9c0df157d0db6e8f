#pragma once

#include <string>

#include "engine/base/event.h"

namespace engine {

// Reports links that open the game while it is already running. DeviceFacts provides the link that
// started the game. Get it with GetService<DeepLinks>(), only on the main thread.
struct DeepLinks {
  EventSource<const std::string&> activated;
};

}  // namespace engine
