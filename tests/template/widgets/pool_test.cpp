/*
 * Checks how Pool hands out objects made from a source object, takes them back and creates them in
 * advance. The fixture provides a source with an EarnEffect and a parent, and the tests observe
 * the pool through the identity of returned components and the number of waiting objects. The last
 * two tests run frames to follow an EarnEffect and a PooledParticleSystem until they are back in
 * the pool.
 */
#include "template/widgets/pool.h"
#include "engine/base/object_heap.h"
#include "engine/base/services.h"
#include "engine/scene/scenes.h"
#include "engine/world/camera.h"
#include "engine/world/particle_system.h"
#include "template/widgets/earn_effect.h"
#include "template/widgets/pooled_particle_system.h"
#include "tests/application_fixture.h"

namespace Template {
namespace PoolTests {

class Receiver final : public engine::Component, public IEarnEffectTarget {
 public:
  ENGINE_BASES(Receiver, engine::Component, IEarnEffectTarget);

  // The receiver itself returns the effect, so a landing shows both in the counter and in the
  // number of waiting objects.
  void EarnEffectComplete(const engine::Ref<EarnEffect>& effect) override {
    ++completed;
    Pool::Recycle(effect);
  }

  int completed = 0;
};

class PoolTest : public tests::ApplicationFixture {
 protected:
  // The EarnEffect makes the source fit for the pool. An object without such a component is
  // rejected, as the test with "Stone" shows.
  PoolTest() {
    StartEmptyScene();
    source_ = Create("Coin");
    source_->AddComponent<EarnEffect>();
    parent_ = Create("Parent");
  }

  static engine::Ref<engine::SceneObject> Create(const char* name) {
    return engine::GetService<engine::Scenes>().CreateObject(name);
  }
  // Returns how many objects wait in the pool.
  static std::size_t CountWaiting() {
    // The root may not exist yet, which counts as zero. Only objects below its first child are
    // counted, so this suits tests with a single source.
    const auto root = engine::GetService<engine::Scenes>().FindActiveObject("ObjectPool");
    return root ? root->GetChild(0)->GetChildCount() : 0;
  }

