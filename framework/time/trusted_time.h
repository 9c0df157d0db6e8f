#pragma once

#include <limits>
#include <mutex>
#include <optional>

#include "engine/text/time_span.h"
#include "framework/time/monotonic_time.h"

namespace Brumbold::Timing {

class IMonotonicTimeSynchronisation {
 public:
  virtual ~IMonotonicTimeSynchronisation() = default;
  virtual MonotonicTime GetSynchronisedMonotonicNow() const = 0;
};

// The steady clock plus an offset, so that it shows the same time as another clock.
class MonotonicTimeSynchronisation {
 public:
  void ResynchroniseMonotonicNow(MonotonicTime syncTime) {
    synchronisedTimeDifference_ = syncTime - MonotonicTime::Now();
  }
  MonotonicTime Now() const { return MonotonicTime::Now().Add(synchronisedTimeDifference_); }

 private:
  engine::TimeSpan synchronisedTimeDifference_;
};

// The time of a server, which the player cannot change. Between two responses, the steady clock
// continues the server's time. Responses may arrive on any thread.
//
// Slow responses are less exact than fast ones. After a fast response, slower ones are therefore
// ignored for some time, until the steady clock may have drifted away from the server's clock.
class TrustedTime final : public IMonotonicTimeSynchronisation {
 public:
  // The steady clock may drift by a quarter of a second per hour.
  static constexpr double maximumDriftRate = 6.944444444444444e-05;
  static constexpr double maximumAcquisitionDuration = 30;

  class IAcquisition {
   public:
    virtual ~IAcquisition() = default;
    // Call this when the server's response arrives. endTime is the server's time, in seconds since
    // 1970.
    virtual void Complete(double endTime) = 0;
  };
  // One request for the server's time. Must not outlive the TrustedTime.
  class AcquisitionHandle final : public IAcquisition {
   public:
    void Complete(double endTime) override { owner_.EndAcquisition(time_, endTime); }

   private:
    friend class TrustedTime;
    AcquisitionHandle(TrustedTime& owner, double time) : owner_(owner), time_(time) {}

    TrustedTime& owner_;
    double time_;
  };

  // Call this right before asking the server for its time.
  AcquisitionHandle StartAcquisition() { return {*this, SteadyTime::Now()}; }

  // Returns an empty optional until there is a valid response. Responses that take longer than
  // maximumAcquisitionDuration seconds are ignored.
  std::optional<double> TryGetRealTime() const;
  // Returns the steady clock's own time if there is no valid response yet.
  MonotonicTime GetSynchronisedMonotonicNow() const override;

 private:
  void EndAcquisition(double startSteadyTime, double acquiredRemoteTime);
  bool IsSynchronised() const { return minimumAcquisitionOffsetSteadyTime_ > 0; }

  mutable std::mutex mutex_;
  // The response that is used: the greatest possible error of its time, and when it arrived.
  double minimumAcquisitionOffset_ = std::numeric_limits<double>::infinity();
  double minimumAcquisitionOffsetSteadyTime_ = 0;
  // The server's time minus the steady time.
  double steadyDifference_ = 0;
  MonotonicTimeSynchronisation monotonicTimeSynchronisation_;
};

}  // namespace Brumbold::Timing
