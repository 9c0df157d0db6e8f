/*
 * Checks how button sounds are played and how a reference component finds the manager of the user
 * interface. Playing a sound returns a handle, while an audio source at or below the manager's
 * object does the work, so the tests look at both sides. Sources are used again once they are
 * silent, and a handle must then lose its hold on the source. The sound list has to be written
 * before a test starts the scene, which the fixture's constructor does.
 */
#include "framework/ui/widgets/ui_sound_manager.h"

#include "engine/base/object_heap.h"
#include "framework/kernel/scene_manager.h"
#include "framework/ui/panels/ui_manager_reference.h"
#include "tests/framework/manager_fixture.h"

namespace Brumbold::Ui {
namespace UiSoundManagerTests {

using engine::AudioListener;
using engine::AudioSource;
using engine::Ref;
using Sound = std::shared_ptr<UiSoundManager::ISound>;

constexpr float fullVolume = 1;

// The smallest manager that offers the interface which the reference looks for. Its sound manager
// is empty, because the test only checks that a manager is found.
class TestUiManager final : public Manager, public IUiManager {
 public:
  ENGINE_BASES(TestUiManager, Manager, IUiManager);

  Ref<UiSoundManager> GetSoundManager() const override { return {}; }
};

class UiSoundManagerTest : public tests::ManagerFixture {
 protected:
  UiSoundManagerTest() {
    WriteData("resources/Click.json", R"({ "type": "AudioClip", "length": 0.5 })");
    // "Open" is listed without a clip, which makes it a known sound that stays silent.
    WriteData("resources/ManagerAssets/uisoundmanager.json", R"({ "type": "UiSoundManagerAsset",
        "buttonSoundList": [ { "sound": "Click", "clip": "Click" }, { "sound": "Open" } ] })");
  }

  static Ref<UiManagerReference> CreateReference() {
    return engine::GetService<engine::Scenes>()
        .CreateObject("Reference")
        ->AddComponent<UiManagerReference>();
  }

  // The tests rely on the order: the source at index 0 belongs to the sound that was played first.
  std::vector<Ref<AudioSource>> GetSources() const {
    return Get<UiSoundManager>().GetSceneObject()->GetComponentsInChildren<AudioSource>();
  }
};

TEST_F(UiSoundManagerTest, ReusesSilentAudioSources) {
  StartScene<SceneManager, UiSoundManager>();
  UiSoundManager& sounds = Get<UiSoundManager>();
  const Sound first = sounds.Play(ButtonSound::Click, fullVolume);
  // The first sound is still playing, so this one needs a source of its own.
  const Sound second = sounds.Play(ButtonSound::Click, fullVolume);
  ASSERT_EQ(GetSources().size(), 2u);
  EXPECT_TRUE(first->IsPlaying());

  // Wait until the clip of 0.5 seconds is over.
  RunFrames(6, 0.1);
  // Six frames of 0.1 seconds make 0.6 seconds, which is longer than the clip.
  EXPECT_FALSE(first->IsPlaying());
  const Sound third = sounds.Play(ButtonSound::Click, fullVolume);
  EXPECT_EQ(GetSources().size(), 2u);

  // The third sound uses the first one's source, which the first one must not change any more.
  first->SetVolume(0);
  first->Stop();
  // The old handle must report its own sound, not the third one that now plays on the same source.
  EXPECT_FALSE(first->IsPlaying());
  EXPECT_TRUE(third->IsPlaying());
  // If the old handle still reached the source, its volume would be 0 here.
  EXPECT_EQ(GetSources()[0]->volume, fullVolume);
}

TEST_F(UiSoundManagerTest, MultipliesTheVolumeOfEachSoundByTheManagersVolume) {
  StartScene<SceneManager, UiSoundManager>();
  Get<UiSoundManager>().Play(ButtonSound::Click, 0.8f);
  // This must also reach the sound that is already playing: 0.8 * 0.5 gives 0.4. The next sound
  // starts with 1 * 0.5.
  Get<UiSoundManager>().SetVolume(0.5f);
  Get<UiSoundManager>().Play(ButtonSound::Click, fullVolume);
  EXPECT_FLOAT_EQ(GetSources()[0]->volume, 0.8f * 0.5f);
  EXPECT_FLOAT_EQ(GetSources()[1]->volume, fullVolume * 0.5f);
}

TEST_F(UiSoundManagerTest, PlaysNothingWithoutAClipOrWhileDisabled) {
  StartScene<SceneManager, UiSoundManager>();
  UiSoundManager& sounds = Get<UiSoundManager>();
  const Sound click = sounds.Play(ButtonSound::Click, fullVolume);
  // Even when nothing is played, the result is a handle that can be asked, not a null pointer.
  EXPECT_FALSE(sounds.Play(ButtonSound::Open, fullVolume)->IsPlaying())
      << "This sound has no clip.";
  sounds.SetSoundEnabled(false);
  EXPECT_FALSE(sounds.Play(ButtonSound::Click, fullVolume)->IsPlaying());
  EXPECT_TRUE(click->IsPlaying()) << "Only new sounds are disabled.";
  // Stopping must still work while new sounds are disabled.
  sounds.StopAll();
  EXPECT_FALSE(click->IsPlaying());
}

TEST_F(UiSoundManagerTest, RemovesItsListenerWhenTheSceneHasOne) {
  WriteData("scenes/Loud.json", R"({ "objects": [ { "name": "Ears", "components": [
      { "type": "AudioListener" } ] } ] })");
  StartScene<SceneManager, UiSoundManager>();
  const Ref<engine::SceneObject>& own = Get<UiSoundManager>().GetSceneObject();
  // Playing a sound is what makes the manager add a listener to its own object.
  Get<UiSoundManager>().Play(ButtonSound::Click, fullVolume);
  EXPECT_TRUE(own->GetComponent<AudioListener>()) << "No scene has a listener yet.";
  Get<SceneManager>().LoadSceneAdditive("Loud", nullptr);
  RunFrames(3);
  // The listener must go once the scene is loaded, without waiting for another sound.
  EXPECT_FALSE(own->GetComponent<AudioListener>());
  Get<UiSoundManager>().Play(ButtonSound::Click, fullVolume);
  EXPECT_FALSE(own->GetComponent<AudioListener>()) << "The next sound must use the scene's.";
}

TEST_F(UiSoundManagerTest, AReferenceFindsTheUiManager) {
  StartScene<SceneManager, TestUiManager>();
  EXPECT_TRUE(CreateReference()->GetUiManager());
}

TEST_F(UiSoundManagerTest, AReferenceWithoutAManagerIsEmpty) {
  StartScene<SceneManager>();
  // A missing manager leads to an empty reference, not to an exception.
  EXPECT_FALSE(CreateReference()->GetUiManager());
}

}  // namespace UiSoundManagerTests
}  // namespace Brumbold::Ui
