/*
 * Checks that a second sound manager is destroyed together with its scene object, while the first
 * stays the shared instance.
 */
#include "framework/utilities/audio/sound_manager.h"

#include "tests/application_fixture.h"

namespace Brumbold {
namespace SoundManagerTests {

using SoundManagerTest = tests::ApplicationFixture;

TEST_F(SoundManagerTest, DestroysASecondSoundManager) {
  WriteData("resources/Sfx.json", R"({ "type": "AudioMixerGroup" })");
  WriteData("scenes/First.json", R"({ "objects": [ { "name": "Sound", "components": [
      { "type": "SoundManager", "mixerDictionary": { "UiSfx": "Sfx" } } ] } ] })");
  application_.Start("First");
  // This manager comes from the scene file, so it is in place before the second is added.
  const engine::Ref<SoundManager> first = SoundManager::GetInstance();
  ASSERT_TRUE(first);
  const engine::Ref<engine::SceneObject> second =
      engine::GetService<engine::Scenes>().CreateObject("Second");
  second->AddComponent<SoundManager>();
  RunFrames(1);
  // The reference tests as false once its object is destroyed.
  EXPECT_FALSE(second) << "The object of the second manager must be destroyed.";
  EXPECT_EQ(SoundManager::GetInstance(), first);
}

}  // namespace SoundManagerTests
}  // namespace Brumbold
