/*
 * Chooses when and at what pitch the sounds of purchases and failed purchases play. Both methods
 * compare the current time with that of the previous call of the same kind, and do nothing without
 * a SoundManager or a clip.
 */
#include "game/menus/base/buy_sounds.h"

#include <algorithm>

#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "framework/utilities/audio/sound_manager.h"

namespace Game {

using Brumbold::SoundManager;

namespace {

// In seconds. Purchases or failures that follow each other within these times form a series.
constexpr float maxPauseBetweenPurchases = 0.25f;
constexpr float maxPauseBetweenFailures = 0.3f;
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
  if (now - lastBuyTime_ < maxPauseBetweenPurchases) {
    // The step counts quick purchases after the second. The first two of a series play at pitch 1,
    // the third at 1 + 0.1 * 1/25 = 1.004, and from the 27th on the pitch stays at 1.1.
    const float progress = std::min(static_cast<float>(currentPitchStep_) / stepsToMaxPitch, 1.0f);
    pitch = engine::Lerp(normalPitch, maxPitch, progress);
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
  // Failures at 0, 0.2 and 0.4 seconds make one sound, because each pause is only 0.2 seconds.
  if (now - lastBuyFailedTime_ > maxPauseBetweenFailures) {
    sounds->PlaySingleSound(buyFailedSound, SoundManager::CurrentPlayback::Continue,
                            SoundManager::MixerGroup::UiSfx, normalPitch);
  }
  // Also remember silent failures, so that only the first of a quick series is heard.
  lastBuyFailedTime_ = now;
}

}  // namespace Game
