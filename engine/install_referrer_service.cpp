/*
 * Counts each activation and posts one task per stored answer, which passes its own copies to the
 * listener.
 */
#include "engine/install_referrer_service.h"

#include "engine/platform_queue.h"
#include "engine/services.h"

namespace engine {

void InstallReferrerService::Activate(Listener listener) {
  ++activationCount_;
  for (const Answer& answer : answers) {
    GetService<PlatformQueue>().Post([listener, answer] { listener(answer.message, answer.text); });
  }
}

}  // namespace engine
