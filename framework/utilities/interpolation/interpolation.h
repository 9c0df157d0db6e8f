#pragma once

#include <memory>
#include <utility>

#include "engine/base/event.h"
#include "framework/utilities/interpolation/interpolator_error_correction.h"
#include "framework/utilities/interpolation/interpolators.h"

namespace Brumbold::Maths {

// Interpolates between data points, and raises an event for each calculated value. An optional
// error correction smooths the jump that a new data point can cause.
template <typename TTime, typename TData>
class Interpolation {
 public:
  using Interpolator = IInterpolator<TTime, TData>;
  using ErrorCorrection = std::shared_ptr<IInterpolatorErrorCorrection<TTime, TData>>;

  // Interpolates with a TInterpolator. Without an error correction, the value jumps when a new data
  // point changes it.
  template <typename TInterpolator>
  static Interpolation Create(const TTime& initialTime, const TData& initialData,
                              ErrorCorrection errorCorrection = nullptr) {
    return Interpolation(initialTime, initialData,
                         std::make_unique<TInterpolator>(initialTime, initialData),
                         std::move(errorCorrection));
  }

  engine::Event<const TTime&, const TData&>& OnUpdate() { return onUpdate_; }
  // The last calculated value.
  const TData& GetCurrentData() const { return lastCalculatedData_; }

  // Does not stop an error correction that is still smoothing an earlier jump.
  void Reset(const TTime& time, const TData& data) {
    lastCalculatedTime_ = time;
    lastCalculatedData_ = data;
    interpolator_->Reset(time, data);
  }
  void AddDataPoint(const TTime& time, const TData& data) {
    interpolator_->AddDataPoint(time, data);
  }
  // A new data point can make the calculated value jump. Call this after AddDataPoint to make the
  // value change smoothly instead, beginning at the given time.
  void ResetErrorCorrection(const TTime& errorCorrectionTime) {
    if (errorCorrection_ != nullptr) {
      errorCorrection_->Reset(errorCorrectionTime, lastCalculatedData_,
                              interpolator_->Interpolate(lastCalculatedTime_));
    }
  }

  TData CalculateInterpolatedData(const TTime& time) {
    TData data = interpolator_->Interpolate(time);
    if (errorCorrection_ != nullptr && errorCorrection_->IsEnabled()) {
      data = errorCorrection_->Apply(time, data);
    }
    lastCalculatedTime_ = time;
    lastCalculatedData_ = data;
    onUpdate_.Raise(time, data);
    return data;
  }

 private:
  Interpolation(const TTime& initialTime, const TData& initialData,
                std::unique_ptr<Interpolator> interpolator, ErrorCorrection errorCorrection)
      : interpolator_(std::move(interpolator)),
        errorCorrection_(std::move(errorCorrection)),
        lastCalculatedTime_(initialTime),
        lastCalculatedData_(initialData) {}

  std::unique_ptr<Interpolator> interpolator_;
  ErrorCorrection errorCorrection_;
  TTime lastCalculatedTime_;
  TData lastCalculatedData_;
  engine::EventSource<const TTime&, const TData&> onUpdate_;
};

}  // namespace Brumbold::Maths
