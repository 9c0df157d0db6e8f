#pragma once

#include <vector>

#include "engine/type/value_storage.h"

namespace engine {

// A value that changes over time, along a cubic curve through all keys. The tangents of a key are
// slopes: the change of the value per unit of time. Before the first key and after the last one,
// the value stays constant. Without keys it is always 0.
class AnimationCurve {
 public:
  struct Key {
    float time = 0;
    float value = 0;
    // The slopes before and after the key. If a key's outTangent or the next key's inTangent is
    // infinite, the value does not change until the next key.
    float inTangent = 0;
    float outTangent = 0;

    bool operator==(const Key&) const = default;
  };

  AnimationCurve() = default;
  // The keys may come in any order.
  explicit AnimationCurve(std::vector<Key> keys);

  static AnimationCurve Constant(float value);
  static AnimationCurve Linear(float startTime, float startValue, float endTime, float endValue);
  // Starts and ends with a slope of 0.
  static AnimationCurve EaseInOut(float startTime, float startValue, float endTime, float endValue);

  float Evaluate(float time) const;

  // Sorted by time.
  const std::vector<Key>& GetKeys() const { return keys_; }

  bool operator==(const AnimationCurve&) const = default;

 private:
  std::vector<Key> keys_;
};

// Data files store a curve as a list of keys, each as [time, value, inTangent, outTangent].
template <>
struct ValueTraits<AnimationCurve> {
  static std::string GetName() { return "curve"; }
  static Json Write(const AnimationCurve& value, JsonContext& context);
  static void Read(AnimationCurve& value, const Json& json, JsonContext& context);
};

}  // namespace engine
