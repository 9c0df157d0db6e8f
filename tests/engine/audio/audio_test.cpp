#include "engine/audio/audio_source.h"

#include <cmath>
#include <vector>

#include "engine/assets/resource_library.h"
#include "engine/audio/audio_output.h"
#include "engine/scene/frame_time.h"
#include "tests/application_fixture.h"

namespace engine {
namespace AudioTests {

constexpr int toneFrequency = 8000;

class AudioTest : public tests::ApplicationFixture {
 protected:
  AudioTest() {
    // A silent clip of one second.
    WriteData("resources/Bell.json", R"({ "type": "AudioClip", "length": 1 })");
    WriteData("resources/Sfx.json", R"({ "type": "AudioMixerGroup" })");
    WriteData("resources/Mixer.json", R"({ "type": "AudioMixer", "groups": ["Sfx"],
        "exposedParameters": { "Volume": -6 } })");
    // Four 16-bit samples at 8000 Hz: 0.5, 0.5, -0.5 and -0.5.
    const std::string samples("\x00\x40\x00\x40\x00\xc0\x00\xc0", 8);
    WriteData("resources/Tone.wav",
              std::string("RIFF\x2c\0\0\0WAVEfmt "
                          "\x10\0\0\0\x01\0\x01\0\x40\x1f\0\0\x80\x3e\0\0\x02\0\x10\0data\x08"
                          "\0\0\0",
                          44) +
                  samples);
    WriteData("resources/Loud.json",
              R"({ "type": "AudioMixerGroup", "volumeParameters": ["Loudness"] })");
    WriteData("resources/Desk.json", R"({ "type": "AudioMixer", "groups": ["Loud"],
        "exposedParameters": { "Loudness": 0 } })");
    WriteData("scenes/First.json", R"({ "objects": [ { "name": "Belfry", "components": [
        { "type": "AudioSource", "clip": "Bell", "outputGroup": "Sfx" },
        { "type": "AudioListener" } ] } ] })");
    application_.Start("First");
    source_ = GetService<Scenes>().FindComponent<AudioSource>();
  }

  void PlayTone() {
    source_->clip = GetService<ResourceLibrary>().Load<AudioClip>("Tone");
    source_->Play();
    GetService<AudioOutput>().Update();
  }
  // Returns the next samples that the player hears with the left ear.
  static std::vector<float> MixLeft(std::size_t count) {
    std::vector<float> stereo(2 * count);
    GetService<AudioOutput>().Mix(stereo, toneFrequency);
    std::vector<float> left;
    for (std::size_t index = 0; index < stereo.size(); index += 2) {
      left.push_back(stereo[index]);
    }
    return left;
  }

  Ref<AudioSource> source_;
};

TEST_F(AudioTest, PlaybackAndDelayIgnoreTheTimeScale) {
  EXPECT_TRUE(source_->IsPlaying()) << "The clip of one second must start with the scene.";
  GetService<FrameTime>().timeScale = 0;
  RunFrames(1, 0.75);
  EXPECT_TRUE(source_->IsPlaying());
  RunFrames(1, 0.25);
  EXPECT_FALSE(source_->IsPlaying());

  constexpr float delay = 0.5f;
  // The clip now ends after 0.5 + 1 seconds.
  source_->Play(delay);
  RunFrames(1, 1.25);
  EXPECT_TRUE(source_->IsPlaying());
  RunFrames(1, 0.25);
  EXPECT_FALSE(source_->IsPlaying());
}

TEST_F(AudioTest, FinishesTheCurrentRoundAfterLoopingEnds) {
  source_->SetLooped(true);
  RunFrames(1, 5.5);  // The clip takes one second, so this is the middle of the sixth round.
  source_->SetLooped(false);
  RunFrames(1, 0.25);
  EXPECT_TRUE(source_->IsPlaying());
  RunFrames(1, 0.25);
  EXPECT_FALSE(source_->IsPlaying());
}

