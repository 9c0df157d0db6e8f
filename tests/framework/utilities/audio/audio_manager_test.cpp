#include "framework/utilities/audio/audio_manager.h"

#include <algorithm>
#include <string>
#include <vector>

#include "engine/base/object_heap.h"
#include "engine/platform/preference_store.h"
#include "framework/kernel/scene_manager.h"
#include "tests/framework/manager_fixture.h"

namespace Brumbold {
namespace AudioManagerTests {

using AssetManagement::AssetManager;

class AudioManagerTest : public tests::ManagerFixture {
 protected:
  AudioManagerTest() {
    for (const char* const clip : {"Bell", "Day", "Night"}) {
      WriteData(std::string("resources/") + clip + ".json",
                R"({ "type": "AudioClip", "length": 1 })");
    }
    WriteData("resources/MasterSfx.json", R"({ "type": "AudioMixerGroup" })");
    WriteData("resources/MasterMixer.json", R"({ "type": "AudioMixer", "groups": ["MasterSfx"],
        "exposedParameters": { "MasterVolume": -3, "MasterSfxVolume": -3, "MasterMusicVolume": -3,
          "Day": 0, "Night": 0 } })");
  }

  void Start() {
    StartScene<SceneManager, AssetManager, AudioManager>();
    Get<AudioManager>().OnLoadSceneAssets(nullptr);
    RunFrames(2);
  }
  float GetVolume(const std::string& parameter) const {
    return *Get<AudioManager>().GetMixer("MasterMixer")->GetFloat(parameter);
  }
  void InitialiseMusic(const std::string& nightVolume) {
    std::vector<std::shared_ptr<MusicAudioClipProperties>> tracks;
    for (const auto& [name, volume] :
         {std::pair<std::string, std::string>("Day", "Day"), {"Night", nightVolume}}) {
      tracks.push_back(std::make_shared<MusicAudioClipProperties>(name));
      tracks.back()->exposedVolumeParameter = volume;
      tracks.back()->regularVolumeValue = -5;
      tracks.back()->audioMixer = Get<AudioManager>().GetMixer("MasterMixer");
    }
    Get<AudioManager>().InitialiseMusic(tracks);
  }
  static bool Exists(const std::string& name) {
    for (const auto& source :
         engine::GetService<engine::Scenes>().FindComponents<engine::AudioSource>()) {
      if (source->GetName() == name) {
        return true;
      }
    }
    return false;
  }

