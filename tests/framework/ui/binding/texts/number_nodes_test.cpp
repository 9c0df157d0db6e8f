#include "framework/ui/binding/pictures/ui_data_storage_node_progress.h"
#include "framework/ui/binding/texts/ui_data_storage_node_number_count_text.h"
#include "tests/framework/ui/ui_data_fixture.h"

namespace Brumbold::Ui {
namespace NumberNodeTests {

using Rounding = UiDataStorageNodeNumberText::ValueRoundingOption;
using State = UiDataStorageNodeAnimate::State;

class NumberNodeTest : public tests::UiDataFixture {
 protected:
  NumberNodeTest() {
    OpenPanel(R"([
        { "key": "UiDataStorageNodeNumberText", "value": [ { "identifier": "number" } ] },
        { "key": "UiDataStorageNodeAnimate", "value": [ { "identifier": "count" } ] },
        { "key": "UiDataStorageNodeNumberCountText", "value": [
            { "identifier": "money", "animateCountDataStorage": "#count", "linearDuration": 0.015625,
              "perInterval": true } ] },
        { "key": "UiDataStorageNodeNumberCountProgress", "value": [
            { "identifier": "fill", "numberCountText": "#money", "minimumValue": 100,
              "maximumValue": 200 } ] },
        { "key": "UiDataStorageNodeProgressNumber", "value": [
            { "identifier": "share", "numberText": "#number", "defaultValue": 0.5,
              "highValue": 9 } ] } ])");
    number_ = Find<UiDataStorageNodeNumberText>("number");
    money_ = Find<UiDataStorageNodeNumberCountText>("money");
  }

