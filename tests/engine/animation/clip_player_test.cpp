#include "engine/animation/clip_player.h"

#include "engine/assets/instantiate.h"
#include "engine/assets/resource_library.h"
#include "engine/maths/rotation.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"
#include "tests/application_fixture.h"

namespace engine {
namespace ClipPlayerTests {

enum class Mood { Calm, Wild };
ENGINE_ENUMERATION(Mood, Calm, Wild);

// Has one member of each type that a clip can animate.
class Lamp final : public Component {
 public:
  static void Describe(TypeBuilder<Lamp>& type) {
    type.Base<Component>();
    type.Property("power", &Lamp::GetPower, &Lamp::SetPower);
    ENGINE_MEMBERS(Lamp, colour, count, mood, label, picture);
    type.Method("Trigger", &Lamp::Trigger);
  }

  float GetPower() const { return power_; }
  void SetPower(float power) {
    power_ = power;
    ++changes;
  }
  void Trigger(const std::string& text) { heard.push_back(text); }

  int changes = 0;
  Colour colour = white;
  int count = 0;
  Mood mood = Mood::Calm;
  std::string label;
  Ref<TextAsset> picture;
  std::vector<std::string> heard;

 private:
  float power_ = 0;
};
ENGINE_REGISTER_TYPE(Lamp);

class ClipPlayerTest : public tests::ApplicationFixture {
 protected:
  ClipPlayerTest() {
    // Moves the object from x = 0 to x = 1 in one second. Also turns the hand by 90 degrees.
    WriteData("resources/Animation/Wave.json", R"({ "type": "AnimationClip", "length": 1,
      "tracks": [
        { "component": "Transform", "member": "position.x", "curve": [[0, 0, 1, 1], [1, 1, 1, 1]] },
        { "path": "Arm/Hand", "component": "Transform", "member": "rotation.z",
          "curve": [[0, 0, 90, 90], [1, 90, 90, 90]] },
        { "path": "Gone", "component": "Transform", "member": "scale.y", "curve": [[0, 2, 0, 0]] }
      ] })");
    WriteData("resources/Moon.txt", "moon");
    WriteData("resources/Glow.json", R"({ "type": "AnimationClip", "tracks": [
      { "component": "Lamp", "member": "power", "curve": [[0, 0, 8, 8], [1, 8, 8, 8]] },
      { "component": "Lamp", "member": "colour.alpha", "curve": [[0, 1, -1, -1], [1, 0, -1, -1]] },
      { "component": "Lamp", "member": "colour.red", "steps": [[0, 0.25]] },
      { "component": "Lamp", "member": "count", "curve": [[0, 0, 7, 7], [1, 7, 7, 7]] },
      { "component": "Lamp", "member": "mood", "steps": [[0, "Calm"], [0.5, "Wild"]] },
      { "component": "Lamp", "member": "label", "steps": [[0.5, "late"]] },
      { "component": "Lamp", "member": "picture", "steps": [[0, null], [0.5, "Moon"]] },
      { "component": "Lamp", "member": "enabled", "steps": [[0, false]] },
      { "path": "Arm", "member": "active", "steps": [[0, true], [0.5, false]] } ] })");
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
  // How far the clip "Wave" has moved the object: 0 at the clip's start, 1 at its end.
  float GetProgress() const { return object_->GetTransform()->GetPosition().x; }

  Ref<SceneObject> object_;
  Ref<SceneObject> hand_;
  Ref<ClipPlayer> player_;
  Ref<AnimationClip> clip_;
};

TEST_F(ClipPlayerTest, MovesObjectsAndStopsAtTheLastPose) {
  // Within one second, the clip moves the object from x = 0 to x = 1 and turns its hand by 90
  // degrees.
  player_->Play();
  RunFrames(2, 0.25);
  EXPECT_FLOAT_EQ(GetProgress(), 0.5f);
  EXPECT_EQ(object_->GetTransform()->GetPosition().y, 5)
      << "An axis without a curve must keep its value.";
  const glm::vec3 right = hand_->GetTransform()->GetRight();
  EXPECT_NEAR(right.x, right.y, 1e-5f) << "The hand must be turned by 45 degrees.";
  EXPECT_TRUE(player_->IsPlaying());
  RunFrames(3, 0.25);
  EXPECT_FLOAT_EQ(GetProgress(), 1);
  EXPECT_FALSE(player_->IsPlaying());
}

TEST_F(ClipPlayerTest, PlaysAFinishedClipFromTheStartAgain) {
  player_->Play();
  RunFrames(5, 0.25);
  EXPECT_FALSE(player_->IsPlaying()) << "The clip takes only one second.";
  player_->Play();
  RunFrames(1, 0.25);
  EXPECT_FLOAT_EQ(GetProgress(), 0.25f);
}

