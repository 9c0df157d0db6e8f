/*
 * Checks the muting of categories, single clips, cached clips and music tracks against a mixer
 * from a data file. Clips and mixers are loaded over several frames, so the tests run frames
 * between a request and its result, and some deliberately leave them out. Music needs the manager
 * to be started and its tracks to be initialised first. Tracks can share one mixer parameter as
 * their volume, and several tests check that fades of such tracks don't disturb each other.
 */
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
    // The master volumes start at -3, which is not the muted volume, so a test can tell whether
    // the manager has left them alone. "Day" and "Night" are the parameters that the music tracks
    // use.
    WriteData("resources/MasterMixer.json", R"({ "type": "AudioMixer", "groups": ["MasterSfx"],
        "exposedParameters": { "MasterVolume": -3, "MasterSfxVolume": -3, "MasterMusicVolume": -3,
          "Day": 0, "Night": 0 } })");
  }

  // This is not part of the constructor, so that a test can store preferences before the manager
  // starts. The frames give the requested assets time to load, because the tracks need the mixer.
  void Start() {
    StartScene<SceneManager, AssetManager, AudioManager>();
    Get<AudioManager>().OnLoadSceneAssets(nullptr);
    RunFrames(2);
  }
  // The parameter must be one that the mixer exposes, since the result is dereferenced.
  float GetVolume(const std::string& parameter) const {
    return *Get<AudioManager>().GetMixer("MasterMixer")->GetFloat(parameter);
  }
  // Creates the tracks "Day" and "Night". The mixer parameter "Day" is the volume of the first, and
  // `nightVolumeParameter` the volume of the second. If both are the same, the tracks share it.
  void InitialiseMusic(const std::string& nightVolumeParameter) {
    Get<AudioManager>().InitialiseMusic(
        {CreateTrack("Day", "Day"), CreateTrack("Night", nightVolumeParameter)});
  }
  // The name stands for both the track and its clip, so it must match one of the clip files. The
  // mixer is fetched here, so this works only after Start.
  std::shared_ptr<MusicAudioClipProperties> CreateTrack(const std::string& name,
                                                        const std::string& volumeParameter) const {
    const auto track = std::make_shared<MusicAudioClipProperties>(name);
    track->exposedVolumeParameter = volumeParameter;
    track->regularVolumeValue = regularMusicVolume;
    track->audioMixer = Get<AudioManager>().GetMixer("MasterMixer");
    return track;
  }
  // Starts the track "Day", and fades it out for half a second. "Night" must share its volume.
  void PlayDayAndFadeItOutHalfway() {
    AudioManager& audio = Get<AudioManager>();
    audio.PlayMusic("Day", Looped::Yes);
    RunFrames(2);
    // At 80 decibels per second, the half second that follows lowers the volume by 40. The track
    // is then still playing, and its fade is still active.
    audio.StopAllMusic(oneSecondFade);
    RunFrames(1, 0.5);
  }
  void ExpectNightAtRegularVolume() {
    // "Night" uses the parameter "Day" in these tests, so this is the volume of both tracks.
    EXPECT_EQ(GetVolume("Day"), regularMusicVolume);
    EXPECT_FALSE(Get<AudioManager>().IsMusicPlaying("Day"));
    EXPECT_TRUE(Get<AudioManager>().IsMusicPlaying("Night"));
  }
  // Looks at the audio sources themselves, not at the manager's records. This also finds a source
  // that the manager has lost track of.
  static bool IsSilent() {
    return std::ranges::none_of(
        engine::GetService<engine::Scenes>().FindComponents<engine::AudioSource>(),
        [](const auto& source) { return source->IsPlaying(); });
  }
  static bool HasAudioSource(const std::string& name) {
    for (const auto& source :
         engine::GetService<engine::Scenes>().FindComponents<engine::AudioSource>()) {
      if (source->GetName() == name) {
        return true;
      }
    }
    return false;
  }

  // All volumes are in decibels.
  static constexpr float mutedVolume = AudioManager::mixerMutedVolume;
  // Differs from the 0 in the data file, so a test can see that the manager has set the volume.
  static constexpr float regularMusicVolume = -5;
  // The volume of "MasterVolume" in the mixer's data file.
  static constexpr float initialMasterVolume = -3;
  // At this speed, a fade from 0 to the muted volume takes one second.
  static constexpr float oneSecondFade = 80;

  // Playing the clip can change this object, because the manager fills in a missing mixer group.
  const std::shared_ptr<AudioClipProperties> bell_ =
      std::make_shared<AudioClipProperties>("Bell", 0.0f, false);
};