  const std::shared_ptr<AudioClipProperties> bell_ =
      std::make_shared<AudioClipProperties>("Bell", 0.0f, false);
};

TEST_F(AudioManagerTest, MutesACategoryWhileAnySourceRequestsIt) {
  engine::PreferenceStore& preferences = engine::GetService<engine::PreferenceStore>();
  preferences.SetInt("muteSfxKey", 1);
  EXPECT_TRUE(AudioManager::IsCategoryMuted(AudioCategory::Sfx));
  Start();
  AudioManager& audio = Get<AudioManager>();
  EXPECT_TRUE(audio.IsSfxMuted());
  EXPECT_EQ(GetVolume("MasterSfxVolume"), -80);
  EXPECT_EQ(GetVolume("MasterVolume"), -3);

  std::vector<bool> muteNotifications;
  audio.Listen<NotificationUpdateAudioMuteStatus>(
      audio, [&](const NotificationUpdateAudioMuteStatus& status) {
        EXPECT_EQ(status.audioCategory, AudioCategory::Sfx);
        muteNotifications.push_back(status.mute);
      });
  EXPECT_TRUE(AudioManager::SetCategoryMuted(AudioCategory::Sfx, "Advert", true));
  EXPECT_FALSE(AudioManager::SetCategoryMuted(AudioCategory::Sfx, "Advert", true));
  audio.SetSfxMuted(false);
  EXPECT_EQ(preferences.GetInt("muteSfxKey"), 0);
  EXPECT_EQ(GetVolume("MasterSfxVolume"), -80);
  EXPECT_TRUE(AudioManager::SetCategoryMuted(AudioCategory::Sfx, "Advert", false));
  EXPECT_EQ(GetVolume("MasterSfxVolume"), 0);
  EXPECT_EQ(muteNotifications, (std::vector<bool>{true, true, false}));
  EXPECT_THROW(AudioManager::IsCategoryMuted(AudioCategory(3)), engine::ArgumentError);
}

TEST_F(AudioManagerTest, DestroysTheObjectOfAFinishedClip) {
  Start();
  AudioManager& audio = Get<AudioManager>();
  audio.PlayAudioClip(bell_);
  audio.Trigger(NotificationPlayAudioClip(bell_, {}, 0));
  EXPECT_EQ(bell_->audioMixerGroup->GetName(), "MasterSfx");
  RunFrames(2);
  EXPECT_TRUE(Exists("Bell"));
  RunFrames(4, 0.5);
  EXPECT_FALSE(Exists("Bell"));
}

TEST_F(AudioManagerTest, DoesNotLeakAudioHandles) {
  Start();
  AudioManager& audio = Get<AudioManager>();
  InitialiseMusic("Night");
  const auto countAfterUse = [&] {
    audio.Trigger(NotificationPlayAudioClip(
        std::make_shared<AudioClipProperties>("Absent", 0.0f, false), {}, 0));
    audio.PlayMusic("Day", Looped::No);
    audio.CacheClip(bell_, 2);
    RunFrames(2);
    audio.PlayMusic("Day", Looped::No);
    audio.WipeCache();
    RunFrames(6, 0.5);
    return engine::GetService<engine::ObjectHeap>().GetObjectCount();
  };
  // The first use loads assets that stay in memory.
  const std::size_t before = countAfterUse();
  countAfterUse();
  EXPECT_EQ(countAfterUse(), before);
}

TEST_F(AudioManagerTest, LimitsCachedClipsToTheirInstances) {
  Start();
  AudioManager& audio = Get<AudioManager>();
  EXPECT_THROW(audio.PlayCachedClip("Bell"), engine::KeyNotFoundError);
  audio.CacheClip(bell_, 2);
  RunFrames(1);
  const engine::Ref<AudioSourceHandle> first = audio.PlayCachedClip("Bell");
  EXPECT_TRUE(first->IsPlaying());
  EXPECT_TRUE(audio.PlayCachedClip("Bell"));
  EXPECT_FALSE(audio.PlayCachedClip("Bell"));
  RunFrames(4, 0.5);
  EXPECT_EQ(audio.PlayCachedClip("Bell"), first);
  audio.WipeCache();
  RunFrames(1);
  EXPECT_FALSE(first->IsPlaying());
}

TEST_F(AudioManagerTest, MusicFadesIn) {
  Start();
  AudioManager& audio = Get<AudioManager>();
  EXPECT_THROW(audio.StopAllMusic(), engine::NullReferenceError);
  InitialiseMusic("Night");
  audio.PlayMusic("Night", -25, 40, Looped::Yes);
  EXPECT_EQ(GetVolume("Night"), -25);
  RunFrames(1, 0);
  RunFrames(1, 0.25);
  EXPECT_EQ(GetVolume("Night"), -15);
  RunFrames(4, 1);
  EXPECT_EQ(GetVolume("Night"), -5);
  EXPECT_TRUE(audio.IsMusicPlaying("Night"));
  EXPECT_FALSE(audio.IsMusicPlaying("Day"));
  EXPECT_THROW(audio.PlayMusic("Night", -1, Looped::No), engine::InvalidOperationError);
  EXPECT_THROW(audio.PlayMusic("Dusk", Looped::No), engine::KeyNotFoundError);
  audio.StopAllMusic(AudioManager::ExcludeList({"Night"}));
  EXPECT_TRUE(audio.IsMusicPlaying("Night"));
  audio.StopAllMusic();
  EXPECT_FALSE(audio.IsMusicPlaying("Night"));
}

TEST_F(AudioManagerTest, CanPlayMusicAgainAfterItsEnd) {
  Start();
  AudioManager& audio = Get<AudioManager>();
  InitialiseMusic("Night");
  const auto isHeard = [&] {
    audio.PlayMusic("Day", Looped::No);
    RunFrames(3);
    return audio.IsMusicPlaying("Day");
  };
  EXPECT_TRUE(isHeard());
  RunFrames(3, 1);
  EXPECT_FALSE(audio.IsMusicPlaying("Day"));
  EXPECT_TRUE(isHeard());
  audio.StopMusic("Day");
  EXPECT_TRUE(isHeard());
  EXPECT_TRUE(isHeard()) << "Calling PlayMusic again must not stop the music.";
}

TEST_F(AudioManagerTest, TracksWithASharedVolumeFadeOutTogether) {
  Start();
  AudioManager& audio = Get<AudioManager>();
  InitialiseMusic("Day");
  audio.PlayMusic("Day", Looped::Yes);
  audio.PlayMusic("Night", Looped::Yes);
  RunFrames(1);
  audio.StopAllMusic(80.0f);
  RunFrames(1, 0.5);
  EXPECT_TRUE(audio.IsMusicPlaying("Day"));
  EXPECT_EQ(GetVolume("Day"), -40);
  RunFrames(1, 0.5);
  EXPECT_FALSE(audio.IsMusicPlaying("Day"));
  EXPECT_FALSE(audio.IsMusicPlaying("Night"));
}

TEST_F(AudioManagerTest, StopsMusicThatWasStartedTwice) {
  Start();
  AudioManager& audio = Get<AudioManager>();
  InitialiseMusic("Night");
  const auto isSilent = [] {
    return std::ranges::none_of(
        engine::GetService<engine::Scenes>().FindComponents<engine::AudioSource>(),
        [](const auto& source) { return source->IsPlaying(); });
  };
  // In the second round, the clip is still loading when the music is started again.
  for (const int frames : {2, 0}) {
    audio.PlayMusic("Day", Looped::Yes);
    RunFrames(frames);
    audio.PlayMusic("Day", Looped::Yes);
    audio.StopMusic("Day");
    RunFrames(2);
    EXPECT_TRUE(isSilent()) << frames;
  }
  audio.PlayMusic("Day", Looped::Yes);
  audio.StopAllMusic();
  RunFrames(2);
  EXPECT_TRUE(isSilent());
}

TEST_F(AudioManagerTest, RestoresTheVolumeAfterAFadeOut) {
  Start();
  AudioManager& audio = Get<AudioManager>();
  InitialiseMusic("Night");
  audio.PlayMusic("Day", Looped::Yes);
  RunFrames(2);
  audio.StopAllMusic(80.0f);
  RunFrames(2, 1);
  EXPECT_FALSE(audio.IsMusicPlaying("Day"));
  audio.PlayMusic("Day", Looped::Yes);
  EXPECT_EQ(GetVolume("Day"), -5);
}

TEST_F(AudioManagerTest, CanStartMusicWhileAnotherTrackFadesOut) {
  Start();
  AudioManager& audio = Get<AudioManager>();
  InitialiseMusic("Day");
  for (const bool fadesIn : {false, true}) {
    audio.PlayMusic("Day", Looped::Yes);
    RunFrames(2);
    audio.StopAllMusic(80.0f);
    RunFrames(1, 0.5);
    if (fadesIn) {
      audio.PlayMusic("Night", 80.0f, Looped::Yes);
    } else {
      audio.PlayMusic("Night", Looped::Yes);
      EXPECT_EQ(GetVolume("Day"), -5);
    }
    RunFrames(3, 1);
    EXPECT_EQ(GetVolume("Day"), -5);
    EXPECT_FALSE(audio.IsMusicPlaying("Day"));
    EXPECT_TRUE(audio.IsMusicPlaying("Night"));
    audio.StopAllMusic();
  }
}

}  // namespace AudioManagerTests
}  // namespace Brumbold
