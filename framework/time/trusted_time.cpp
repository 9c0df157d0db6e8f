#include "framework/time/trusted_time.h"

namespace Brumbold::Timing {

void TrustedTime::EndAcquisition(double startSteadyTime, double acquiredRemoteTime) {
  const std::lock_guard lock(mutex_);
  const double now = SteadyTime::Now();
  const double roundTrip = now - startSteadyTime;
  // The server read its clock at some time during the round trip. If we assume the middle, the
  // error is at most half a round trip.
  const double halfRoundTrip = roundTrip * 0.5;
  // Since the best answer so far, the steady clock may have drifted away from the server's clock.
  const double drift = (now - minimumAcquisitionOffsetSteadyTime_) * maximumDriftRate;
  // minimumAcquisitionOffset_ is the largest possible error of that answer.
  const bool isMoreExact = halfRoundTrip < minimumAcquisitionOffset_ + drift;
  if (roundTrip <= maximumAcquisitionDuration && isMoreExact) {
    steadyDifference_ = halfRoundTrip + acquiredRemoteTime - now;
    minimumAcquisitionOffset_ = halfRoundTrip;
    minimumAcquisitionOffsetSteadyTime_ = now;
  }
  if (IsSynchronised()) {
    // Read the clock again, because ResynchroniseMonotonicNow compares this time with the clock.
    const double remoteNow = SteadyTime::Now() + steadyDifference_;
    monotonicTimeSynchronisation_.ResynchroniseMonotonicNow(
        MonotonicTime::FromUnix(UnixTime::FromSeconds(remoteNow)));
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
