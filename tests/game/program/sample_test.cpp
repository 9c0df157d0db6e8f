/*
 * Plays the sample through its visible texts, as a player would. A tap looks for a label, queues a
 * touch at its position and lets the game run on, so each step depends on the screen that the step
 * before it left behind. The tests then read the manager's state, or the preferences file itself.
 * They cover the first start with its question, an advert, a restart and the saving of a setting.
 */
#include <limits>

#include "engine/base/thread_pool.h"
#include "engine/platform/clock.h"
#include "engine/platform/device_facts.h"
#include "engine/platform/files.h"
#include "engine/platform/input.h"
#include "engine/platform/screen.h"
#include "engine/ui/text_graphic.h"
#include "game/sample/sample_game_manager.h"
#include "template/adverts/stand_in_screen.h"
#include "template/game/logo_splash.h"
#include "tests/game/stadium_fixture.h"

namespace Game::Sample {
namespace SampleTests {

// The sample with its authored data, as a player with a finger meets it.
class SampleTest : public tests::StadiumFixture {
 protected:
  // Gives an empty reference if the scene has no such component, so the tests also use it to check
  // that something is gone.
  template <typename TComponent>
  static engine::Ref<TComponent> Find() {
    return engine::GetService<engine::Scenes>().FindComponent<TComponent>();
  }
  // On the middle of the text, wherever it is.
  void Tap(const std::string& text) {
    // The first label whose whole text matches is tapped, and the search ends there. The touch
    // goes through the input queue, so whatever lies on top of the label gets it, as with a real
    // finger.
    for (const auto& label :
         engine::GetService<engine::Scenes>().FindComponents<engine::TextGraphic>()) {
      if (label->GetText() == text) {
        engine::TouchEvent touch;
        touch.contact.position = glm::vec2(label->GetTransform()->GetPosition());
        engine::Input& input = engine::GetService<engine::Input>();
        input.Queue(touch);
        touch.action = engine::TouchAction::Up;
        input.Queue(touch, 0.1);
        Pass(2);
        return;
      }
    }
    // FAIL leaves only this method, so the calling test goes on after a text that wasn't found.
    FAIL() << "There is no text " << text;
  }
};

TEST_F(SampleTest, ANewPlayerAgreesWatchesAnAdvertAndStartsAgain) {
  // Must be set before the start, so that the game already sees this country when it decides what
  // to ask.
  engine::GetService<engine::DeviceFacts>().values.country = "DE";
  application_.Start("Sample");
  Pass(8);
  EXPECT_TRUE(Find<Template::LogoSplash>());
  Tap("Yes, play ball!");
  Pass(2);
  EXPECT_FALSE(Find<Template::LogoSplash>());

  Tap("Watch an advert for coins");
  ASSERT_TRUE(Find<Template::StandInScreen>());
  Tap("Close");
  EXPECT_EQ(Find<SampleGameManager>()->GetCoins(), 100);

  // The player already has 100 coins, so a plain sum would exceed the range of int. The balance
  // must stop at the maximum instead.
  Find<SampleGameManager>()->AddCoins(std::numeric_limits<int>::max());
  EXPECT_EQ(Find<SampleGameManager>()->GetCoins(), std::numeric_limits<int>::max());

  Tap("Restart");
  Pass(3);
  // No question is answered this time. The splash must go away by itself, because the answer from
  // the first start still counts.
  EXPECT_FALSE(Find<Template::LogoSplash>());
  EXPECT_EQ(Find<SampleGameManager>()->GetCoins(), std::numeric_limits<int>::max());
  EXPECT_TRUE(Find<SampleGameManager>()->HasCompletedGdpr());
}

// A game that is killed gets no chance to save.
TEST_F(SampleTest, TheSoundSettingIsOnTheDiskAtOnce) {
  application_.Start("Sample");
  Pass(10);
  Tap("Sound");
  // Reads the file while the game is still running, so a value that is only in memory fails the
  // test.
  const std::string stored = engine::ReadFileText(
      engine::GetService<engine::ApplicationFacts>().persistentDataFolder / "preferences.json");
  // The backslashes are part of the file: the setting is JSON inside a JSON string, so its quotes
  // are escaped.
  EXPECT_NE(stored.find(R"(\"Sample_Sound\":false)"), std::string::npos) << stored;
}

}  // namespace SampleTests
}  // namespace Game::Sample
