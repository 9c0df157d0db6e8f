/*
 * Turns the text of --at into a sorted list of times and saves a screenshot as each time comes.
 * ReadPictureTimes splits the text and expands its ranges, and a PictureSeries then walks through
 * the times with an index that only moves forwards. A screenshot either goes to a file of its own
 * or joins those before it in one image, which JoinPictures builds anew. The times must be in
 * rising order, because Take looks only at the next one.
 */
#include "game/program/picture_series.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <string>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/pictures/picture_file.h"
#include "engine/pictures/screen_grabber.h"
#include "engine/platform/files.h"
#include "engine/text/numbers.h"
#include "engine/text/text.h"

namespace Game {

namespace {

constexpr std::string_view timePlaceholder = "%t";
constexpr std::size_t maxPictures = 200;
constexpr double timeTolerance = 1e-6;
// JoinPictures relies on pixel lines that follow each other without padding.
constexpr int bytesPerPixel = 3;

// A range of times, such as 2..3/0.1.
struct TimeRange {
  double first = 0;
  double last = 0;
  double step = 0;
};

// `option` is the option's whole value, for the error message.
double ReadTime(std::string_view text, std::string_view option) {
  const std::optional<double> time = engine::TryParseReal(text);
  if (!time || !std::isfinite(*time) || *time < 0) {
    throw engine::ArgumentError("--at takes seconds, such as 2 or 2,3.5 or 0..1/0.1, not \"" +
                                std::string(option) + "\".");
  }
  return *time;
}

// Returns nullopt if the text is not a range, but a single time.
std::optional<TimeRange> ReadRange(std::string_view text, std::string_view option) {
  // In "2..3/0.1", dots is 1 and slash is 4, which gives "2", "3" and "0.1". Without a step,
  // "2..3" is no range and goes to ReadTime as a whole.
  const std::size_t dots = text.find("..");
  const std::size_t slash = text.find('/');
  const bool isRange =
      dots != std::string_view::npos && slash != std::string_view::npos && dots < slash;
  if (!isRange) {
    return std::nullopt;
  }
  const TimeRange range{.first = ReadTime(text.substr(0, dots), option),
                        .last = ReadTime(text.substr(dots + 2, slash - dots - 2), option),
                        .step = ReadTime(text.substr(slash + 1), option)};
  // ReadPictureTimes divides by the step. Equal first and last times are allowed and give a single
  // time.
  if (range.step == 0 || range.last < range.first) {
    throw engine::ArgumentError("--at takes rising times and steps above 0, not \"" +
                                std::string(option) + "\".");
  }
  return range;
}

}  // namespace

// The list must not be empty, and there must be at least one column.
engine::PixelImage JoinPictures(const std::vector<engine::PixelImage>& pictures, int columns) {
  const int width = pictures.front().width;
  const int height = pictures.front().height;
  const int count = static_cast<int>(pictures.size());
  // Rounds up, so that a partly filled last row counts: 5 pictures in 2 columns need (5 + 2 - 1) /
  // 2 = 3 rows.
  const int rows = (count + columns - 1) / columns;
  engine::PixelImage joined{width * columns, height * rows, {}};
  // std::ptrdiff_t, because the products below can be too large for an int.
  const std::ptrdiff_t lineBytes = std::ptrdiff_t{bytesPerPixel} * width;
  const std::ptrdiff_t joinedLineBytes = lineBytes * columns;
  joined.pixels.resize(static_cast<std::size_t>(joinedLineBytes * joined.height));
  for (int index = 0; index < count; ++index) {
    const engine::PixelImage& picture = pictures[static_cast<std::size_t>(index)];
    const std::ptrdiff_t firstLine = std::ptrdiff_t{index / columns} * height;
    const std::ptrdiff_t bytesToTheLeft = lineBytes * (index % columns);
    for (int line = 0; line < height; ++line) {
      std::copy_n(picture.pixels.begin() + lineBytes * line, lineBytes,
                  joined.pixels.begin() + joinedLineBytes * (firstLine + line) + bytesToTheLeft);
    }
  }
  return joined;
}

std::vector<double> ReadPictureTimes(std::string_view text) {
  std::vector<double> times;
  const auto add = [&](double time) {
    // This also ends the loop over a range with a tiny step, long before its index could overflow.
    if (times.size() == maxPictures) {
      throw engine::ArgumentError("--at asks for too many pictures: " + std::string(text));
    }
    times.push_back(time);
  };
  for (const std::string_view part : engine::Split(text, ',')) {
    const std::optional<TimeRange> range = ReadRange(part, text);
    if (!range) {
      add(ReadTime(part, text));
      continue;
    }
    // Add the tolerance, because rounding errors must not exclude the last time.
    const double steps = std::floor((range->last - range->first) / range->step + timeTolerance);
    // Includes both ends: 0..0.3/0.1 gives the four times 0, 0.1, 0.2 and 0.3.
    for (int index = 0; index <= steps; ++index) {
      const double time = range->first + index * range->step;
      // Round the time, because rounding errors would otherwise show in the file names.
      add(std::round(time * 1e6) / 1e6);
    }
  }
  // The parts can come in any order, as in "5,1..2/0.5". Duplicates stay.
  std::sort(times.begin(), times.end());
  return times;
}

// joinsPictures_ is worked out from the members, because the parameters have been moved from by
// then. So file_ and times_ must stay declared before it.
PictureSeries::PictureSeries(std::filesystem::path file, std::vector<double> times)
    : file_(std::move(file)),
      times_(std::move(times)),
      joinsPictures_(times_.size() > 1 &&
                     file_.string().find(timePlaceholder) == std::string::npos) {
}

void PictureSeries::Take(double time) {
  // Several times can be due in one frame, if they are closer together than the frames.
  while (!IsComplete() && times_[taken_] <= time + timeTolerance) {
    TakeNext();
  }
}

// Must not be called when IsComplete is true, because there is no next time then.
void PictureSeries::TakeNext() {
  const std::string time = engine::FormatShortest(times_[taken_]);
  // Count the time first, so that a failed grab is skipped and not tried again.
  ++taken_;
  std::optional<engine::PixelImage> picture = engine::GetService<engine::ScreenGrabber>().Grab();
  if (!picture) {
    return;
  }
  if (!joinsPictures_) {
    Save(time, *picture);
    return;
  }
  joined_.push_back(std::move(*picture));
  // Replace the file after each screenshot, so that a run that ends early still leaves one.
  Save(time, JoinPictures(joined_, static_cast<int>(joined_.size())));
}

void PictureSeries::Save(std::string_view time, const engine::PixelImage& picture) const {
  engine::WriteFile(engine::Replace(file_.string(), timePlaceholder, time),
                    engine::EncodePng(picture));
}

}  // namespace Game
