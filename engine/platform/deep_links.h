#pragma once

#include <string>

#include "engine/base/event.h"

namespace engine {

// Reports links that open the game while it is already running. DeviceFacts provides the link that
// started the game. A service, for the main thread only.
struct DeepLinks {
  EventSource<const std::string&> activated;
};

}  // namespace engine
