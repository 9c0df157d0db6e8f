#pragma once

#include <cstdint>
#include <string>

#include "engine/text/date_time.h"
#include "engine/text/time_span.h"

namespace engine {

// What the device's clocks say. A service; replace it with a SimulatedClock before the application
// starts to control time. Safe to read from any thread.
class Clock {
 public:
  virtual ~Clock() = default;

  // Since the device booted, time asleep included. Never jumps, whatever happens to the date.
  virtual std::int64_t GetMillisecondsSinceBoot() const;

  // Another one after each boot; empty where the system tells none.
  virtual std::string GetBootIdentifier() const;

  virtual DateTime GetUtcNow() const;

  // Local time minus UTC at that moment.
  virtual TimeSpan GetLocalOffset(DateTime utc) const;

  DateTime GetLocalNow() const { return ToLocal(GetUtcNow()); }

  // A date that already has the kind comes back unchanged; one that would leave the calendar stops
  // at its end.
  DateTime ToLocal(DateTime date) const;
  DateTime ToUtc(DateTime date) const;
};

// Stands still until it is advanced: for tests and for runs faster than real time. Not for use by
// several threads while it is changed.
class SimulatedClock final : public Clock {
 public:
  explicit SimulatedClock(DateTime utcNow = DateTime::UnixEpoch(), TimeSpan localOffset = {})
      : bootedAt_(utcNow), utcNow_(utcNow), localOffset_(localOffset) {}

  // Time passes, on every clock alike.
  void Advance(TimeSpan span);

  // The device restarts, within no time.
  void Reboot();

  // The player sets the date or travels; the steady clock goes on as before.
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
