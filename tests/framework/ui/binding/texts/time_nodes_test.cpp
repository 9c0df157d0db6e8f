/*
 * Checks the UI nodes that turn times into text: a timer that shows a fixed time or counts down, a
 * text for a time span and two texts for dates. A simulated clock replaces the engine's clock, so
 * time passes only when a test moves it, and a countdown follows in the next frame. The countdown
 * tests set an end time, advance the clock in steps and compare the text or the recorded events
 * after each step. The timer fixtures collect events in one list that is emptied on reading, so an
 * expectation covers just what happened since the read before.
 */
#include "engine/platform/clock.h"
#include "framework/ui/binding/texts/ui_data_storage_node_date_text.h"
#include "framework/ui/binding/texts/ui_data_storage_node_timer.h"
#include "framework/ui/data/ui_data_storage_node_cell.h"
#include "tests/framework/ui/ui_data_fixture.h"

namespace Brumbold::Ui {
namespace TimeNodeTests {

using engine::TimeSpan;
using Events = std::vector<std::string>;
using Mode = UiDataStorageNodeTimer::Mode;

// The units in seconds, so that a sum reads like the text expected for it: day + hour + minute + 1
// is 90061 and stands for "1d 1h 1m 1s".
constexpr int minute = 60;
constexpr int hour = 60 * minute;
constexpr int day = 24 * hour;

// The clock stands still until a test advances it. Local time is one hour ahead of UTC.
class TimeNodeTest : public tests::UiDataFixture {
 protected:
  // The time at the start of each test, in seconds since 1970-01-01 UTC.
  static constexpr double startTime = 1000;

  // The cast is valid because the object passed in is a SimulatedClock. As a member of the base
  // fixture, the clock is in place before the constructors of derived fixtures open a panel or
  // create a node.
  engine::SimulatedClock& clock_ = static_cast<engine::SimulatedClock&>(
      engine::Services::Current().Replace<engine::Clock>(std::make_unique<engine::SimulatedClock>(
          engine::DateTime::FromUnixSeconds(startTime), TimeSpan::FromSeconds(hour))));
};

class TimerNodeTest : public TimeNodeTest {
 protected:
  // The handlers are added once per test and write to the same list, so the list also shows the
  // order of the two events.
  TimerNodeTest() {
    OpenPanel(R"([ { "key": "UiDataStorageNodeTimer", "value": [ { "identifier": "timer" } ] } ])");
    timer_ = Find<UiDataStorageNodeTimer>("timer");
    timer_->OnChanged().Add([this] { events_.push_back("changed"); });
    timer_->OnEndTimeReached().Add([this] { events_.push_back("end"); });
  }

  // Moves the clock before the frame, so that the timer's update in this frame sees the new time.
  // With 0 seconds it only runs the frame, which is enough to deliver a pending report.
  void AdvanceTime(double seconds) {
    clock_.Advance(TimeSpan::FromSeconds(seconds));
    RunFrames(1);
  }
  // Empties the list as it returns it, so that a later expectation doesn't see the same events
  // again.
  Events TakeEvents() { return std::exchange(events_, {}); }

  // Can be const because it changes the node and not the fixture. The node's other settings, such
  // as unitLimit, stay as the test left them.
  std::string FormatRemainingTime(int seconds) const {
    timer_->SetTimeRemaining(seconds);
    return timer_->Format("");
  }
  // Differs from FormatRemainingTime just in the setter, but the node then formats by another
  // rule: 600 s gives "10m " here and "10m 0s" there.
  std::string FormatDuration(int seconds) const {
    timer_->SetDuration(seconds);
    return timer_->Format("");
  }

