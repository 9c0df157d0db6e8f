/*
 * Drives audio source handles through a simulated scene and checks when a clip starts, ends, is
 * cancelled and can play again. The fixture writes a one-second clip, starts a scene with an asset
 * manager and records the handles' complete and cancel events in one list, which the tests compare
 * in order. Time moves on through RunFrames, so a newly requested clip is still loading until a
 * frame has run. Two later tests use an asset cache and a component locator instead.
 */
#include "framework/utilities/audio/audio_source_handle.h"

#include <string>
#include <vector>

#include "engine/base/object_heap.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/scene_manager.h"
#include "tests/framework/manager_fixture.h"

namespace Brumbold {
namespace AudioSourceHandleTests {

using AssetManagement::AssetManager;
using Events = std::vector<std::string>;

// A component locator that adds components to its own scene object. The test doesn't use its other
// functions.
class Speaker final : public EngineBehaviour, public Hierarchy::IComponentLocator {
 public:
  static void Describe(engine::TypeBuilder<Speaker>& type) { type.Base<EngineBehaviour>(); }

  using Hierarchy::IComponentLocator::AcquireComponent;

  glm::vec3 GetPosition() const override { return place_.GetPosition(); }
  glm::quat GetRotation() const override { return place_.GetRotation(); }
  glm::vec3 GetScale() const override { return place_.GetScale(); }
  Maths::Normal GetForward() const override { return place_.GetForward(); }
  void SetPosition(const glm::vec3& position) override { place_.SetPosition(position); }
  void SetRotation(const glm::quat& rotation) override { place_.SetRotation(rotation); }
  void SetScale(const glm::vec3& scale) override { place_.SetScale(scale); }
  engine::Ref<engine::SceneObject> InstantiateChild(
      const engine::Ref<engine::SceneObject>&) override {
    return {};
  }
  engine::Ref<engine::SceneObject> InstantiateChild(const engine::Ref<engine::SceneObject>&,
                                                    const glm::vec3&, const glm::quat&) override {
    return {};
  }
  // Adds a new component on each call instead of looking for an existing one. It lands on the
  // object that holds the Speaker, which is `parent_` in these tests, so GetSource finds it there.
  engine::Ref<engine::Component> AcquireComponent(const engine::Type& type) override {
    return GetSceneObject()->AddComponent(type);
  }
  void LinkChild(const engine::Ref<engine::Transform>&) override {}

 private:
  // Holds the position, rotation and scale for the functions above, so moving a Speaker leaves the
  // transform of its scene object alone.
  Hierarchy::DummyLocator place_{glm::vec3(0)};
};

class AudioSourceHandleTest : public tests::ManagerFixture {
 protected:
  AudioSourceHandleTest() {
    WriteData("resources/Bell.json", R"({ "type": "AudioClip", "length": 1 })");
    StartScene<SceneManager, AssetManager>();
    parent_ = engine::GetService<engine::Scenes>().CreateObject("Belfry");
    properties_->volume = 0.5f;
  }

  // Creates a handle whose events are added to `raisedEvents_`. The clip is loaded in the next
  // frame.
  engine::Ref<AudioSourceHandle> Create(float delay = noDelay,
                                        PlayOnLoad playOnLoad = PlayOnLoad::Yes) {
    return Watch(
        AudioSourceHandle::Create(Get<AssetManager>(), properties_, parent_, delay, playOnLoad));
  }
  // The handlers are added after the handle exists, so an event raised inside Create would not be
  // recorded. They come before any handler that a test adds itself.
  engine::Ref<AudioSourceHandle> Watch(const engine::Ref<AudioSourceHandle>& handle) {
    handle->OnComplete().Add([this](const auto&) { raisedEvents_.push_back("complete"); });
    handle->OnCancel().Add([this](const auto&) { raisedEvents_.push_back("cancel"); });
    return handle;
  }
  engine::Ref<engine::AudioSource> GetSource() const {
    return parent_->GetComponent<engine::AudioSource>();
  }

  static constexpr float noDelay = 0;

