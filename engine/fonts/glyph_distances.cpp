#include "engine/fonts/glyph_distances.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr float farAway = 1e10f;

// Finds the nearest seed for each pixel of a row or column. Seeds are the pixels to which distances
// are measured. This is the distance transform of Felzenszwalb and Huttenlocher: along the line,
// the squared distance to a seed is a parabola, and the lowest parabola at a pixel belongs to the
// nearest seed.
class LineSweep {
 public:
  explicit LineSweep(std::size_t length)
      : heights_(length), parabolas_(length), borders_(length + 1), nearest_(length) {}

  // The input of Run: each pixel's squared distance to the nearest seed that is known so far. Use 0
  // for a seed itself, and farAway if no seed is known yet.
  std::vector<float>& GetHeights() { return heights_; }

  // Returns the index of the nearest seed for each of the first `length` pixels.
  const std::vector<std::size_t>& Run(std::size_t length) {
    // Find the parabolas that are the lowest ones somewhere. A new parabola removes those before it
    // that it hides completely.
    std::size_t last = 0;
    parabolas_[0] = 0;
    borders_[0] = -farAway;
    borders_[1] = farAway;
    for (std::size_t index = 1; index < length; ++index) {
      float border = FindBorder(parabolas_[last], index);
      while (last > 0 && border <= borders_[last]) {
        --last;
        border = FindBorder(parabolas_[last], index);
      }
      ++last;
      parabolas_[last] = index;
      borders_[last] = border;
      borders_[last + 1] = farAway;
    }
    // Look up the lowest parabola at each pixel.
    std::size_t current = 0;
    for (std::size_t index = 0; index < length; ++index) {
      while (borders_[current + 1] < static_cast<float>(index)) {
        ++current;
      }
      nearest_[index] = parabolas_[current];
    }
    return nearest_;
  }

 private:
  // Returns the place where the parabolas of two pixels cross. To the right of it, the right one is
  // lower.
  float FindBorder(std::size_t left, std::size_t right) const {
    const auto from = static_cast<float>(left);
    const auto to = static_cast<float>(right);
    return (heights_[right] - heights_[left] + to * to - from * from) / (2 * (to - from));
  }

  std::vector<float> heights_;
  // The pixels whose parabolas are the lowest ones somewhere, from left to right. Number i is the
  // lowest one from borders_[i] to borders_[i + 1].
  std::vector<std::size_t> parabolas_;
  std::vector<float> borders_;
  std::vector<std::size_t> nearest_;
};

// Returns how much of the pixel the shape covers, from 0 to 1.
float GetShare(std::uint8_t pixel) {
  return static_cast<float>(pixel) / 255;
}

// The values of pixels that the shape doesn't touch, and of those that it covers completely.
constexpr std::uint8_t outside = 0;
constexpr std::uint8_t inside = 255;

// The nearest seed in each pixel's own column.
struct ColumnSeeds {
  std::vector<std::size_t> rows;
  std::vector<float> squaredDistances;
};

// The seeds are the pixels whose value is not `own`.
ColumnSeeds FindColumnSeeds(const Coverage& shape, std::uint8_t own, LineSweep& sweep) {
  const auto width = static_cast<std::size_t>(shape.width);
  const auto height = static_cast<std::size_t>(shape.height);
  // The input of sweep.Run: 0 for a seed, farAway for other pixels.
  std::vector<float>& heights = sweep.GetHeights();
  ColumnSeeds seeds;
  seeds.rows.resize(width * height);
  seeds.squaredDistances.resize(width * height);
  for (std::size_t column = 0; column < width; ++column) {
    for (std::size_t row = 0; row < height; ++row) {
      heights[row] = shape.pixels[row * width + column] == own ? farAway : 0;
    }
    const std::vector<std::size_t>& nearest = sweep.Run(height);
    for (std::size_t row = 0; row < height; ++row) {
      const float away = static_cast<float>(row) - static_cast<float>(nearest[row]);
      seeds.rows[row * width + column] = nearest[row];
      seeds.squaredDistances[row * width + column] = away * away + heights[nearest[row]];
    }
  }
  return seeds;
}

// Measures the distance to the shape's edge for all pixels with the value `own`, which is `outside`
// or `inside`. The edge runs through the nearest pixel with another value. That value tells how
// much of the pixel the shape covers, and so where exactly the edge is.
void MeasureFrom(const Coverage& shape, std::uint8_t own, std::vector<float>& distances) {
  const auto width = static_cast<std::size_t>(shape.width);
  const auto height = static_cast<std::size_t>(shape.height);
  LineSweep sweep(std::max(width, height));
  // First search only up and down, then also sideways.
  const ColumnSeeds columnSeeds = FindColumnSeeds(shape, own, sweep);
  // The input of sweep.Run: the squared distances within each column.
  std::vector<float>& heights = sweep.GetHeights();
  for (std::size_t row = 0; row < height; ++row) {
    std::copy_n(columnSeeds.squaredDistances.begin() + static_cast<std::ptrdiff_t>(row * width),
                width, heights.begin());
    const std::vector<std::size_t>& nearest = sweep.Run(width);
    for (std::size_t column = 0; column < width; ++column) {
      const std::size_t index = row * width + column;
      if (shape.pixels[index] != own) {
        continue;
      }
      const std::size_t seedColumn = nearest[column];
      const std::size_t seed = columnSeeds.rows[row * width + seedColumn] * width + seedColumn;
      const float away = static_cast<float>(column) - static_cast<float>(seedColumn);
      // Measure to the middle of the seed first, then correct by the exact place of the edge there.
      const float toMiddle = std::sqrt(away * away + heights[seedColumn]);
      const float beyond = GetShare(shape.pixels[seed]) - 0.5f;
      // Distances inside the shape are negative.
      distances[index] = own == outside ? toMiddle - beyond : -toMiddle - beyond;
    }
  }
}

}  // namespace

std::vector<float> MeasureDistances(const Coverage& shape) {
  std::vector<float> distances(shape.pixels.size());
  // The edge runs through the partly covered pixels, so these only depend on their own value.
  for (std::size_t index = 0; index < distances.size(); ++index) {
    distances[index] = 0.5f - GetShare(shape.pixels[index]);
  }
  MeasureFrom(shape, outside, distances);
  MeasureFrom(shape, inside, distances);
  return distances;
}

}  // namespace engine
