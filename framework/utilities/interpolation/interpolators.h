#pragma once

#include <algorithm>
#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>
#include <string>
#include <vector>

#include "engine/base/errors.h"
#include "engine/maths/interpolation.h"
#include "engine/maths/rotation.h"
#include "framework/collections/tuple.h"
#include "framework/utilities/debug/debug_helper.h"
#include "framework/utilities/interpolation/interpolation_time.h"
#include "framework/utilities/maths/normal.h"

// Interpolators know the values at a few points in time, and calculate the values for all other
// times.
namespace Brumbold::Maths {

// The position first, then the velocity.
using PositionAndVelocity = Collections::Generic::Tuple<glm::vec3, glm::vec3>;

template <typename TTime, typename TData>
class IInterpolator {
 public:
  virtual ~IInterpolator() = default;

  virtual void Reset(const TTime& initialTime, const TData& initialData) = 0;
  virtual void AddDataPoint(const TTime& time, const TData& data) = 0;
  virtual TData Interpolate(const TTime& time) const = 0;
};

// Debug options for all interpolators.
struct InterpolatorDebug {
  // Whether the linear interpolators draw a cross at each interpolated position.
  static inline bool renderDebugLines = false;
  static inline Helper::DebugHelper::LineAttributes resultDebugLineAttributes{
      engine::Colour{1, 0, 1, 1}, 10};
};

// Interpolates between the two newest data points, and extrapolates from them for times before or
// after these points.
template <typename TTime, typename TData>
class BaseInterpolator : public IInterpolator<TTime, TData>, public InterpolatorDebug {
 public:
  BaseInterpolator(const TTime& initialTime, const TData& initialData)
      : dataToInterpolate_{{initialTime, initialData}} {}

  void Reset(const TTime& initialTime, const TData& initialData) override {
    dataToInterpolate_.assign(1, {initialTime, initialData});
  }

  // If there is already a point with the same time, the new one is inserted before it.
  void AddDataPoint(const TTime& time, const TData& data) override {
    const auto place = std::ranges::lower_bound(dataToInterpolate_, time, {}, &TimeDataPair::time);
    dataToInterpolate_.insert(place, {time, data});
    if (dataToInterpolate_.size() > maxDataPoints) {
      RemoveFirst();
    }
  }

  // Removes the oldest data point. There must be at least one.
  void RemoveFirst() { dataToInterpolate_.erase(dataToInterpolate_.begin()); }

  TData Interpolate(const TTime& time) const override {
    const std::size_t count = dataToInterpolate_.size();
    if (count == 0) {
      throw engine::ArgumentOutOfRangeError("Unexpected numer of data-points for interpolation.");
    }
    const TimeDataPair& newest = dataToInterpolate_.back();
    if (count == 1) {
      return ExtrapolateFromSinglePoint(newest, time);
    }
    const TimeDataPair& before = dataToInterpolate_[count - 2];
    return Blend(before.data, newest.data,
                 before.time.CreateNormalisedTime(newest.time, time).GetNormalisedValue());
  }

 protected:
  struct TimeDataPair {
    TTime time;
    TData data;
  };

  // For subclasses that want to log. Does nothing by default.
  virtual void Log(const std::string& /*message*/) const {}

  virtual TData ExtrapolateFromSinglePoint(const TimeDataPair& singlePoint,
                                           const TTime& /*currentTime*/) const {
    return singlePoint.data;
  }
  // `part` is 0 at `from` and 1 at `to`, and may be outside this range.
  virtual TData Blend(const TData& from, const TData& to, float part) const = 0;

  static const glm::vec3& DrawDebugCrosshair(const glm::vec3& position) {
    if (InterpolatorDebug::renderDebugLines) {
      Helper::DebugHelper::DrawCrosshair(position, 0.05f,
                                         InterpolatorDebug::resultDebugLineAttributes);
    }
    return position;
  }

 private:
  static constexpr std::size_t maxDataPoints = 3;

  // Sorted by time.
  std::vector<TimeDataPair> dataToInterpolate_;
};

template <typename TTime>
class Vector3LinearInterpolator final : public BaseInterpolator<TTime, glm::vec3> {
 public:
  using BaseInterpolator<TTime, glm::vec3>::BaseInterpolator;

 protected:
  glm::vec3 Blend(const glm::vec3& from, const glm::vec3& to, float part) const override {
    return this->DrawDebugCrosshair(engine::LerpUnclamped(from, to, part));
  }
};

template <typename TTime>
class NormalLinearInterpolator final : public BaseInterpolator<TTime, Normal> {
 public:
  using BaseInterpolator<TTime, Normal>::BaseInterpolator;

 protected:
  Normal Blend(const Normal& from, const Normal& to, float part) const override {
    return Normal::SlerpUnclamped(from, to, part);
  }
};

// Rotates along the shortest path.
template <typename TTime>
class QuaternionLinearInterpolator final : public BaseInterpolator<TTime, glm::quat> {
 public:
  using BaseInterpolator<TTime, glm::quat>::BaseInterpolator;

 protected:
  glm::quat Blend(const glm::quat& from, const glm::quat& to, float part) const override {
    return engine::SlerpUnclamped(from, to, part);
  }
};

template <typename TTime>
class Vector3VelocityLinearInterpolator : public BaseInterpolator<TTime, PositionAndVelocity> {
 public:
  using BaseInterpolator<TTime, PositionAndVelocity>::BaseInterpolator;

 protected:
  PositionAndVelocity Blend(const PositionAndVelocity& from, const PositionAndVelocity& to,
                            float part) const override {
    return {this->DrawDebugCrosshair(engine::LerpUnclamped(from.item1, to.item1, part)),
            engine::LerpUnclamped(from.item2, to.item2, part)};
  }
};

// Interpolates along a curve. Velocities are not per second, but per interval between two data
// points.
template <typename TTime>
class Vector3CubicHermiteInterpolator final : public BaseInterpolator<TTime, PositionAndVelocity> {
 public:
  using BaseInterpolator<TTime, PositionAndVelocity>::BaseInterpolator;

 protected:
  PositionAndVelocity Blend(const PositionAndVelocity& from, const PositionAndVelocity& to,
                            float part) const override {
    const float partSquared = part * part;
    const glm::vec3 position = engine::Hermite(from.item1, from.item2, to.item1, to.item2, part);
    // The derivative of the formula for the position.
    const glm::vec3 velocity = (from.item1 - to.item1) * (6 * partSquared - 6 * part) +
                               from.item2 * (3 * partSquared - 4 * part + 1) +
                               to.item2 * (3 * partSquared - 2 * part);
    return {position, velocity};
  }
};

// With a single data point, assumes that the object keeps the velocity of this point. Velocities
// are per second.
class Vector3VelocityLinearMonotonicTimeInterpolator final
    : public Vector3VelocityLinearInterpolator<MonotonicInterpolationTime> {
 public:
  using Vector3VelocityLinearInterpolator::Vector3VelocityLinearInterpolator;

 protected:
  PositionAndVelocity ExtrapolateFromSinglePoint(
      const TimeDataPair& singlePoint,
      const MonotonicInterpolationTime& currentTime) const override {
    const double seconds = currentTime.TimeSince(singlePoint.time).GetTotalSeconds();
    const auto& [position, velocity] = singlePoint.data;
    return {position + velocity * static_cast<float>(seconds), velocity};
  }
};

}  // namespace Brumbold::Maths
