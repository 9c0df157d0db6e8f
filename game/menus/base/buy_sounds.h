#pragma once

#include "engine/audio/audio_source.h"

namespace Game {

// The sounds of purchases, which come many times a second while a button is held.
//
// They go to the SoundManager, which plays none of them: what is heard is the menu controller's
// PlayBuySound, always at the same pitch.
struct BuySounds {
  static void Describe(engine::TypeBuilder<BuySounds>& type);

  // Rises in pitch while purchases follow each other quickly.
  void PlayBought();
  // A stream of failures is heard once.
  void PlayFailed();

  engine::Ref<engine::AudioClip> buySound;
  engine::Ref<engine::AudioClip> buyFailedSound;

 private:
  int currentPitchStep_ = 0;
  float lastBuyTime_ = 0;
  float lastBuyFailedTime_ = 0;
};

}  // namespace Game
