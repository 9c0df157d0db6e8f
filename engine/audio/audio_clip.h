#pragma once

#include "engine/object/data_asset.h"

namespace engine {

// A recorded sound.
class AudioClip final : public DataAsset {
 public:
  static void Describe(TypeBuilder<AudioClip>& type);

  // Seconds.
  float length = 0;
};

}  // namespace engine
