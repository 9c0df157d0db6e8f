#include "engine/audio/audio_output.h"
#include "engine/audio/audio_source.h"
#include "engine/ui/controls/button.h"
#include "game/idle/game_scene.h"
#include "game/idle/menus.h"
#include "game/menus/base/game_menu.h"
#include "game/menus/base/game_menu_controller.h"
#include "tests/game/stadium_fixture.h"

namespace Game {
namespace SoundsTests {

// Returns the names of the sounds that are playing, in alphabetical order.
std::vector<std::string> GetPlayingSounds() {
  std::vector<std::string> clips;
  for (const engine::AudioSource* const source : engine::AudioSource::GetAllActive()) {
    if (source->IsPlaying()) {
      clips.push_back(source->clip->GetName());
    }
  }
  std::sort(clips.begin(), clips.end());
  return clips;
}

class SoundsTest : public tests::StadiumFixture {};

TEST_F(SoundsTest, PlaysTheCrowdAndMenusUntilTheSoundButtonMutesThem) {
  Boot();
  EXPECT_EQ(GetPlayingSounds(), (std::vector<std::string>{"cheers", "crowd"}));
  GetScreen().settingsButton->OnPressed(nullptr);
  EXPECT_EQ(GetPlayingSounds(), (std::vector<std::string>{"cheers", "crowd", "open"}));
  RunSeconds(1);

  // The button switches all sounds off, and on again.
  engine::AudioOutput& output = engine::GetService<engine::AudioOutput>();
  EXPECT_GT(output.volume, 0);
  GetScreen().soundButton->OnPressed(nullptr);
  EXPECT_EQ(output.volume, 0);
  RunSeconds(1);
  GetScreen().soundButton->OnPressed(nullptr);
  EXPECT_GT(output.volume, 0);
}

TEST_F(SoundsTest, ClosingAMenuPlaysASound) {
  Boot();
  const engine::Ref<GameMenu> menu = GetGame().menus->OpenMenu("Info").As<GameMenu>();
  // Let the menu finish opening.
  RunSeconds(1);
  engine::PointerEventData click;
  menu->GetCloseButton()->OnPointerClick(click);
  // The sounds of the spectators, "cheers" and "crowd", play all the time.
  EXPECT_EQ(GetPlayingSounds(), (std::vector<std::string>{"cheers", "close", "crowd"}));
}

TEST_F(SoundsTest, LimitsHowOftenThePurchaseSoundPlays) {
  Boot();
  const auto menus = GetGame().scene->GetGameMenuController().As<GameMenuController>();
  const auto sound = menus->GetComponent<engine::AudioSource>();
  // Buy something every 0.05 seconds.
  int notes = 0;
  for (int purchase = 0; purchase < 20; ++purchase) {
    const std::uint64_t lastNote = sound->GetPlayId();
    menus->PlayBuySound();
    if (sound->GetPlayId() != lastNote) {
      ++notes;
    }
    RunFrames(1, 0.05);
  }
  // A note plays for at least 0.14 seconds, so only each third purchase starts one: the 1st, the
  // 4th, and so on up to the 19th.
  EXPECT_EQ(notes, 7);
}

}  // namespace SoundsTests
}  // namespace Game
