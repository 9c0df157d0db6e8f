/*
 * Builds curves from keys, evaluates them with cubic Hermite interpolation, and converts them to
 * and from JSON. The factory functions and Read all use the constructor that sorts the keys,
 * because Evaluate relies on that order for its binary search.
 */
#include "engine/animation/animation_curve.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "engine/maths/interpolation.h"
#include "engine/type/type_builder.h"

namespace engine {

// Keys with the same time keep their given order. The curve jumps there, and at that exact time
// Evaluate starts from the last of them.
AnimationCurve::AnimationCurve(std::vector<Key> keys) : keys_(std::move(keys)) {
  std::stable_sort(keys_.begin(), keys_.end(),
                   [](const Key& a, const Key& b) { return a.time < b.time; });
}

AnimationCurve AnimationCurve::Constant(float value) {
  return AnimationCurve({{0, value}});
}

AnimationCurve AnimationCurve::Linear(float startTime, float startValue, float endTime,
                                      float endValue) {
  // From (0, 1) to (2, 5) the slope is 4 / 2 = 2. Equal times would divide by zero, so they get a
  // slope of 0.
  const float slope = startTime == endTime ? 0 : (endValue - startValue) / (endTime - startTime);
  return AnimationCurve({{startTime, startValue, slope, slope}, {endTime, endValue, slope, slope}});
}

AnimationCurve AnimationCurve::EaseInOut(float startTime, float startValue, float endTime,
                                         float endValue) {
  return AnimationCurve({{startTime, startValue}, {endTime, endValue}});
}

float AnimationCurve::Evaluate(float time) const {
  if (keys_.empty()) {
    return 0;
  }
  // Finds the first key that is later than `time`, so a time exactly on a key belongs to the
  // segment after it.
  const auto next =
      std::upper_bound(keys_.begin(), keys_.end(), time,
                       [](float sought, const Key& key) { return sought < key.time; });
  if (next == keys_.begin()) {
    return keys_.front().value;
  }
  if (next == keys_.end()) {
    return keys_.back().value;
  }
  const Key& from = *(next - 1);
  const Key& to = *next;
  if (std::isinf(from.outTangent) || std::isinf(to.inTangent)) {
    // An infinite tangent marks a step: the value stays the same until the next key.
    return from.value;
  }
  // Never 0, even with duplicate times, because `from` is not later than `time` and `to` is.
  const float length = to.time - from.time;
  // Hermite works on a segment from 0 to 1, so slopes are scaled to it: a slope of 2 over 0.5
  // seconds becomes 1.
  return Hermite(from.value, from.outTangent * length, to.value, to.inTangent * length,
                 (time - from.time) / length);
}

Json ValueTraits<AnimationCurve>::Write(const AnimationCurve& value, JsonContext& context) {
  std::vector<std::array<float, 4>> keys;
  for (const AnimationCurve::Key& key : value.GetKeys()) {
    keys.push_back({key.time, key.value, key.inTangent, key.outTangent});
  }
  return WriteValue(keys, context);
}

void ValueTraits<AnimationCurve>::Read(AnimationCurve& value, const Json& json,
                                       JsonContext& context) {
  std::vector<AnimationCurve::Key> keys;
  for (const auto& [time, keyValue, inTangent, outTangent] :
       ReadValue<std::vector<std::array<float, 4>>>(json, context)) {
    keys.push_back({time, keyValue, inTangent, outTangent});
  }
  // Assigned last, so `value` keeps its old keys if reading throws.
  value = AnimationCurve(std::move(keys));
}

}  // namespace engine
