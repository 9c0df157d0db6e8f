#include "framework/utilities/audio/mixer_parameter_control.h"

#include "engine/assets/resource_library.h"
#include "engine/base/errors.h"
#include "engine/scene/frame_time.h"
#include "tests/application_fixture.h"

namespace Brumbold {
namespace MixerParameterControlTests {

class MixerParameterControlTest : public tests::ApplicationFixture {
 protected:
  MixerParameterControlTest() {
    WriteData("resources/Mixer.json", R"({ "type": "AudioMixer",
        "exposedParameters": { "Music": -80, "Sfx": 0 } })");
    control_ = std::make_unique<MixerParameterControl>(
        engine::GetService<engine::ResourceLibrary>().Load<engine::AudioMixer>("Mixer"));
  }

  // Runs one frame, then returns the value of the parameter "Music".
  float Advance(double seconds) {
    RunFrames(1, seconds);
    control_->Update();
    return control_->GetParameterValue("Music");
  }

  std::unique_ptr<MixerParameterControl> control_;
};

TEST_F(MixerParameterControlTest, ATransitionReachesItsTargetInScaledTime) {
  int completions = 0;
  // From -80 to 0 at 40 per second takes two seconds.
  control_->TransitionParameterFloat("Music", 0, 40, [&completions] { ++completions; });
  EXPECT_EQ(Advance(1.5), -20);
  // The transition waits while the game time stands still.
  engine::GetService<engine::FrameTime>().timeScale = 0;
  EXPECT_EQ(Advance(1), -20);
  engine::GetService<engine::FrameTime>().timeScale = 1;
  EXPECT_EQ(completions, 0);
  EXPECT_EQ(Advance(1), 0);
  // The callback must not run again after the end of the transition.
  Advance(1);
  EXPECT_EQ(completions, 1);
}

TEST_F(MixerParameterControlTest, ATransitionWithoutSpeedNeverEnds) {
  int completions = 0;
  constexpr float changePerSecond = 0;
  control_->TransitionParameterFloat("Sfx", 1, changePerSecond, [&completions] { ++completions; });
  Advance(10);
  EXPECT_EQ(control_->GetParameterValue("Sfx"), 0);
  EXPECT_EQ(completions, 0);
}

TEST_F(MixerParameterControlTest, ACompletionCallbackCanChangeItsParameter) {
  constexpr float changePerSecond = 80;
  const auto restoreVolume = [this] { control_->SetParameterValue("Music", -5); };
  const auto fadeOut = [this, restoreVolume] {
    control_->TransitionParameterFloat("Music", -80, changePerSecond, restoreVolume);
  };
  control_->TransitionParameterFloat("Music", 0, changePerSecond, fadeOut);
  EXPECT_EQ(Advance(0.5), -40);
  // The fade-in ends, but its callback starts the fade-out before the final value is set. So the
  // fade-out begins at the last value, -40.
  EXPECT_EQ(Advance(0.5), -40);
  EXPECT_EQ(Advance(0.25), -60);
  EXPECT_EQ(Advance(0.25), -5) << "After the fade-out, restoreVolume must set the volume.";
  EXPECT_EQ(Advance(1), -5);
}

TEST_F(MixerParameterControlTest, SettingAParameterStopsItsTransition) {
  control_->TransitionParameterFloat("Music", 0, 40);
  Advance(1);
  control_->SetParameterValue("Music", -10);
  EXPECT_EQ(Advance(1), -10);
}

TEST_F(MixerParameterControlTest, ACompletionCallbackCanStopAllTransitions) {
  // "Sfx" is already 0, so its transition ends in the first update, before the one of "Music".
  control_->TransitionParameterFloat("Sfx", 0, 1, [this] { control_->StopOverridingAll(); });
  control_->TransitionParameterFloat("Music", 0, 1);
  EXPECT_EQ(Advance(1), -80);
  EXPECT_EQ(Advance(1), -80);
}

TEST_F(MixerParameterControlTest, ThrowsForParametersThatAreNotExposed) {
  EXPECT_THROW(control_->TransitionParameterFloat("Pitch", 0, 1), engine::ArgumentError);
  try {
    control_->SetParameterValue("Pitch", 1);
    ADD_FAILURE();
  } catch (const engine::ArgumentError& error) {
    EXPECT_STREQ(error.what(),
                 "Trying to set float on parameter: 'Pitch' on mixer: 'Mixer' but the parameter "
                 "doesn't exist / isn't exposed");
  }
}

}  // namespace MixerParameterControlTests
}  // namespace Brumbold
