/*
 * Checks when the game agrees to be closed and when it first warns the player that their progress
 * is not saved. Each attempt pauses the application, asks for permission and resumes. After a
 * refusal, the time that has passed decides whether the next attempt is granted.
 */
#include "game/program/farewell.h"

#include <algorithm>

#include "engine/platform/preference_store.h"
#include "tests/game/stadium_fixture.h"

namespace Game {
namespace FarewellTests {

class FarewellTest : public tests::StadiumFixture {
 protected:
  bool Close() {
    application_.SetPaused(true);
    const bool isGranted = farewell_.IsGranted();
    application_.SetPaused(false);
    RunFrames(2);
    return isGranted;
  }
  // Only moves the clock and runs no frames.
  void Wait(double seconds) { clock_->Advance(engine::TimeSpan::FromSeconds(seconds)); }

  Farewell farewell_;
};

TEST_F(FarewellTest, WarnsBeforeClosingAnUnsavedGame) {
  Boot();
  EXPECT_TRUE(Close());
  FillDisk();
  EXPECT_FALSE(Close());
  EXPECT_TRUE(FindLabel("Not saved!"));
  Wait(0.3);
  EXPECT_FALSE(Close()) << "The second half of a double click.";
  Wait(1);
  EXPECT_TRUE(Close());
  EXPECT_FALSE(TakeExceptions().empty());
}

TEST_F(FarewellTest, WarnsAgainIfThePlayerHasPlayedOn) {
  Boot();
  FillDisk();
  EXPECT_FALSE(Close());
  Tap("Got it!");
  // A warning that has been read doesn't hold forever: after 90 seconds the player is warned
  // again, while 30 seconds after the second warning they may go.
  Wait(90);
  EXPECT_FALSE(Close());
  EXPECT_TRUE(FindLabel("Not saved!"));
  Wait(0.3);
  EXPECT_FALSE(Close());
  Wait(30);
  EXPECT_TRUE(Close()) << "He has read it, and wants to go.";
  EXPECT_FALSE(TakeExceptions().empty());
}

TEST_F(FarewellTest, RepeatsDamagedSaveWarningUntilRead) {
  const auto isTold = [] {
    const auto labels = engine::GetService<engine::Scenes>().FindComponents<engine::TextGraphic>();
    return std::ranges::any_of(labels, [](const auto& label) {
      return label->GetText().find("can’t read your saved game") != std::string::npos;
    });
  };
  engine::PreferenceStore& store = engine::GetService<engine::PreferenceStore>();
  store.SetInt("BaseTemplateInitialiser_Launched", 1);
  // The JSON breaks off after the key, so it can't be parsed.
  store.SetString("TemplateSaveGameManager_Contents", "{ \"coins\": ");
  Boot();
  EXPECT_TRUE(isTold());
  EXPECT_TRUE(Close());
  KillAndBoot();
  EXPECT_TRUE(isTold());
  GetGame().RestartTemplate();
  Pass(8);
  EXPECT_TRUE(isTold());

  FillDisk();
  EXPECT_FALSE(Close());
  EXPECT_TRUE(FindLabel("Not saved!"));
  EXPECT_TRUE(isTold()) << "This message has taken the place of the other one.";
  EXPECT_FALSE(TakeExceptions().empty());
  MakeRoom();
  Tap("Got it!");
  EXPECT_TRUE(Close());
  KillAndBoot();
  EXPECT_FALSE(isTold());
}

TEST_F(FarewellTest, ClosesIfNoWarningCanBeShown) {
  application_.Start("First");
  // After so few frames there is nothing yet that could show a warning, so closing must be granted
  // instead of being refused without a reason.
  RunFrames(3);
  FillDisk();
  EXPECT_TRUE(Close());
  EXPECT_FALSE(TakeExceptions().empty());
}

}  // namespace FarewellTests
}  // namespace Game
