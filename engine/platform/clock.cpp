#include "engine/platform/clock.h"

#include <algorithm>
#include <ctime>
#include <fstream>

namespace engine {
namespace {

// Returns the shifted date, limited to the range of DateTime.
DateTime Shift(DateTime date, TimeSpan offset, DateTime::Kind kind) {
  static const DateTime lastDay(CalendarFields{.year = 9999, .month = 12, .day = 31});
  static const std::int64_t lastTick = lastDay.GetTicks() + TimeSpan::ticksPerDay - 1;
  const std::int64_t ticks = date.GetTicks() + offset.GetTicks();
  return DateTime(std::clamp<std::int64_t>(ticks, 0, lastTick), kind);
}

}  // namespace

std::int64_t Clock::GetMillisecondsSinceBoot() const {
  timespec now = {};
  clock_gettime(CLOCK_BOOTTIME, &now);
  return std::int64_t{now.tv_sec} * 1000 + now.tv_nsec / 1'000'000;
}

std::string Clock::GetBootIdentifier() const {
  static const std::string identifier = [] {
    std::string line;
    std::getline(std::ifstream("/proc/sys/kernel/random/boot_id"), line);
    return line;
  }();
  return identifier;
}

DateTime Clock::GetUtcNow() const {
  constexpr int nanosecondsPerTick = 100;
  timespec now = {};
  clock_gettime(CLOCK_REALTIME, &now);
  return DateTime::UnixEpoch() + TimeSpan::FromTicks(now.tv_sec * TimeSpan::ticksPerSecond +
                                                     now.tv_nsec / nanosecondsPerTick);
}

TimeSpan Clock::GetLocalOffset(DateTime utc) const {
  const std::time_t seconds = (utc - DateTime::UnixEpoch()).GetTicks() / TimeSpan::ticksPerSecond;
  // Updates the time zone, which may have changed since the start.
  tzset();
  std::tm local = {};
  localtime_r(&seconds, &local);
  return TimeSpan::FromTicks(local.tm_gmtoff * TimeSpan::ticksPerSecond);
}

DateTime Clock::ToLocal(DateTime date) const {
  if (date.GetKind() == DateTime::Kind::Local) {
    return date;
  }
  return Shift(date, GetLocalOffset(date), DateTime::Kind::Local);
}

DateTime Clock::ToUtc(DateTime date) const {
  if (date.GetKind() == DateTime::Kind::Utc) {
    return date;
  }
  // GetLocalOffset needs a UTC date, which isn't known yet. So calculate an approximate one first:
  // it is good enough to get the right offset.
  const DateTime guess = Shift(date, -GetLocalOffset(date), DateTime::Kind::Utc);
  return Shift(date, -GetLocalOffset(guess), DateTime::Kind::Utc);
}

void SimulatedClock::Reboot() {
  bootedAt_ = utcNow_;
  sinceBoot_ = {};
}

void SimulatedClock::Advance(TimeSpan span) {
  // Calculate the new date first: if it is out of range, this throws and leaves the clock
  // unchanged.
  const DateTime utcNow = utcNow_ + span;
  sinceBoot_ += span;
  utcNow_ = utcNow;
}

}  // namespace engine