  // The pointer is const but the properties are not: a test can change them before it calls
  // Create, and its handles share them.
  const std::shared_ptr<AudioClipProperties> properties_ =
      std::make_shared<AudioClipProperties>("Bell", 0.0f, false);
  engine::Ref<engine::SceneObject> parent_;
  Events raisedEvents_;
};

TEST_F(AudioSourceHandleTest, PlaysTheClipAfterLoadingAndDelay) {
  constexpr float delay = 0.5f;
  const engine::Ref<AudioSourceHandle> handle = Create(delay);
  EXPECT_EQ(handle->GetName(), "Bell");
  // This call must not replace the delay either. Without the delay the clip would end after one
  // second, and the check at 1.4 seconds below would fail.
  handle->Play(noDelay);
  EXPECT_FALSE(handle->IsPlaying()) << "Play does nothing while the clip is being loaded.";
  // The clip is loaded in this frame, and starts by itself because of PlayOnLoad::Yes.
  RunFrames(1);
  EXPECT_TRUE(handle->IsPlaying());
  EXPECT_EQ(GetSource()->volume, properties_->volume);
  EXPECT_EQ(GetSource()->spatialBlend, properties_->spatialBlend);
  // The delay and the clip, which is one second long, take 1.5 seconds together.
  RunFrames(2, 0.7);
  EXPECT_TRUE(handle->IsPlaying());
  // The two frames of 0.7 seconds make 1.4, just short of the end at 1.5. These two bring the
  // total to 1.8, so the clip ends here.
  RunFrames(2, 0.2);
  EXPECT_EQ(raisedEvents_, (Events{"complete"}));
}

TEST_F(AudioSourceHandleTest, CanPlayAgainAfterTheEnd) {
  const engine::Ref<AudioSourceHandle> handle = Create();
  RunFrames(3, 1);
  EXPECT_EQ(raisedEvents_, (Events{"complete"}));
  // The second call restarts the clip, so it only ends once.
  handle->Play(noDelay);
  handle->Play(noDelay);
  EXPECT_TRUE(handle->IsPlaying());
  RunFrames(3, 1);
  EXPECT_EQ(raisedEvents_, (Events{"complete", "complete"}));
}

TEST_F(AudioSourceHandleTest, AHandlerCanReplayOrDisposeOfTheHandle) {
  const engine::Ref<AudioSourceHandle> handle = Create();
  // `raisedEvents_` already contains the event that is being handled. So this replays the clip
  // after its first end, and disposes of the handle after the second.
  handle->OnComplete().Add([&](const engine::Ref<IAudioHandle>& ended) {
    if (raisedEvents_.size() == 1) {
      ended->Play(noDelay);
    } else {
      // Disposes of the handle while its own OnComplete is being raised. The clip has already
      // ended, yet this still adds "cancel" as the third event.
      handle->Dispose();
    }
  });
  RunFrames(5, 1);
  EXPECT_EQ(raisedEvents_, (Events{"complete", "complete", "cancel"}));
}

TEST_F(AudioSourceHandleTest, CancellingStopsAndReleasesTheClip) {
  properties_->releaseClipOnCancel = true;
  const engine::Ref<AudioSourceHandle> handle = Create();
  RunFrames(1);
  EXPECT_TRUE(handle->Cancel());
  EXPECT_FALSE(handle->IsPlaying());
  EXPECT_FALSE(GetSource()->clip);
  // Two seconds are longer than the clip, so an end that was still pending would show up in the
  // list.
  RunFrames(2, 1);
  EXPECT_EQ(raisedEvents_, (Events{"cancel"}))
      << "A cancelled clip must not raise OnComplete, too.";
}

TEST_F(AudioSourceHandleTest, DoesNotPlayAClipThatWasCancelledWhileLoading) {
  const engine::Ref<AudioSourceHandle> cancelled = Create();
  EXPECT_TRUE(cancelled->Cancel());
  // Destroying a handle cancels its clip, too.
  engine::Destroy(Create());
  // Gives the clip time to load, so a handle that ignored its cancellation would start now.
  RunFrames(2);
  EXPECT_FALSE(cancelled->IsPlaying());
  EXPECT_EQ(raisedEvents_, (Events{"cancel", "cancel"}));
}

TEST_F(AudioSourceHandleTest, IsCancelledWhenItsParentIsDestroyed) {
  const engine::Ref<AudioSourceHandle> playing = Create();
  RunFrames(1);
  // No frame runs after this, so the second handle is still loading when the parent is destroyed,
  // while the first is already playing. Each adds one "cancel".
  const engine::Ref<AudioSourceHandle> loading = Create();
  engine::GetService<engine::ObjectHeap>().DestroyNow(parent_);
  RunFrames(3);
  EXPECT_FALSE(playing->IsPlaying());
  EXPECT_FALSE(loading->IsPlaying());
  EXPECT_EQ(raisedEvents_, (Events{"cancel", "cancel"}));
}

TEST_F(AudioSourceHandleTest, CannotPlayAClipThatTheCacheDoesNotHave) {
  // Nothing is loaded into this cache. The file for "Bell" exists, but Create throws at once
  // instead of loading it.
  const auto cache = AssetManagement::AssetCache::Create(*initialiser_);
  const engine::Ref<Hierarchy::IComponentLocator> locator =
      parent_->AddComponent<Speaker>().As<Hierarchy::IComponentLocator>();
  EXPECT_THROW(AudioSourceHandle::Create(*cache, properties_, locator, noDelay, PlayOnLoad::Yes),
               engine::KeyNotFoundError);
}

TEST_F(AudioSourceHandleTest, PlaysACachedClipAtALocatorUntilTheHandleIsDestroyed) {
  const auto cache = AssetManagement::AssetCache::Create(*initialiser_);
  const engine::Ref<Hierarchy::IComponentLocator> locator =
      parent_->AddComponent<Speaker>().As<Hierarchy::IComponentLocator>();
  AssetManagement::AssetNameGathering names;
  names.Add("Bell");
  cache->LoadAssets(names, {});
  RunFrames(1);
  const engine::Ref<AudioSourceHandle> handle =
      Watch(AudioSourceHandle::Create(*cache, properties_, locator, noDelay, PlayOnLoad::Yes));
  // The clip is already in the cache, so it plays without a frame in between, unlike a clip from
  // the asset manager.
  EXPECT_TRUE(handle->IsPlaying());
  ASSERT_TRUE(GetSource()) << "The audio source must be on the locator's object.";
  engine::Destroy(handle);
  RunFrames(1);
  EXPECT_FALSE(GetSource()->IsPlaying()) << "Destroying the handle must stop the clip.";
  EXPECT_EQ(raisedEvents_, (Events{"cancel"}));
}

TEST(DummyLocatorTest, FacesForwardByDefault) {
  EXPECT_EQ(Hierarchy::DummyLocator(glm::vec3(0)).GetForward(), Maths::Normal::forward);
}

}  // namespace AudioSourceHandleTests
}  // namespace Brumbold
