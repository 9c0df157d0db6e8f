/*
 * Checks the nodes that turn numbers into text: plain numbers, ordinals, animated counts and
 * numbers derived from a progress. The fixtures open a panel from JSON, in which nodes refer to
 * each other by "#identifier", and the tests then change the nodes they have looked up. SetNumber
 * rounds its input and Format makes the text, so tests read GetNumber for the first step and
 * Format for the second. Counting happens in two ways, either by the number node itself over its
 * countDuration or through a separate animation node. Time moves on through RunFrames, so the
 * expected numbers in between follow from the count of frames.
 */
#include "framework/ui/binding/pictures/ui_data_storage_node_progress.h"
#include "framework/ui/binding/texts/ui_data_storage_node_number_count_text.h"
#include "tests/framework/ui/ui_data_fixture.h"

namespace Brumbold::Ui {
namespace NumberNodeTests {

using engine::Ref;
using Rounding = UiDataStorageNodeNumberText::ValueRoundingOption;
using State = UiDataStorageNodeAnimate::State;

class NumberTextNodeTest : public tests::UiDataFixture {
 protected:
  NumberTextNodeTest() {
    // "share" writes its number into "number" through numberText. With its defaults that is 0.5 *
    // 9, so a test that uses "share" changes what number_ holds.
    OpenPanel(R"([
        { "key": "UiDataStorageNodeNumberText", "value": [ { "identifier": "number" } ] },
        { "key": "UiDataStorageNodeProgressNumber", "value": [
            { "identifier": "share", "numberText": "#number", "defaultValue": 0.5,
              "highValue": 9 } ] } ])");
    number_ = Find<UiDataStorageNodeNumberText>("number");
  }

