#include "template/network/command_session.h"

#include "tests/framework/manager_fixture.h"

namespace Brumbold::Networking {
namespace CommandSessionTests {

using CommandSession = CommandSessionManager::CommandSession;

// Implements both interfaces, so it suits the plain form of AcquireSession as well as the form
// that fills in two interface pointers.
class Session final : public CommandSession, public CommandSessionManager::ISessionAccessor {
 public:
  void Close() override {}
};

// What happens to each command, in this order.
enum class Event { Processed, Sent };
using Events = std::vector<Event>;

// Every overload records the same event, so the tests don't depend on which one a session picks
// for a command.
class Sender final : public ISessionSender {
 public:
  explicit Sender(Events& events) : events_(events) {}

  void SendMessage(const SessionMessage&) override { events_.push_back(Event::Sent); }
  void SendMessage(const SessionMessage&, const SessionOperation&) override {
    events_.push_back(Event::Sent);
  }
  void SendMessageReceiveResponse(const SessionMessage&, const SessionOperation&) override {
    events_.push_back(Event::Sent);
  }

 private:
  Events& events_;
};

// The events pointer must be set before the command is sent, because Process writes through it
// without a check.
class TestCommand final : public CommandSession::Command {
 public:
  void Process() override {
    EXPECT_NE(GetSession(), nullptr);
    events->push_back(Event::Processed);
  }
  Events* events = nullptr;
};

class CommandSessionTest : public tests::ManagerFixture {
 protected:
  CommandSessionManager& Start() {
    StartScene<CommandSessionManager>();
    return Get<CommandSessionManager>();
  }
  // Creates a command of this session and sends it.
  void SendCommand(CommandSessionManager::IApplicationCommandSession& session) {
    const auto command = session.CreateCommand<TestCommand>();
    command->events = &events_;
    session.SendMessage(command);
  }

  // Declared before sender_, which keeps a reference to it, so the list is created first and
  // destroyed last.
  Events events_;
  const std::shared_ptr<Sender> sender_ = std::make_shared<Sender>(events_);
};

TEST_F(CommandSessionTest, ANewSessionNeedsASender) {
  CommandSessionManager& manager = Start();
  EXPECT_THROW(manager.AcquireSession<Session>(nullptr), engine::NullReferenceError);
  std::shared_ptr<CommandSessionManager::IApplicationCommandSession> application;
  std::shared_ptr<CommandSessionManager::ISessionAccessor> game;
  EXPECT_THROW(manager.AcquireSession<Session>(nullptr, application, game),
               engine::NullReferenceError);
}

TEST_F(CommandSessionTest, ASessionIsSharedUntilItIsUnregistered) {
  CommandSessionManager& manager = Start();
  const std::shared_ptr<Session> session = manager.AcquireSession<Session>(sender_);
  // The session keeps its own sender and ignores this one.
  Events otherEvents;
  // This sender would write to otherEvents, so the list stays empty as long as the session keeps
  // the first sender.
  EXPECT_EQ(manager.AcquireSession<Session>(std::make_shared<Sender>(otherEvents)), session);
  SendCommand(*session);
  EXPECT_TRUE(otherEvents.empty());

  manager.UnregisterSession(typeid(Session));
  EXPECT_THROW(manager.UnregisterSession(typeid(Session)), engine::InvalidOperationError)
      << "The session is not registered any more.";
  // The old session is still held here, so a new one can't reuse its address and look equal by
  // chance.
  EXPECT_NE(manager.AcquireSession<Session>(sender_), session);
}

TEST_F(CommandSessionTest, CommandsAreProcessedBeforeTheyAreSent) {
  SendCommand(*Start().AcquireSession<Session>(sender_));
  // Comparing the whole list also proves that one command is processed once and sent once.
  EXPECT_EQ(events_, (Events{Event::Processed, Event::Sent}));
}

TEST_F(CommandSessionTest, ASessionCanBeAcquiredThroughItsInterfaces) {
  CommandSessionManager& manager = Start();
  std::shared_ptr<CommandSessionManager::IApplicationCommandSession> application;
  std::shared_ptr<CommandSessionManager::ISessionAccessor> game;
  // Sets both interfaces.
  manager.AcquireSession<Session>(sender_, application, game);
  ASSERT_NE(application, nullptr);
  // The two pointers have unrelated interface types, so both are cast to Session before they are
  // compared.
  EXPECT_EQ(dynamic_cast<Session*>(application.get()), dynamic_cast<Session*>(game.get()));
  // The session and its sender record their events in events_.
  SendCommand(*application);
  EXPECT_EQ(events_, (Events{Event::Processed, Event::Sent}));

  std::shared_ptr<CommandSessionManager::IApplicationCommandSession> sameApplication;
  // The variable for the first interface starts out empty, so a match with application shows that
  // this call has filled it with the existing session.
  manager.AcquireSession<Session>(sender_, sameApplication, game);
  EXPECT_EQ(sameApplication, application);
  EXPECT_EQ(manager.AcquireSession<Session>(sender_), nullptr)
      << "A session that was acquired through its interfaces is only available through them.";
}

}  // namespace CommandSessionTests
}  // namespace Brumbold::Networking
