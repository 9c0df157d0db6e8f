#include "framework/utilities/device/keyboard_manager.h"

#include "tests/framework/manager_fixture.h"

namespace Brumbold {
namespace KeyboardManagerTests {

using KeyboardManagerTest = tests::ManagerFixture;

TEST_F(KeyboardManagerTest, AllowsOneTextEntryAtATime) {
  StartScene<KeyboardManager>();
  KeyboardManager& manager = Get<KeyboardManager>();
  engine::OnScreenKeyboard& device = engine::GetService<engine::OnScreenKeyboard>();
  std::string log;
  const auto open = [&](const std::string& name) {
    return manager.OpenKeyboard(
        {.text = name, .type = engine::KeyboardType::Url},
        [&log, name](const std::string& text) { log += name + "=" + text + ";"; },
        [&log, name] { log += name + " cancelled;"; });
  };

  EXPECT_TRUE(open("a"));
  EXPECT_FALSE(open("b"));
  EXPECT_EQ(log, "b cancelled;");
  EXPECT_EQ(device.GetOpenEntry()->options.type, engine::KeyboardType::Url);
  device.LoseFocus();
  RunFrames(2);
  device.SetText("");
  device.Confirm();
  RunFrames(2);
  EXPECT_EQ(log, "b cancelled;a=;");

  log.clear();
  EXPECT_TRUE(open("c"));
  device.Cancel();
  RunFrames(2);
  EXPECT_EQ(log, "c cancelled;");

  EXPECT_TRUE(manager.OpenKeyboard(
      {}, [](const std::string&) { throw engine::FormatError("not a name"); }, nullptr));
  device.Confirm();
  RunFrames(3);
  EXPECT_EQ(TakeExceptions().size(), 1u) << "A callback that throws must be called only once.";
  EXPECT_TRUE(manager.OpenKeyboard({}, nullptr, nullptr));
  device.Confirm();
  RunFrames(1);
}

}  // namespace KeyboardManagerTests
}  // namespace Brumbold