  engine::Ref<UiDataStorageNodeNumberText> number_;
  engine::Ref<UiDataStorageNodeNumberCountText> money_;
};

TEST_F(NumberNodeTest, RoundsNumbers) {
  const struct {
    Rounding option;
    double value;
    double rounded;
  } cases[] = {
      {Rounding::None, 1.5, 1.5},
      {Rounding::Floor, 99.99, 99},
      {Rounding::Floor, -0.5, -1},
      {Rounding::Ceiling, 99.01, 100},
      {Rounding::Round, 2.5, 2},
      {Rounding::Round, 3.5, 4},
      {Rounding::Round, -2.5, -2},
      {Rounding::RoundToNearest10, 25, 20},
      {Rounding::RoundToNearest10, 35, 40},
      {Rounding::RoundToNearest10, 44, 40},
  };
  for (const auto& [option, value, rounded] : cases) {
    number_->valueRoundingOption = option;
    number_->SetNumber(value);
    EXPECT_EQ(number_->GetNumber(), rounded) << value;
  }
  number_->valueRoundingOption = static_cast<Rounding>(7);
  EXPECT_THROW(number_->SetNumber(1), engine::InvalidOperationError);
}

TEST_F(NumberNodeTest, FormatsNumbers) {
  number_->suffix.SetValue("$");
  number_->SetNumber(12345.6);
  EXPECT_EQ(number_->Format("ignored"), "12345$");
  number_->stringFormat = "#,##0";
  EXPECT_EQ(number_->Format("ignored"), "12,345$");
  number_->displayShortText = true;
  EXPECT_EQ(number_->Format("ignored"), "12.3K$");
  number_->SetNumber(9999);
  EXPECT_EQ(number_->Format("ignored"), "9999$");

  number_->SetNumber(0.4);
  EXPECT_EQ(number_->Format("ignored"), "0$");
  number_->emptyWhenZero = true;
  EXPECT_EQ(number_->Format("ignored"), "");
  number_->bypassFormatting = true;
  number_->text.SetValue("raw");
  EXPECT_EQ(number_->Format("free"), "free");
  EXPECT_EQ(number_->GetAssignedText(), "raw");
}

TEST_F(NumberNodeTest, FormatsOrdinalNumbers) {
  const auto rank = engine::CreateDataAsset<UiDataStorageNodeOrdinalNumber>();
  const std::pair<double, const char*> cases[] = {
      {0, "0"},
      {-3, "-3"},
      {1, "1st"},
      {2.9, "2nd"},
      {3, "3rd"},
      {4, "4th"},
      {11, "11th"},
      {12, "12th"},
      {13, "13th"},
      {21, "21st"},
      {101, "101st"},
      {113, "113th"},
      {1e30, "2147483647th"},
  };
  for (const auto& [value, text] : cases) {
    rank->SetNumber(value);
    EXPECT_EQ(rank->Format(""), text);
  }
}

TEST_F(NumberNodeTest, CountsUpToATargetNumber) {
  number_->SetTargetNumber(7);
  EXPECT_EQ(number_->GetNumber(), 7) << "Without a duration, the number must change at once.";
  number_->SetNumber(0);
  number_->countDuration = 0.25f;
  number_->SetTargetNumber(0);
  EXPECT_FALSE(number_->IsRegisteredForUpdate(Execution::UpdateType::Update));

  number_->SetTargetNumber(100);
  RunFrames(1);
  EXPECT_EQ(number_->GetNumber(), 25);
  number_->SetTargetNumber(100);
  RunFrames(1);
  EXPECT_EQ(number_->GetNumber(), 50)
      << "Setting the same target again must not restart the count.";
  RunFrames(2);
  EXPECT_EQ(number_->GetNumber(), 100);
  EXPECT_FALSE(number_->IsRegisteredForUpdate(Execution::UpdateType::Update));

  number_->SetNumber(3);
  number_->SetTargetNumber(100);
  RunFrames(5);
  EXPECT_EQ(number_->GetNumber(), 100) << "After SetNumber, the previous target must work again.";

  number_->SetTargetNumber(0);
  container_->Shutdown();
  RunFrames(2);
  EXPECT_EQ(number_->GetNumber(), 100) << "The number must not change after its panel has closed.";
}

TEST_F(NumberNodeTest, CountsWithAnAnimation) {
  const auto fill = Find<UiDataStorageNodeNumberCountProgress>("fill");
  const auto count = money_->animateCountDataStorage;
  const auto start = [&](double from, double to) {
    money_->SetCountValues(from, to);
    count->SetAnimateState(State::Start);
    count->SetAnimateState(State::Forward);
  };
  start(100, 228);
  EXPECT_FLOAT_EQ(count->GetAnimationLength(), 2);
  EXPECT_EQ(money_->Format(""), "100");
  EXPECT_EQ(fill->GetProgress(), 0);
  RunFrames(16);
  EXPECT_EQ(money_->Format(""), "164");
  EXPECT_EQ(money_->GetNumber(), 164);
  EXPECT_FLOAT_EQ(fill->GetProgress(), 0.64f);

  // Continues from the current number, and ends exactly at the target.
  start(money_->GetRawCurrentValue(), 100.1 + 0.9);
  EXPECT_EQ(money_->Format(""), "164");
  RunFrames(20);
  EXPECT_EQ(money_->GetRawCurrentValue(), 100.1 + 0.9);

  start(5, 5);
  RunFrames(1);
  EXPECT_EQ(count->GetAnimateState(), State::End);
  EXPECT_EQ(money_->Format(""), "5");
  EXPECT_EQ(fill->GetProgress(), 0);
  fill->maximumValue = fill->minimumValue;
  EXPECT_EQ(fill->GetProgress(), 0);
}

TEST_F(NumberNodeTest, DerivesTheNumberFromTheProgress) {
  const auto share = Find<UiDataStorageNodeProgressNumber>("share");
  EXPECT_EQ(share->GetProgress(), 0.5f) << "This must be the defaultValue.";
  EXPECT_EQ(number_->GetNumber(), 4);
  share->SetRange(10, 20);
  share->SetProgress(1.5f);
  EXPECT_EQ(share->GetProgress(), 1.5f);
  EXPECT_EQ(number_->GetNumber(), 20);
}

}  // namespace NumberNodeTests
}  // namespace Brumbold::Ui
