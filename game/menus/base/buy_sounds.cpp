#include "game/menus/base/buy_sounds.h"

#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "framework/utilities/audio/sound_manager.h"

namespace Game {

using Brumbold::SoundManager;

namespace {

constexpr float maxBuyFrequency = 0.25f;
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
  // Despite its name, maxBuyFrequency is a time in seconds.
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
  // Despite its name, minBuyFailedFrequency is a time in seconds.
  if (now - lastBuyFailedTime_ > minBuyFailedFrequency) {
    sounds->PlaySingleSound(buyFailedSound, SoundManager::CurrentPlayback::Continue,
                            SoundManager::MixerGroup::UiSfx, normalPitch);
  }
  // Also remember silent failures, so that only the first of a quick series is heard.
  lastBuyFailedTime_ = now;
}

}  // namespace Game
