#include "engine/platform/install_referrer_service.h"

#include "engine/base/platform_queue.h"
#include "engine/base/services.h"

namespace engine {

void InstallReferrerService::Activate(Listener listener) {
  ++activationCount_;
  for (const Answer& answer : answers) {
    GetService<PlatformQueue>().Post([listener, answer] { listener(answer.message, answer.text); });
  }
}

}  // namespace engine
