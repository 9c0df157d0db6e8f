/*
 * Checks time spans, calendar dates and the clocks that supply them. Spans and dates both count
 * ticks of 100 nanoseconds, so most expectations come down to exact integers. Dates also carry a
 * kind, UTC or local, which the clock uses to decide whether a conversion is needed. The tests of
 * local time set the TZ variable of the whole process for their duration, while the simulated
 * clock depends on neither the zone nor the real time.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>

#include "engine/base/errors.h"
#include "engine/platform/clock.h"

namespace engine {
namespace TimeTests {

constexpr TimeSpan hour = TimeSpan::FromTicks(TimeSpan::ticksPerHour);

DateTime MakeDate(int year, int month, int day, int hours = 0,
                  DateTime::Kind kind = DateTime::Kind::Utc) {
  // The numbers are passed on unchecked, so that tests can also hand invalid dates to the
  // constructor. Fields that aren't named keep their defaults.
  return DateTime(CalendarFields{.year = year, .month = month, .day = day, .hour = hours}, kind);
}

TEST(TimeSpan, RoundsSecondsToMilliseconds) {
  // 1.0625 seconds are exactly 1062.5 milliseconds, and a double holds the value without error.
  // The half is rounded away from zero, giving 1063 here and -1063 below.
  EXPECT_EQ(TimeSpan::FromSeconds(1.0625), TimeSpan::FromMilliseconds(1063));
  EXPECT_EQ(TimeSpan::FromSeconds(-1.0625), TimeSpan::FromMilliseconds(-1063));
  EXPECT_EQ(TimeSpan::FromSeconds(0.0004), TimeSpan());
  EXPECT_EQ(TimeSpan::FromMilliseconds(1063).GetTicks(), 10'630'000);
}

TEST(TimeSpan, RefusesSecondsOutOfRange) {
  // NaN isn't a length at all, so it is a wrong argument, while infinity is an overflow like any
  // number that is too large.
  EXPECT_THROW(TimeSpan::FromSeconds(std::numeric_limits<double>::quiet_NaN()), ArgumentError);
  // 1e12 seconds would be 1e19 ticks, more than the 9.2e18 or so that fit in 64 bits.
  EXPECT_THROW(TimeSpan::FromSeconds(1e12), OverflowError);
  EXPECT_THROW(TimeSpan::FromSeconds(-std::numeric_limits<double>::infinity()), OverflowError);
}

TEST(TimeSpan, ThrowsOnOverflow) {
  EXPECT_THROW(TimeSpan::Max() + TimeSpan::FromTicks(1), OverflowError);
  EXPECT_THROW(TimeSpan::Min() - TimeSpan::FromTicks(1), OverflowError);
  // The lowest span is one tick further from zero than the highest, so it can't be negated.
  EXPECT_THROW(-TimeSpan::Min(), OverflowError);
}

TEST(TimeSpan, WritesAndReadsText) {
  // One unit of each kind puts a 1 in each place of the text, so a missing or swapped unit would
  // show.
  const TimeSpan dayHourMinuteAndSecond =
      TimeSpan::FromTicks(TimeSpan::ticksPerDay + TimeSpan::ticksPerHour +
                          TimeSpan::ticksPerMinute + TimeSpan::ticksPerSecond);
  const std::pair<TimeSpan, const char*> cases[] = {
      {{}, "00:00:00"},
      {-dayHourMinuteAndSecond - TimeSpan::FromSeconds(0.5), "-1.01:01:01.5000000"},
      {TimeSpan::FromTicks(1), "00:00:00.0000001"},
      {TimeSpan::Max(), "10675199.02:48:05.4775807"},
      {TimeSpan::Min(), "-10675199.02:48:05.4775808"}};
  for (const auto& [span, text] : cases) {
    EXPECT_EQ(span.ToString(), text);
    // The digits of the lowest span exceed the highest one by a tick, so the parser must consider
    // the sign before it checks the range.
    EXPECT_EQ(TimeSpan::TryParse(text), span) << text;
  }
}

TEST(TimeSpan, ReadsShorterText) {
  // A lone number means days, and two numbers mean hours and minutes.
  EXPECT_EQ(TimeSpan::TryParse(" 2 "), TimeSpan::FromTicks(2 * TimeSpan::ticksPerDay));
  EXPECT_EQ(TimeSpan::TryParse("1:30"), hour + TimeSpan::FromTicks(30 * TimeSpan::ticksPerMinute));
  // Digits after the point are a fraction of a second, so ".25" means 250 milliseconds and not 25
  // ticks.
  EXPECT_EQ(TimeSpan::TryParse("0:0:1.25"), TimeSpan::FromSeconds(1.25));
}

TEST(TimeSpan, RefusesInvalidText) {
  // Hours end at 23 and minutes at 59, as larger amounts belong in the next unit. Days followed by
  // a point need a time, so "1.2" is incomplete. A fraction has at most 7 digits, the size of a
  // tick, and the last three texts exceed the longest span.
  for (const char* text :
       {"", "-", "24:00:00", "00:60:00", "1.", "1.2", "1:", "1:2:", "1:2:3.", "1:2:3.12345678",
        "1:2:3x", "--1:00", "10675199.02:48:05.4775808", "99999999", "99999999.00:00:00"}) {
    EXPECT_EQ(TimeSpan::TryParse(text), std::nullopt) << text;
  }
}

TEST(TimeSpan, FormatsByPattern) {
  const TimeSpan span = TimeSpan::TryParse("1.02:03:04.25").value();
  // An empty pattern gives the same form as ToString.
  EXPECT_EQ(span.Format(""), "1.02:03:04.2500000");
  EXPECT_EQ(span.Format("d\\.hh\\:mm\\:ss"), "1.02:03:04");
  // Literal text can stand in single quotes, in double quotes or behind a backslash.
  EXPECT_EQ(span.Format("h'h 'm\"m \"s\\.fff"), "2h 3m 4.250");
  // Capital F drops zeros at the end, so 2500 becomes 25. The small f above keeps them and writes
  // 250.
  EXPECT_EQ(span.Format("FFFF"), "25");
}

TEST(TimeSpan, RefusesMalformedPatterns) {
  // Separators such as ":" and the space must be quoted or escaped as well. The other patterns
  // have too many letters, an unknown letter, an open quote, or a backslash with nothing behind
  // it.
  for (const char* pattern : {"hhh", "x", "hh:mm", "h m", "'h", "h\\", "ffffffff"}) {
    EXPECT_THROW(hour.Format(pattern), FormatError) << pattern;
  }
}

TEST(DateTime, ConvertsFieldsTicksAndUnixSeconds) {
  const DateTime date(CalendarFields{.year = 2024,
                                     .month = 2,
                                     .day = 29,
                                     .hour = 23,
                                     .minute = 59,
                                     .second = 58,
                                     .millisecond = 7});
  // 19782 days after 1970-01-01, at 23:59:58.007.
  constexpr std::int64_t millisecondsPerDay = 86'400'000;
  constexpr std::int64_t unixMilliseconds = 19782 * millisecondsPerDay + 86'398'007;
  constexpr double unixSeconds = unixMilliseconds / 1000.0;
  EXPECT_EQ(date.ToUnixSeconds(), unixSeconds);
  // Near 1.7e9, neighbouring doubles are about 2.4e-7 seconds apart, which is more than a tick.
  // The date can only match exactly if the conversion rounds to a coarser unit than ticks.
  EXPECT_EQ(DateTime::FromUnixSeconds(unixSeconds), date);
  constexpr std::int64_t unixEpochTicks = 621'355'968'000'000'000;
  constexpr std::int64_t ticksPerMillisecond = 10'000;
  // Ticks count from the start of year 1, so the ticks up to 1970 are added to the Unix time.
  EXPECT_EQ(date.GetTicks(), unixEpochTicks + unixMilliseconds * ticksPerMillisecond);
  EXPECT_EQ(DateTime(), MakeDate(1, 1, 1));

  const CalendarFields fields = date.GetFields();
  EXPECT_EQ(fields.year, 2024);
  EXPECT_EQ(fields.month, 2);
  EXPECT_EQ(fields.day, 29);
  EXPECT_EQ(fields.hour, 23);
  EXPECT_EQ(fields.minute, 59);
  EXPECT_EQ(fields.second, 58);
  EXPECT_EQ(fields.millisecond, 7);
  constexpr int thursday = 4;
  // The weekday wasn't among the fields given above, so it must be calculated from the date.
  EXPECT_EQ(fields.dayOfWeek, thursday);
}

TEST(DateTime, RefusesInvalidDates) {
  EXPECT_THROW(MakeDate(2023, 2, 29), ArgumentOutOfRangeError) << "2023 is not a leap year.";
  // In a single byte, 257 would be 1.
  EXPECT_THROW(MakeDate(2023, 257, 1), ArgumentOutOfRangeError);
  // Hour 24 isn't accepted as midnight of the next day.
  EXPECT_THROW(MakeDate(2023, 1, 1, 24), ArgumentOutOfRangeError);
}

TEST(DateTime, RefusesToLeaveTheYears1To9999) {
  EXPECT_THROW(MakeDate(9999, 12, 31, 23) + hour, ArgumentOutOfRangeError);
  EXPECT_THROW(DateTime() - hour, ArgumentOutOfRangeError);
  // Adding to tick 0 gives the lowest 64-bit number without an overflow, so the range of years has
  // to be checked separately.
  EXPECT_THROW(DateTime() + TimeSpan::Min(), ArgumentOutOfRangeError);
}

TEST(DateTime, FormatsByPattern) {
  const DateTime date = MakeDate(2024, 3, 5, 14);
  EXPECT_EQ(date.Format("yyyy_MM_dd"), "2024_03_05");
  EXPECT_EQ(date.Format("yyMMdd"), "240305");
  EXPECT_EQ(date.Format(""), "03/05/2024 14:00:00");
  EXPECT_EQ(DateTime().Format("yyyy_MM_dd"), "0001_01_01");
}

// Sets the process's time zone, and restores the old one at the end.
class ZoneGuard {
 public:
  explicit ZoneGuard(const char* zone) {
    // The old value is copied before setenv runs, because changing the variable may invalidate the
    // pointer from getenv.
    if (const char* const previous = std::getenv("TZ")) {
      previous_ = previous;
    }
    setenv("TZ", zone, 1);
  }
  ~ZoneGuard() {
    if (previous_) {
      setenv("TZ", previous_->c_str(), 1);
    } else {
      unsetenv("TZ");
    }
  }

 private:
  // Stays empty if TZ wasn't set. The destructor then removes the variable, since an empty TZ is
  // not the same as none.
  std::optional<std::string> previous_;
};

TEST(Clock, ConvertsBetweenUtcAndLocalTime) {
  // Central European Time: 1 hour ahead of UTC, and 2 hours from the last Sunday of March to the
  // last Sunday of October.
  const ZoneGuard zone("CET-1CEST,M3.5.0,M10.5.0/3");
  // The guard comes first, so the zone is set before the clock exists and is restored after the
  // clock is gone.
  const Clock clock;
  const struct {
    DateTime utc;
    int localHour;
  } cases[] = {{MakeDate(2024, 1, 10, 12), 13},
               {MakeDate(2024, 7, 10, 12), 14},
               // Just before and after the start and the end of daylight-saving time. At its end,
               // the local hour 2 happens twice, so it can't be converted back reliably.
               {MakeDate(2024, 3, 31, 0), 1},
               {MakeDate(2024, 3, 31, 1), 3},
               {MakeDate(2024, 10, 26, 23), 1},
               {MakeDate(2024, 10, 27, 2), 3}};
  // On March 31, 00:00 UTC is 01:00, but 01:00 UTC is already 03:00, as the local hour 2 is
  // skipped. In October, 23:00 UTC on the 26th is 01:00 on the 27th with 2 hours added, and 02:00
  // UTC is 03:00 with only 1 hour.
  for (const auto& [utc, localHour] : cases) {
    const DateTime local = clock.ToLocal(utc);
    EXPECT_EQ(local.GetFields().hour, localHour) << utc.Format("");
    EXPECT_EQ(local.GetKind(), DateTime::Kind::Local);
    EXPECT_EQ(clock.ToUtc(local), utc) << utc.Format("");
    EXPECT_EQ(clock.ToLocal(local), local) << "A local date was converted again.";
  }
  // In UTC, this date would be before the first possible one.
  EXPECT_EQ(clock.ToUtc(DateTime(0, DateTime::Kind::Local)), DateTime());
}

TEST(Clock, ReadsTheDeviceClocks) {
  const Clock clock;
  const std::int64_t sinceBoot = clock.GetMillisecondsSinceBoot();
  EXPECT_GT(sinceBoot, 0);
  // Both readings may fall into the same millisecond, so equal values are allowed.
  EXPECT_GE(clock.GetMillisecondsSinceBoot(), sinceBoot);
  constexpr double toleranceSeconds = 60;
  EXPECT_NEAR(clock.GetUtcNow().ToUnixSeconds(), static_cast<double>(std::time(nullptr)),
              toleranceSeconds);
}

TEST(Clock, SimulatedTimePassesOnlyWhenAdvanced) {
  // At 22:00 UTC, the next day has already begun in local time.
  const TimeSpan localOffset = hour + hour;
  SimulatedClock clock(MakeDate(2024, 1, 1, 22), localOffset);
  EXPECT_EQ(clock.GetLocalNow().Format("yyMMdd"), "240102");

  clock.Advance(hour);
  constexpr std::int64_t millisecondsPerHour = 60 * 60 * 1000;
  // The simulated device starts at 0 milliseconds, and advancing it moves this counter and the
  // date together.
  EXPECT_EQ(clock.GetMillisecondsSinceBoot(), millisecondsPerHour);
  EXPECT_EQ(clock.GetUtcNow(), MakeDate(2024, 1, 1, 23));

  clock.SetUtcNow(MakeDate(2020, 1, 1));
  EXPECT_EQ(clock.GetMillisecondsSinceBoot(), millisecondsPerHour)
      << "Setting the date must not change the time since the start of the device.";
}

}  // namespace TimeTests
}  // namespace engine