  Ref<UiDataStorageNodeNumberText> number_;
};

TEST_F(NumberTextNodeTest, RoundsNumbers) {
  const struct {
    Rounding option;
    double value;
    double rounded;
  } cases[] = {
      {Rounding::None, 1.5, 1.5},
      {Rounding::Floor, 99.99, 99},
      {Rounding::Floor, -0.5, -1},
      {Rounding::Ceiling, 99.01, 100},
      // Halves are rounded to the nearest even number.
      {Rounding::Round, 2.5, 2},
      {Rounding::Round, 3.5, 4},
      {Rounding::Round, -2.5, -2},
      {Rounding::RoundToNearest10, 25, 20},
      {Rounding::RoundToNearest10, 35, 40},
      {Rounding::RoundToNearest10, 44, 40},
  };
  for (const auto& [option, value, rounded] : cases) {
    // The option is set before the number because SetNumber applies it. Floor goes towards minus
    // infinity, so -0.5 gives -1 and not 0. For the nearest 10, 25 lies halfway between 20 and 30
    // and goes to the even multiple, 20.
    number_->valueRoundingOption = option;
    number_->SetNumber(value);
    EXPECT_EQ(number_->GetNumber(), rounded) << engine::GetEnumerationName(option) << " " << value;
  }
}

TEST_F(NumberTextNodeTest, RejectsAnUnknownRoundingOption) {
  // Assigning the value does not fail. The error comes when SetNumber has to round with it.
  number_->valueRoundingOption = static_cast<Rounding>(7);
  EXPECT_THROW(number_->SetNumber(1), engine::InvalidOperationError);
}

TEST_F(NumberTextNodeTest, ShowsTheDigitsAndTheSuffix) {
  number_->suffix.SetValue("$");
  number_->SetNumber(12345.6);
  // The default option drops the fraction: rounding to the nearest integer would show 12346.
  // Format ignores its argument as long as bypassFormatting is off.
  EXPECT_EQ(number_->Format("ignored"), "12345$");
}

TEST_F(NumberTextNodeTest, UsesItsNumberFormat) {
  number_->stringFormat = "#,##0";
  number_->SetNumber(12345);
  EXPECT_EQ(number_->Format("ignored"), "12,345");
}

TEST_F(NumberTextNodeTest, CanShortenNumbersWithMoreThanFourDigits) {
  // Short texts have a format of their own, without commas. It replaces stringFormat for all
  // numbers, even for those that are short enough.
  number_->stringFormat = "#,##0";
  number_->displayShortText = true;
  number_->SetNumber(12345);
  // 12345 is 12.345 thousand, shown with one decimal place.
  EXPECT_EQ(number_->Format("ignored"), "12.3K");
  number_->SetNumber(9999);
  EXPECT_EQ(number_->Format("ignored"), "9999");
}

// SetNumber is called just once here, so a changed field must affect the next Format by itself.
// Text kept from an earlier call would fail this test.
TEST_F(NumberTextNodeTest, UpdatesItsTextWhenTheFormatChanges) {
  number_->SetNumber(12345);
  EXPECT_EQ(number_->Format("ignored"), "12345");
  number_->stringFormat = "#,##0";
  EXPECT_EQ(number_->Format("ignored"), "12,345");
  number_->displayShortText = true;
  EXPECT_EQ(number_->Format("ignored"), "12.3K");
}

TEST_F(NumberTextNodeTest, CanBeEmptyWhenTheRoundedNumberIsZero) {
  number_->suffix.SetValue("$");
  number_->SetNumber(0.4);
  EXPECT_EQ(number_->Format("ignored"), "0$");
  // 0.4 is not zero itself, but it is shown as 0, and that decides. The suffix disappears too, so
  // no lone "$" is left.
  number_->emptyWhenZero = true;
  EXPECT_EQ(number_->Format("ignored"), "");
}

TEST_F(NumberTextNodeTest, CanShowAnotherTextInsteadOfTheNumber) {
  number_->bypassFormatting = true;
  number_->text.SetValue("raw");
  EXPECT_EQ(number_->GetAssignedText(), "raw");
  // With the bypass, Format returns its argument unchanged, neither the number nor the node's own
  // text.
  EXPECT_EQ(number_->Format("free"), "free");
}

// The fraction is cut off, so 2.9 is "2nd". Zero and negative numbers get no ending. 11, 12 and 13
// take "th" despite their last digit, and so does 113, so the last two digits have to be checked
// before the last one.
TEST_F(NumberTextNodeTest, FormatsOrdinalNumbers) {
  const auto rank = engine::CreateDataAsset<UiDataStorageNodeOrdinalNumber>();
  const std::pair<double, const char*> cases[] = {
      {0, "0"},     {-3, "-3"},   {1, "1st"},   {2.9, "2nd"}, {3, "3rd"},     {4, "4th"},
      {11, "11th"}, {12, "12th"}, {13, "13th"}, {21, "21st"}, {101, "101st"}, {113, "113th"},
  };
  for (const auto& [value, text] : cases) {
    rank->SetNumber(value);
    EXPECT_EQ(rank->Format(""), text);
  }
}

// Converting a double that is too large for an int is undefined in C++, so the limit must apply
// before the conversion. With a 32-bit int the largest value ends in 47, which takes "th".
TEST_F(NumberTextNodeTest, LimitsOrdinalNumbersToTheLargestInteger) {
  const auto rank = engine::CreateDataAsset<UiDataStorageNodeOrdinalNumber>();
  rank->SetNumber(1e30);
  EXPECT_EQ(rank->Format(""), std::to_string(std::numeric_limits<int>::max()) + "th");
}

TEST_F(NumberTextNodeTest, ShowsATargetNumberAtOnceWithoutADuration) {
  number_->SetTargetNumber(7);
  EXPECT_EQ(number_->GetNumber(), 7);
}

// Counts for 0.25 s, which are four frames.
class CountingNumberNodeTest : public NumberTextNodeTest {
 protected:
  CountingNumberNodeTest() { number_->countDuration = 0.25f; }

