/*
 * Creates clients and request queues as managed objects of the manager.
 */
#include "template/network/rest_manager.h"

#include "template/network/rest_client.h"
#include "template/network/rest_request_queue.h"

namespace Brumbold::Networking {

std::shared_ptr<IClient> RestManager::CreateClient(std::string url, SubSystem subSystem,
                                                   PersistDeactivate persistDeactivate) {
  // Checked first, so that no client is created for a subsystem without an implementation. The
  // message contains the number, as in "Rest SubSystem 1 is not implemented".
  if (subSystem != SubSystem::Default) {
    throw engine::NotImplementedError(
        "Rest SubSystem " + std::to_string(static_cast<int>(subSystem)) + " is not implemented");
  }
  std::shared_ptr<DefaultClient> client = CreateManagedObject<DefaultClient>(std::move(url));
  // Clients are not persisted by default, so the caller has to ask for it.
  if (persistDeactivate == PersistDeactivate::Yes) {
    PersistManagedObject(*client);
  }
  return client;
}

std::shared_ptr<RequestQueue> RestManager::CreateQueue() {
  return CreateManagedObject<RequestQueue>();
}

}  // namespace Brumbold::Networking
