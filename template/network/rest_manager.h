#pragma once

#include <memory>
#include <string>

#include "framework/kernel/manager.h"
#include "template/network/rest_messages.h"

namespace Brumbold::Networking {

class RequestQueue;

// Talks to REST services. It neither retries nor judges: a request is sent once, and what comes
// back is reported as it is.
class RestManager final : public Manager {
 public:
  ENGINE_BASES(RestManager, Manager);

  // A persistent client lives on when the next scene takes over.
  std::shared_ptr<IClient> CreateClient(
      std::string url, SubSystem subSystem = SubSystem::Default,
      PersistDeactivate persistDeactivate = PersistDeactivate::No);
  std::shared_ptr<RequestQueue> CreateQueue();
};

}  // namespace Brumbold::Networking
