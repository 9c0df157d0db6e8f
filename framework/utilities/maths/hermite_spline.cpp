/*
 * Evaluates a curve through timed nodes. The constructor measures the length and sorts the nodes
 * by time, which the binary search in FindSegment relies on. Each query first lets FindSegment
 * turn the time of the whole curve into two neighbouring nodes and a local time, then passes these
 * to the helpers in SplineHelper::Hermite.
 */
#include "framework/utilities/maths/hermite_spline.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <utility>

#include "engine/base/errors.h"
#include "engine/maths/interpolation.h"

namespace Brumbold::Maths {

namespace SplineHelper::Hermite {

glm::vec3 CalculateValue(const glm::vec3& p0, const glm::vec3& m0, const glm::vec3& p1,
                         const glm::vec3& m1, float t) {
  return engine::Hermite(p0, m0, p1, m1, t);
}

glm::vec3 CalculateGradient(const glm::vec3& /*p0*/, const glm::vec3& m0, const glm::vec3& /*p1*/,
                            const glm::vec3& m1, float t) {
  return engine::Lerp(m0, m1, t);
}

}  // namespace SplineHelper::Hermite

HermiteSpline3::HermiteSpline3(std::vector<Node> nodes) : nodesSortedByTime_(std::move(nodes)) {
  // Measure the length before sorting, because GetLength uses the given order of the nodes.
  for (std::size_t index = 1; index < nodesSortedByTime_.size(); ++index) {
    length_ += glm::distance(nodesSortedByTime_[index - 1].value, nodesSortedByTime_[index].value);
  }
  // A stable sort keeps nodes with equal times in their given order. With times 0, 0.5, 0.5 and 1,
  // the curve reaches the first of the pair at 0.5 and continues from the second one just after
  // it.
  std::stable_sort(
      nodesSortedByTime_.begin(), nodesSortedByTime_.end(),
      [](const Node& a, const Node& b) { return a.normalisedTime < b.normalisedTime; });
}

glm::vec3 HermiteSpline3::CalculateValue(float normalisedTime) const {
  const Segment segment = FindSegment(normalisedTime);
  return SplineHelper::Hermite::CalculateValue(segment.from.value, segment.from.gradient,
                                               segment.to.value, segment.to.gradient, segment.time);
}

glm::vec3 HermiteSpline3::CalculateGradient(float normalisedTime) const {
  // The result is a slope per segment, like the gradients of the nodes. It is not divided by the
  // segment's duration.
  const Segment segment = FindSegment(normalisedTime);
  return SplineHelper::Hermite::CalculateGradient(segment.from.value, segment.from.gradient,
                                                  segment.to.value, segment.to.gradient,
                                                  segment.time);
}

void HermiteSpline3::CalculateValueAndGradient(float normalisedTime, glm::vec3& value,
                                               glm::vec3& gradient) const {
  // With too few nodes, this call throws before anything is assigned, so both outputs keep their
  // old values.
  value = CalculateValue(normalisedTime);
  gradient = CalculateGradient(normalisedTime);
}

// The returned segment refers to elements of nodesSortedByTime_, so it must not outlive the
// spline.
HermiteSpline3::Segment HermiteSpline3::FindSegment(float normalisedTime) const {
  if (nodesSortedByTime_.size() < 2) {
    throw engine::InvalidOperationError("A spline needs at least two nodes");
  }
  // Find the node at the end of the segment, which is the first node at or after the time. For
  // times outside the curve, use its first or last segment to extrapolate.
  const std::size_t last = nodesSortedByTime_.size() - 1;
  std::size_t end = last;
  if (normalisedTime <= 0) {
    end = 1;
  } else if (normalisedTime < 1) {
    const auto found =
        std::lower_bound(nodesSortedByTime_.begin(), nodesSortedByTime_.end(), normalisedTime,
                         [](const Node& node, float time) { return node.normalisedTime < time; });
    // The search gives index 0 if the first node is later than the time, and one past the end if
    // all nodes are earlier. Clamping keeps both `end - 1` and `end` valid.
    end = std::clamp<std::size_t>(found - nodesSortedByTime_.begin(), 1, last);
  }
  const Node& from = nodesSortedByTime_[end - 1];
  const Node& to = nodesSortedByTime_[end];
  const float duration = to.normalisedTime - from.normalisedTime;
  // With node times 0, 0.4 and 1, a time of 0.7 selects the last segment and gives (0.7 - 0.4) /
  // 0.6 = 0.5.
  return {from, to, (normalisedTime - from.normalisedTime) / duration};
}

}  // namespace Brumbold::Maths