TEST_F(ClipPlayerTest, LoopsAndPlaysBackwards) {
  // The clip takes one second, so the second loop has begun after 1.25 seconds.
  clip_->loops = true;
  player_->Play();
  RunFrames(5, 0.25);
  EXPECT_FLOAT_EQ(GetProgress(), 0.25f);

  // Go back by 0.5 seconds in each frame. The first one passes the start and continues at the end.
  player_->GetState("Wave").speed = -2;
  RunFrames(1, 0.25);
  EXPECT_FLOAT_EQ(GetProgress(), 0.75f);
  // Without looping, it stops at the start.
  clip_->loops = false;
  RunFrames(2, 0.25);
  EXPECT_FLOAT_EQ(GetProgress(), 0);
  EXPECT_FALSE(player_->IsPlaying());
}

TEST_F(ClipPlayerTest, PlaysOneClipAtATime) {
  ClipPlayer::State& other = player_->AddClip(InstantiateAs(clip_), "Other");
  player_->Play();
  EXPECT_TRUE(player_->GetState("Wave").enabled);
  player_->Play(other);
  EXPECT_FALSE(player_->GetState("Wave").enabled);
  EXPECT_TRUE(other.enabled);
}

TEST_F(ClipPlayerTest, ThrowsIfAClipIsMissing) {
  EXPECT_THROW(player_->GetState("Missing"), KeyNotFoundError);
}

TEST_F(ClipPlayerTest, CopiesPlayTheSameClipsOnTheirOwnObject) {
  ClipPlayer::State& other = player_->AddClip(InstantiateAs(clip_), "Other");
  player_->Play(other);
  const Ref<ClipPlayer> copy = InstantiateAs(player_);
  EXPECT_TRUE(copy->GetState("Wave").enabled)
      << "The copy must play its default clip automatically.";
  EXPECT_EQ(copy->GetState("Other").GetClip(), other.GetClip());
  copy->GetState("Wave").SetNormalisedTime(0.5f);
  copy->Sample();
  EXPECT_FLOAT_EQ(copy->GetTransform()->GetPosition().x, 0.5f);
  EXPECT_FLOAT_EQ(GetProgress(), 0) << "The original object must not move.";
}

TEST_F(ClipPlayerTest, AnimatesMembersOfEveryType) {
  // Within one second, the clip "Glow" changes the power from 0 to 8, the alpha from 1 to 0 and the
  // count from 0 to 7. From its start, the red is 0.25 and the lamp is disabled. After half a
  // second, the mood becomes Wild, the label "late" and the picture "Moon", and the arm with the
  // hand is deactivated.
  const Ref<Lamp> lamp = object_->AddComponent<Lamp>();
  ClipPlayer::State& state =
      player_->AddClip(GetService<ResourceLibrary>().Load<AnimationClip>("Glow"), "Glow");
  lamp->label = "early";
  state.enabled = true;

  state.SetNormalisedTime(0.25f);
  player_->Sample();
  EXPECT_FLOAT_EQ(lamp->GetPower(), 2);
  EXPECT_EQ(lamp->changes, 1) << "The setter must be called once.";
  EXPECT_EQ(lamp->colour, (Colour{0.25f, 1, 1, 0.75f}));
  EXPECT_EQ(lamp->count, 2) << "1.75 must be rounded.";
  EXPECT_EQ(lamp->mood, Mood::Calm);
  EXPECT_EQ(lamp->label, "early") << "The label must not change before its first key.";
  EXPECT_FALSE(lamp->picture);
  EXPECT_FALSE(lamp->IsEnabled());
  EXPECT_TRUE(hand_->IsActiveInHierarchy());

  state.SetNormalisedTime(0.5f);
  player_->Sample();
  EXPECT_EQ(lamp->mood, Mood::Wild);
  EXPECT_EQ(lamp->label, "late");
  ASSERT_TRUE(lamp->picture);
  EXPECT_EQ(lamp->picture->bytes, "moon");
  EXPECT_FALSE(hand_->IsActiveInHierarchy());
}

TEST_F(ClipPlayerTest, WeightMovesNumbersOnlyPartOfTheWay) {
  const Ref<Lamp> lamp = object_->AddComponent<Lamp>();
  lamp->SetPower(4);
  ClipPlayer::State& state =
      player_->AddClip(GetService<ResourceLibrary>().Load<AnimationClip>("Glow"), "Glow");
  state.enabled = true;
  state.SetNormalisedTime(1);  // The clip ends with a power of 8.
  state.weight = 0.25f;
  player_->Sample();
  EXPECT_FLOAT_EQ(lamp->GetPower(), 5) << "The power must be a quarter of the way from 4 to 8.";
}

