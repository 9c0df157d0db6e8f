#include "game/program/window_close_guard.h"

#include <algorithm>

#include "engine/platform/preference_store.h"
#include "tests/game/stadium_fixture.h"

namespace Game {
namespace WindowCloseGuardTests {

class WindowCloseGuardTest : public tests::StadiumFixture {
 protected:
  bool Close() {
    application_.SetPaused(true);
    const bool mayClose = closeGuard_.MayClose();
    application_.SetPaused(false);
    RunFrames(2);
    return mayClose;
  }
  void Wait(double seconds) { clock_->Advance(engine::TimeSpan::FromSeconds(seconds)); }

  WindowCloseGuard closeGuard_;
};

TEST_F(WindowCloseGuardTest, WarnsBeforeClosingAnUnsavedGame) {
  Boot();
  EXPECT_TRUE(Close());
  FillDisk();
  EXPECT_FALSE(Close());
  EXPECT_TRUE(FindLabel("Not saved!"));
  Wait(0.3);
  EXPECT_FALSE(Close()) << "The second click of a double click must not close the window.";
  Wait(1);
  EXPECT_TRUE(Close());
  EXPECT_FALSE(TakeExceptions().empty());
}

TEST_F(WindowCloseGuardTest, WarnsAgainIfThePlayerHasPlayedOn) {
  Boot();
  FillDisk();
  EXPECT_FALSE(Close());
  Tap("Got it!");
  Wait(90);
  EXPECT_FALSE(Close());
  EXPECT_TRUE(FindLabel("Not saved!"));
  Wait(0.3);
  EXPECT_FALSE(Close());
  Wait(30);
  EXPECT_TRUE(Close()) << "The player has had time to read the message, so the window must close.";
  EXPECT_FALSE(TakeExceptions().empty());
}

TEST_F(WindowCloseGuardTest, RepeatsDamagedSaveWarningUntilRead) {
  const auto isWarningShown = [] {
    const auto labels = engine::GetService<engine::Scenes>().FindComponents<engine::TextGraphic>();
    return std::ranges::any_of(labels, [](const auto& label) {
      return label->GetText().find("can’t read your saved game") != std::string::npos;
    });
  };
  engine::PreferenceStore& store = engine::GetService<engine::PreferenceStore>();
  store.SetInt("BaseTemplateInitialiser_Launched", 1);
  store.SetString("TemplateSaveGameManager_Contents", "{ \"coins\": ");
  Boot();
  EXPECT_TRUE(isWarningShown());
  EXPECT_TRUE(Close());
  KillAndBoot();
  EXPECT_TRUE(isWarningShown());
  GetGame().RestartTemplate();
  RunSeconds(8);
  EXPECT_TRUE(isWarningShown());

  FillDisk();
  EXPECT_FALSE(Close());
  EXPECT_TRUE(FindLabel("Not saved!"));
  EXPECT_TRUE(isWarningShown())
      << "The new message must repeat the warning about the damaged save.";
  EXPECT_FALSE(TakeExceptions().empty());
  FreeDiskSpace();
  Tap("Got it!");
  EXPECT_TRUE(Close());
  KillAndBoot();
  EXPECT_FALSE(isWarningShown());
}

TEST_F(WindowCloseGuardTest, ClosesIfNoWarningCanBeShown) {
  application_.Start("First");
  RunFrames(3);
  FillDisk();
  EXPECT_TRUE(Close());
  EXPECT_FALSE(TakeExceptions().empty());
}

}  // namespace WindowCloseGuardTests
}  // namespace Game
