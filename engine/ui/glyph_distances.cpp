/*
 * Turns a coverage bitmap into signed distances to the shape's edge, in pixels: positive outside,
 * negative inside. MeasureDistances seeds two grids of squared distances, spreads each along the
 * columns and then the rows, and subtracts their roots.
 */
#include "engine/ui/glyph_distances.h"

#include <cmath>

namespace engine {

namespace {

// Stands for "no edge known yet". It is finite, because subtracting two infinities in FindBorder
// would give NaN.
constexpr float farAway = 1e10f;

// Replaces the squared distances along one line by the smallest ones that any point of the line
// leads to: the lower envelope of the parabolas that stand on the points.
class LineSweep {
 public:
  explicit LineSweep(std::size_t length)
      : heights_(length), parabolas_(length), borders_(length + 1) {}

  // Works on a copy of the line, since the results overwrite it. Heights of 4, 9, 0 become 4, 1,
  // 0: the parabola at 2 removes the one at 1 and meets the one at 0 at place 0.
  void Run(float* line, std::size_t length, std::size_t stride) {
    for (std::size_t index = 0; index < length; ++index) {
      heights_[index] = line[index * stride];
    }
    std::size_t last = 0;
    parabolas_[0] = 0;
    borders_[0] = -farAway;
    borders_[1] = farAway;
    for (std::size_t index = 1; index < length; ++index) {
      float border = FindBorder(parabolas_[last], index);
      // The last parabola is nowhere the lowest if the new one takes over before its own range
      // begins.
      while (last > 0 && border <= borders_[last]) {
        --last;
        border = FindBorder(parabolas_[last], index);
      }
      ++last;
      parabolas_[last] = index;
      borders_[last] = border;
      borders_[last + 1] = farAway;
    }
    std::size_t current = 0;
    for (std::size_t index = 0; index < length; ++index) {
      const auto place = static_cast<float>(index);
      // The borders ascend, so the search never has to go back.
      while (borders_[current + 1] < place) {
        ++current;
      }
      const float away = place - static_cast<float>(parabolas_[current]);
      line[index * stride] = away * away + heights_[parabolas_[current]];
    }
  }

 private:
  // Returns where the two parabolas cross. `right` must be greater than `left`, or the division
  // fails.
  float FindBorder(std::size_t left, std::size_t right) const {
    const auto from = static_cast<float>(left);
    const auto to = static_cast<float>(right);
    return (heights_[right] - heights_[left] + to * to - from * from) / (2 * (to - from));
  }

  std::vector<float> heights_;
  std::vector<std::size_t> parabolas_;
  std::vector<float> borders_;
};

void SpreadDistances(std::vector<float>& grid, std::size_t width, std::size_t height) {
  LineSweep sweep(width > height ? width : height);
  for (std::size_t column = 0; column < width; ++column) {
    sweep.Run(&grid[column], height, width);
  }
  // The rows must read the finished columns, so that the horizontal square is added to the
  // vertical one.
  for (std::size_t row = 0; row < height; ++row) {
    sweep.Run(&grid[row * width], width, 1);
  }
}

}  // namespace

std::vector<float> MeasureDistances(const Coverage& shape) {
  std::vector<float> outside(shape.pixels.size());
  std::vector<float> inside(shape.pixels.size());
  for (std::size_t index = 0; index < shape.pixels.size(); ++index) {
    // A pixel that is covered in part has the edge within it.
    const float fromEdge = 0.5f - static_cast<float>(shape.pixels[index]) / 255;
    const bool isEdge = shape.pixels[index] > 0 && shape.pixels[index] < 255;
    const float squared = fromEdge * fromEdge;
    // Full coverage seeds 0 outside and farAway inside. A value of 64 is about 0.25 from the edge,
    // which seeds 0.06 outside and 0 inside.
    outside[index] = fromEdge <= 0 ? 0 : isEdge ? squared : farAway;
    inside[index] = fromEdge >= 0 ? 0 : isEdge ? squared : farAway;
  }
  const auto width = static_cast<std::size_t>(shape.width);
  const auto height = static_cast<std::size_t>(shape.height);
  SpreadDistances(outside, width, height);
  SpreadDistances(inside, width, height);
  for (std::size_t index = 0; index < outside.size(); ++index) {
    // If no pixel is covered, nothing replaces farAway and every result is its root, about 100000.
    outside[index] = std::sqrt(outside[index]) - std::sqrt(inside[index]);
  }
  return outside;
}

}  // namespace engine
