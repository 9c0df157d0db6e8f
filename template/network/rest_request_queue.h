#pragma once

#include <deque>
#include <memory>

#include "framework/kernel/managed_object.h"
#include "template/network/rest_manager.h"

namespace Brumbold::Networking {

// Sends one request at a time, in the order in which they were queued.
class RequestQueue final : public ManagedObject<RestManager>,
                           public std::enable_shared_from_this<RequestQueue> {
 public:
  // The request must not have been sent yet. The returned handle can cancel it even while it is
  // waiting.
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
  // Runs the action, removes the entry and sends the next request, even if the action throws.
  void Complete(const std::shared_ptr<Entry>& entry, const std::function<void()>& action);

  // The first request has been sent. The others are waiting.
  std::deque<std::shared_ptr<Entry>> queue_;
};

}  // namespace Brumbold::Networking
