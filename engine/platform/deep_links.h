#pragma once

#include <string>

#include "engine/base/event.h"

namespace engine {

// Addresses that the running application is opened with. The one that started it is in the
// DeviceFacts. A service; main thread only.
struct DeepLinks {
  EventSource<const std::string&> activated;
};

}  // namespace engine
