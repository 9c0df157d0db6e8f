#pragma once

#include "engine/audio/audio_source.h"

namespace Game {

// The sounds of successful and failed purchases. While the player holds a buy button, there are
// many purchases per second.
//
// The player hears none of these sounds, because this game's SoundManager plays nothing. The sound
// that they do hear comes from GameMenuController::PlayBuySound.
struct BuySounds {
  static void Describe(engine::TypeBuilder<BuySounds>& type);

  // The pitch rises while purchases follow each other quickly.
  void PlayBought();
  // When failures follow each other quickly, only the first one is heard.
  void PlayFailed();

  engine::Ref<engine::AudioClip> buySound;
  engine::Ref<engine::AudioClip> buyFailedSound;

 private:
  int currentPitchStep_ = 0;
  float lastBuyTime_ = 0;
  float lastBuyFailedTime_ = 0;
};

}  // namespace Game
