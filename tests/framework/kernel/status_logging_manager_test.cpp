/*
 * Checks that status values and a user name are stored by key, replaced, removed and kept when the
 * scene changes.
 */
#include "framework/kernel/status_logging_manager.h"

#include "tests/framework/manager_fixture.h"

namespace Brumbold {
namespace StatusLoggingManagerTests {

using Values = std::map<std::string, std::string>;

TEST(DummyStatusLogging, StoresTheLastValueOfEachKey) {
  DummyStatusLogging logging;
  logging.SetKeyValue("world", "1");
  // The later value replaces the earlier one, so "world" ends as "2".
  logging.SetKeyValue("world", "2");
  logging.SetKeyValue("menu", "Shop");
  EXPECT_EQ(logging.GetValues(), (Values{{"world", "2"}, {"menu", "Shop"}}));
}

TEST(DummyStatusLogging, RemovesAKeyWithoutAValue) {
  DummyStatusLogging logging;
  logging.SetKeyValue("menu", "Shop");
  logging.SetKeyValue("menu", std::nullopt);
  // Removing a key that was never set must neither fail nor add an empty entry.
  logging.SetKeyValue("absent", std::nullopt);
  EXPECT_EQ(logging.GetValues(), Values());
}

using StatusLoggingManagerTest = tests::ManagerFixture;

TEST_F(StatusLoggingManagerTest, KeepsTheStatusAcrossScenes) {
  StartScene<StatusLoggingManager>();
  StatusLoggingManager& manager = Get<StatusLoggingManager>();
  manager.SetKeyValue("world", "2");
  manager.SetUsername("Ann");

  StartScene<StatusLoggingManager>();
  // The manager reference dates from the first scene, so the same object must still exist. The
  // cast throws if the handler has another type.
  const auto& status = dynamic_cast<const DummyStatusLogging&>(manager.GetHandler());
  EXPECT_EQ(status.GetValues(), (Values{{"world", "2"}}));
  EXPECT_EQ(status.GetUsername(), "Ann");
}

}  // namespace StatusLoggingManagerTests
}  // namespace Brumbold
