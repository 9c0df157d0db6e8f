#pragma once

#include <string>

#include "engine/assets/data_asset.h"

namespace engine {

// A film that ships with the game: { "type": "VideoClip", "file": "intro.mp4", "length": 12 },
// below the folder of the streaming assets.
class VideoClip final : public DataAsset {
 public:
  static void Describe(TypeBuilder<VideoClip>& type);

  const std::string& GetFile() const { return file_; }
  // Seconds; 0 when nobody has said.
  float GetLength() const { return length_; }

 private:
  std::string file_;
  float length_ = 0;
};

}  // namespace engine
