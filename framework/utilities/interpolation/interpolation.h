#pragma once

#include <memory>
#include <utility>

#include "engine/base/event.h"
#include "framework/utilities/interpolation/interpolator_error_correction.h"
#include "framework/utilities/interpolation/interpolators.h"

namespace Brumbold::Maths {

// Shows the value of an interpolator, and tells of each that it has shown.
template <typename TTime, typename TData>
class Interpolation {
 public:
  using Interpolator = IInterpolator<TTime, TData>;
  using ErrorCorrection = std::shared_ptr<IInterpolatorErrorCorrection<TTime, TData>>;

  // With an interpolator of the class. Without an error correction the value jumps where a new data
  // point moves it.
  template <typename TInterpolator>
  static Interpolation Create(const TTime& initialTime, const TData& initialData,
                              ErrorCorrection errorCorrection = nullptr) {
    return Interpolation(initialTime, initialData,
                         std::make_unique<TInterpolator>(initialTime, initialData),
                         std::move(errorCorrection));
  }

  engine::Event<const TTime&, const TData&>& OnUpdate() { return onUpdate_; }
  // What was shown last.
  const TData& GetCurrentData() const { return lastCalculatedData_; }

  // The error correction goes on.
  void Reset(const TTime& time, const TData& data) {
    lastCalculatedTime_ = time;
    lastCalculatedData_ = data;
    interpolator_->Reset(time, data);
  }
  void AddDataPoint(const TTime& time, const TData& data) {
    interpolator_->AddDataPoint(time, data);
  }
  // To be called after AddDataPoint: from this time on, the value goes from what was shown last to
  // what the interpolator has now.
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
