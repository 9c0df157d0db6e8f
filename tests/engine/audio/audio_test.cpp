#include "engine/audio/audio_source.h"

#include "engine/object/resource_library.h"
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
    WriteData("scenes/First.json", R"({ "objects": [ { "name": "Belfry", "components": [
        { "type": "AudioSource", "clip": "Bell", "outputGroup": "Sfx" },
        { "type": "AudioListener" } ] } ] })");
    application_.Start("First");
    source_ = GetService<Scenes>().FindComponent<AudioSource>();
  }

  Ref<AudioSource> source_;
};

TEST_F(AudioTest, AClipTakesItsTimeWhateverTheTimeScale) {
  EXPECT_TRUE(source_->IsPlaying());  // On awake.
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

TEST_F(AudioTest, ALoopEndsWithItsRound) {
  source_->SetLooped(true);
  RunFrames(1, 5.5);
  source_->SetLooped(false);
  RunFrames(1, 0.25);
  EXPECT_TRUE(source_->IsPlaying());
  RunFrames(1, 0.25);
  EXPECT_FALSE(source_->IsPlaying());
}

TEST_F(AudioTest, OnlyAnActiveSourceWithItsClipPlays) {
  source_->GetSceneObject()->SetActive(false);
  EXPECT_FALSE(source_->IsPlaying());
  source_->Play();
  EXPECT_FALSE(source_->IsPlaying());
  source_->GetSceneObject()->SetActive(true);
  EXPECT_TRUE(source_->IsPlaying());
  source_->clip = nullptr;
  EXPECT_FALSE(source_->IsPlaying());
}

TEST_F(AudioTest, AMixerHasOnlyItsOwnGroupsAndParameters) {
  const Ref<AudioMixer> mixer = GetService<ResourceLibrary>().Load<AudioMixer>("Mixer");
  EXPECT_EQ(mixer->FindGroup("Sfx"), source_->outputGroup);
  EXPECT_FALSE(mixer->FindGroup("Sf"));
  EXPECT_EQ(mixer->GetFloat("Volume"), -6);
  EXPECT_TRUE(mixer->SetFloat("Volume", -80));
  EXPECT_EQ(mixer->GetFloat("Volume"), -80);
  EXPECT_FALSE(mixer->SetFloat("Pitch", 1));
  EXPECT_EQ(mixer->GetFloat("Pitch"), std::nullopt);
}

}  // namespace AudioTests
}  // namespace engine
