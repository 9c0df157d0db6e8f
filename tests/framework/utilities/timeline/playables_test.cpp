#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"
#include "engine/timeline/timeline_director.h"
#include "engine/ui/image.h"
#include "engine/ui/mesh_text.h"
#include "framework/kernel/notification_manager.h"
#include "framework/utilities/timeline/scene_playables.h"
#include "tests/framework/manager_fixture.h"

namespace Brumbold {
namespace PlayablesTests {

// Plays a timeline whose references have the names of their objects.
class PlayablesTest : public tests::ManagerFixture {
 protected:
  // Loads a scene with these objects below "Root", and a timeline with a clip that starts after one
  // second.
  void Start(const std::string& asset, float duration, const std::string& objects,
             const std::string& furtherClips = "") {
    WriteData("resources/Clip.json", asset);
    WriteData("resources/Scene.json",
              R"({ "type": "Timeline", "clips": [ { "asset": "Clip", "start": 1, "duration": )" +
                  std::to_string(duration) + " }" + furtherClips + " ] }");
    WriteData("scenes/First.json", R"({ "objects": [ { "name": "Director", "components": [
        { "type": "TimelineDirector", "timeline": "Scene",
          "references": { "First": "#Root/First", "Root": "#Root" } } ] },
      { "name": "Root", "transform": { "type": "RectTransform", "sizeDelta": [100, 200] },
        "children": [ )" + objects + " ] } ] }");
    application_.Start("First");
    RunFrames(1, 0);
    first_ = GetDirector().FindReference("First");
  }

  // Starts a clip of 5 seconds that shows two bars, which are 20 and 30 high.
  void StartBars() {
    Start(R"({ "type": "CutsceneBarsPlayableAsset", "barsRoot": "Root" })", 5,
          R"({ "name": "First", "transform": { "type": "RectTransform", "sizeDelta": [100, 20] } },
        { "name": "Second", "transform": { "type": "RectTransform", "sizeDelta": [100, 30] } })");
  }

  static engine::TimelineDirector& GetDirector() {
    return *engine::GetService<engine::Scenes>().FindComponent<engine::TimelineDirector>();
  }
  // The time counts from the start of the clip.
  void GoTo(float time) { GetDirector().SetTime(1 + time); }
  // Checks that two overlapping clips show their object until the later one ends.
  void ExpectShownUntilTheLastEnds(const std::string& asset) {
    WriteData("resources/Later.json", asset);
    Start(asset, 2, R"({ "name": "First", "transform": { "type": "RectTransform" },
        "components": [ { "type": "Image" } ] },
      { "name": "Second", "transform": { "type": "RectTransform" } })",
          R"(, { "asset": "Later", "start": 2, "duration": 4 })");
    const engine::Ref<engine::SceneObject> root = first_->GetParent();
    for (const float time : {0.5f, 1.5f, 3.0f}) {
      GoTo(time);
      EXPECT_TRUE(root->IsActiveSelf()) << time;
    }
    GoTo(6);
    EXPECT_FALSE(root->IsActiveSelf());
  }
  // Returns the vertical offset of the bar, which is a child of "Root".
  float GetBarOffset(std::size_t child) const {
    return first_->GetParent()
        ->GetChild(child)
        ->GetTransform()
        .As<engine::RectTransform>()
        ->GetAnchoredPosition()
        .y;
  }

  engine::Ref<engine::SceneObject> first_;
};

TEST_F(PlayablesTest, BarsSlideInAndOut) {
  StartBars();
  // The bars slide during the first and the last second, slowly at first and at the end. With a
  // quarter of a second left, 2 * 0.25² = 0.125 of them is still visible.
  const struct {
    float time;
    float hiddenFraction;
  } rows[] = {{0, 1}, {0.5f, 0.5f}, {1, 0}, {2.5f, 0}, {4, 0}, {4.5f, 0.5f}, {4.75f, 0.875f}};
  for (const auto& row : rows) {
    GoTo(row.time);
    // The first bar is 20 high and hides above the screen, the second is 30 high and hides below
    // it.
    EXPECT_FLOAT_EQ(GetBarOffset(0), 20 * row.hiddenFraction) << row.time;
    EXPECT_FLOAT_EQ(GetBarOffset(1), -30 * row.hiddenFraction) << row.time;
    EXPECT_TRUE(first_->GetParent()->IsActiveSelf());
  }
}