TEST_F(AudioTest, PlaysOnlyWhenActiveAndWithAClip) {
  source_->GetSceneObject()->SetActive(false);
  EXPECT_FALSE(source_->IsPlaying());
  source_->Play();
  EXPECT_FALSE(source_->IsPlaying());
  source_->GetSceneObject()->SetActive(true);
  EXPECT_TRUE(source_->IsPlaying()) << "The clip must start again together with its object.";
  source_->clip = nullptr;
  EXPECT_FALSE(source_->IsPlaying());
}

TEST_F(AudioTest, MixerFindsOnlyItsOwnGroupsAndParameters) {
  const Ref<AudioMixer> mixer = GetService<ResourceLibrary>().Load<AudioMixer>("Mixer");
  EXPECT_EQ(mixer->FindGroup("Sfx"), source_->outputGroup);
  EXPECT_FALSE(mixer->FindGroup("Sf"));
  EXPECT_EQ(mixer->GetFloat("Volume"), -6) << "The mixer's file contains this value.";
  EXPECT_TRUE(mixer->SetFloat("Volume", -80));
  EXPECT_EQ(mixer->GetFloat("Volume"), -80);
  EXPECT_FALSE(mixer->SetFloat("Pitch", 1));
  EXPECT_EQ(mixer->GetFloat("Pitch"), std::nullopt);
}

TEST_F(AudioTest, MixFollowsVolumePitchAndLooping) {
  // The clip's samples are 0.5, 0.5, -0.5 and -0.5. The volume halves them.
  source_->volume = 0.5f;
  PlayTone();
  EXPECT_FLOAT_EQ(source_->clip->length, 4.0f / toneFrequency);
  EXPECT_EQ(MixLeft(5), (std::vector<float>{0.25f, 0.25f, -0.25f, -0.25f, 0}));
  source_->SetPitch(2);  // Twice as fast, so only every second sample is heard.
  PlayTone();
  EXPECT_EQ(MixLeft(5), (std::vector<float>{0.25f, -0.25f, 0, 0, 0}));
  source_->SetLooped(true);
  PlayTone();
  EXPECT_EQ(MixLeft(5), (std::vector<float>{0.25f, -0.25f, 0.25f, -0.25f, 0.25f}));
}

TEST_F(AudioTest, StoppedSoundsFadeOutInsteadOfBreakingOff) {
  // The clip's samples are 0.5 and -0.5. The fade takes 8 milliseconds, which are 64 samples.
  constexpr std::size_t fadeLength = 64;
  source_->SetLooped(true);
  PlayTone();
  MixLeft(1);
  source_->Stop();
  GetService<AudioOutput>().Update();  // Tells the device that the source has stopped.
  const std::vector<float> rest = MixLeft(fadeLength + 1);
  EXPECT_NEAR(std::abs(rest[0]), 0.5f, 0.01f);
  EXPECT_NEAR(std::abs(rest[fadeLength / 2]), 0.25f, 0.01f);
  EXPECT_EQ(rest[fadeLength], 0);
}

TEST_F(AudioTest, MixerParametersChangeTheVolumeOfTheirGroup) {
  const Ref<AudioMixer> mixer = GetService<ResourceLibrary>().Load<AudioMixer>("Desk");
  source_->outputGroup = mixer->FindGroup("Loud");
  PlayTone();
  EXPECT_EQ(MixLeft(5), (std::vector<float>{0.5f, 0.5f, -0.5f, -0.5f, 0}));
  mixer->SetFloat("Loudness", -80);  // In decibels. This is silence.
  PlayTone();
  EXPECT_EQ(MixLeft(5), std::vector<float>(5, 0));
}

// Simulates a low frame rate: the game runs three frames of 0.03 seconds before it updates the
// audio output. The clip "Tone" has only four samples, so each of these frames is longer.
class SlowAudioTest : public AudioTest {
 protected:
  SlowAudioTest() { source_->clip = GetService<ResourceLibrary>().Load<AudioClip>("Tone"); }

  std::vector<float> MixTwoSamplesAfterSlowFrames() {
    RunFrames(3, 0.03);
    GetService<AudioOutput>().Update();
    return MixLeft(2);
  }

  const std::vector<float> silence_{0, 0};
};

