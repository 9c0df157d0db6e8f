/*
 * Turns a wheel with 16 pegs through three turns in small steps, one frame each, and counts the
 * frames in which its audio source starts a new play.
 */
#include "game/hud/wheel_pegs.h"

#include "engine/audio/audio_source.h"
#include "engine/scene/transform.h"
#include "tests/application_fixture.h"

namespace Game {
namespace WheelPegsTests {

class WheelPegsTest : public tests::ApplicationFixture {};

TEST_F(WheelPegsTest, EachPegClicksInEveryTurn) {
  WriteData("resources/Peg.json", R"({ "type": "AudioClip", "length": 0.1 })");
  WriteData("scenes/First.json", R"({ "objects": [ { "name": "Wheel", "components": [
      { "type": "AudioSource", "clip": "Peg", "playOnAwake": false },
      { "type": "WheelPegs", "count": 16 } ] } ] })");
  application_.Start("First");
  const auto source = engine::GetService<engine::Scenes>().FindComponent<engine::AudioSource>();
  RunFrames(1, 0.02);
  // Turn the wheel three times. Begin just behind a peg, so that no step ends exactly at one.
  int clicks = 0;
  // Evenly spaced, 16 pegs are 22.5 degrees apart, so a step of 10 degrees passes one at most. A
  // larger step than the spacing would merge clicks, since a frame counts once.
  for (float angle = -1; angle > -3 * 360; angle -= 10) {
    // Read before the turn, so that a changed id shows a play begun in this frame.
    const std::uint64_t last = source->GetPlayId();
    source->GetTransform()->SetLocalAngles({0, 0, angle});
    RunFrames(1, 0.02);
    const bool hasClicked = source->GetPlayId() != last;
    clicks += hasClicked ? 1 : 0;
  }
  EXPECT_EQ(clicks, 3 * 16) << "Each of the 16 pegs must click in every turn.";
}

}  // namespace WheelPegsTests
}  // namespace Game