TEST_F(AudioManagerTest, AppliesTheStoredMuteSettings) {
  // Stored before the start, because the manager has to pick up the setting by itself.
  engine::GetService<engine::PreferenceStore>().SetInt("muteSfxKey", 1);
  EXPECT_TRUE(AudioManager::IsCategoryMuted(AudioCategory::Sfx))
      << "This must also work before the audio manager exists.";
  Start();
  EXPECT_TRUE(Get<AudioManager>().IsSfxMuted());
  EXPECT_EQ(GetVolume("MasterSfxVolume"), mutedVolume);
  EXPECT_EQ(GetVolume("MasterVolume"), initialMasterVolume)
      << "Categories that are not muted must keep the volume from the data file.";
}

TEST_F(AudioManagerTest, MutesACategoryUntilAllReasonsAreRemoved) {
  Start();
  AudioManager& audio = Get<AudioManager>();
  audio.SetSfxMuted(true);

  std::vector<bool> muteNotifications;
  // Registered after the first mute, which is therefore not in the list. Adding the advert reports
  // true, and adding it again reports nothing. Removing the user's mute reports true, because the
  // advert remains, and removing the advert reports false.
  audio.Listen<NotificationUpdateAudioMuteStatus>(
      audio, [&](const NotificationUpdateAudioMuteStatus& status) {
        EXPECT_EQ(status.audioCategory, AudioCategory::Sfx);
        muteNotifications.push_back(status.mute);
      });
  EXPECT_TRUE(AudioManager::SetCategoryMuted(AudioCategory::Sfx, "Advert", true));
  EXPECT_FALSE(AudioManager::SetCategoryMuted(AudioCategory::Sfx, "Advert", true))
      << "The reason has already been added.";

  audio.SetSfxMuted(false);
  // The user's choice is stored at once, even though another reason keeps the category muted.
  EXPECT_EQ(engine::GetService<engine::PreferenceStore>().GetInt("muteSfxKey"), 0);
  EXPECT_EQ(GetVolume("MasterSfxVolume"), mutedVolume) << "The advert still mutes the category.";

  EXPECT_TRUE(AudioManager::SetCategoryMuted(AudioCategory::Sfx, "Advert", false));
  // The volume after muting is the regular one, not the -3 from the data file.
  EXPECT_EQ(GetVolume("MasterSfxVolume"), AudioManager::mixerRegularVolume);
  EXPECT_EQ(muteNotifications, (std::vector<bool>{true, true, false}))
      << "Each change of the reasons must report whether the category is still muted.";
}

TEST_F(AudioManagerTest, ThrowsForAnInvalidCategory) {
  // The cast creates a value outside the valid categories. The method is static, so no manager has
  // to be started.
  EXPECT_THROW(AudioManager::IsCategoryMuted(AudioCategory(3)), engine::ArgumentError);
}

TEST_F(AudioManagerTest, PlaysClipsWithoutAMixerGroupAsSoundEffects) {
  Start();
  Get<AudioManager>().PlayAudioClip(bell_);
  // The clip was created without a group. The manager writes the chosen one into the shared
  // properties, where the test can read it.
  EXPECT_EQ(bell_->audioMixerGroup->GetName(), "MasterSfx");
}

