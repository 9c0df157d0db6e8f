#include "engine/scene/transform.h"
#include "framework/utilities/animation/animation_helper.h"
#include "framework/utilities/animation/animation_typewrite.h"
#include "tests/application_fixture.h"

namespace Brumbold {
namespace AnimationHelpersTests {

TEST(AnimationTypewriteTest, RevealsOneCharacterAtATime) {
  AnimationTypewrite typewrite("a\u20ACb", 0.25f);
  typewrite.Update(10);
  EXPECT_EQ(typewrite.GetTotalDuration(), 0) << "The animation has not been started yet.";
  typewrite.Play();
  const auto update = [&typewrite](int count) {
    for (int index = 0; index < count; ++index) {
      typewrite.Update(0.125f);
    }
    return std::string(typewrite.GetText());
  };
  EXPECT_EQ(update(3), "");
  EXPECT_EQ(update(1), "a");
  EXPECT_EQ(update(1), "a");
  EXPECT_EQ(update(1), "a\u20AC");
  EXPECT_FALSE(typewrite.IsComplete());
  EXPECT_EQ(update(2), "a\u20ACb");
  EXPECT_TRUE(typewrite.IsComplete());
  update(5);
  EXPECT_EQ(typewrite.GetTotalDuration(), 1);

  typewrite.Restart("xy");
  EXPECT_EQ(update(1), "");
  EXPECT_EQ(update(1), "x");
  typewrite.Rewind();
  EXPECT_EQ(update(9), "");
}

TEST(AnimationTypewriteTest, ANegativePauseRevealsAllAtOnce) {
  AnimationTypewrite typewrite("text", -1);
  EXPECT_TRUE(typewrite.IsComplete());
  typewrite.Restart("other");
  typewrite.Update(1);
  EXPECT_EQ(typewrite.GetText(), "other");
  EXPECT_EQ(typewrite.GetTotalDuration(), 0);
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
    clip->tracks.push_back(
        {"", "Transform", "position.y", engine::AnimationCurve::Linear(0, 0, 2, 8), {}});
    player_->AddClip(clip, "Throw");
  }
  float GetY() const { return player_->GetTransform()->GetPosition().y; }

  engine::Ref<engine::ClipPlayer> player_;
};

TEST_F(AnimationHelperTest, SamplesAPose) {
  using AnimationHelper::AfterSample;
  engine::ClipPlayer::State& state = player_->GetState("Throw");
  AnimationHelper::SampleAnimationNormalizedTime(*player_, state, 0.25f, AfterSample::KeepPlaying);
  EXPECT_FLOAT_EQ(GetY(), 2);
  EXPECT_TRUE(player_->IsPlaying());
  AnimationHelper::SampleAnimationTime(*player_, state, 1, AfterSample::Stop);
  EXPECT_FLOAT_EQ(GetY(), 4);
  EXPECT_FALSE(player_->IsPlaying());
}

TEST_F(AnimationHelperTest, ConvertsAClipToASpline) {
  const Maths::HermiteSpline3 spline =
      AnimationHelper::ConvertAnimationToHermiteSpline(*player_, "Throw", 4);
  ASSERT_EQ(spline.end() - spline.begin(), 5);
  int index = 0;
  for (const Maths::HermiteSpline3::Node& node : spline) {
    EXPECT_FLOAT_EQ(node.value.y, 2.0f * static_cast<float>(index));
    EXPECT_FLOAT_EQ(node.normalisedTime, 0.25f * static_cast<float>(index));
    EXPECT_EQ(node.gradient, glm::vec3(0, 0, 1));
    ++index;
  }
  EXPECT_THROW(AnimationHelper::ConvertAnimationToHermiteSpline(*player_, "Other", 4),
               engine::KeyNotFoundError);
}

}  // namespace AnimationHelpersTests
}  // namespace Brumbold
