#include "framework/kernel/status_logging_manager.h"

#include "tests/framework/manager_fixture.h"

namespace Brumbold {
namespace StatusLoggingManagerTests {

using StatusLoggingManagerTest = tests::ManagerFixture;

TEST_F(StatusLoggingManagerTest, KeepsTheStatusAcrossScenes) {
  StartScene<StatusLoggingManager>();
  StatusLoggingManager& manager = Get<StatusLoggingManager>();
  manager.SetKeyValue("world", "1");
  manager.SetKeyValue("world", "2");
  manager.SetKeyValue("menu", "Shop");
  manager.SetKeyValue("menu", std::nullopt);
  manager.SetKeyValue("absent", std::nullopt);
  manager.SetUsername("Ann");

  StartScene<StatusLoggingManager>();
  const auto& kept = dynamic_cast<const DummyStatusLogging&>(manager.GetHandler());
  EXPECT_EQ(kept.GetValues(), (std::map<std::string, std::string>{{"world", "2"}}));
  EXPECT_EQ(kept.GetUsername(), "Ann");
}

}  // namespace StatusLoggingManagerTests
}  // namespace Brumbold