  engine::Ref<engine::SceneObject> source_;
  engine::Ref<engine::SceneObject> parent_;
};

TEST_F(PoolTest, ReusesTheLongestWaitingObjectFirst) {
  const auto first = Pool::GetObject<EarnEffect>(source_, parent_);
  const auto second = Pool::GetObject<EarnEffect>(source_, parent_);
  Pool::Recycle(first);
  Pool::Recycle(second);
  // Returning an object again changes nothing.
  Pool::Recycle(first);
  // A second entry for the first object would make this 3.
  EXPECT_EQ(CountWaiting(), 2u);
  EXPECT_FALSE(first->GetSceneObject()->IsActiveSelf());

  // If the repeated return had moved the first object to the end of the queue, the second one
  // would come out here.
  EXPECT_EQ(Pool::GetObject<EarnEffect>(source_, parent_), first);
  EXPECT_TRUE(first->GetSceneObject()->IsActiveInHierarchy());
}

TEST_F(PoolTest, SourceObjectsWithTheSameNameHaveSeparatePools) {
  const auto effect = Pool::GetObject<EarnEffect>(source_, parent_);
  Pool::Recycle(effect);
  const auto otherSource = Create(source_->GetName().c_str());
  otherSource->AddComponent<EarnEffect>();
  // The other source must be asked while the effect is still waiting. A pool that went by name
  // would hand it out here.
  EXPECT_NE(Pool::GetObject<EarnEffect>(otherSource, parent_), effect);
  EXPECT_EQ(Pool::GetObject<EarnEffect>(source_, parent_), effect);
}

TEST_F(PoolTest, SkipsObjectsThatWereDestroyedWhileTheyWaited) {
  const auto effect = Pool::GetObject<EarnEffect>(source_, parent_);
  Pool::Recycle(effect);
  engine::Destroy(effect->GetSceneObject());
  // The frame lets the destruction finish, so that the pool meets a dead entry.
  RunFrames(1);
  EXPECT_TRUE(Pool::GetObject<EarnEffect>(source_, parent_));
}

// The position is given in world space, so the pool must convert it for the parent. Here the
// offset from the parent is (-4, -4, -4), which the scale of 4 reduces to (-1, -1, -1) before the
// rotation is undone.
TEST_F(PoolTest, ReusedObjectsArePlacedLikeNewOnes) {
  const glm::vec3 position(1, 2, 3);
  const glm::quat turn = glm::angleAxis(1.0f, glm::vec3(0, 1, 0));
  parent_->GetTransform()->SetLocalScale(glm::vec3(4));
  parent_->GetTransform()->SetLocalRotation(glm::angleAxis(2.0f, glm::vec3(1, 0, 0)));
  parent_->GetTransform()->SetLocalPosition({5, 6, 7});
  const auto fresh = Pool::GetObject<EarnEffect>(source_, parent_, position, turn);
  EXPECT_NEAR(glm::distance(fresh->GetTransform()->GetPosition(), position), 0, 1e-4);

  // The reused object was last below a parent with a scale of zero.
  const auto flatParent = Create("Flat");
  // A scale of zero can't be divided out again, so an object that derived its new scale from its
  // old parent would end up wrong.
  flatParent->GetTransform()->SetLocalScale(glm::vec3(0));
  const auto used = Pool::GetObject<EarnEffect>(source_, flatParent);
  Pool::Recycle(used);
  // The fresh object is still in use, so only the used one can be returned. Without this
  // assertion, the comparison below might be between two new objects.
  ASSERT_EQ(Pool::GetObject<EarnEffect>(source_, parent_, position, turn), used);

  const engine::Transform& expected = *fresh->GetTransform();
  const engine::Transform& found = *used->GetTransform();
  EXPECT_EQ(found.GetLocalScale(), expected.GetLocalScale());
  EXPECT_EQ(found.GetLocalRotation(), expected.GetLocalRotation());
  EXPECT_EQ(found.GetLocalPosition(), expected.GetLocalPosition());
}

// The effect is destroyed along with its parent, but the test still holds a reference to it.
// Returning that reference must not add an entry.
TEST_F(PoolTest, DoesNotReuseObjectsDestroyedWithTheirParent) {
  const auto effect = Pool::GetObject<EarnEffect>(source_, parent_);
  engine::Destroy(parent_);
  RunFrames(4);
  Pool::Recycle(effect);
  EXPECT_EQ(CountWaiting(), 0u);
}

TEST_F(PoolTest, RejectsObjectsThatCannotBePooled) {
  EXPECT_THROW(Pool::Precache(Create("Stone"), 1), engine::ArgumentError);
  // The rejection must also leave no objects behind.
  EXPECT_EQ(CountWaiting(), 0u);
}

TEST_F(PoolTest, PrecacheCreatesObjectsInAdvance) {
  Pool::Precache(source_, 3);
  EXPECT_EQ(CountWaiting(), 3u);
  // Enough objects are waiting already.
  Pool::Precache(source_, 3);
  Pool::Precache(source_, 0);
  EXPECT_EQ(CountWaiting(), 3u);
  // Fewer than 10 objects are waiting, so 10 more are created, not only the missing 7.
  Pool::Precache(source_, 10);
  EXPECT_EQ(CountWaiting(), 3u + 10u);
}

TEST_F(PoolTest, AnEarnEffectWaitsFliesAndLandsOnce) {
  const auto camera = Create("Camera")->AddComponent<engine::Camera>();
  camera->orthographic = true;
  const auto receiver = Create("Receiver")->AddComponent<Receiver>();
  // The effect is a child of the camera's object, so its local positions below are relative to the
  // camera.
  const auto effect = Pool::GetObject<EarnEffect>(source_, camera->GetSceneObject());
  const glm::vec2 screenCentre = camera->GetPixelRectangle().Size() / 2.0f;
  // Effects fly at a distance of 20 in front of the camera.
  const glm::vec3 start(0, 0, 20);
  const glm::vec3 target(1, 1, 20);
  constexpr float seconds = 1;
  constexpr float startDelay = 0.2f;
  effect->MoveToTarget(*camera, receiver, screenCentre, target, seconds, startDelay);

  // Each frame takes 0.1 seconds.
  RunFrames(1);
  EXPECT_NEAR(glm::distance(effect->GetTransform()->GetLocalPosition(), start), 0, 1e-4)
      << "The effect did not wait.";
  // After 8 frames, 0.8 seconds have passed, 0.6 of them in flight. The limit of 0.3 on the way
  // from x = 0 to 1 leaves room for a flight that isn't linear.
  RunFrames(7);
  EXPECT_GT(effect->GetTransform()->GetLocalPosition().x, 0.3f) << "The effect did not fly.";
  EXPECT_EQ(receiver->completed, 0);
  // The effect lands after startDelay + seconds, in frame 12. It must not land again later.
  RunFrames(12);
  EXPECT_EQ(receiver->completed, 1);
  EXPECT_EQ(CountWaiting(), 1u);
}

TEST_F(PoolTest, ParticlesReturnToThePoolWhenTheyEnd) {
  const auto source = Create("Sparks");
  source->AddComponent<engine::ParticleSystem>()->duration = 0.5f;
  source->AddComponent<PooledParticleSystem>();
  const auto effect = Pool::GetObject<PooledParticleSystem>(source, parent_);
  // The time goes on while the effect is hidden.
  parent_->SetActive(false);
  // Each frame takes 0.1 seconds.
  RunFrames(3);
  // IsActiveSelf() ignores the hidden parent, so it tells whether the effect itself was switched
  // off. After 0.3 of its 0.5 seconds it must still be on, and after 0.7 it must be off.
  EXPECT_TRUE(effect->GetSceneObject()->IsActiveSelf());
  RunFrames(4);
  EXPECT_FALSE(effect->GetSceneObject()->IsActiveSelf());
  // Being inactive doesn't prove that the effect was returned, but getting the same one again
  // does.
  EXPECT_EQ(Pool::GetObject<PooledParticleSystem>(source, parent_), effect);
}

}  // namespace PoolTests
}  // namespace Template
