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

// The steady clock, moved by how far another clock is ahead of it.
class MonotonicTimeSynchronisation {
 public:
  void ResynchroniseMonotonicNow(MonotonicTime syncTime) {
    synchronisedTimeDifference_ = syncTime - MonotonicTime::Now();
  }
  MonotonicTime Now() const { return MonotonicTime::Now().Add(synchronisedTimeDifference_); }

 private:
  engine::TimeSpan synchronisedTimeDifference_;
};

// The time of a remote source, which the player cannot change: asked for once or more, then carried
// on by the steady clock. Half of the round trip is the most by which an answer can be wrong, so
// the quickest one counts; the older it is, the slower may be the one that replaces it.
//
// Answers may come on any thread.
class TrustedTime final : public IMonotonicTimeSynchronisation {
 public:
  // A quarter of a second per hour.
  static constexpr double maximumDriftRate = 6.944444444444444e-05;
  static constexpr double maximumAcquisitionDuration = 30;

  class IAcquisition {
   public:
    virtual ~IAcquisition() = default;
    // With the remote time in seconds.
    virtual void Complete(double endTime) = 0;
  };
  // One question to the remote source. The trusted time must outlive it.
  class AcquisitionHandle final : public IAcquisition {
   public:
    void Complete(double endTime) override { owner_.EndAcquisition(time_, endTime); }

   private:
    friend class TrustedTime;
    AcquisitionHandle(TrustedTime& owner, double time) : owner_(owner), time_(time) {}

    TrustedTime& owner_;
    double time_;
  };

  // Right before the remote source is asked.
  AcquisitionHandle StartAcquisition() { return {*this, SteadyTime::Now()}; }

  // Nothing until an answer has come in time.
  std::optional<double> TryGetRealTime() const;
  // The steady clock's own until then.
  MonotonicTime GetSynchronisedMonotonicNow() const override;

 private:
  void EndAcquisition(double startSteadyTime, double acquiredRemoteTime);
  bool IsSynchronised() const { return minimumAcquisitionOffsetSteadyTime_ > 0; }

  mutable std::mutex mutex_;
  double minimumAcquisitionOffset_ = std::numeric_limits<double>::infinity();
  double minimumAcquisitionOffsetSteadyTime_ = 0;
  double steadyDifference_ = 0;
  MonotonicTimeSynchronisation monotonicTimeSynchronisation_;
};

}  // namespace Brumbold::Timing