  engine::Ref<UiDataStorageNodeTimer> timer_;
  Events events_;
};

// Units above the largest one needed are left out, while those below it stay even if they are
// zero: 7200 s gives "2h 0m 0s".
TEST_F(TimerNodeTest, ShowsTheRemainingTimeDownToTheSeconds) {
  EXPECT_EQ(FormatRemainingTime(0), "0s");
  EXPECT_EQ(FormatRemainingTime(59), "59s");
  EXPECT_EQ(FormatRemainingTime(minute + 1), "1m 1s");
  EXPECT_EQ(FormatRemainingTime(10 * minute), "10m 0s");
  EXPECT_EQ(FormatRemainingTime(hour + minute + 1), "1h 1m 1s");
  EXPECT_EQ(FormatRemainingTime(2 * hour), "2h 0m 0s");
  EXPECT_EQ(FormatRemainingTime(day + hour + minute + 1), "1d 1h 1m 1s");
  EXPECT_EQ(FormatRemainingTime(2 * day), "2d 0h 0m 0s");
}

// Zero units are dropped only behind the last unit that isn't zero. 7200 s gives "2h ", but 7205 s
// keeps the zero in the middle and gives "2h 0m 5s".
TEST_F(TimerNodeTest, ShowsADurationWithoutZerosAtTheEnd) {
  // A space follows each unit except the seconds.
  EXPECT_EQ(FormatDuration(0), "0s");
  EXPECT_EQ(FormatDuration(59), "59s");
  EXPECT_EQ(FormatDuration(minute + 1), "1m 1s");
  EXPECT_EQ(FormatDuration(10 * minute), "10m ");
  EXPECT_EQ(FormatDuration(hour + minute + 1), "1h 1m 1s");
  EXPECT_EQ(FormatDuration(2 * hour), "2h ");
  EXPECT_EQ(FormatDuration(2 * hour + 5), "2h 0m 5s");
  EXPECT_EQ(FormatDuration(day + hour + minute + 1), "1d 1h 1m 1s");
  EXPECT_EQ(FormatDuration(2 * day), "2d ");
}

// This applies when the largest unit is 1 and the next smaller one is 0. 3630 s would be 1h 0m 30s
// and becomes "60m 30s", while 3661 s stays "1h 1m 1s".
TEST_F(TimerNodeTest, ShowsOneDayHourOrMinuteInTheNextSmallerUnit) {
  EXPECT_EQ(FormatRemainingTime(minute), "60s");
  EXPECT_EQ(FormatRemainingTime(hour + 30), "60m 30s");
  EXPECT_EQ(FormatRemainingTime(day + 5), "24h 0m 5s");
  EXPECT_EQ(FormatDuration(minute), "60s");
  EXPECT_EQ(FormatDuration(hour + 30), "60m 30s");
  EXPECT_EQ(FormatDuration(day + 5), "24h 0m 5s");
}

TEST_F(TimerNodeTest, ShowsNothingForANegativeTime) {
  for (const int limit : {0, 1, 2, 3}) {
    timer_->unitLimit = limit;
    EXPECT_EQ(FormatRemainingTime(-5), "") << limit;
  }
  constexpr int noLimit = 0;
  // The loop leaves a limit of 3 in the node, so it is removed before the duration is checked.
  timer_->unitLimit = noLimit;
  EXPECT_EQ(FormatDuration(-5), "");
}

// The limit counts from the largest unit shown and cuts off the rest without rounding: 3661 s with
// a limit of 2 gives "1h 1m ". The units are chosen first, so 3630 s with a limit of 1 gives "60m
// " and not "1h ".
TEST_F(TimerNodeTest, CanLimitTheNumberOfUnits) {
  const struct {
    int seconds;
    // The texts with a unitLimit of 1, 2 and 3.
    const char* texts[3];
  } cases[] = {
      {0, {"0s", "0s", "0s"}},
      {59, {"59s", "59s", "59s"}},
      {minute, {"60s", "60s", "60s"}},
      {minute + 1, {"1m ", "1m 1s", "1m 1s"}},
      {10 * minute, {"10m ", "10m 0s", "10m 0s"}},
      {hour + 30, {"60m ", "60m 30s", "60m 30s"}},
      {hour + minute + 1, {"1h ", "1h 1m ", "1h 1m 1s"}},
      {2 * hour, {"2h ", "2h 0m ", "2h 0m 0s"}},
      {day + 5, {"24h ", "24h 0m ", "24h 0m 5s"}},
      {day + hour + minute + 1, {"1d ", "1d 1h ", "1d 1h 1m "}},
      {2 * day, {"2d ", "2d 0h ", "2d 0h 0m "}},
  };
  for (const auto& [seconds, texts] : cases) {
    for (const int limit : {1, 2, 3}) {
      timer_->unitLimit = limit;
      EXPECT_EQ(FormatRemainingTime(seconds), texts[limit - 1])
          << seconds << " s, unitLimit " << limit;
    }
  }
}

// With disableAtZero, the argument of Format replaces the time at 0 s. With 1 s left, it is
// ignored.
TEST_F(TimerNodeTest, CanShowAnotherTextWhenNoTimeRemains) {
  timer_->disableAtZero = true;
  timer_->SetDuration(1);
  EXPECT_EQ(timer_->Format("over"), "1s");
  timer_->SetDuration(0);
  EXPECT_EQ(timer_->Format("over"), "over");
}

TEST_F(TimerNodeTest, RejectsAnUnknownMode) {
  // The setter accepts the value. The exception comes only when the time is requested.
  timer_->SetTimerMode(static_cast<Mode>(9));
  EXPECT_THROW(timer_->GetTimeRemaining(), engine::InvalidOperationError);
}

// The remaining time goes from 1.25 s to 1 s to 0 s and is rounded up. A double holds these
// fractions exactly. With steps such as 0.1, a tiny rounding error could lift the rest above a
// whole second and show one second too many.
TEST_F(TimerNodeTest, CountsDownToTheEndTime) {
  timer_->SetEndTime(startTime + 1.25);
  EXPECT_EQ(timer_->Format(""), "2s") << "A part of a second must count as a whole one.";
  AdvanceTime(0.25);
  EXPECT_EQ(timer_->Format(""), "1s");
  AdvanceTime(1);
  EXPECT_EQ(timer_->Format(""), "0s");
  EXPECT_EQ(timer_->GetTimerMode(), Mode::Relative) << "The countdown must have ended.";
}

// The latest end time is the one set last, not the later one: 1002 replaces 1005.
TEST_F(TimerNodeTest, UsesTheLatestEndTime) {
  timer_->SetEndTime(startTime + 5);
  timer_->SetEndTime(startTime + 2);
  EXPECT_EQ(timer_->Format(""), "2s");
}

// The time left is 1.125 s, 1.0625 s, 1 s and then 0 s, which rounds up to 2, 2, 1 and 0. After
// the first report, only a new rounded value raises "changed".
TEST_F(TimerNodeTest, ReportsEachSecondAndTheEnd) {
  timer_->SetEndTime(startTime + 1.25);
  AdvanceTime(0.125);
  EXPECT_EQ(TakeEvents(), Events{"changed"}) << "The first update must report the new time.";
  AdvanceTime(0.0625);
  EXPECT_EQ(TakeEvents(), Events()) << "There are still two seconds left, rounded up.";
  AdvanceTime(0.0625);
  EXPECT_EQ(TakeEvents(), Events{"changed"});
  AdvanceTime(1);
  EXPECT_EQ(TakeEvents(), (Events{"changed", "end"}));
  // The countdown is over, so more time raises neither event again.
  AdvanceTime(5);
  EXPECT_EQ(TakeEvents(), Events());
}

TEST_F(TimerNodeTest, AHandlerCanSetANewTime) {
  timer_->SetEndTime(startTime + 1);
  // The first update reports the new time.
  AdvanceTime(0);
  // This report must be taken before the second handler is added. Otherwise that handler would
  // stop the countdown here, and the end time would never be reached.
  EXPECT_EQ(TakeEvents(), Events{"changed"});
  // The handler stops the countdown, because a fixed duration doesn't count down.
  timer_->OnChanged().Add([this] { timer_->SetDuration(30); });
  // Reaches the old end time. The update raises "changed", the new handler switches to 30 s, and
  // the timer must notice this before it reports the end. Calling SetDuration in the handler
  // doesn't raise another "changed" either.
  AdvanceTime(1);
  EXPECT_EQ(TakeEvents(), Events{"changed"}) << "The old end time must no longer be reported.";
  EXPECT_EQ(timer_->Format(""), "30s");
}

// A clone of the timer, as in an element of a list.
class ClonedTimerNodeTest : public TimerNodeTest {
 protected:
  // Runs after the base constructor, so the original timer already exists. The end time is far
  // enough away that no test reaches it, and the last step leaves one event in the list for the
  // tests to check or discard.
  ClonedTimerNodeTest() {
    ReferenceMap map;
    clone_ = container_->AddNode(map, timer_, "1");
    clone_->OnChanged().Add([this] { events_.push_back("clone changed"); });
    clone_->SetEndTime(startTime + 1000);
    AdvanceTime(1);
  }