  // The node is registered for updates while it counts, so the registration tells whether a count
  // is running.
  bool IsCounting() const { return number_->IsRegisteredForUpdate(Execution::UpdateType::Update); }
};

TEST_F(CountingNumberNodeTest, CountsUpToTheTarget) {
  // Counting takes four frames.
  number_->SetTargetNumber(100);
  // Equal steps of 100 / 4 = 25 mean that the count starts at 0: "share", which this test does not
  // touch, has not written its number yet. The registration must end in the same frame that
  // reaches 100.
  for (const int shown : {25, 50, 75, 100}) {
    EXPECT_TRUE(IsCounting());
    RunFrames(1);
    EXPECT_EQ(number_->GetNumber(), shown);
  }
  EXPECT_FALSE(IsCounting());
}

TEST_F(CountingNumberNodeTest, DoesNotCountIfTheNumberIsAlreadyTheTarget) {
  number_->SetTargetNumber(number_->GetNumber());
  EXPECT_FALSE(IsCounting());
}

TEST_F(CountingNumberNodeTest, DoesNotStartAgainForTheSameTarget) {
  number_->SetTargetNumber(100);
  RunFrames(1);
  number_->SetTargetNumber(100);
  RunFrames(1);
  // Two frames of 25 give 50. Starting again from 25 would add a quarter of the remaining 75 and
  // show 43.
  EXPECT_EQ(number_->GetNumber(), 50);
}

TEST_F(CountingNumberNodeTest, CanCountToThePreviousTargetAgain) {
  // Counting takes four frames.
  number_->SetTargetNumber(100);
  RunFrames(4);
  // The game sets another number, without counting.
  number_->SetNumber(3);
  // The target equals the previous one, but the number is now 3. Comparing with the old target
  // alone would wrongly skip this count.
  number_->SetTargetNumber(100);
  RunFrames(5);
  EXPECT_EQ(number_->GetNumber(), 100);
}

TEST_F(CountingNumberNodeTest, StopsWhenItsPanelCloses) {
  number_->SetNumber(100);
  number_->SetTargetNumber(0);
  // No frame has run yet, so the number is still 100. If the count survived the shutdown, the two
  // frames below would bring it to 50.
  container_->Shutdown();
  RunFrames(2);
  EXPECT_EQ(number_->GetNumber(), 100);
}

// Counts money with an animation that takes 1/64 s for each unit. A progress bar shows the part of
// the way from 100 to 200.
class NumberCountNodeTest : public tests::UiDataFixture {
 protected:
  NumberCountNodeTest() {
    OpenPanel(R"([
        { "key": "UiDataStorageNodeAnimate", "value": [ { "identifier": "count" } ] },
        { "key": "UiDataStorageNodeNumberCountText", "value": [
            { "identifier": "money", "animateCountDataStorage": "#count", "linearDuration": 0.015625,
              "perInterval": true } ] },
        { "key": "UiDataStorageNodeNumberCountProgress", "value": [
            { "identifier": "fill", "numberCountText": "#money", "minimumValue": 100,
              "maximumValue": 200 } ] } ])");
    money_ = Find<UiDataStorageNodeNumberCountText>("money");
    progress_ = Find<UiDataStorageNodeNumberCountProgress>("fill");
    animation_ = Find<UiDataStorageNodeAnimate>("count");
  }

  // Starts a count, also while another one is running, and shows `from` before the next frame. The
  // values are set first because the animation's length depends on the distance between them.
  void Count(double from, double to) {
    money_->SetCountValues(from, to);
    animation_->SetAnimateState(State::Start);
    animation_->SetAnimateState(State::Forward);
  }
  // A frame takes 1/16 s.
  void RunOneSecond() { RunFrames(16); }

  Ref<UiDataStorageNodeNumberCountText> money_;
  Ref<UiDataStorageNodeNumberCountProgress> progress_;
  Ref<UiDataStorageNodeAnimate> animation_;
};

