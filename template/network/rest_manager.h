#pragma once

#include <memory>
#include <string>

#include "framework/kernel/manager.h"
#include "template/network/rest_messages.h"

namespace Brumbold::Networking {

class RequestQueue;

// Sends requests to REST services. Each request is sent once, without retries. The response is
// passed on unchanged, even if it reports an error.
class RestManager final : public Manager {
 public:
  ENGINE_BASES(RestManager, Manager);

  // With PersistDeactivate::Yes, the client survives a change of scenes.
  std::shared_ptr<IClient> CreateClient(
      std::string url, SubSystem subSystem = SubSystem::Default,
      PersistDeactivate persistDeactivate = PersistDeactivate::No);
  std::shared_ptr<RequestQueue> CreateQueue();
};

}  // namespace Brumbold::Networking
