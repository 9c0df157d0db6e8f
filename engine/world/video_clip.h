#pragma once

#include <string>

#include "engine/assets/data_asset.h"

namespace engine {

// A video that ships with the game: { "type": "VideoClip", "file": "intro.mp4", "length": 12 }. The
// file is in the folder of the streaming assets.
class VideoClip final : public DataAsset {
 public:
  static void Describe(TypeBuilder<VideoClip>& type);

  const std::string& GetFile() const { return file_; }
  // In seconds, or 0 if it is unknown.
  float GetLength() const { return length_; }

 private:
  std::string file_;
  float length_ = 0;
};

}  // namespace engine
