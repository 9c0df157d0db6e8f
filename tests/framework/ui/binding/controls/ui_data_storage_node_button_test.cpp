#include "framework/ui/binding/controls/ui_data_storage_node_button.h"

#include "tests/framework/ui/ui_data_fixture.h"

namespace Brumbold::Ui {
namespace UiDataStorageNodeButtonTests {

class UiDataStorageNodeButtonTest : public tests::UiDataFixture {
 protected:
  UiDataStorageNodeButtonTest() {
    OpenPanel(R"([
        { "key": "UiDataStorageNodeAudioClip", "value": [
            { "identifier": "bang", "audioClipProperties": { "clipName": "bang" } } ] },
        { "key": "UiDataStorageNodeButton", "value": [
            { "identifier": "buy", "yesAudio": "#bang" } ] } ])");
    button_ = Find<UiDataStorageNodeButton>("buy");
  }

  engine::Ref<UiDataStorageNodeButton> button_;
};

TEST_F(UiDataStorageNodeButtonTest, APressPlaysTheButtonsSound) {
  button_->OnPressed(nullptr);
  EXPECT_EQ(manager_->clips, std::vector<std::string>{"bang"});
}

TEST_F(UiDataStorageNodeButtonTest, APressSendsANotificationOnlyWithoutHandlers) {
  // The manager counts all notifications except those that play a sound.
  EXPECT_EQ(manager_->otherNotifications, 0);
  button_->OnPressed(nullptr);
  EXPECT_EQ(manager_->otherNotifications, 1);

  button_->PressedActionWithData().Add([](engine::PointerEventData*) {});
  button_->OnPressed(nullptr);
  EXPECT_EQ(manager_->otherNotifications, 1);

  // A handler may remove itself while it runs. The press still had a handler, so no notification is
  // sent.
  button_->ClearPressedActionList();
  button_->PressedAction().Add([this] { button_->ClearAllActions(); });
  button_->OnPressed(nullptr);
  EXPECT_EQ(manager_->otherNotifications, 1);
}

TEST_F(UiDataStorageNodeButtonTest, IgnoresASecondTouchInTheSameFrame) {
  // Another button has already reacted to a touch in this frame.
  manager_->isTouchAvailable = false;
  button_->OnPressed(nullptr);
  EXPECT_TRUE(manager_->clips.empty()) << "The button must not play its sound.";
  button_->singleTouch = false;
  button_->OnPressed(nullptr);
  EXPECT_EQ(manager_->clips.size(), 1u) << "This button may be pressed together with others.";
}

TEST_F(UiDataStorageNodeButtonTest, AThrowingHandlerDoesNotAffectLaterPresses) {
  bool shouldThrow = true;
  int finishedPresses = 0;
  button_->PressedAction().Add([&shouldThrow] {
    if (shouldThrow) {
      throw engine::InvalidOperationError("broken");
    }
  });
  // These handlers are called after those of PressedAction.
  button_->PressedActionShared().Add([&finishedPresses](const auto&) { ++finishedPresses; });
  button_->OnPressed(nullptr);
  EXPECT_EQ(TakeExceptions(), std::vector<std::string>{"engine::InvalidOperationError: broken"});
  EXPECT_EQ(finishedPresses, 0);
  shouldThrow = false;
  button_->OnPressed(nullptr);
  EXPECT_EQ(finishedPresses, 1);
}

}  // namespace UiDataStorageNodeButtonTests
}  // namespace Brumbold::Ui