  engine::Ref<UiDataStorageNodeTimer> clone_;
};

TEST_F(ClonedTimerNodeTest, CountsOnItsOwn) {
  // A plain "changed" in this list would mean that the clone had taken over the original's
  // handler.
  EXPECT_EQ(TakeEvents(), Events{"clone changed"});
}

// 999 s are left after the constructor. A running clone would go to 998 s and report it, so an
// empty list shows that it has stopped.
TEST_F(ClonedTimerNodeTest, StopsWhenItsPanelCloses) {
  TakeEvents();
  container_->Shutdown();
  AdvanceTime(1);
  EXPECT_EQ(TakeEvents(), Events());
}

TEST_F(ClonedTimerNodeTest, StartsAgainWithANewEndTime) {
  // Closing the panel stops the timer.
  container_->Shutdown();
  // Discards the event from the constructor, so that the next one can only come from the new
  // countdown.
  TakeEvents();
  clone_->SetEndTime(startTime + 2000);
  AdvanceTime(1);
  EXPECT_EQ(TakeEvents(), Events{"clone changed"});
  // Stop the timer again, because the panel is already closed.
  clone_->ClearEndTime();
}

// Shows a duration of 1 h 2 min 5.25 s.
class TimeSpanNodeTest : public TimeNodeTest {
 protected:
  using Mask = UiDataStorageNodeTimeSpanText::TimeMask;