TEST_F(AudioManagerTest, DestroysTheObjectsOfFinishedClips) {
  Start();
  AudioManager& audio = Get<AudioManager>();
  // Both ways to play a clip create an object with the clip's name.
  audio.PlayAudioClip(bell_);
  const engine::Ref<engine::SceneObject> noParent;
  constexpr float noDelay = 0;
  // The second way goes through a notification instead of a direct call.
  audio.Trigger(NotificationPlayAudioClip(bell_, noParent, noDelay));
  RunFrames(2);
  EXPECT_TRUE(HasAudioSource("Bell"));
  // The clip is one second long.
  RunFrames(4, 0.5);
  // The four frames take two seconds, which leaves time for the removal after the clip's end. Both
  // objects must be gone, since one would be enough to make this true.
  EXPECT_FALSE(HasAudioSource("Bell"));
}

TEST_F(AudioManagerTest, DoesNotLeakAudioHandles) {
  Start();
  AudioManager& audio = Get<AudioManager>();
  InitialiseMusic("Night");
  // No file exists for this clip, so its handle must also be released when there is nothing to
  // play.
  const auto missingClip = std::make_shared<AudioClipProperties>("Absent", 0.0f, false);
  // Goes through the different ways to get a handle: a clip that can't be loaded, music that is
  // started twice, and cached instances that are wiped. It returns the number of objects that are
  // left.
  const auto countObjectsAfterUse = [&] {
    audio.Trigger(NotificationPlayAudioClip(missingClip, {}, 0));
    audio.PlayMusic("Day", Looped::No);
    audio.CacheClip(bell_, 2);
    RunFrames(2);
    // Replaces the handle of the music that is still playing.
    audio.PlayMusic("Day", Looped::No);
    audio.WipeCache();
    // Long enough for all clips to end.
    RunFrames(6, 0.5);
    return engine::GetService<engine::ObjectHeap>().GetObjectCount();
  };
  // Compare with the count after the first use, because that use loads assets that stay in memory.
  const std::size_t countAfterFirstUse = countObjectsAfterUse();
  // A single object left behind by each use would raise the count. The third use shows that it
  // doesn't grow later either.
  EXPECT_EQ(countObjectsAfterUse(), countAfterFirstUse) << "after the second use";
  EXPECT_EQ(countObjectsAfterUse(), countAfterFirstUse) << "after the third use";
}

TEST_F(AudioManagerTest, LimitsCachedClipsToTheirInstances) {
  Start();
  AudioManager& audio = Get<AudioManager>();
  EXPECT_THROW(audio.PlayCachedClip("Bell"), engine::KeyNotFoundError)
      << "The clip has not been cached yet.";
  constexpr int numberOfInstances = 2;
  audio.CacheClip(bell_, numberOfInstances);
  RunFrames(1);
  const engine::Ref<AudioSourceHandle> first = audio.PlayCachedClip("Bell");
  EXPECT_TRUE(first->IsPlaying());
  EXPECT_TRUE(audio.PlayCachedClip("Bell"));
  // A clip that is cached but busy gives an empty handle, whereas an unknown clip throws.
  EXPECT_FALSE(audio.PlayCachedClip("Bell")) << "Both instances are already playing.";
  // The clip is one second long. After its end, the instances can play again.
  RunFrames(4, 0.5);
  // The same handle comes back, so instances are used again and not created anew.
  EXPECT_EQ(audio.PlayCachedClip("Bell"), first);
}

TEST_F(AudioManagerTest, WipingTheCacheStopsItsClips) {
  Start();
  AudioManager& audio = Get<AudioManager>();
  audio.CacheClip(bell_, 1);
  RunFrames(1);
  const engine::Ref<AudioSourceHandle> handle = audio.PlayCachedClip("Bell");
  EXPECT_TRUE(handle->IsPlaying());
  audio.WipeCache();
  RunFrames(1);
  // The test still holds the handle from before the wipe, and it must report that the clip has
  // stopped.
  EXPECT_FALSE(handle->IsPlaying());
}

