#include "framework/kernel/behaviour_setup_handler.h"

#include <gtest/gtest.h>

namespace Brumbold {
namespace BehaviourSetupHandlerTests {

TEST(BehaviourSetupHandler, AllowsOneSetupAtATime) {
  BehaviourSetupHandler handler;
  EXPECT_THROW(handler.Validate("Gate"), engine::InvalidOperationError);
  EXPECT_THROW(handler.UnregisterSetup(), engine::InvalidOperationError);
  handler.RegisterSetup("Door");
  handler.Validate("Gate");
  EXPECT_THROW(handler.RegisterSetup("Door"), engine::InvalidOperationError);
  handler.UnregisterSetup();
  handler.RegisterSetup("Door");
}

}  // namespace BehaviourSetupHandlerTests
}  // namespace Brumbold
