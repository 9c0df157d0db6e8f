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
  return DateTime(CalendarFields{.year = year, .month = month, .day = day, .hour = hours}, kind);
}

TEST(TimeSpan, RoundsSecondsToMilliseconds) {
  EXPECT_EQ(TimeSpan::FromSeconds(1.0625).GetTicks(), 10'630'000);
  EXPECT_EQ(TimeSpan::FromSeconds(-1.0625).GetTicks(), -10'630'000);
  EXPECT_EQ(TimeSpan::FromSeconds(0.0004).GetTicks(), 0);
  EXPECT_THROW(TimeSpan::FromSeconds(std::numeric_limits<double>::quiet_NaN()), ArgumentError);
  EXPECT_THROW(TimeSpan::FromSeconds(1e12), OverflowError);
  EXPECT_THROW(TimeSpan::FromSeconds(-std::numeric_limits<double>::infinity()), OverflowError);
}

TEST(TimeSpan, ThrowsOnOverflow) {
  EXPECT_THROW(TimeSpan::Max() + TimeSpan::FromTicks(1), OverflowError);
  EXPECT_THROW(TimeSpan::Min() - TimeSpan::FromTicks(1), OverflowError);
  EXPECT_THROW(-TimeSpan::Min(), OverflowError);
}

TEST(TimeSpan, WritesAndReadsText) {
  const std::pair<TimeSpan, const char*> cases[] = {
      {{}, "00:00:00"},
      {TimeSpan::FromSeconds(-90061.5), "-1.01:01:01.5000000"},
      {TimeSpan::FromTicks(1), "00:00:00.0000001"},
      {TimeSpan::Max(), "10675199.02:48:05.4775807"},
      {TimeSpan::Min(), "-10675199.02:48:05.4775808"}};
  for (const auto& [span, text] : cases) {
    EXPECT_EQ(span.ToString(), text);
    EXPECT_EQ(TimeSpan::TryParse(text), span) << text;
  }
  EXPECT_EQ(TimeSpan::TryParse(" 2 "), TimeSpan::FromSeconds(172800));
  EXPECT_EQ(TimeSpan::TryParse("1:30"), TimeSpan::FromSeconds(5400));
  EXPECT_EQ(TimeSpan::TryParse("0:0:1.25"), TimeSpan::FromSeconds(1.25));
  for (const char* text :
       {"", "-", "24:00:00", "00:60:00", "1.", "1.2", "1:", "1:2:", "1:2:3.", "1:2:3.12345678",
        "1:2:3x", "--1:00", "10675199.02:48:05.4775808", "99999999", "99999999.00:00:00"}) {
    EXPECT_EQ(TimeSpan::TryParse(text), std::nullopt) << text;
  }
}

TEST(TimeSpan, FormatsByPattern) {
  const TimeSpan span = TimeSpan::FromSeconds(93784.25);
  EXPECT_EQ(span.Format(""), "1.02:03:04.2500000");
  EXPECT_EQ(span.Format("d\\.hh\\:mm\\:ss"), "1.02:03:04");
  EXPECT_EQ(span.Format("h'h 'm\"m \"s\\.fff"), "2h 3m 4.250");
  EXPECT_EQ(span.Format("FFFF"), "25");
  for (const char* pattern : {"hhh", "x", "hh:mm", "h m", "'h", "h\\", "ffffffff"}) {
    EXPECT_THROW(span.Format(pattern), FormatError) << pattern;
  }
}

TEST(DateTime, ConvertsFieldsTicksAndUnixSeconds) {
  const DateTime date(CalendarFields{2024, 2, 29, 23, 59, 58, 7});
  EXPECT_EQ(date.GetTicks(), 621'355'968'000'000'000 + 17'092'511'980'070'000);
  EXPECT_EQ(date.ToUnixSeconds(), 1709251198.007);
  EXPECT_EQ(DateTime::FromUnixSeconds(1709251198.007), date);
  const CalendarFields fields = date.GetFields();
  EXPECT_EQ(fields.year * 10000 + fields.month * 100 + fields.day, 20240229);
  EXPECT_EQ(fields.hour * 10000 + fields.minute * 100 + fields.second, 235958);
  EXPECT_EQ(fields.millisecond, 7);
  EXPECT_EQ(fields.dayOfWeek, 4);
  EXPECT_EQ(DateTime(), MakeDate(1, 1, 1));
}

TEST(DateTime, RefusesInvalidDates) {
  EXPECT_THROW(MakeDate(2023, 2, 29), ArgumentOutOfRangeError);
  EXPECT_THROW(MakeDate(2023, 257, 1), ArgumentOutOfRangeError);
  EXPECT_THROW(MakeDate(2023, 1, 1, 24), ArgumentOutOfRangeError);
  EXPECT_THROW(MakeDate(9999, 12, 31, 23) + hour, ArgumentOutOfRangeError);
  EXPECT_THROW(DateTime() - hour, ArgumentOutOfRangeError);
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
    if (const char* const previous = std::getenv("TZ")) {
      previous_ = previous;
    }
    setenv("TZ", zone, 1);
  }
  ~ZoneGuard() { previous_ ? setenv("TZ", previous_->c_str(), 1) : unsetenv("TZ"); }

 private:
  std::optional<std::string> previous_;
};

TEST(Clock, ConvertsBetweenUtcAndLocalTime) {
  const ZoneGuard zone("CET-1CEST,M3.5.0,M10.5.0/3");
  const Clock clock;
  const struct {
    DateTime utc;
    int localHour;
  } cases[] = {{MakeDate(2024, 1, 10, 12), 13},
               {MakeDate(2024, 7, 10, 12), 14},
               // Just before and after the start and the end of daylight-saving time.
               {MakeDate(2024, 3, 31, 0), 1},
               {MakeDate(2024, 3, 31, 1), 3},
               {MakeDate(2024, 10, 26, 23), 1},
               {MakeDate(2024, 10, 27, 2), 3}};
  for (const auto& [utc, localHour] : cases) {
    const DateTime local = clock.ToLocal(utc);
    EXPECT_EQ(local.GetFields().hour, localHour);
    EXPECT_EQ(local.GetKind(), DateTime::Kind::Local);
    EXPECT_EQ(clock.ToUtc(local), utc) << utc.Format("");
    EXPECT_EQ(clock.ToLocal(local), local);
  }
  EXPECT_EQ(clock.ToUtc(DateTime(0, DateTime::Kind::Local)), DateTime());
}

TEST(Clock, ReadsTheDeviceClocks) {
  const Clock clock;
  const std::int64_t sinceBoot = clock.GetMillisecondsSinceBoot();
  EXPECT_GT(sinceBoot, 0);
  EXPECT_GE(clock.GetMillisecondsSinceBoot(), sinceBoot);
  EXPECT_LT(std::abs(clock.GetUtcNow().ToUnixSeconds() - static_cast<double>(std::time(nullptr))),
            60);
}

TEST(Clock, SimulatedTimePassesOnlyWhenAdvanced) {
  SimulatedClock clock(MakeDate(2024, 1, 1, 22), hour + hour);
  EXPECT_EQ(clock.GetLocalNow().Format("yyMMdd"), "240102");
  clock.Advance(hour);
  EXPECT_EQ(clock.GetMillisecondsSinceBoot(), 3'600'000);
  EXPECT_EQ(clock.GetUtcNow(), MakeDate(2024, 1, 1, 23));
  clock.SetUtcNow(MakeDate(2020, 1, 1));
  EXPECT_EQ(clock.GetMillisecondsSinceBoot(), 3'600'000);
}

}  // namespace TimeTests
}  // namespace engine