TEST_F(ClipPlayerTest, ChangingOneAngleKeepsTheOthers) {
  const auto track = [](const char* angle, float from, float to) {
    return AnimationClip::Track{
        "Arm/Hand", "Transform", angle, AnimationCurve::Linear(0, from, 1, to), {}};
  };
  // The rotation by -160 degrees about X can also be written as {340, 180, 180}. If the angles were
  // calculated from the rotation, the other two would change.
  const Ref<AnimationClip> side = CreateDataAsset<AnimationClip>();
  side->tracks = {track("rotation.y", 0, 40)};
  clip_->tracks = {track("rotation.x", -160, -160)};
  player_->AddClip(side, "side").enabled = true;
  player_->AddClip(clip_, "up").enabled = true;
  for (int frame = 1; frame < 4; ++frame) {
    RunFrames(1, 0.25);
    const float sideAngle = 10.0f * static_cast<float>(frame);  // A quarter of 40 in each frame.
    EXPECT_LT(AngleBetween(hand_->GetTransform()->GetLocalRotation(),
                           RotationFromEuler({-160, sideAngle, 0})),
              0.1f)
        << "frame " << frame;
  }
}

TEST_F(ClipPlayerTest, BlendsRotationsTheShortWay) {
  const auto track = [](const char* angle, float value) {
    return AnimationClip::Track{
        "Arm/Hand", "Transform", angle, AnimationCurve::Constant(value), {}};
  };
  const Ref<Transform> hand = hand_->GetTransform();
  struct Case {
    const char* description;
    glm::vec3 from;
    glm::vec3 to;
    glm::vec3 halfway;
  };
  const Case cases[] = {
      {"through 0 degrees", {-30, 0, 0}, {30, 0, 0}, {0, 0, 0}},
      {"through 180 degrees", {0, 170, 0}, {0, -170, 0}, {0, 180, 0}},
      {"between two notations of the same rotation", {0, 0, 0}, {180, 180, 180}, {0, 0, 0}}};
  for (const Case& turn : cases) {
    hand->SetLocalRotation(RotationFromEuler(turn.from));
    clip_->tracks = {track("rotation.x", turn.to.x), track("rotation.y", turn.to.y),
                     track("rotation.z", turn.to.z)};
    // This replaces the state of the previous case, which still animates the old tracks.
    ClipPlayer::State& state = player_->AddClip(clip_, "turn");
    state.enabled = true;
    state.weight = 0.5f;
    player_->Sample();
    EXPECT_LT(AngleBetween(hand->GetLocalRotation(), RotationFromEuler(turn.halfway)), 0.1f)
        << turn.description;
  }
}

TEST_F(ClipPlayerTest, ReportsInvalidTracksAndPlaysTheRest) {
  // Each track has a path, a component, a member, a curve and steps.
  const std::vector<AnimationClip::Track> invalidTracks = {
      {"", "Lamp", "power", {}, {}},            // The object has no such component.
      {"", "Transform", "power", {}, {}},       // The component has no such member.
      {"", "Transform", "position.w", {}, {}},  // The member has no such part.
      {"", "", "active", {}, {{0, "7"}}}};      // The value has the wrong type.
  clip_->tracks = invalidTracks;
  clip_->tracks.push_back({"", "Transform", "position.y", AnimationCurve::Constant(3), {}});
  player_->Play();
  RunFrames(1);
  EXPECT_EQ(TakeExceptions().size(), invalidTracks.size());
  EXPECT_EQ(object_->GetTransform()->GetPosition().y, 3) << "The valid track must still be played.";
}

TEST_F(ClipPlayerTest, RaisesEachEventOncePerLoop) {
  clip_->events = {{1, "Trigger", "end"},
                   {0, "Trigger", "start"},
                   {0.5f, "Trigger", "middle"},
                   {0.5f, "Unknown", ""}};  // No component has this method, so nothing happens.
  const Ref<Lamp> lamp = object_->AddComponent<Lamp>();
  using Texts = std::vector<std::string>;
  const auto takeHeard = [&lamp] { return std::exchange(lamp->heard, {}); };
  player_->Play();
  RunFrames(1, 0.25);
  EXPECT_EQ(takeHeard(), Texts{"start"});
  RunFrames(2, 0.25);
  EXPECT_EQ(takeHeard(), Texts{"middle"});
  RunFrames(3, 0.25);
  EXPECT_EQ(takeHeard(), Texts{"end"}) << "The clip must not start again.";

  clip_->loops = true;
  player_->Play();
  RunFrames(1, 0.75);
  EXPECT_EQ(takeHeard(), (Texts{"start", "middle"}));
  // This frame passes the end of the first loop and the start of the second one.
  RunFrames(1, 0.5);
  EXPECT_EQ(takeHeard(), (Texts{"end", "start"}));
}

}  // namespace ClipPlayerTests
}  // namespace engine