  // The total is 3725.25 s. Its parts are 1 h, 2 min, 5 s and 250 ms.
  TimeSpanNodeTest() { text_->SetDuration(TimeSpan::FromSeconds(hour + 2 * minute + 5.25)); }

  // AddMask only adds flags, so the mask that the node starts with must be cleared first.
  std::string Format(const std::vector<Mask>& masks) const {
    text_->ClearMask();
    for (const Mask mask : masks) {
      text_->AddMask(mask);
    }
    return text_->Format("");
  }

  const engine::Ref<UiDataStorageNodeTimeSpanText> text_ =
      engine::CreateDataAsset<UiDataStorageNodeTimeSpanText>();
};

// Uses the node's initial mask. The hour is dropped and not carried into the minutes, so the text
// starts with 02 and not with 62.
TEST_F(TimeSpanNodeTest, ShowsMinutesSecondsAndMilliseconds) {
  EXPECT_EQ(text_->Format(""), "02:05:250");
}

TEST_F(TimeSpanNodeTest, CanLeaveOutUnits) {
  EXPECT_EQ(Format({}), "");
  EXPECT_EQ(Format({Mask::Seconds}), "05");
  EXPECT_EQ(Format({Mask::Minutes, Mask::Seconds}), "02:05");
  EXPECT_EQ(Format({Mask::Seconds, Mask::Milliseconds}), "05:250");
  // The separator belongs to neighbouring units. Without the seconds, 02 and 250 are joined
  // directly.
  EXPECT_EQ(Format({Mask::Minutes, Mask::Milliseconds}), "02250");
}

TEST_F(TimeSpanNodeTest, ChecksAllFlagsOfAMask) {
  // IsSet requires all flags of its argument. None is only set while the mask is empty.
  text_->ClearMask();
  EXPECT_TRUE(text_->IsSet(Mask::None));
  text_->AddMask(Mask::Minutes);
  text_->AddMask(Mask::Milliseconds);
  EXPECT_TRUE(text_->IsSet(Mask::Minutes));
  EXPECT_FALSE(text_->IsSet(Mask::None));
  EXPECT_FALSE(text_->IsSet(Mask::All));
}

TEST_F(TimeSpanNodeTest, ReportsANewDurationAsAChangeOfTheText) {
  int changes = 0;
  text_->text.OnChanged().Add([&changes](const std::string&, const std::string&) { ++changes; });
  text_->SetDuration(TimeSpan::FromSeconds(1));
  EXPECT_EQ(changes, 0) << "Without a text, there is nothing to report.";
  text_->text.SetValue("any");
  // Setting the text was a change itself, so the count starts again.
  changes = 0;
  text_->SetDuration(TimeSpan::FromSeconds(2));
  // Removing the text and setting it again are two changes.
  EXPECT_EQ(changes, 2);
}

TEST_F(TimeNodeTest, ShowsAShortDate) {
  const auto date = engine::CreateDataAsset<UiDataStorageNodeShortDate>();
  // One hour of local offset doesn't leave 1 January, so the expected text is the same in UTC and
  // in local time.
  date->SetDate(0.0);
  EXPECT_EQ(date->Format(""), "1/1/1970");
}

class DateTimeNodeTest : public TimeNodeTest {
 protected:
  DateTimeNodeTest() { text_->format = "yyyy-MM-dd HH:mm:ss"; }

  const engine::Ref<UiDataStorageNodeDateTime> text_ =
      engine::CreateDataAsset<UiDataStorageNodeDateTime>();
};

// While the slot for the time is empty, Format returns its argument.
TEST_F(DateTimeNodeTest, ShowsItsTextWithoutATime) {
  EXPECT_EQ(text_->Format("raw"), "raw");
}

// 90 s are counted from midnight UTC. The local offset of one hour isn't added.
TEST_F(DateTimeNodeTest, ShowsATimeSince1970) {
  text_->time.SetValue(minute + 30);
  EXPECT_EQ(text_->Format("raw"), "1970-01-01 00:01:30");
}

// The flag turns the value from a point in time into a distance from now: 01:16:40 plus 90 s is
// 01:18:10.
TEST_F(DateTimeNodeTest, ShowsATimeRelativeToTheCurrentLocalTime) {
  text_->time.SetValue(minute + 30);
  text_->relativeLocalTime.SetValue(true);
  // The start time of 1000 s is 00:16:40 in UTC, and 01:16:40 in local time.
  EXPECT_EQ(text_->Format("raw"), "1970-01-01 01:18:10");
}

}  // namespace TimeNodeTests
}  // namespace Brumbold::Ui
