#include "game/program/window_close_guard.h"

#include <algorithm>

#include "engine/platform/preference_store.h"
#include "tests/game/stadium_fixture.h"

namespace Game {
namespace WindowCloseGuardTests {

class WindowCloseGuardTest : public tests::StadiumFixture {
 protected:
  // Tries to close the window, and returns whether it may close.
  bool Close() {
    application_.SetPaused(true);
    const bool mayClose = closeGuard_.MayClose();
    application_.SetPaused(false);
    RunFrames(2);
    return mayClose;
  }
  void Wait(double seconds) { clock_->Advance(engine::TimeSpan::FromSeconds(seconds)); }
  static void ExpectReportedErrors() {
    EXPECT_FALSE(TakeExceptions().empty()) << "Saving on a full disk must report an error.";
  }

  WindowCloseGuard closeGuard_;
};

TEST_F(WindowCloseGuardTest, WarnsBeforeClosingAnUnsavedGame) {
  Boot();
  EXPECT_TRUE(Close()) << "The game could be saved, so there is nothing to warn about.";
  FillDisk();
  EXPECT_FALSE(Close());
  EXPECT_TRUE(FindLabel("Not saved!"));
  Wait(0.3);
  EXPECT_FALSE(Close()) << "The second click of a double click must not close the window.";
  Wait(1);
  EXPECT_TRUE(Close()) << "The player has read the warning.";
  ExpectReportedErrors();
}

TEST_F(WindowCloseGuardTest, WarnsAgainIfThePlayerHasPlayedOn) {
  Boot();
  FillDisk();
  EXPECT_FALSE(Close());
  Tap("Got it!");
  // The player goes on playing for more than a minute.
  Wait(90);
  EXPECT_FALSE(Close());
  EXPECT_TRUE(FindLabel("Not saved!"));
  Wait(0.3);
  EXPECT_FALSE(Close()) << "The second click of a double click must not close the window.";
  Wait(30);
  EXPECT_TRUE(Close()) << "The player has had time to read the message, so the window must close.";
  ExpectReportedErrors();
}

TEST_F(WindowCloseGuardTest, RepeatsDamagedSaveWarningUntilRead) {
  const auto isWarningShown = [] {
    const auto labels = engine::GetService<engine::Scenes>().FindComponents<engine::TextGraphic>();
    return std::ranges::any_of(labels, [](const auto& label) {
      return label->GetText().find("can’t read your saved game") != std::string::npos;
    });
  };
  // This isn't the first launch, and the saved game breaks off in the middle.
  engine::PreferenceStore& store = engine::GetService<engine::PreferenceStore>();
  store.SetInt("BaseTemplateInitialiser_Launched", 1);
  store.SetString("TemplateSaveGameManager_Contents", "{ \"coins\": ");
  Boot();
  EXPECT_TRUE(isWarningShown());

  // The player closes the game without reading the warning, so it appears again. It also appears
  // again when the game restarts by itself.
  EXPECT_TRUE(Close());
  KillAndBoot();
  EXPECT_TRUE(isWarningShown());
  GetGame().RestartTemplate();
  RunSeconds(8);
  EXPECT_TRUE(isWarningShown());

  // On a full disk, a message about that takes the place of the warning. So it must repeat the
  // warning.
  FillDisk();
  EXPECT_FALSE(Close());
  EXPECT_TRUE(FindLabel("Not saved!"));
  EXPECT_TRUE(isWarningShown());
  ExpectReportedErrors();

  // Now the player confirms that they have read it.
  FreeDiskSpace();
  Tap("Got it!");
  EXPECT_TRUE(Close());
  KillAndBoot();
  EXPECT_FALSE(isWarningShown());
}

TEST_F(WindowCloseGuardTest, ClosesIfNoWarningCanBeShown) {
  // After three frames, the splash screen still covers the game.
  application_.Start("First");
  RunFrames(3);
  FillDisk();
  EXPECT_TRUE(Close());
  ExpectReportedErrors();
}

}  // namespace WindowCloseGuardTests
}  // namespace Game
