#include "template/network/command_session.h"

#include "tests/framework/manager_fixture.h"

namespace Brumbold::Networking {
namespace CommandSessionTests {

using CommandSession = CommandSessionManager::CommandSession;

class Session final : public CommandSession, public CommandSessionManager::ISessionAccessor {
 public:
  void Close() override {}
};

class Sender final : public ISessionSender {
 public:
  explicit Sender(std::string& events) : events_(events) {}

  void SendMessage(const SessionMessage&) override { events_ += "sent "; }
  void SendMessage(const SessionMessage&, const SessionOperation&) override { events_ += "sent "; }
  void SendMessageReceiveResponse(const SessionMessage&, const SessionOperation&) override {
    events_ += "sent ";
  }

 private:
  std::string& events_;
};

class TestCommand final : public CommandSession::Command {
 public:
  void Process() override {
    EXPECT_NE(GetSession(), nullptr);
    *events += "processed ";
  }
  std::string* events = nullptr;
};

using CommandSessionTest = tests::ManagerFixture;

TEST_F(CommandSessionTest, SharesOneSessionAndProcessesCommandsBeforeSending) {
  StartScene<CommandSessionManager>();
  CommandSessionManager& manager = Get<CommandSessionManager>();
  EXPECT_THROW(manager.AcquireSession<Session>(nullptr), engine::NullReferenceError);

  std::string events;
  const std::shared_ptr<Session> session =
      manager.AcquireSession<Session>(std::make_shared<Sender>(events));
  std::string otherEvents;
  EXPECT_EQ(manager.AcquireSession<Session>(std::make_shared<Sender>(otherEvents)), session);
  const auto command = session->CreateCommand<TestCommand>();
  command->events = &events;
  session->SendMessage(command);
  EXPECT_EQ(events, "processed sent ");

  manager.UnregisterSession(typeid(Session));
  EXPECT_THROW(manager.UnregisterSession(typeid(Session)), engine::InvalidOperationError);
  EXPECT_NE(manager.AcquireSession<Session>(std::make_shared<Sender>(events)), session);
  manager.UnregisterSession(typeid(Session));

  std::shared_ptr<CommandSessionManager::IApplicationCommandSession> application;
  std::shared_ptr<CommandSessionManager::ISessionAccessor> game;
  const auto sender = std::make_shared<Sender>(events);
  EXPECT_THROW(manager.AcquireSession<Session>(nullptr, application, game),
               engine::NullReferenceError);
  manager.AcquireSession<Session>(sender, application, game);
  ASSERT_NE(application, nullptr);
  EXPECT_EQ(dynamic_cast<Session*>(application.get()), dynamic_cast<Session*>(game.get()));
  events.clear();
  const auto other = application->CreateCommand<TestCommand>();
  other->events = &events;
  application->SendMessage(other);
  EXPECT_EQ(events, "processed sent ");
  const auto first = std::exchange(application, nullptr);
  manager.AcquireSession<Session>(sender, application, game);
  EXPECT_EQ(application, first);
  EXPECT_EQ(manager.AcquireSession<Session>(sender), nullptr);
}

}  // namespace CommandSessionTests
}  // namespace Brumbold::Networking
