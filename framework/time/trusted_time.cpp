#include "framework/time/trusted_time.h"

namespace Brumbold::Timing {

void TrustedTime::EndAcquisition(double startSteadyTime, double acquiredRemoteTime) {
  const std::lock_guard lock(mutex_);
  const double now = SteadyTime::Now();
  const double halfRoundTrip = (now - startSteadyTime) * 0.5;
  const double drift = (now - minimumAcquisitionOffsetSteadyTime_) * maximumDriftRate;
  if (halfRoundTrip * 2 <= maximumAcquisitionDuration &&
      halfRoundTrip < minimumAcquisitionOffset_ + drift) {
    steadyDifference_ = halfRoundTrip + acquiredRemoteTime - now;
    minimumAcquisitionOffset_ = halfRoundTrip;
    minimumAcquisitionOffsetSteadyTime_ = now;
  }
  if (IsSynchronised()) {
    monotonicTimeSynchronisation_.ResynchroniseMonotonicNow(
        MonotonicTime::FromUnix(UnixTime::FromSeconds(SteadyTime::Now() + steadyDifference_)));
  }
}

std::optional<double> TrustedTime::TryGetRealTime() const {
  const std::lock_guard lock(mutex_);
  return IsSynchronised() ? std::optional(SteadyTime::Now() + steadyDifference_) : std::nullopt;
}

MonotonicTime TrustedTime::GetSynchronisedMonotonicNow() const {
  const std::lock_guard lock(mutex_);
  return monotonicTimeSynchronisation_.Now();
}

}  // namespace Brumbold::Timing
