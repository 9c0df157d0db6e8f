#include "engine/audio/audio_source.h"

#include <array>

#include "engine/assets/resource_library.h"
#include "engine/audio/audio_output.h"
#include "engine/scene/frame_time.h"
#include "tests/application_fixture.h"

namespace engine {
namespace AudioTests {

class AudioTest : public tests::ApplicationFixture {
 protected:
  AudioTest() {
    WriteData("resources/Bell.json", R"({ "type": "AudioClip", "length": 1 })");
    WriteData("resources/Sfx.json", R"({ "type": "AudioMixerGroup" })");
    WriteData("resources/Mixer.json", R"({ "type": "AudioMixer", "groups": ["Sfx"],
        "exposedParameters": { "Volume": -6 } })");
    // Four 16-bit samples at 8000 Hz.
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

  Ref<AudioSource> source_;
};

TEST_F(AudioTest, PlaybackIgnoresTheTimeScale) {
  EXPECT_TRUE(source_->IsPlaying());  // It starts with the scene.
  GetService<FrameTime>().timeScale = 0;
  RunFrames(1, 0.75);
  EXPECT_TRUE(source_->IsPlaying());
  RunFrames(1, 0.25);
  EXPECT_FALSE(source_->IsPlaying());

  source_->Play(0.5f);
  RunFrames(1, 1.25);
  EXPECT_TRUE(source_->IsPlaying());
  RunFrames(1, 0.25);
  EXPECT_FALSE(source_->IsPlaying());
}

TEST_F(AudioTest, FinishesTheCurrentRoundAfterLoopingEnds) {
  source_->SetLooped(true);
  RunFrames(1, 5.5);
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
  EXPECT_TRUE(source_->IsPlaying());
  source_->clip = nullptr;
  EXPECT_FALSE(source_->IsPlaying());
}

TEST_F(AudioTest, MixerFindsOnlyItsOwnGroupsAndParameters) {
  const Ref<AudioMixer> mixer = GetService<ResourceLibrary>().Load<AudioMixer>("Mixer");
  EXPECT_EQ(mixer->FindGroup("Sfx"), source_->outputGroup);
  EXPECT_FALSE(mixer->FindGroup("Sf"));
  EXPECT_EQ(mixer->GetFloat("Volume"), -6);
  EXPECT_TRUE(mixer->SetFloat("Volume", -80));
  EXPECT_EQ(mixer->GetFloat("Volume"), -80);
  EXPECT_FALSE(mixer->SetFloat("Pitch", 1));
  EXPECT_EQ(mixer->GetFloat("Pitch"), std::nullopt);
}

TEST_F(AudioTest, MixFollowsVolumePitchAndLooping) {
  ResourceLibrary& library = GetService<ResourceLibrary>();
  const Ref<AudioMixer> mixer = library.Load<AudioMixer>("Desk");
  source_->clip = library.Load<AudioClip>("Tone");
  ASSERT_TRUE(source_->clip);
  EXPECT_FLOAT_EQ(source_->clip->length, 0.0005f);
  source_->outputGroup = mixer->FindGroup("Loud");
  AudioOutput& output = GetService<AudioOutput>();
  std::array<float, 12> mixed{};
  const auto play = [&] {
    source_->Play();
    output.Update();
    output.Mix(mixed, 8000);
    return std::vector<float>{mixed[0], mixed[2], mixed[4], mixed[6], mixed[8]};
  };

  source_->volume = 0.5f;
  EXPECT_EQ(play(), (std::vector<float>{0.25f, 0.25f, -0.25f, -0.25f, 0}));
  source_->SetPitch(2);
  EXPECT_EQ(play(), (std::vector<float>{0.25f, -0.25f, 0, 0, 0}));
  source_->SetLooped(true);
  EXPECT_EQ(play(), (std::vector<float>{0.25f, -0.25f, 0.25f, -0.25f, 0.25f}));
  // A stopped sound fades out within 8 ms instead of breaking off.
  source_->Stop();
  output.Update();
  std::array<float, 200> rest{};
  output.Mix(rest, 8000);
  EXPECT_NEAR(std::abs(rest[0]), 0.25f, 0.01f);
  EXPECT_NEAR(std::abs(rest[32]), 0.125f, 0.01f);
  EXPECT_EQ(rest[140], 0);
  mixer->SetFloat("Loudness", -80);
  EXPECT_EQ(play(), std::vector<float>(5, 0));
}

TEST_F(AudioTest, LowFrameRatesDoNotCutSoundsShort) {
  const Ref<AudioClip> tone = GetService<ResourceLibrary>().Load<AudioClip>("Tone");
  AudioOutput& output = GetService<AudioOutput>();
  // Runs several frames for each update of the output, each of them longer than the clip.
  const auto mix = [&] {
    RunFrames(3, 0.03);
    output.Update();
    std::array<float, 4> mixed{};
    output.Mix(mixed, 8000);
    return std::vector<float>{mixed[0], mixed[2]};
  };
  const std::vector<float> begin{0.5f, 0.5f};
  const std::vector<float> end{-0.5f, -0.5f};
  const std::vector<float> silence{0, 0};
  source_->clip = tone;
  source_->Play();
  EXPECT_EQ(mix(), begin);
  // The rest of the sound is still heard after the source has been disabled.
  source_->SetEnabled(false);
  EXPECT_EQ(mix(), end);
  EXPECT_EQ(mix(), silence);

  source_->SetEnabled(true);  // This starts it again.
  source_->Stop();
  EXPECT_EQ(mix(), silence);
  source_->Play(0.18f);
  EXPECT_EQ(mix(), silence);
  EXPECT_EQ(mix(), silence);
}

TEST_F(AudioTest, DropsSoundsMissedByAStalledDevice) {
  AudioOutput& output = GetService<AudioOutput>();
  source_->clip = GetService<ResourceLibrary>().Load<AudioClip>("Tone");
  for (int taps = 0; taps < 5; ++taps) {
    source_->Play();
    RunFrames(1, 0.1);
    output.Update();
  }
  RunFrames(5, 0.1);
  output.Update();
  std::array<float, 2> mixed{};
  output.Mix(mixed, 8000);
  EXPECT_EQ(mixed[0], 0);
}

TEST_F(AudioTest, PausedSoundsFadeOutAndResumeInPlace) {
  AudioSamples ramp{1, 8000, {}};
  for (int place = 0; place < 8000; ++place) {
    ramp.samples.push_back(static_cast<float>(place) / 16000);
  }
  source_->clip->SetSamples(std::move(ramp));
  source_->Play();
  AudioOutput& output = GetService<AudioOutput>();
  std::array<float, 2000> mixed{};
  const auto mix = [&] {
    output.Mix(mixed, 8000);
    return mixed[mixed.size() - 2];
  };
  output.Update();
  EXPECT_NEAR(mix(), 999.0f / 16000, 1e-4f);
  output.Pause();
  EXPECT_FALSE(output.IsSilent());
  EXPECT_EQ(mix(), 0);
  EXPECT_TRUE(output.IsSilent());
  // The sound waits, however long the pause is.
  mix();
  mix();
  output.Update();
  EXPECT_NEAR(mix(), 2999.0f / 16000, 1e-4f);
}

TEST_F(AudioTest, LimitsTheVolumeOfManySounds) {
  const Ref<AudioClip> tone = GetService<ResourceLibrary>().Load<AudioClip>("Tone");
  for (int count = 0; count < 20; ++count) {
    const auto source = source_->GetSceneObject()->AddComponent<AudioSource>();
    source->clip = tone;
    source->Play();
  }
  AudioOutput& output = GetService<AudioOutput>();
  output.Update();
  std::array<float, 2> mixed{};
  output.Mix(mixed, 8000);
  EXPECT_GT(mixed[0], 0.9f);
  EXPECT_LE(mixed[0], 1);
}

}  // namespace AudioTests
}  // namespace engine