TEST_F(NumberCountNodeTest, CountsWithAnAnimation) {
  // The animation counts 64 units per second.
  Count(100, 100 + 2 * 64);
  // 128 units at 1/64 s each take 2 s, so one second later the count is halfway, at 164.
  EXPECT_FLOAT_EQ(animation_->GetAnimationLength(), 2);
  EXPECT_EQ(money_->Format(""), "100");
  RunOneSecond();
  EXPECT_EQ(money_->Format(""), "164");
  EXPECT_EQ(money_->GetNumber(), 164);
}

TEST_F(NumberCountNodeTest, CanContinueFromTheCurrentNumber) {
  // The animation counts 64 units per second. Count back to the start after one second.
  Count(100, 100 + 2 * 64);
  RunOneSecond();
  // The current value, 164, is read before SetCountValues replaces it. The way back is 64 units
  // and takes one second.
  Count(money_->GetRawCurrentValue(), 100);
  EXPECT_EQ(money_->Format(""), "164");
  RunOneSecond();
  EXPECT_EQ(money_->Format(""), "100");
}

TEST_F(NumberCountNodeTest, EndsExactlyAtTheTarget) {
  // This sum has a rounding error, which the result must have too. Counting 63 units takes almost a
  // second.
  const double target = 100.1 + 0.9;
  Count(164, target);
  RunOneSecond();
  RunFrames(1);
  // The comparison is exact on purpose. Computing from + (to - from) in floating point can miss
  // `to` by a last digit, so the end of the count must yield the target itself.
  EXPECT_EQ(money_->GetRawCurrentValue(), target);
}

// A distance of zero gives an animation without length, which must still reach End instead of
// waiting or dividing by zero.
TEST_F(NumberCountNodeTest, EndsAtOnceIfThereIsNothingToCount) {
  Count(5, 5);
  RunFrames(1);
  EXPECT_EQ(animation_->GetAnimateState(), State::End);
  EXPECT_EQ(money_->Format(""), "5");
}

TEST_F(NumberCountNodeTest, ProvidesAProgress) {
  Count(100, 100 + 2 * 64);
  EXPECT_EQ(progress_->GetProgress(), 0);
  RunOneSecond();
  // (164 - 100) / (200 - 100) = 0.64.
  EXPECT_FLOAT_EQ(progress_->GetProgress(), 0.64f);
}

// 5 lies below the minimum of 100. Without a limit the result would be (5 - 100) / 100 = -0.95.
TEST_F(NumberCountNodeTest, TheProgressIsZeroBelowTheMinimum) {
  Count(5, 5);
  EXPECT_EQ(progress_->GetProgress(), 0);
}

TEST_F(NumberCountNodeTest, TheProgressIsZeroInAnEmptyRange) {
  Count(150, 150);
  // This first check shows that the number alone gives a progress, so the zero below comes from
  // the empty range, where the formula would divide by zero.
  EXPECT_EQ(progress_->GetProgress(), 0.5f);
  progress_->maximumValue = progress_->minimumValue;
  EXPECT_EQ(progress_->GetProgress(), 0);
}

TEST_F(NumberTextNodeTest, DerivesTheNumberFromAProgress) {
  const auto share = Find<UiDataStorageNodeProgressNumber>("share");
  EXPECT_EQ(share->GetProgress(), 0.5f) << "This must be the defaultValue.";
  EXPECT_EQ(number_->GetNumber(), 4) << "Half of the highValue, 9, must be rounded down.";
}

TEST_F(NumberTextNodeTest, LimitsTheNumberOfAProgressToItsRange) {
  const auto share = Find<UiDataStorageNodeProgressNumber>("share");
  share->SetRange(10, 20);
  share->SetProgress(1.5f);
  EXPECT_EQ(share->GetProgress(), 1.5f);
  // 10 + 1.5 * 10 would be 25, but the number stops at the end of the range. The progress itself
  // keeps the 1.5 it was given.
  EXPECT_EQ(number_->GetNumber(), 20);
}

}  // namespace NumberNodeTests
}  // namespace Brumbold::Ui
