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

class UiSoundManagerTest : public tests::ManagerFixture {
 protected:
  UiSoundManagerTest() {
    WriteData("resources/Click.json", R"({ "type": "AudioClip", "length": 0.5 })");
    WriteData("resources/ManagerAssets/uisoundmanager.json", R"({ "type": "UiSoundManagerAsset",
        "buttonSoundList": [ { "sound": "Click", "clip": "Click" }, { "sound": "Open" } ] })");
  }

  std::vector<Ref<AudioSource>> GetSources() const {
    return Get<UiSoundManager>().GetSceneObject()->GetComponentsInChildren<AudioSource>();
  }
};

TEST_F(UiSoundManagerTest, ReusesSilentAudioSources) {
  StartScene<SceneManager, UiSoundManager>();
  UiSoundManager& sounds = Get<UiSoundManager>();
  const Sound first = sounds.Play(ButtonSound::Click, 0.8f);
  const Sound second = sounds.Play(ButtonSound::Click, 1);
  ASSERT_EQ(GetSources().size(), 2u);
  EXPECT_TRUE(first->IsPlaying());
  sounds.SetVolume(0.5f);
  EXPECT_FLOAT_EQ(GetSources()[0]->volume, 0.4f);

  RunFrames(6);
  EXPECT_FALSE(first->IsPlaying());
  const Sound third = sounds.Play(ButtonSound::Click, 1);
  EXPECT_EQ(GetSources().size(), 2u);
  first->SetVolume(0);
  first->Stop();
  EXPECT_FALSE(first->IsPlaying());
  EXPECT_TRUE(third->IsPlaying());
  EXPECT_FLOAT_EQ(GetSources()[0]->volume, 0.5f);

  EXPECT_FALSE(sounds.Play(ButtonSound::Open, 1)->IsPlaying());
  sounds.SetSoundEnabled(false);
  EXPECT_FALSE(sounds.Play(ButtonSound::Click, 1)->IsPlaying());
  sounds.StopAll();
  EXPECT_FALSE(third->IsPlaying());
}

TEST_F(UiSoundManagerTest, RemovesItsListenerWhenTheSceneHasOne) {
  WriteData("scenes/Loud.json", R"({ "objects": [ { "name": "Ears", "components": [
      { "type": "AudioListener" } ] } ] })");
  StartScene<SceneManager, UiSoundManager>();
  const Ref<engine::SceneObject>& own = Get<UiSoundManager>().GetSceneObject();
  Get<UiSoundManager>().Play(ButtonSound::Click, 1);
  EXPECT_TRUE(own->GetComponent<AudioListener>());
  Get<SceneManager>().LoadSceneAdditive("Loud", nullptr);
  RunFrames(3);
  EXPECT_FALSE(own->GetComponent<AudioListener>());
  Get<UiSoundManager>().Play(ButtonSound::Click, 1);
  EXPECT_FALSE(own->GetComponent<AudioListener>());
}

TEST_F(UiSoundManagerTest, AReferenceWithoutAManagerIsEmpty) {
  StartScene<SceneManager>();
  const Ref<UiManagerReference> reference = engine::GetService<engine::Scenes>()
                                                .CreateObject("Reference")
                                                ->AddComponent<UiManagerReference>();
  EXPECT_FALSE(reference->GetUiManager());
}

}  // namespace UiSoundManagerTests
}  // namespace Brumbold::Ui