TEST_F(AudioManagerTest, MusicFadesIn) {
  Start();
  AudioManager& audio = Get<AudioManager>();
  InitialiseMusic("Night");
  constexpr float initialVolume = -25;
  constexpr float fadePerSecond = 40;
  audio.PlayMusic("Night", initialVolume, fadePerSecond, Looped::Yes);
  // The initial volume applies at once, before a frame has passed.
  EXPECT_EQ(GetVolume("Night"), initialVolume);
  RunFrames(1, 0.25);
  // A quarter of a second at 40 per second adds 10, so the volume goes from -25 to -15.
  EXPECT_EQ(GetVolume("Night"), initialVolume + 0.25f * fadePerSecond);
  // Long enough for the fade to end.
  RunFrames(4, 1);
  // The fade needs only half a second for the 20 decibels up to -5. The remaining time shows that
  // it stops there and doesn't rise further.
  EXPECT_EQ(GetVolume("Night"), regularMusicVolume);
  EXPECT_TRUE(audio.IsMusicPlaying("Night"));
  EXPECT_FALSE(audio.IsMusicPlaying("Day"));
}

TEST_F(AudioManagerTest, StopsAllMusicExceptForTheExcludedTracks) {
  Start();
  AudioManager& audio = Get<AudioManager>();
  InitialiseMusic("Night");
  audio.PlayMusic("Day", Looped::Yes);
  audio.PlayMusic("Night", Looped::Yes);
  RunFrames(2);
  audio.StopAllMusic(AudioManager::ExcludeList({"Night"}));
  // Without a fade, the music stops in the call itself, so no frame is needed before this check.
  EXPECT_FALSE(audio.IsMusicPlaying("Day"));
  EXPECT_TRUE(audio.IsMusicPlaying("Night"));
  audio.StopAllMusic();
  EXPECT_FALSE(audio.IsMusicPlaying("Night"));
}

TEST_F(AudioManagerTest, ThrowsForInvalidMusicRequests) {
  Start();
  AudioManager& audio = Get<AudioManager>();
  EXPECT_THROW(audio.StopAllMusic(), engine::NullReferenceError)
      << "InitialiseMusic has not been called yet.";
  InitialiseMusic("Night");
  constexpr float negativeFade = -1;
  // The track exists, so only the negative speed can be the reason for this exception.
  EXPECT_THROW(audio.PlayMusic("Night", negativeFade, Looped::No), engine::InvalidOperationError);
  EXPECT_THROW(audio.PlayMusic("Dusk", Looped::No), engine::KeyNotFoundError);
}

TEST_F(AudioManagerTest, CanPlayMusicAgainAfterItEndsOrIsStopped) {
  Start();
  AudioManager& audio = Get<AudioManager>();
  InitialiseMusic("Night");
  // Starts the track and returns whether it plays after a few frames, which the clip needs to
  // load.
  const auto startMusic = [&] {
    audio.PlayMusic("Day", Looped::No);
    RunFrames(3);
    return audio.IsMusicPlaying("Day");
  };
  EXPECT_TRUE(startMusic());
  // The clip is one second long.
  RunFrames(3, 1);
  EXPECT_FALSE(audio.IsMusicPlaying("Day"));
  EXPECT_TRUE(startMusic());
  audio.StopMusic("Day");
  // Follows the stop directly, without a frame in between, so the stop must not affect the new
  // start.
  EXPECT_TRUE(startMusic());
  EXPECT_TRUE(startMusic()) << "Calling PlayMusic again must not stop the music.";
}

