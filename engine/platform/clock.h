#pragma once

#include <cstdint>
#include <string>

#include "engine/text/date_time.h"
#include "engine/text/time_span.h"

namespace engine {

// The device's clocks. Get it with GetService<Clock>(). To control the time, replace it with a
// SimulatedClock before the application starts. May be read from any thread.
class Clock {
 public:
  virtual ~Clock() = default;

  // Includes the time for which the device was asleep. Isn't affected if the player changes the
  // date.
  virtual std::int64_t GetMillisecondsSinceBoot() const;

  // Changes with each boot. Empty if the system doesn't provide it.
  virtual std::string GetBootIdentifier() const;

  virtual DateTime GetUtcNow() const;

  // Returns local time minus UTC at the given moment.
  virtual TimeSpan GetLocalOffset(DateTime utc) const;

  DateTime GetLocalNow() const { return ToLocal(GetUtcNow()); }

  // ToLocal returns local dates unchanged, and ToUtc returns UTC dates unchanged. If the result is
  // outside the range of DateTime, both return the first or last date of that range.
  DateTime ToLocal(DateTime date) const;
  DateTime ToUtc(DateTime date) const;
};

// A clock that stands still until Advance is called, for tests and for runs faster than real time.
// Other threads must not read it while it changes.
class SimulatedClock final : public Clock {
 public:
  explicit SimulatedClock(DateTime utcNow = DateTime::UnixEpoch(), TimeSpan localOffset = {})
      : bootedAt_(utcNow), utcNow_(utcNow), localOffset_(localOffset) {}

  // Advances the date and the time since the boot by the same span.
  void Advance(TimeSpan span);

  // Simulates a restart of the device that takes no time.
  void Reboot();

  // Simulates that the player sets another date. The time since the boot isn't affected.
  void SetUtcNow(DateTime utcNow) { utcNow_ = utcNow; }

  std::int64_t GetMillisecondsSinceBoot() const override {
    return sinceBoot_.GetTicks() / TimeSpan::ticksPerMillisecond;
  }
  std::string GetBootIdentifier() const override { return std::to_string(bootedAt_.GetTicks()); }
  DateTime GetUtcNow() const override { return utcNow_; }
  TimeSpan GetLocalOffset(DateTime) const override { return localOffset_; }

 private:
  DateTime bootedAt_;
  TimeSpan sinceBoot_;
  DateTime utcNow_;
  TimeSpan localOffset_;
};

}  // namespace engine
