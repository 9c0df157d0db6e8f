#include "framework/utilities/device/haptic_feedback.h"

#include "engine/platform/vibrator.h"
#include "tests/application_fixture.h"

namespace Brumbold {
namespace HapticFeedbackTests {

using HapticFeedback::ImpactStyle;
using HapticFeedback::NotificationType;

constexpr ImpactStyle invalidStyle{3};

class HapticFeedbackTest : public tests::ApplicationFixture {
 protected:
  engine::Vibrator& vibrator_ = engine::GetService<engine::Vibrator>();
};

TEST_F(HapticFeedbackTest, PlaysThePresetVibrations) {
  HapticFeedback::ImpactVibrate(ImpactStyle::Light);
  HapticFeedback::ImpactVibrate(ImpactStyle::Medium);
  HapticFeedback::ImpactVibrate(ImpactStyle::Heavy);
  HapticFeedback::SelectionVibrate();
  HapticFeedback::NotificationVibrate(NotificationType::Success);
  HapticFeedback::NotificationVibrate(NotificationType::Warning);
  HapticFeedback::NotificationVibrate(NotificationType::Error);
  // Each pattern lists pauses and vibrations in turn, in milliseconds.
  const std::deque<engine::Vibration> expected = {
      {{0, 15}},          {{0, 20}},          {{0, 25}},         {{0, 10}},
      {{0, 15, 185, 15}}, {{0, 25, 175, 25}}, {{0, 35, 165, 35}}};
  EXPECT_EQ(vibrator_.vibrations.Take(), expected);
}

TEST_F(HapticFeedbackTest, ThrowsForAnInvalidStyle) {
  EXPECT_THROW(HapticFeedback::ImpactVibrate(invalidStyle), engine::NotImplementedError);
}

TEST_F(HapticFeedbackTest, DoesNothingWithoutAVibrator) {
  vibrator_.available = false;
  // Even an invalid style doesn't throw.
  HapticFeedback::ImpactVibrate(invalidStyle);
  HapticFeedback::SelectionVibrate();
  EXPECT_TRUE(vibrator_.vibrations.Take().empty());
}

TEST_F(HapticFeedbackTest, DoesNotUseTheVibratorWhenDisabled) {
  // From now on, each use of the vibrator throws.
  vibrator_.failing = true;
  EXPECT_THROW(HapticFeedback::SelectionVibrate(), engine::InvalidOperationError);
  HapticFeedback::SetEnabled(false);
  // None of these calls may throw, not even the one with an invalid style.
  HapticFeedback::SelectionVibrate();
  HapticFeedback::ImpactVibrate(invalidStyle);
  HapticFeedback::NotificationVibrate(NotificationType::Error);
}

}  // namespace HapticFeedbackTests
}  // namespace Brumbold
