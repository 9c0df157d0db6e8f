#pragma once

#include <glm/vec3.hpp>
#include <optional>

#include "engine/text/time_span.h"
#include "framework/utilities/debug/debug_helper.h"
#include "framework/utilities/interpolation/interpolation_time.h"
#include "framework/utilities/interpolation/interpolators.h"

namespace Brumbold::Maths {

// Prevents a jump when a new data point changes the interpolated value. Adds the difference between
// the old and the new value to all results, and fades this offset out over time.
template <typename TTime, typename TData>
class IInterpolatorErrorCorrection {
 public:
  virtual ~IInterpolatorErrorCorrection() = default;

  // Whether the correction is still active. It fades out over time.
  virtual bool IsEnabled() const = 0;
  virtual void Reset(const TTime& startTime, const TData& interpolatedData,
                     const TData& correctedData) = 0;
  virtual TData Apply(const TTime& currentTime, const TData& currentData) = 0;
};

struct InterpolatorErrorCorrectionDebug {
  // Whether to draw arrows from the displayed positions to the correct ones.
  static inline bool renderDebugLines = false;
  static inline Helper::DebugHelper::LineAttributes initialErrorDebugLineAttributes{
      engine::Colour{1, 0, 0, 1}, 10};
  static inline Helper::DebugHelper::LineAttributes currentErrorDebugLineAttributes{
      engine::Colour{0, 0, 1, 1}, 10};
};

template <typename TTime, typename TData>
class BaseInterpolatorErrorCorrection : public IInterpolatorErrorCorrection<TTime, TData>,
                                        public InterpolatorErrorCorrectionDebug {
 public:
  explicit BaseInterpolatorErrorCorrection(engine::TimeSpan errorCorrectionDuration)
      : errorCorrectionDuration_(errorCorrectionDuration) {}

  bool IsEnabled() const override { return isEnabled_; }

  void Reset(const TTime& startTime, const TData& interpolatedData,
             const TData& correctedData) override {
    startTime_ = startTime;
    SetDifference(interpolatedData, correctedData);
    isEnabled_ = true;
  }

  TData Apply(const TTime& currentTime, const TData& currentData) override {
    // Before the first reset, there is nothing to correct.
    if (!startTime_) {
      return currentData;
    }
    const TTime endTime = startTime_->Add(errorCorrectionDuration_);
    const float progress =
        startTime_->CreateNormalisedTime(endTime, currentTime).GetNormalisedValue();
    if (progress >= 1) {
      isEnabled_ = false;
      return currentData;
    }
    return AddDifference(currentData, 1 - progress);
  }

 protected:
  virtual void SetDifference(const TData& interpolatedData, const TData& correctedData) = 0;
  virtual TData AddDifference(const TData& currentData, float fraction) const = 0;

 private:
  engine::TimeSpan errorCorrectionDuration_;
  // Empty until the first reset.
  std::optional<TTime> startTime_;
  bool isEnabled_ = false;
};

class Vector3InterpolatorErrorCorrection final
    : public BaseInterpolatorErrorCorrection<MonotonicInterpolationTime, glm::vec3> {
 public:
  using BaseInterpolatorErrorCorrection::BaseInterpolatorErrorCorrection;

 protected:
  void SetDifference(const glm::vec3& interpolatedData, const glm::vec3& correctedData) override {
    difference_ = interpolatedData - correctedData;
  }
  glm::vec3 AddDifference(const glm::vec3& currentData, float fraction) const override {
    return currentData + difference_ * fraction;
  }

 private:
  glm::vec3 difference_{0};
};

class Vector3VelocityInterpolatorErrorCorrection final
    : public BaseInterpolatorErrorCorrection<MonotonicInterpolationTime, PositionAndVelocity> {
 public:
  using BaseInterpolatorErrorCorrection::BaseInterpolatorErrorCorrection;

 protected:
  void SetDifference(const PositionAndVelocity& interpolatedData,
                     const PositionAndVelocity& correctedData) override {
    valueDifference_ = interpolatedData.item1 - correctedData.item1;
    velocityDifference_ = interpolatedData.item2 - correctedData.item2;
    if (renderDebugLines) {
      Helper::DebugHelper::DrawArrow(interpolatedData.item1, correctedData.item1,
                                     initialErrorDebugLineAttributes);
    }
  }
  PositionAndVelocity AddDifference(const PositionAndVelocity& currentData,
                                    float fraction) const override {
    const PositionAndVelocity shown{currentData.item1 + valueDifference_ * fraction,
                                    currentData.item2 + velocityDifference_ * fraction};
    if (renderDebugLines) {
      Helper::DebugHelper::DrawArrow(shown.item1, currentData.item1,
                                     currentErrorDebugLineAttributes);
    }
    return shown;
  }

 private:
  glm::vec3 valueDifference_{0};
  glm::vec3 velocityDifference_{0};
};

}  // namespace Brumbold::Maths
