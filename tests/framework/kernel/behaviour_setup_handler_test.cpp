/*
 * Checks the guard that lets an object be set up once, validated only after that, and set up again
 * after a shutdown; calls in the wrong order throw InvalidOperationError.
 */
#include "framework/kernel/behaviour_setup_handler.h"

#include <gtest/gtest.h>

namespace Brumbold {
namespace BehaviourSetupHandlerTests {

TEST(BehaviourSetupHandler, ValidatesThatAnObjectIsSetUp) {
  BehaviourSetupHandler handler;
  EXPECT_THROW(handler.Validate("Front door"), engine::InvalidOperationError);
  handler.RegisterSetup("Door");
  // The name differs from the registered one, so only the state counts, not a match of names.
  EXPECT_NO_THROW(handler.Validate("Front door"));
}

TEST(BehaviourSetupHandler, AllowsOneSetupUntilTheShutdown) {
  BehaviourSetupHandler handler;
  handler.RegisterSetup("Door");
  EXPECT_THROW(handler.RegisterSetup("Door"), engine::InvalidOperationError);
  handler.UnregisterSetup();
  EXPECT_NO_THROW(handler.RegisterSetup("Door"));
}

TEST(BehaviourSetupHandler, RefusesAShutdownWithoutASetup) {
  BehaviourSetupHandler handler;
  EXPECT_THROW(handler.UnregisterSetup(), engine::InvalidOperationError);
}

}  // namespace BehaviourSetupHandlerTests
}  // namespace Brumbold