TEST_F(AudioManagerTest, TracksWithASharedVolumeFadeOutTogether) {
  Start();
  AudioManager& audio = Get<AudioManager>();
  // Both tracks use the volume parameter "Day".
  InitialiseMusic("Day");
  audio.PlayMusic("Day", Looped::Yes);
  audio.PlayMusic("Night", Looped::Yes);
  RunFrames(1);
  // The volume is 0 at first, and -80 at the end of the fade.
  audio.StopAllMusic(oneSecondFade);
  RunFrames(1, 0.5);
  EXPECT_TRUE(audio.IsMusicPlaying("Day"));
  // Half a second at 80 per second lowers the volume from 0 to -40. If the fade were applied once
  // for each track, the shared parameter would already be at -80.
  EXPECT_EQ(GetVolume("Day"), -40);
  RunFrames(1, 0.5);
  EXPECT_FALSE(audio.IsMusicPlaying("Day"));
  EXPECT_FALSE(audio.IsMusicPlaying("Night"));
}

TEST_F(AudioManagerTest, StopsMusicThatWasStartedTwice) {
  Start();
  AudioManager& audio = Get<AudioManager>();
  InitialiseMusic("Night");
  // With 0 frames, the clip is still being loaded when the music is started again.
  for (const int framesBetweenStarts : {2, 0}) {
    audio.PlayMusic("Day", Looped::Yes);
    RunFrames(framesBetweenStarts);
    audio.PlayMusic("Day", Looped::Yes);
    // One stop must end both starts, including a clip that is still being loaded.
    audio.StopMusic("Day");
    RunFrames(2);
    // Checks all sources, because one left over from the first start might not count as the
    // track's music any more.
    EXPECT_TRUE(IsSilent()) << framesBetweenStarts << " frames between the starts";
  }
}

TEST_F(AudioManagerTest, StopsMusicThatIsStillBeingLoaded) {
  Start();
  AudioManager& audio = Get<AudioManager>();
  InitialiseMusic("Night");
  audio.PlayMusic("Day", Looped::Yes);
  audio.StopAllMusic();
  // Without the stop, the music would start to play in these frames.
  RunFrames(2);
  EXPECT_TRUE(IsSilent());
}

TEST_F(AudioManagerTest, RestoresTheVolumeAfterAFadeOut) {
  Start();
  AudioManager& audio = Get<AudioManager>();
  InitialiseMusic("Night");
  audio.PlayMusic("Day", Looped::Yes);
  RunFrames(2);
  audio.StopAllMusic(oneSecondFade);
  RunFrames(2, 1);
  // Two seconds are more than the fade needs, so it has ended and the track has stopped.
  EXPECT_FALSE(audio.IsMusicPlaying("Day"));
  audio.PlayMusic("Day", Looped::Yes);
  // The fade has left the parameter at a low value. Starting the track must set it back at once,
  // or the music would be inaudible.
  EXPECT_EQ(GetVolume("Day"), regularMusicVolume);
}

TEST_F(AudioManagerTest, MusicEndsTheFadeOutOfATrackWithTheSameVolume) {
  Start();
  // Both tracks use the volume parameter "Day".
  InitialiseMusic("Day");
  PlayDayAndFadeItOutHalfway();
  Get<AudioManager>().PlayMusic("Night", Looped::Yes);
  // The new track starts without a fade, so it must take over the shared parameter immediately,
  // although the old fade is only halfway.
  EXPECT_EQ(GetVolume("Day"), regularMusicVolume);
  // The old fade must not continue.
  RunFrames(3, 1);
  ExpectNightAtRegularVolume();
}

TEST_F(AudioManagerTest, MusicCanFadeInWhileATrackWithTheSameVolumeFadesOut) {
  Start();
  // Both tracks use the volume parameter "Day".
  InitialiseMusic("Day");
  PlayDayAndFadeItOutHalfway();
  // Two fades now want to move the same parameter in opposite directions. The new one must win,
  // and "Day" must still come to its end.
  Get<AudioManager>().PlayMusic("Night", oneSecondFade, Looped::Yes);
  // At 80 per second, three seconds are enough for the volume to reach its final value from
  // anywhere between -80 and 0.
  RunFrames(3, 1);
  ExpectNightAtRegularVolume();
}

}  // namespace AudioManagerTests
}  // namespace Brumbold