TEST_F(PlayablesTest, BarsSlideByTheirCurrentHeight) {
  StartBars();
  GoTo(0);
  first_->GetComponent<engine::RectTransform>()->SetSizeDelta({100, 40});
  // Half of the bar is visible.
  GoTo(0.5f);
  EXPECT_FLOAT_EQ(GetBarOffset(0), 40 * 0.5f);
}

TEST_F(PlayablesTest, BarsDisappearAfterTheirClip) {
  StartBars();
  GoTo(2.5f);
  EXPECT_TRUE(first_->GetParent()->IsActiveSelf());
  GoTo(6);
  EXPECT_FALSE(first_->GetParent()->IsActiveSelf());
}

TEST_F(PlayablesTest, BarsStayUntilTheLastClipEnds) {
  ExpectShownUntilTheLastEnds(R"({ "type": "CutsceneBarsPlayableAsset", "barsRoot": "Root" })");
}

TEST_F(PlayablesTest, AFadeStaysUntilTheLastClipEnds) {
  ExpectShownUntilTheLastEnds(R"({ "type": "FadeToBlackPlayableAsset", "fadeUi": "First" })");
}

TEST_F(PlayablesTest, AnImageFadesToAColourAndBack) {
  Start(R"({ "type": "FadeToBlackPlayableAsset", "fadeUi": "First", "fadeType": "FadeToFrom",
      "sourceColor": [1, 0, 0, 0], "destinationColor": [0, 0, 1, 1], "resetColor": [0, 1, 0, 1] })",
        2, R"({ "name": "First", "transform": { "type": "RectTransform" },
      "components": [ { "type": "Image" } ] })");
  const engine::Ref<engine::Image> image = first_->GetComponent<engine::Image>();
  // The clip takes 2 seconds. The image has the destination colour in the middle, and the reset
  // colour after the end.
  GoTo(0);
  EXPECT_EQ(image->GetColour(), (engine::Colour{1, 0, 0, 0}));
  GoTo(1);
  EXPECT_EQ(image->GetColour(), (engine::Colour{0, 0, 1, 1}));
  GoTo(3);
  EXPECT_EQ(image->GetColour(), (engine::Colour{0, 1, 0, 1}));
  EXPECT_FALSE(first_->GetParent()->IsActiveSelf()) << "The image must be hidden after the end.";
}

TEST_F(PlayablesTest, ATypedTextFadesInAndOut) {
  Start(R"({ "type": "FadeTypewritePlayableAsset", "textUi": "First", "localisedText": "Hi",
      "parameters": { "letterPause": 0.2, "fadeInTime": 1, "readDelay": 2, "fadeOutTime": 1,
        "targetAlpha": 1 } })",
        6, R"({ "name": "First", "transform": { "type": "RectTransform" },
      "components": [ { "type": "MeshText" } ] })");
  const engine::Ref<engine::TextGraphic> text = first_->GetComponent<engine::TextGraphic>();
  // The text fades in for 1 second, stays for 2 seconds, and fades out for 1 second.
  const float alphaEachHalfSecond[] = {0, 0.5f, 1, 1, 1, 1, 1, 0.5f, 0, 0};
  // The clip starts after one second.
  RunFrames(10, 0.1);
  for (std::size_t index = 0; index < std::size(alphaEachHalfSecond); ++index) {
    EXPECT_NEAR(text->GetColour().alpha, alphaEachHalfSecond[index], 1e-4f)
        << "after " << 0.5 * static_cast<double>(index) << " seconds";
    RunFrames(5, 0.1);
  }
  EXPECT_EQ(text->GetText(), "Hi");

  // The text must also disappear if the timeline jumps from the middle of the fade-in past the end
  // of the clip. GoTo counts from the start of the clip.
  GoTo(0.5f);
  GoTo(9);
  EXPECT_EQ(text->GetColour().alpha, 0);
}

// Moves an object to a height of 8 units within 2 seconds.
constexpr const char* rise = R"({ "type": "AnimationClip", "length": 2, "tracks": [
    { "component": "Transform", "member": "position.y", "curve": [[0, 0, 0, 0], [2, 8, 0, 0]] } ] })";

