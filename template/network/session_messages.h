/*
 * Defines how a session sends messages and how the outcome of each message gets back to the
 * caller. A sender takes a message alone or with an operation, which holds the callbacks and the
 * timing for that message. Begin starts the timing. After that, OnResponse, OnComplete or OnError
 * reports the outcome and ends it.
 */
#pragma once

#include <functional>
#include <memory>

#include "framework/base/class_name.h"
#include "framework/kernel/performance_counter_helper.h"
#include "template/network/rest_messages.h"

namespace Brumbold::Networking {

class ISessionMessage {
 public:
  virtual ~ISessionMessage() = default;
};
class ISessionMessageResponse {
 public:
  virtual ~ISessionMessageResponse() = default;
};

// The callbacks for the response to one message.
template <typename TMessage, typename TMessageResponse, typename TTransportResponse>
class BasicSessionResponseOperation {
 public:
  // Runs with or without a message response, but not after OnError.
  std::function<void(const TMessage&, const TTransportResponse&)> completeAction;
  std::function<void(const TMessage&, const TTransportResponse&, const TMessageResponse&)>
      responseAction;
  // Must return whether it has handled the error.
  std::function<bool(const TMessage&, const TTransportResponse&)> errorHandler;

  // Call this before the message is sent, to measure the time until the response.
  void Begin(const TMessage& message) {
    // This overwrites the handle from an earlier Begin, so an operation can time only one message
    // at a time.
    timing_ =
        PerformanceCounterHelper::BeginTiming("SessionCommand(" + GetFullClassName(message) + ")");
  }
  void OnComplete(const TMessage& message, const TTransportResponse& transportResponse) const {
    if (completeAction) {
      completeAction(message, transportResponse);
    }
    PerformanceCounterHelper::EndTiming(timing_);
  }
  void OnResponse(const TMessage& message, const TTransportResponse& transportResponse,
                  const TMessageResponse& response) const {
    if (responseAction) {
      responseAction(message, transportResponse, response);
    }
    // Runs completeAction after responseAction and ends the timing, so the caller must not call
    // OnComplete as well.
    OnComplete(message, transportResponse);
  }
  // Ends the timing itself, because it doesn't go through OnComplete. Returns false if there is no
  // errorHandler, so the error then counts as not handled.
  bool OnError(const TMessage& message, const TTransportResponse& transportResponse) const {
    PerformanceCounterHelper::EndTiming(timing_);
    return errorHandler && errorHandler(message, transportResponse);
  }

 private:
  PerformanceCounterHelper::Handle timing_;
};

using SessionResponseOperation =
    BasicSessionResponseOperation<ISessionMessage, ISessionMessageResponse, ITransportResponse>;

using SessionMessage = std::shared_ptr<ISessionMessage>;
using SessionOperation = std::shared_ptr<SessionResponseOperation>;

// Sends the messages of a session. Passed to AcquireSession when the session is created.
class ISessionSender {
 public:
  virtual ~ISessionSender() = default;

  virtual void SendMessage(const SessionMessage& message) = 0;
  virtual void SendMessage(const SessionMessage& message, const SessionOperation& operation) = 0;
  virtual void SendMessageReceiveResponse(const SessionMessage& message,
                                          const SessionOperation& operation) = 0;
};

// Code that gets only an ISessionSender can send messages but can't close the session.
class ISession : public ISessionSender {
 public:
  virtual void Close() = 0;
};

}  // namespace Brumbold::Networking
