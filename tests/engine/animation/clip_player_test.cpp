#include "engine/animation/clip_player.h"

#include "engine/object/instantiate.h"
#include "engine/object/resource_library.h"
#include "tests/application_fixture.h"

namespace engine {
namespace ClipPlayerTests {

class ClipPlayerTest : public tests::ApplicationFixture {
 protected:
  ClipPlayerTest() {
    WriteData("resources/Animation/Wave.json", R"({ "type": "AnimationClip", "length": 1,
      "tracks": [
        { "property": "Position", "x": [[0, 0, 4, 4], [1, 4, 4, 4]] },
        { "path": "Arm/Hand", "property": "Rotation", "z": [[0, 0, 90, 90], [1, 90, 90, 90]] },
        { "path": "Gone", "property": "Scale", "y": [[0, 2, 0, 0]] } ] })");
    StartEmptyScene();
    object_ = Create("Player", nullptr);
    hand_ = Create("Hand", Create("Arm", object_));
    object_->GetTransform()->SetLocalPosition({0, 5, 0});
    player_ = object_->AddComponent<ClipPlayer>();
    clip_ = GetService<ResourceLibrary>().Load<AnimationClip>("Animation/Wave");
    player_->SetClip(clip_);
  }

  static Ref<SceneObject> Create(const std::string& name, const Ref<SceneObject>& parent) {
    const Ref<SceneObject> object = GetService<Scenes>().CreateObject(name);
    object->SetParent(parent);
    return object;
  }
  float GetX() const { return object_->GetTransform()->GetPosition().x; }

  Ref<SceneObject> object_;
  Ref<SceneObject> hand_;
  Ref<ClipPlayer> player_;
  Ref<AnimationClip> clip_;
};

TEST_F(ClipPlayerTest, AClipMovesItsObjectsAndEndsInItsLastPose) {
  player_->Play();
  RunFrames(2, 0.25);
  EXPECT_FLOAT_EQ(GetX(), 2);
  EXPECT_EQ(object_->GetTransform()->GetPosition().y, 5) << "an axis without a curve stays";
  const glm::vec3 right = hand_->GetTransform()->GetRight();
  EXPECT_NEAR(right.x, right.y, 1e-5f) << "turned by 45 degrees";
  EXPECT_TRUE(player_->IsPlaying());
  RunFrames(3, 0.25);
  EXPECT_FLOAT_EQ(GetX(), 4);
  EXPECT_FALSE(player_->IsPlaying());

  player_->Play();
  RunFrames(1, 0.25);
  EXPECT_FLOAT_EQ(GetX(), 1) << "it begins anew";
}

TEST_F(ClipPlayerTest, LoopsAndPlaysBackwards) {
  clip_->loops = true;
  player_->Play();
  RunFrames(5, 0.25);
  EXPECT_FLOAT_EQ(GetX(), 1);
  ClipPlayer::State& state = player_->GetState("Wave");
  state.speed = -2;
  RunFrames(1, 0.25);
  EXPECT_FLOAT_EQ(GetX(), 3);
  clip_->loops = false;
  RunFrames(2, 0.25);
  EXPECT_FLOAT_EQ(GetX(), 0);
  EXPECT_FALSE(player_->IsPlaying());
}

TEST_F(ClipPlayerTest, OneClipPlaysAtATimeAndACopyKeepsThemAll) {
  ClipPlayer::State& other = player_->AddClip(InstantiateAs(clip_), "Other");
  player_->Play();
  player_->Play(other);
  EXPECT_FALSE(player_->GetState("Wave").enabled);
  EXPECT_THROW(player_->GetState("Missing"), KeyNotFoundError);

  const Ref<ClipPlayer> copy = InstantiateAs(player_);
  EXPECT_TRUE(copy->IsPlaying()) << "by itself, with the default clip";
  EXPECT_EQ(copy->GetState("Other").GetClip(), other.GetClip());
  copy->GetState("Wave").SetNormalisedTime(0.5f);
  copy->Sample();
  EXPECT_FLOAT_EQ(copy->GetTransform()->GetPosition().x, 2);
  EXPECT_FLOAT_EQ(GetX(), 0);
}

}  // namespace ClipPlayerTests
}  // namespace engine
