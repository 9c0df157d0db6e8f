#include "template/network/rest_request_queue.h"

#include <algorithm>

#include "engine/base/logger.h"

namespace Brumbold::Networking {

class RequestQueue::Entry final : public IHandle, public std::enable_shared_from_this<Entry> {
 public:
  Entry(std::weak_ptr<RequestQueue> queue, std::shared_ptr<IRequest> request,
        const engine::ValueType* dataType, IRequest::ResponseAction responseAction,
        IRequest::CancelAction cancelAction)
      : queue_(std::move(queue)),
        request_(std::move(request)),
        dataType_(dataType),
        responseAction_(std::move(responseAction)),
        cancelAction_(std::move(cancelAction)) {}

  void Send() {
    const std::shared_ptr<Entry> self = shared_from_this();
    isSent_ = true;
    handle_ = request_->SendExpecting(
        dataType_, [self](const IResponse& response) { self->OnResponse(response); },
        [self] { self->OnCancelled(); });
  }

  bool Cancel() override {
    if (isSent_) {
      return handle_ != nullptr && handle_->Cancel();
    }
    const std::shared_ptr<RequestQueue> queue = queue_.lock();
    if (queue == nullptr) {
      return false;
    }
    const bool wasWaiting = std::erase(queue->queue_, shared_from_this()) > 0;
    if (wasWaiting) {
      RunCancelAction();
    }
    return wasWaiting;
  }

 private:
  void OnResponse(const IResponse& response) {
    End([this, &response] {
      if (responseAction_) {
        responseAction_(response);
      }
    });
  }
  void OnCancelled() {
    End([this] { RunCancelAction(); });
  }

  // Runs the action, then sends the queue's next request.
  void End(const std::function<void()>& action) {
    if (const std::shared_ptr<RequestQueue> queue = queue_.lock()) {
      queue->Complete(shared_from_this(), action);
    } else {
      action();
    }
  }
  void RunCancelAction() const {
    if (cancelAction_) {
      cancelAction_();
    }
  }

  std::weak_ptr<RequestQueue> queue_;
  std::shared_ptr<IRequest> request_;
  const engine::ValueType* dataType_;
  IRequest::ResponseAction responseAction_;
  IRequest::CancelAction cancelAction_;
  bool isSent_ = false;
  std::shared_ptr<IHandle> handle_;
};

std::shared_ptr<IHandle> RequestQueue::Enqueue(std::shared_ptr<IRequest> request,
                                               const engine::ValueType* dataType,
                                               IRequest::ResponseAction responseAction,
                                               IRequest::CancelAction cancelAction) {
  auto entry = std::make_shared<Entry>(weak_from_this(), std::move(request), dataType,
                                       std::move(responseAction), std::move(cancelAction));
  queue_.push_back(entry);
  // If other requests are in the queue, Complete sends this one later.
  if (queue_.size() == 1) {
    Process();
  }
  return entry;
}

void RequestQueue::Process() {
  if (queue_.empty()) {
    return;
  }
  const std::shared_ptr<Entry> entry = queue_.front();
  try {
    entry->Send();
  } catch (...) {
    // Remove the request, so that it does not block the others.
    Complete(entry, [] {});
    throw;
  }
}

void RequestQueue::Complete(const std::shared_ptr<Entry>& entry,
                            const std::function<void()>& action) {
  const auto removeAndSendNext = [this, &entry] {
    // If an action throws while Process sends its request, Process calls Complete for the same
    // entry again. The second call finds that the entry is gone, and must not send another request.
    const bool wasInQueue = std::erase(queue_, entry) > 0;
    if (wasInQueue) {
      Process();
    }
  };
  try {
    action();
  } catch (...) {
    removeAndSendNext();
    throw;
  }
  removeAndSendNext();
}

void RequestQueue::OnShutdown() {
  // Cancel the waiting requests first. Otherwise, cancelling the current request would send the
  // next one.
  const std::deque<std::shared_ptr<Entry>> entries = queue_;
  for (auto entry = entries.rbegin(); entry != entries.rend(); ++entry) {
    engine::CatchAndLog(nullptr, [&entry] { (*entry)->Cancel(); });
  }
  ManagedObject::OnShutdown();
}

}  // namespace Brumbold::Networking
