#include "game/menus/base/buy_sounds.h"

#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "framework/utilities/audio/sound_manager.h"

namespace Game {

using Brumbold::SoundManager;

namespace {

// Despite its name, a time in seconds. If purchases follow each other faster than this, the sound
// gets higher each time.
constexpr float maxBuyFrequency = 0.25f;
// Also in seconds. A failed purchase that follows another one faster than this makes no sound.
constexpr float minBuyFailedFrequency = 0.3f;
constexpr float normalPitch = 1;
constexpr float maxPitch = 1.1f;
constexpr float stepsToMaxPitch = 25;

}  // namespace

void BuySounds::Describe(engine::TypeBuilder<BuySounds>& type) {
  ENGINE_MEMBERS(BuySounds, buySound, buyFailedSound);
}

void BuySounds::PlayBought() {
  const engine::Ref<SoundManager> sounds = SoundManager::GetInstance();
  if (!sounds || !buySound) {
    return;
  }
  const float now = engine::GetService<engine::FrameTime>().unscaledTime;
  float pitch = normalPitch;
  if (now - lastBuyTime_ < maxBuyFrequency) {
    pitch = engine::Lerp(normalPitch, maxPitch,
                         static_cast<float>(currentPitchStep_) / stepsToMaxPitch);
    ++currentPitchStep_;
  } else {
    currentPitchStep_ = 0;
  }
  lastBuyTime_ = now;
  sounds->PlayPoolableSound(buySound, SoundManager::MixerGroup::UiSfx, pitch);
}

void BuySounds::PlayFailed() {
  const engine::Ref<SoundManager> sounds = SoundManager::GetInstance();
  if (!sounds || !buyFailedSound) {
    return;
  }
  const float now = engine::GetService<engine::FrameTime>().unscaledTime;
  if (now - lastBuyFailedTime_ > minBuyFailedFrequency) {
    sounds->PlaySingleSound(buyFailedSound, SoundManager::CurrentPlayback::Continue,
                            SoundManager::MixerGroup::UiSfx, normalPitch);
  }
  lastBuyFailedTime_ = now;
}

}  // namespace Game