TEST_F(PlayablesTest, AClipPlayerPlaysTheNamedClip) {
  WriteData("resources/Rise.json", rise);
  Start(R"({ "type": "LegacyAnimationPlayableAsset", "legacyAnimation": "First",
      "animationName": "Lift" })",
        1, R"({ "name": "First", "components": [
      { "type": "ClipPlayer", "clips": { "Lift": "Rise" }, "playsAutomatically": false } ] })");
  // The timeline's clip starts after one second.
  RunFrames(1, 0.9);
  EXPECT_FALSE(first_->GetComponent<engine::ClipPlayer>()->IsPlaying());
  // The animation continues after the timeline's clip has ended.
  RunFrames(6, 0.5);
  constexpr float endOfRise = 8;
  EXPECT_EQ(first_->GetTransform()->GetLocalPosition().y, endOfRise);
}

TEST_F(PlayablesTest, PutsAnimatorsIntoTheLastPoseOfAState) {
  WriteData("resources/Rise.json", rise);
  WriteData("resources/Mover.json", R"({ "type": "AnimatorController", "layers": [ { "states": [
      { "name": "Rest" }, { "name": "Up", "clip": "Rise" } ] } ] })");
  // There is no animator with the name "Gone". The fields `initialised`, `arraySize` and `error`
  // were only used by the editor, and must be ignored.
  Start(R"({ "type": "SetAnimatorStatePlayableAsset", "initialised": true, "arraySize": 2,
      "animatorStates": [ { "error": true, "animator": "Gone", "stateName": "Up" },
      { "animator": "First", "stateName": "Up", "setAndDisable": true } ] })",
        1, R"({ "name": "First", "active": false, "components": [
      { "type": "Animator", "controller": "Mover" } ] })");
  // The clip starts after one second.
  RunFrames(1, 1.5);
  EXPECT_TRUE(first_->IsActiveSelf());
  EXPECT_FALSE(first_->GetComponent<engine::Animator>()->IsEnabled());
  constexpr float endOfRise = 8;
  EXPECT_EQ(first_->GetTransform()->GetLocalPosition().y, endOfRise);
}

TEST_F(PlayablesTest, DestroysObjectsEvenIfAFrameSkipsTheClip) {
  Start(R"({ "type": "DestroyObjectsPlayableAsset", "objectsToDestroy": [
      { "objectReference": "Gone" }, { "objectReference": "First" } ] })",
        0.01f, R"({ "name": "First" })");
  // The clip lasts from 1 to 1.01 seconds.
  RunFrames(1, 0.9);
  EXPECT_TRUE(first_);
  RunFrames(1, 0.5);
  EXPECT_FALSE(first_);
}

TEST_F(PlayablesTest, ATimelineCanSendANotification) {
  WriteData("resources/Clip.json",
            R"({ "type": "NotificationTriggerPlayableAsset", "initialiser": "Managers",
      "notification": "TimelineEnd" })");
  WriteData("resources/Scene.json", R"({ "type": "Timeline", "clips": [ { "asset": "Clip" } ] })");
  StartScene<>();
  std::vector<std::string> endedTimelines;
  initialiser_->GetNotificationManager()->Listen<NotificationTimelineEnd>(
      *initialiser_, [&](const NotificationTimelineEnd& notification) {
        endedTimelines.push_back(notification.timelineId);
      });
  const auto director = engine::GetService<engine::Scenes>()
                            .CreateObject("Intro")
                            ->AddComponent<engine::TimelineDirector>();
  director->timeline =
      engine::GetService<engine::ResourceLibrary>().Load<engine::Timeline>("Scene");
  director->Play();
  // Long enough for the timeline to end.
  RunFrames(12);
  EXPECT_TRUE(endedTimelines.empty()) << "The timeline has no initialiser to notify yet.";
  EXPECT_FALSE(director->IsPlaying());

  director->SetReference("Managers", initialiser_->GetSceneObject());
  director->Play();
  RunFrames(2);
  EXPECT_EQ(endedTimelines, (std::vector<std::string>{"Intro"}));
}

}  // namespace PlayablesTests
}  // namespace Brumbold
