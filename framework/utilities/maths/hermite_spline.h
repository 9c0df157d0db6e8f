#pragma once

#include <glm/vec3.hpp>
#include <vector>

namespace Brumbold::Maths {

namespace SplineHelper::Hermite {

// The curve between two points with their gradients, which are given per unit of t.
glm::vec3 CalculateValue(const glm::vec3& p0, const glm::vec3& m0, const glm::vec3& p1,
                         const glm::vec3& m1, float t);

// A blend of the two gradients, with t held to 0..1; not the slope of the curve.
glm::vec3 CalculateGradient(const glm::vec3& p0, const glm::vec3& m0, const glm::vec3& p1,
                            const glm::vec3& m1, float t);

}  // namespace SplineHelper::Hermite

// A curve through nodes at times from 0 to 1. Before the first node and after the last the outer
// pieces go on. It never changes once built. To be evaluated it needs two nodes; with fewer, the
// calculations raise an invalid-operation error.
class HermiteSpline3 {
 public:
  struct Node {
    glm::vec3 value{0};
    // Per unit of the time between two nodes, however long that is.
    glm::vec3 gradient{0};
    float normalisedTime = 0;
  };

  explicit HermiteSpline3(std::vector<Node> nodes);

  glm::vec3 CalculateValue(float normalisedTime) const;
  glm::vec3 CalculateGradient(float normalisedTime) const;
  void CalculateValueAndGradient(float normalisedTime, glm::vec3& value, glm::vec3& gradient) const;

  // Of the straight lines from node to node, in the order in which the nodes were given.
  float GetLength() const { return length_; }

  // The nodes by time.
  std::vector<Node>::const_iterator begin() const { return nodesSortedByTime_.begin(); }
  std::vector<Node>::const_iterator end() const { return nodesSortedByTime_.end(); }

 private:
  struct Segment {
    const Node& from;
    const Node& to;
    // 0 at the first node, 1 at the second.
    float time;
  };
  Segment FindSegment(float normalisedTime) const;

  std::vector<Node> nodesSortedByTime_;
  float length_ = 0;
};

}  // namespace Brumbold::Maths
