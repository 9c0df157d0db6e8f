#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <typeindex>
#include <unordered_map>
#include <utility>
#include <vector>

#include "framework/kernel/managed_object.h"
#include "framework/kernel/manager.h"
#include "template/network/session_messages.h"

namespace Brumbold::Networking {

// Creates and keeps command sessions, one of each class. A command session sends messages, such as
// REST commands, through its sender.
class CommandSessionManager final : public Manager {
 public:
  ENGINE_BASES(CommandSessionManager, Manager);

  class CommandSession;

  // Each session has two interfaces: the application uses IApplicationCommandSession to create
  // commands, and the game uses ISessionAccessor.
  class IApplicationCommandSession : public ISession {
   public:
    // Creates a command that belongs to this session.
    template <typename TCommand>
    std::shared_ptr<TCommand> CreateCommand();
  };
  class ISessionAccessor {
   public:
    virtual ~ISessionAccessor() = default;
  };

  // Returns the session of this class. If there is none, creates it with the given sender. An
  // existing session keeps its own sender.
  template <typename TSession>
  std::shared_ptr<TSession> AcquireSession(const std::shared_ptr<ISessionSender>& sessionSender);
  // Like the function above, but sets the last two parameters to the session's interfaces. Don't
  // use both functions for the same session class, because they return null pointers for each
  // other's sessions.
  template <typename TSession>
  void AcquireSession(const std::shared_ptr<ISessionSender>& sessionSender,
                      std::shared_ptr<IApplicationCommandSession>& sessionInterface,
                      std::shared_ptr<ISessionAccessor>& gameSessionInterface);

  void UnregisterSession(std::type_index type);
  void UnregisterSession(const IApplicationCommandSession& session) {
    UnregisterSession(typeid(session));
  }
  void UnregisterSession(const ISessionAccessor& session) { UnregisterSession(typeid(session)); }

 private:
  // Either `session` and `gameSession` are set, or only `commandSession`, depending on which
  // AcquireSession function has created the session.
  struct StoredSession {
    std::shared_ptr<IApplicationCommandSession> session;
    std::shared_ptr<ISessionAccessor> gameSession;
    std::shared_ptr<CommandSession> commandSession;
  };

  static void CheckSender(const std::shared_ptr<ISessionSender>& sessionSender);
  void Store(CommandSession& session, const std::shared_ptr<ISessionSender>& sessionSender,
             StoredSession stored);

  std::unordered_map<std::type_index, StoredSession> sessionMap_;
};

// Sends messages. If a message is a command, its Process function runs first. Derived classes must
// implement Close.
class CommandSessionManager::CommandSession
    : public ManagedObject<CommandSessionManager>,
      public CommandSessionManager::IApplicationCommandSession,
      public std::enable_shared_from_this<CommandSessionManager::CommandSession> {
 public:
  class Command : public ISessionMessage {
   public:
    virtual void Process() {}

   protected:
    // Empty once the session has ended.
    std::shared_ptr<CommandSession> GetSession() const { return session_.lock(); }

   private:
    friend class IApplicationCommandSession;
    std::weak_ptr<CommandSession> session_;
  };

  class RestCommand : public Command {
   public:
    virtual std::string GetResource() const = 0;
    virtual std::map<std::string, std::string> GetHeaders() const = 0;
    virtual std::vector<std::pair<std::string, std::string>> GetQueryParameters() const = 0;
    virtual RequestMethod GetMethod() const = 0;
  };

  // InvokeAction publishes this before and after it runs the action.
  struct ActionNotification : NotificationManagement::BaseNotification {
    enum class Mode { Invalid = 0, Before = 1, After = 2 };
    Mode mode = Mode::Invalid;
  };

  void SendMessage(const SessionMessage& message) override;
  void SendMessage(const SessionMessage& message, const SessionOperation& operation) override;
  void SendMessageReceiveResponse(const SessionMessage& message,
                                  const SessionOperation& operation) override;

  void InvokeAction(ActionNotification& notification, const std::function<void()>& action);

 private:
  friend class CommandSessionManager;
  std::shared_ptr<ISessionSender> sender_;
};

template <typename TCommand>
std::shared_ptr<TCommand> CommandSessionManager::IApplicationCommandSession::CreateCommand() {
  auto command = std::make_shared<TCommand>();
  CommandSession::Command& base = *command;
  base.session_ = static_cast<CommandSession&>(*this).weak_from_this();
  return command;
}

template <typename TSession>
std::shared_ptr<TSession> CommandSessionManager::AcquireSession(
    const std::shared_ptr<ISessionSender>& sessionSender) {
  if (const auto stored = sessionMap_.find(typeid(TSession)); stored != sessionMap_.end()) {
    return std::static_pointer_cast<TSession>(stored->second.commandSession);
  }
  CheckSender(sessionSender);
  const std::shared_ptr<TSession> session = CreateManagedObject<TSession>();
  Store(*session, sessionSender, {.commandSession = session});
  return session;
}

template <typename TSession>
void CommandSessionManager::AcquireSession(
    const std::shared_ptr<ISessionSender>& sessionSender,
    std::shared_ptr<IApplicationCommandSession>& sessionInterface,
    std::shared_ptr<ISessionAccessor>& gameSessionInterface) {
  CheckSender(sessionSender);
  auto stored = sessionMap_.find(typeid(TSession));
  if (stored == sessionMap_.end()) {
    const std::shared_ptr<TSession> session = CreateManagedObject<TSession>();
    Store(*session, sessionSender, {.session = session, .gameSession = session});
    stored = sessionMap_.find(typeid(TSession));
  }
  sessionInterface = stored->second.session;
  gameSessionInterface = stored->second.gameSession;
}

}  // namespace Brumbold::Networking
