#pragma once

#include <glm/vec3.hpp>
#include <vector>

namespace Brumbold::Maths {

namespace SplineHelper::Hermite {

// Returns a point on the curve from p0 to p1. The gradients m0 and m1 are per unit of t.
glm::vec3 CalculateValue(const glm::vec3& p0, const glm::vec3& m0, const glm::vec3& p1,
                         const glm::vec3& m1, float t);

// Interpolates linearly between the two gradients, so the result is not the true slope of the
// curve. Clamps t to 0..1.
glm::vec3 CalculateGradient(const glm::vec3& p0, const glm::vec3& m0, const glm::vec3& p1,
                            const glm::vec3& m1, float t);

}  // namespace SplineHelper::Hermite

// A curve through several points (nodes). Each node has a time from 0 to 1, at which the curve
// reaches it.
class HermiteSpline3 {
 public:
  struct Node {
    glm::vec3 value{0};
    // The slope at this node, measured per segment (from one node to the next), not per unit of
    // `normalisedTime`.
    glm::vec3 gradient{0};
    float normalisedTime = 0;
  };

  explicit HermiteSpline3(std::vector<Node> nodes);

  // These functions throw InvalidOperationError if there are fewer than two nodes. Before the first
  // and after the last node, CalculateValue extrapolates the curve.
  glm::vec3 CalculateValue(float normalisedTime) const;
  glm::vec3 CalculateGradient(float normalisedTime) const;
  void CalculateValueAndGradient(float normalisedTime, glm::vec3& value, glm::vec3& gradient) const;

  // The sum of the distances from each node to the next. Uses the order of the nodes in the
  // constructor's argument, not the order of their times.
  float GetLength() const { return length_; }

  // Iterate over the nodes, sorted by time.
  std::vector<Node>::const_iterator begin() const { return nodesSortedByTime_.begin(); }
  std::vector<Node>::const_iterator end() const { return nodesSortedByTime_.end(); }

 private:
  struct Segment {
    const Node& from;
    const Node& to;
    // 0 at `from`, 1 at `to`.
    float time;
  };
  Segment FindSegment(float normalisedTime) const;

  std::vector<Node> nodesSortedByTime_;
  float length_ = 0;
};

}  // namespace Brumbold::Maths
