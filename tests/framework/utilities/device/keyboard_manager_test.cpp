/*
 * Checks how the keyboard manager turns what happens on the on-screen keyboard into callbacks. The
 * fixture starts a scene with the manager, and `Open` begins an entry whose callbacks append to
 * `results_`. The tests then play the user through `device_`, and run frames before they compare
 * the results, so that the manager can react.
 */
#include "framework/utilities/device/keyboard_manager.h"

#include <string>
#include <vector>

#include "tests/framework/manager_fixture.h"

namespace Brumbold {
namespace KeyboardManagerTests {

using Results = std::vector<std::string>;

class KeyboardManagerTest : public tests::ManagerFixture {
 protected:
  KeyboardManagerTest() { StartScene<KeyboardManager>(); }

  // Opens a keyboard that adds its result to `results_`.
  bool Open(const std::string& name) {
    // The callbacks hold their own copy of `name`, because they can run frames after this method
    // has returned.
    return Get<KeyboardManager>().OpenKeyboard(
        {.text = name, .type = engine::KeyboardType::Url},
        [this, name](const std::string& text) { results_.push_back(name + " got: " + text); },
        [this, name] { results_.push_back(name + " was cancelled"); });
  }

  engine::OnScreenKeyboard& device_ = engine::GetService<engine::OnScreenKeyboard>();
  Results results_;
};

TEST_F(KeyboardManagerTest, AllowsOneTextEntryAtATime) {
  EXPECT_TRUE(Open("first"));
  // The refusal shows twice, in the return value and in the cancel callback, which runs before any
  // frame does.
  EXPECT_FALSE(Open("second"));
  EXPECT_EQ(results_, Results({"second was cancelled"}));
  EXPECT_EQ(device_.GetOpenEntry()->options.type, engine::KeyboardType::Url);
}

TEST_F(KeyboardManagerTest, ReportsTheConfirmedText) {
  Open("entry");
  device_.LoseFocus();
  RunFrames(2);
  EXPECT_EQ(results_, Results()) << "Without the focus, the keyboard must stay open.";
  device_.SetText("hello");
  device_.Confirm();
  RunFrames(2);
  EXPECT_EQ(results_, Results({"entry got: hello"}));
}

TEST_F(KeyboardManagerTest, AcceptsAnEmptyText) {
  Open("entry");
  // An empty text still counts as confirmed, not as cancelled.
  device_.SetText("");
  device_.Confirm();
  RunFrames(2);
  EXPECT_EQ(results_, Results({"entry got: "}));
}

TEST_F(KeyboardManagerTest, ReportsACancelledEntry) {
  Open("entry");
  device_.Cancel();
  RunFrames(2);
  EXPECT_EQ(results_, Results({"entry was cancelled"}));
  EXPECT_TRUE(Open("next")) << "After the end of an entry, the keyboard can be opened again.";
}

TEST_F(KeyboardManagerTest, CallsACallbackThatThrowsOnlyOnce) {
  Get<KeyboardManager>().OpenKeyboard(
      {}, [](const std::string&) { throw engine::FormatError("not a name"); }, nullptr);
  device_.Confirm();
  // The extra frames would let a repeated call throw a second exception.
  RunFrames(3);
  EXPECT_EQ(TakeExceptions().size(), 1u);
  EXPECT_TRUE(Open("next")) << "The exception must not keep the keyboard open.";
}

TEST_F(KeyboardManagerTest, WorksWithoutCallbacks) {
  EXPECT_TRUE(Get<KeyboardManager>().OpenKeyboard({}, nullptr, nullptr));
  // With no callbacks to record anything, the test only checks that confirming does no harm.
  device_.Confirm();
  RunFrames(1);
}

}  // namespace KeyboardManagerTests
}  // namespace Brumbold
