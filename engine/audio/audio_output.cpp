#include "engine/audio/audio_output.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <limits>
#include <utility>

#include "engine/audio/audio_source.h"
#include "engine/base/services.h"
#include "engine/maths/vectors.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"

namespace engine {

namespace {

// Up to this distance a sound in the world has its full volume.
constexpr float fullVolumeDistance = 1;

// The active listeners, in the order in which they were enabled.
struct ActiveListeners {
  std::vector<Ref<AudioListener>> listeners;
};

// How long a sound takes to fade from silence to full loudness.
constexpr float fadeSeconds = 0.008f;

// How far the game can get ahead of the sound device. It gets ahead when drawing is slow, because
// several frames then run in a row to catch up.
constexpr double maxLeadSeconds = 0.4;

// Compresses loud samples, so that the result never exceeds 1.
float LimitLoudness(float sample) {
  constexpr float threshold = 0.7f;
  const float over = std::abs(sample) - threshold;
  return over <= 0 ? sample
                   : std::copysign(threshold + (1 - threshold) * std::tanh(over / (1 - threshold)),
                                   sample);
}

float Approach(float now, float targetLoudness, float step) {
  return now + std::clamp(targetLoudness - now, -step, step);
}

// Returns how loud the source is in the left and in the right channel.
glm::vec2 GetLoudness(const AudioSource& source, const Transform* ear) {
  const float volume = std::clamp(source.volume, 0.0f, 1.0f) *
                       (source.outputGroup ? source.outputGroup->GetVolume() : 1);
  const float spatial = std::clamp(source.spatialBlend, 0.0f, 1.0f);
  if (ear == nullptr || spatial == 0) {
    return {volume, volume};
  }
  const glm::vec3 way = source.GetTransform()->GetPosition() - ear->GetPosition();
  const float nearness = fullVolumeDistance / std::max(glm::length(way), fullVolumeDistance);
  const float side = glm::dot(Normalised(way), ear->GetRight());
  const float loudness = volume * (1 - spatial + spatial * nearness);
  return {loudness * (1 - spatial * std::max(side, 0.0f)),
          loudness * (1 - spatial * std::max(-side, 0.0f))};
}

}  // namespace

ENGINE_REGISTER_TYPE(AudioListener);

Ref<AudioListener> AudioListener::GetCurrent() {
  const std::vector<Ref<AudioListener>>& listeners = GetService<ActiveListeners>().listeners;
  return listeners.empty() ? nullptr : listeners.front();
}

void AudioListener::OnEnabled() {
  GetService<ActiveListeners>().listeners.emplace_back(this);
}

void AudioListener::OnDisabled() {
  std::erase(GetService<ActiveListeners>().listeners, Ref<AudioListener>(this));
}

void AudioOutput::Update() {
  const Ref<AudioListener> listener = AudioListener::GetCurrent();
  const Ref<Transform> ear = listener ? listener->GetTransform() : nullptr;
  const double now = GetService<FrameTime>().preciseUnscaledTime;
  const std::uint64_t lastPlayId = newestPlayId_;
  nextVoices_.clear();
  for (const AudioSource* const source : AudioSource::GetAllActive()) {
    newestPlayId_ = std::max(newestPlayId_, source->GetPlayId());
    if (source->IsStopped() || source->clip->GetSamples() == nullptr) {
      continue;
    }
    const double played = source->GetPlayedSeconds();
    // Play a new sound from its beginning, even if it should have ended by now. The sound device
    // can lag behind the game, so the player has not heard the sound yet.
    const bool isNew = source->GetPlayId() > lastPlayId && played < maxLeadSeconds;
    if (!isNew && !source->IsPlaying()) {
      continue;
    }
    const std::shared_ptr<const AudioSamples>& sound = source->clip->GetSamples();
    const double pitch = source->GetPitch();
    // If `played` is negative, the sound starts after a delay of that many seconds. Multiply the
    // delay by the pitch, because Mix counts it down faster at a higher pitch.
    const double place = played < 0 ? played * pitch : played;
    const double end = source->IsLooped() ? std::numeric_limits<double>::infinity()
                                          : now + (sound->GetLength() - place) / pitch;
    const glm::vec2 loudness = GetLoudness(*source, ear.Get()) * volume;
    nextVoices_.push_back({source->GetPlayId(), sound,
                           (isNew ? std::min(place, 0.0) : place) * sound->frequency, pitch,
                           source->IsLooped(), loudness, loudness, end});
  }
  const std::lock_guard lock(mutex_);
  isPaused_ = false;
  for (Voice& old : voices_) {
    const auto voice =
        std::find_if(nextVoices_.begin(), nextVoices_.end(),
                     [&old](const Voice& other) { return other.playId == old.playId; });
    if (voice != nextVoices_.end()) {
      // Continue at the position that the sound device has reached in the clip. The position that
      // was calculated from the frame's time would make the sound jump, because the lengths of
      // frames vary.
      voice->place = old.place;
      voice->loudness = old.loudness;
    } else if (old.loudness != glm::vec2(0)) {
      if (old.end > now) {
        old.end = now;
        old.targetLoudness = glm::vec2(0);
      }
      // Drop sounds that should have ended long ago. They are only still in the list if the sound
      // device was stopped for a while.
      if (now - old.end < maxLeadSeconds) {
        nextVoices_.push_back(std::move(old));
      }
    }
  }
  std::swap(voices_, nextVoices_);
}

void AudioOutput::Pause() {
  const std::lock_guard lock(mutex_);
  isPaused_ = true;
  for (Voice& voice : voices_) {
    voice.targetLoudness = glm::vec2(0);
  }
}

bool AudioOutput::IsSilent() {
  const std::lock_guard lock(mutex_);
  return std::ranges::all_of(voices_,
                             [](const Voice& voice) { return voice.loudness == glm::vec2(0); });
}

void AudioOutput::Mix(std::span<float> stereo, int frequency) {
  std::fill(stereo.begin(), stereo.end(), 0.0f);
  const std::lock_guard lock(mutex_);
  for (Voice& voice : voices_) {
    if (!isPaused_ || voice.loudness != glm::vec2(0)) {
      AddTo(stereo, frequency, voice);
    }
  }
  for (float& sample : stereo) {
    sample = LimitLoudness(sample);
  }
}

void AudioOutput::AddTo(std::span<float> stereo, int frequency, Voice& voice) {
  const AudioSamples& sound = *voice.sound;
  const auto count = static_cast<double>(sound.GetFrameCount());
  const double step = voice.pitch * sound.frequency / frequency;
  const auto channels = static_cast<std::size_t>(sound.channels);
  const float change = 1 / (fadeSeconds * static_cast<float>(frequency));
  for (std::size_t frame = 0; frame + 1 < stereo.size(); frame += 2, voice.place += step) {
    if (voice.place >= count && voice.looped && count > 0) {
      voice.place = std::fmod(voice.place, count);
    }
    if (voice.place < 0) {
      continue;
    }
    if (voice.place >= count) {
      voice.loudness = glm::vec2(0);
      return;
    }
    const auto first = static_cast<std::size_t>(voice.place);
    const std::size_t second = first + 1 < sound.GetFrameCount() ? first + 1
                               : voice.looped                    ? 0
                                                                 : first;
    const auto part = static_cast<float>(voice.place - std::floor(voice.place));
    const auto get = [&](std::size_t channel) {
      return std::lerp(sound.samples[first * channels + channel],
                       sound.samples[second * channels + channel], part);
    };
    voice.loudness.x = Approach(voice.loudness.x, voice.targetLoudness.x, change);
    voice.loudness.y = Approach(voice.loudness.y, voice.targetLoudness.y, change);
    stereo[frame] += get(0) * voice.loudness.x;
    stereo[frame + 1] += get(channels - 1) * voice.loudness.y;
  }
}

}  // namespace engine
