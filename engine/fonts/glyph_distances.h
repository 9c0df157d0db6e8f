#pragma once

#include <cstdint>
#include <vector>

namespace engine {

// How much of each pixel a shape covers, from 0 to 255. Row by row.
struct Coverage {
  int width = 0;
  int height = 0;
  std::vector<std::uint8_t> pixels;
};

// Each pixel's distance from the shape's edge, in pixels: negative inside.
std::vector<float> MeasureDistances(const Coverage& shape);

}  // namespace engine
