#include "engine/platform/clock.h"
#include "framework/ui/binding/texts/ui_data_storage_node_date_text.h"
#include "framework/ui/binding/texts/ui_data_storage_node_timer.h"
#include "framework/ui/data/ui_data_storage_node_cell.h"
#include "tests/framework/ui/ui_data_fixture.h"

namespace Brumbold::Ui {
namespace TimeNodeTests {

using engine::TimeSpan;
using Mode = UiDataStorageNodeTimer::Mode;

class TimeNodeTest : public tests::UiDataFixture {
 protected:
  TimeNodeTest() {
    OpenPanel(R"([ { "key": "UiDataStorageNodeTimer", "value": [ { "identifier": "timer" } ] } ])");
    timer_ = Find<UiDataStorageNodeTimer>("timer");
    timer_->OnChanged().Add([this] { events_ += "changed "; });
    timer_->OnEndTimeReached().Add([this] { events_ += "end "; });
  }

  void AdvanceTime(double seconds) {
    clock_.Advance(TimeSpan::FromSeconds(seconds));
    RunFrames(1);
  }
  std::string TakeEvents() { return std::exchange(events_, {}); }

  engine::SimulatedClock& clock_ = static_cast<engine::SimulatedClock&>(
      engine::Services::Current().Replace<engine::Clock>(std::make_unique<engine::SimulatedClock>(
          engine::DateTime::FromUnixSeconds(1000), TimeSpan::FromSeconds(3600))));
  engine::Ref<UiDataStorageNodeTimer> timer_;
  std::string events_;
};

TEST_F(TimeNodeTest, FormatsTheRemainingTime) {
  const struct {
    int seconds;
    // The texts of the remaining time with a unitLimit of 0 (no limit) to 3, and the text of a
    // duration.
    const char* texts[4];
    const char* duration;
  } cases[] = {
      {-5, {"", "", "", ""}, ""},
      {0, {"0s", "0s", "0s", "0s"}, "0s"},
      {59, {"59s", "59s", "59s", "59s"}, "59s"},
      {60, {"60s", "60s", "60s", "60s"}, "60s"},
      {61, {"1m 1s", "1m ", "1m 1s", "1m 1s"}, "1m 1s"},
      {600, {"10m 0s", "10m ", "10m 0s", "10m 0s"}, "10m "},
      {3630, {"60m 30s", "60m ", "60m 30s", "60m 30s"}, "60m 30s"},
      {3661, {"1h 1m 1s", "1h ", "1h 1m ", "1h 1m 1s"}, "1h 1m 1s"},
      {7200, {"2h 0m 0s", "2h ", "2h 0m ", "2h 0m 0s"}, "2h "},
      {86405, {"24h 0m 5s", "24h ", "24h 0m ", "24h 0m 5s"}, "24h 0m 5s"},
      {90061, {"1d 1h 1m 1s", "1d ", "1d 1h ", "1d 1h 1m "}, "1d 1h 1m 1s"},
      {172800, {"2d 0h 0m 0s", "2d ", "2d 0h ", "2d 0h 0m "}, "2d "},
  };
  for (const auto& expected : cases) {
    for (const int limit : {0, 1, 2, 3}) {
      timer_->unitLimit = limit;
      timer_->SetTimeRemaining(expected.seconds);
      EXPECT_EQ(timer_->Format(""), expected.texts[limit])
          << expected.seconds << " s, unitLimit " << limit;
    }
    timer_->unitLimit = 0;
    timer_->SetDuration(expected.seconds);
    EXPECT_EQ(timer_->Format(""), expected.duration) << expected.seconds;
  }
  timer_->SetDuration(0);
  timer_->disableAtZero = true;
  EXPECT_EQ(timer_->Format("over"), "over");
  timer_->SetTimerMode(static_cast<Mode>(9));
  EXPECT_THROW(timer_->GetTimeRemaining(), engine::InvalidOperationError);
}

TEST_F(TimeNodeTest, CountsDownToTheEndTime) {
  timer_->SetEndTime(1002);
  timer_->SetEndTime(1001.2);
  EXPECT_EQ(timer_->Format(""), "2s");
  AdvanceTime(0.1);
  EXPECT_EQ(TakeEvents(), "changed ");
  AdvanceTime(0.05);
  EXPECT_EQ(TakeEvents(), "");
  AdvanceTime(0.85);
  EXPECT_EQ(timer_->Format(""), "1s");
  EXPECT_EQ(TakeEvents(), "changed ");
  AdvanceTime(0.2);
  EXPECT_EQ(timer_->Format(""), "0s");
  EXPECT_EQ(TakeEvents(), "changed end ");
  EXPECT_EQ(timer_->GetTimerMode(), Mode::Relative);
  AdvanceTime(5);
  EXPECT_EQ(TakeEvents(), "");
}

TEST_F(TimeNodeTest, AHandlerCanSetANewTime) {
  timer_->SetEndTime(1001);
  AdvanceTime(0);
  timer_->OnChanged().Add([this] { timer_->SetDuration(30); });
  TakeEvents();
  AdvanceTime(1);
  EXPECT_EQ(TakeEvents(), "changed ");
  EXPECT_EQ(timer_->Format(""), "30s");
}

TEST_F(TimeNodeTest, StopsWhenItsPanelCloses) {
  ReferenceMap map;
  const auto clone = container_->AddNode(map, timer_, "1");
  clone->OnChanged().Add([this] { events_ += "clone "; });
  clone->SetEndTime(2000);
  AdvanceTime(1);
  EXPECT_EQ(TakeEvents(), "clone ");
  container_->Shutdown();
  AdvanceTime(1);
  EXPECT_EQ(TakeEvents(), "");
  clone->SetEndTime(3000);
  AdvanceTime(1);
  EXPECT_EQ(TakeEvents(), "clone ") << "A new end time must start the timer again.";
  clone->ClearEndTime();
}

TEST_F(TimeNodeTest, FormatsMinutesSecondsAndMilliseconds) {
  using Mask = UiDataStorageNodeTimeSpanText::TimeMask;
  const auto time = engine::CreateDataAsset<UiDataStorageNodeTimeSpanText>();
  int changes = 0;
  time->text.OnChanged().Add([&](const std::string&, const std::string&) { ++changes; });
  time->SetDuration(TimeSpan::FromSeconds(3600 + 125.25));
  EXPECT_EQ(changes, 0);
  time->text.SetValue("any");
  time->SetDuration(TimeSpan::FromSeconds(3600 + 125.25));
  EXPECT_EQ(changes, 3);
  EXPECT_EQ(time->Format(""), "02:05:250");
  const std::pair<std::vector<Mask>, const char*> cases[] = {
      {{}, ""},
      {{Mask::Seconds}, "05"},
      {{Mask::Minutes, Mask::Seconds}, "02:05"},
      {{Mask::Seconds, Mask::Milliseconds}, "05:250"},
      {{Mask::Minutes, Mask::Milliseconds}, "02250"},
  };
  for (const auto& [masks, text] : cases) {
    time->ClearMask();
    for (const Mask mask : masks) {
      time->AddMask(mask);
    }
    EXPECT_EQ(time->Format(""), text);
  }
  EXPECT_TRUE(time->IsSet(Mask::Minutes));
  EXPECT_FALSE(time->IsSet(Mask::None));
  EXPECT_FALSE(time->IsSet(Mask::All));
}

TEST_F(TimeNodeTest, FormatsDates) {
  const auto date = engine::CreateDataAsset<UiDataStorageNodeShortDate>();
  date->SetDate(0.0);
  EXPECT_EQ(date->Format(""), "1/1/1970");

  const auto moment = engine::CreateDataAsset<UiDataStorageNodeDateTime>();
  EXPECT_EQ(moment->Format("raw"), "raw");
  moment->format = "yyyy-MM-dd HH:mm:ss";
  moment->time.SetValue(90);
  EXPECT_EQ(moment->Format("raw"), "1970-01-01 00:01:30");
  moment->relativeLocalTime.SetValue(true);
  EXPECT_EQ(moment->Format("raw"), "1970-01-01 01:18:10")
      << "This is 1000 s (now) + 90 s + one hour for the time zone.";
}

}  // namespace TimeNodeTests
}  // namespace Brumbold::Ui