TEST_F(SlowAudioTest, PlaysTheWholeSound) {
  // The clip's samples are 0.5, 0.5, -0.5 and -0.5.
  source_->Play();
  EXPECT_EQ(MixTwoSamplesAfterSlowFrames(), (std::vector<float>{0.5f, 0.5f}));
  // By the game's time, the sound has already ended, so disabling its source doesn't cut it short.
  source_->SetEnabled(false);
  EXPECT_EQ(MixTwoSamplesAfterSlowFrames(), (std::vector<float>{-0.5f, -0.5f}));
  EXPECT_EQ(MixTwoSamplesAfterSlowFrames(), silence_);
}

TEST_F(SlowAudioTest, DoesNotPlayASoundThatWasStoppedAtOnce) {
  source_->Play();
  source_->Stop();
  EXPECT_EQ(MixTwoSamplesAfterSlowFrames(), silence_);
}

TEST_F(SlowAudioTest, DelayIsNotShortened) {
  source_->Play(0.18f);
  EXPECT_EQ(MixTwoSamplesAfterSlowFrames(), silence_);
  // The frames have now taken 0.18 seconds, but the device has played only four samples of silence.
  EXPECT_EQ(MixTwoSamplesAfterSlowFrames(), silence_);
  // The device learned of the sound after 0.09 seconds. It must still wait for the other 0.09
  // seconds, which are 720 samples at 8000 Hz.
  constexpr std::size_t nearlyAllSamples = 700;
  EXPECT_EQ(MixLeft(nearlyAllSamples), std::vector<float>(nearlyAllSamples, 0));
  constexpr std::size_t remainingSamples = 30;
  EXPECT_NE(MixLeft(remainingSamples), std::vector<float>(remainingSamples, 0))
      << "The sound must start after its delay.";
}

TEST_F(AudioTest, DropsSoundsMissedByAStalledDevice) {
  // The game plays several sounds, but the device doesn't ask for any samples.
  for (int count = 0; count < 5; ++count) {
    PlayTone();
    RunFrames(1, 0.1);
  }
  // By now, all these sounds should have ended long ago.
  RunFrames(5, 0.1);
  GetService<AudioOutput>().Update();
  EXPECT_EQ(MixLeft(1), std::vector<float>{0});
}

TEST_F(AudioTest, PausedSoundsFadeOutAndResumeInPlace) {
  // The clip's samples grow steadily, so that each value tells its position in the clip.
  const auto getSample = [](int position) { return static_cast<float>(position) / 16000; };
  AudioSamples ramp{1, toneFrequency, {}};
  for (int position = 0; position < 8000; ++position) {
    ramp.samples.push_back(getSample(position));
  }
  source_->clip->SetSamples(std::move(ramp));
  source_->Play();
  AudioOutput& output = GetService<AudioOutput>();
  const auto mixThousand = [] { return MixLeft(1000).back(); };
  output.Update();
  EXPECT_NEAR(mixThousand(), getSample(999), 1e-4f);

  output.Pause();
  EXPECT_FALSE(output.IsSilent());
  EXPECT_EQ(mixThousand(), 0) << "The sound must have faded out.";
  EXPECT_TRUE(output.IsSilent());
  // The sound has advanced to position 2000 while it faded out. From now on it waits, however long
  // the pause is.
  mixThousand();
  mixThousand();
  output.Update();  // Ends the pause.
  EXPECT_NEAR(mixThousand(), getSample(2999), 1e-4f);
}

TEST_F(AudioTest, LimitsTheVolumeOfManySounds) {
  // Each of these sounds starts with a sample of 0.5, so their sum is 10.
  for (int count = 0; count < 20; ++count) {
    const auto source = source_->GetSceneObject()->AddComponent<AudioSource>();
    source->clip = GetService<ResourceLibrary>().Load<AudioClip>("Tone");
    source->Play();
  }
  GetService<AudioOutput>().Update();
  const float sample = MixLeft(1).front();
  EXPECT_GT(sample, 0.9f);
  EXPECT_LE(sample, 1);
}

}  // namespace AudioTests
}  // namespace engine
