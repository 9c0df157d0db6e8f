#include "engine/scene/transform.h"
#include "framework/utilities/animation/animation_helper.h"
#include "framework/utilities/animation/animation_typewrite.h"
#include "tests/application_fixture.h"

namespace Brumbold {
namespace AnimationHelpersTests {

constexpr float characterPause = 0.25f;

// Updates the typewriter several times, each time by half a pause, and returns the revealed text.
std::string UpdateByHalfPauses(AnimationTypewrite& typewrite, int updates) {
  for (int index = 0; index < updates; ++index) {
    typewrite.Update(characterPause / 2);
  }
  return std::string(typewrite.GetText());
}

TEST(AnimationTypewriteTest, RevealsOneCharacterAfterEachPause) {
  // In UTF-8, the euro sign has several bytes. They must appear together.
  AnimationTypewrite typewrite("a€b", characterPause);
  typewrite.Play();
  // An update reveals a character if more than one pause had passed before it. The first three
  // updates begin after 0, 0.5 and 1 pauses, the fourth one after 1.5 pauses.
  EXPECT_EQ(UpdateByHalfPauses(typewrite, 3), "");
  EXPECT_EQ(UpdateByHalfPauses(typewrite, 1), "a");
  EXPECT_EQ(UpdateByHalfPauses(typewrite, 1), "a");
  EXPECT_EQ(UpdateByHalfPauses(typewrite, 1), "a€");
  EXPECT_FALSE(typewrite.IsComplete());
  EXPECT_EQ(UpdateByHalfPauses(typewrite, 2), "a€b");
  EXPECT_TRUE(typewrite.IsComplete());
}

TEST(AnimationTypewriteTest, MeasuresOnlyThePlayingTime) {
  AnimationTypewrite typewrite("a", characterPause);
  typewrite.Update(10);
  EXPECT_EQ(typewrite.GetTotalDuration(), 0) << "The animation has not been started yet.";
  typewrite.Play();
  // An update reveals a character if more than one pause had passed before it. The fourth update is
  // the first of these. It completes the text, so the time of the other five doesn't count.
  UpdateByHalfPauses(typewrite, 9);
  EXPECT_EQ(typewrite.GetTotalDuration(), 4 * (characterPause / 2));
}

TEST(AnimationTypewriteTest, RestartingPlaysANewTextButRewindingStops) {
  AnimationTypewrite typewrite("a", characterPause);
  typewrite.Restart("xy");
  // After a restart, the pause before the first character is already over. But the first update
  // only starts the clock, so the character appears in the second one.
  EXPECT_EQ(UpdateByHalfPauses(typewrite, 1), "");
  EXPECT_EQ(UpdateByHalfPauses(typewrite, 1), "x");
  typewrite.Rewind();
  EXPECT_EQ(UpdateByHalfPauses(typewrite, 9), "") << "The text must not play again.";
}

TEST(AnimationTypewriteTest, ANegativePauseRevealsTheWholeTextImmediately) {
  AnimationTypewrite typewrite("text", -1);
  EXPECT_TRUE(typewrite.IsComplete());
  typewrite.Restart("other");
  typewrite.Update(1);
  EXPECT_EQ(typewrite.GetText(), "other");
  EXPECT_EQ(typewrite.GetTotalDuration(), 0) << "Without pauses, the animation takes no time.";
}

class AnimationHelperTest : public tests::ApplicationFixture {
 protected:
  AnimationHelperTest() {
    StartEmptyScene();
    player_ = engine::GetService<engine::Scenes>()
                  .CreateObject("Ball")
                  ->AddComponent<engine::ClipPlayer>();
    const auto clip = engine::CreateDataAsset<engine::AnimationClip>();
    clip->length = 2;
    // The object rises by 4 per second.
    clip->tracks.push_back(
        {"", "Transform", "position.y", engine::AnimationCurve::Linear(0, 0, 2, 8), {}});
    player_->AddClip(clip, "Throw");
  }
  float GetY() const { return player_->GetTransform()->GetPosition().y; }

  engine::Ref<engine::ClipPlayer> player_;
};

TEST_F(AnimationHelperTest, SamplesAPoseThenKeepsPlayingOrStops) {
  using AnimationHelper::AfterSample;
  engine::ClipPlayer::State& state = player_->GetState("Throw");
  // The object rises by 4 per second. The clip takes 2 seconds, so a quarter of it is half a
  // second.
  AnimationHelper::SampleAnimationNormalizedTime(*player_, state, 0.25f, AfterSample::KeepPlaying);
  EXPECT_FLOAT_EQ(GetY(), 2);
  EXPECT_TRUE(player_->IsPlaying());
  AnimationHelper::SampleAnimationTime(*player_, state, 1, AfterSample::Stop);
  EXPECT_FLOAT_EQ(GetY(), 4);
  EXPECT_FALSE(player_->IsPlaying());
}

TEST_F(AnimationHelperTest, ConvertsAClipToASpline) {
  constexpr int segments = 4;
  const Maths::HermiteSpline3 spline =
      AnimationHelper::ConvertAnimationToHermiteSpline(*player_, "Throw", segments);
  ASSERT_EQ(spline.end() - spline.begin(), segments + 1);
  // The object rises to 8 within the clip, so by 2 in each segment. The gradient is the direction
  // in which the object looks. The clip doesn't change it.
  int index = 0;
  for (const Maths::HermiteSpline3::Node& node : spline) {
    EXPECT_FLOAT_EQ(node.value.y, 2.0f * static_cast<float>(index));
    EXPECT_FLOAT_EQ(node.normalisedTime, 0.25f * static_cast<float>(index));
    EXPECT_EQ(node.gradient, glm::vec3(0, 0, 1));
    ++index;
  }
}

TEST_F(AnimationHelperTest, ThrowsForAnUnknownClip) {
  EXPECT_THROW(AnimationHelper::ConvertAnimationToHermiteSpline(*player_, "Other", 4),
               engine::KeyNotFoundError);
}

}  // namespace AnimationHelpersTests
}  // namespace Brumbold
