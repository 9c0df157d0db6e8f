#pragma once

#include <deque>
#include <memory>

#include "framework/kernel/managed_object.h"
#include "template/network/rest_manager.h"

namespace Brumbold::Networking {

// Sends one request at a time, in the order in which they came.
class RequestQueue final : public ManagedObject<RestManager>,
                           public std::enable_shared_from_this<RequestQueue> {
 public:
  // Takes a request that has not been sent. The handle also withdraws one that is still waiting.
  std::shared_ptr<IHandle> QueueRequest(std::shared_ptr<IRequest> request,
                                        IRequest::ResponseAction responseAction,
                                        IRequest::CancelAction cancelAction = {}) {
    return Enqueue(std::move(request), nullptr, std::move(responseAction), std::move(cancelAction));
  }
  template <typename TData>
  std::shared_ptr<IHandle> QueueRequest(std::shared_ptr<IRequest> request,
                                        IRequest::ResponseAction responseAction,
                                        IRequest::CancelAction cancelAction = {}) {
    return Enqueue(std::move(request), &engine::ValueTypeOf<TData>(), std::move(responseAction),
                   std::move(cancelAction));
  }

  void OnShutdown() override;

 private:
  class Entry;

  std::shared_ptr<IHandle> Enqueue(std::shared_ptr<IRequest> request,
                                   const engine::ValueType* dataType,
                                   IRequest::ResponseAction responseAction,
                                   IRequest::CancelAction cancelAction);
  void Process();
  // Takes the entry out, whatever the action throws, and sends the next one.
  void Complete(const std::shared_ptr<Entry>& entry, const std::function<void()>& action);

  // The first one has been sent.
  std::deque<std::shared_ptr<Entry>> queue_;
};

}  // namespace Brumbold::Networking
