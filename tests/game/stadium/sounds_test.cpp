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

std::vector<std::string> GetPlayed() {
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

TEST_F(SoundsTest, PlaysCrowdSoundsUnlessSoundIsSwitchedOff) {
  Boot();
  EXPECT_EQ(GetPlayed(), (std::vector<std::string>{"cheers", "crowd"}));
  GetScreen().settingsButton->OnPressed(nullptr);
  EXPECT_EQ(GetPlayed(), (std::vector<std::string>{"cheers", "crowd", "open"}));
  RunSeconds(1);

  engine::AudioOutput& output = engine::GetService<engine::AudioOutput>();
  EXPECT_GT(output.volume, 0);
  GetScreen().soundButton->OnPressed(nullptr);
  EXPECT_EQ(output.volume, 0);
  RunSeconds(1);
  GetScreen().soundButton->OnPressed(nullptr);
  EXPECT_GT(output.volume, 0);
}

TEST_F(SoundsTest, ButtonsWithoutADataNodePlaySoundsToo) {
  Boot();
  const engine::Ref<GameMenu> menu = GetGame().menus->OpenMenu("Info").As<GameMenu>();
  RunSeconds(1);
  engine::PointerEventData click;
  menu->GetCloseButton()->OnPointerClick(click);
  EXPECT_EQ(GetPlayed(), (std::vector<std::string>{"cheers", "close", "crowd"}));
}

TEST_F(SoundsTest, LimitsHowOftenThePurchaseSoundPlays) {
  Boot();
  const auto menus = GetGame().scene->GetGameMenuController().As<GameMenuController>();
  const auto sound = menus->GetComponent<engine::AudioSource>();
  int notes = 0;
  for (int purchase = 0; purchase < 20; ++purchase) {
    const std::uint64_t last = sound->GetPlayId();
    menus->PlayBuySound();
    notes += sound->GetPlayId() != last ? 1 : 0;
    RunFrames(1, 0.05);
  }
  EXPECT_EQ(notes, 7);
}

}  // namespace SoundsTests
}  // namespace Game
