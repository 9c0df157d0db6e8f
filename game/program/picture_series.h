#pragma once

#include <filesystem>
#include <string_view>
#include <vector>

#include "engine/pictures/pixel_image.h"

namespace Game {

// Parses times in seconds: "2,3.5", or "2..3/0.1" for every tenth of a second from 2 to 3. Returns
// them in rising order. 0 is the first frame. Throws ArgumentError if the text is invalid.
std::vector<double> ReadPictureTimes(std::string_view text);

// Joins images of the same size into one image, row by row.
engine::PixelImage JoinPictures(const std::vector<engine::PixelImage>& pictures, int columns);

// Saves screenshots at the given times as PNG files. "%t" in the file's name stands for the time.
// Without "%t", all screenshots go into one file, side by side.
class PictureSeries {
 public:
  PictureSeries(std::filesystem::path file, std::vector<double> times);

  bool IsComplete() const { return taken_ == times_.size(); }
  // To be called after each frame. Takes the screenshots that are due.
  void Take(double time);
  // Takes the next screenshot now, even if it isn't due yet.
  void TakeNext();

 private:
  void Save(std::string_view time, const engine::PixelImage& picture) const;

  std::filesystem::path file_;
  std::vector<double> times_;
  std::size_t taken_ = 0;
  bool joinsPictures_ = false;
  std::vector<engine::PixelImage> joined_;
};

}  // namespace Game
