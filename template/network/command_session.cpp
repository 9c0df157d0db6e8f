/*
 * Handles each message of a session in two steps: a command first runs its own Process function,
 * then the message goes to the sender. The manager keeps its sessions in a map keyed by class.
 * Both AcquireSession templates check the sender before they create a session and pass it to
 * Store, which sets the sender that the send functions rely on. A session therefore cannot send
 * from its constructor.
 */
#include "template/network/command_session.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Networking {

namespace {

void ProcessLocally(const SessionMessage& message) {
  using Command = CommandSessionManager::CommandSession::Command;
  if (Command* const command = dynamic_cast<Command*>(message.get())) {
    command->Process();
  }
}

}  // namespace

void CommandSessionManager::CheckSender(const std::shared_ptr<ISessionSender>& sessionSender) {
  if (sessionSender == nullptr) {
    throw engine::NullReferenceError(
        "Session sender cannot be null, otherwise the session will not be able to talk to the "
        "outside world.");
  }
}

void CommandSessionManager::Store(CommandSession& session,
                                  const std::shared_ptr<ISessionSender>& sessionSender,
                                  StoredSession stored) {
  // emplace only fails if the constructor of the session has acquired another session of the same
  // class.
  if (!sessionMap_.emplace(typeid(session), std::move(stored)).second) {
    throw engine::InvalidOperationError(
        "Session of type " + engine::GetCppTypeName(typeid(session)) + " already exists");
  }
  PersistManagedObject(session);
  // Set last, so a session that the map rejects never gets a sender.
  session.sender_ = sessionSender;
}

// Drops only the map's pointers, so a session that is still held elsewhere keeps its sender. The
// type must be the session's concrete class, which Store uses as the key.
void CommandSessionManager::UnregisterSession(std::type_index type) {
  if (sessionMap_.erase(type) == 0) {
    throw engine::InvalidOperationError("Cannot unregister session - not registered");
  }
}

void CommandSessionManager::CommandSession::SendMessage(const SessionMessage& message) {
  ProcessLocally(message);
  sender_->SendMessage(message);
}

void CommandSessionManager::CommandSession::SendMessage(const SessionMessage& message,
                                                        const SessionOperation& operation) {
  // Begins the operation before Process runs or the sender receives it. Neither pointer may be
  // null.
  operation->Begin(*message);
  ProcessLocally(message);
  sender_->SendMessage(message, operation);
}

void CommandSessionManager::CommandSession::SendMessageReceiveResponse(
    const SessionMessage& message, const SessionOperation& operation) {
  operation->Begin(*message);
  ProcessLocally(message);
  sender_->SendMessageReceiveResponse(message, operation);
}

void CommandSessionManager::CommandSession::InvokeAction(ActionNotification& notification,
                                                         const std::function<void()>& action) {
  using Mode = ActionNotification::Mode;
  notification.mode = Mode::Before;
  Trigger(notification);
  // Without an action, both notifications are still triggered.
  if (action) {
    action();
  }
  notification.mode = Mode::After;
  Trigger(notification);
  notification.mode = Mode::Invalid;
}

}  // namespace Brumbold::Networking
