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
  if (over <= 0) {
    return sample;
  }
  const float limited = threshold + (1 - threshold) * std::tanh(over / (1 - threshold));
  return std::copysign(limited, sample);
}

float Approach(float current, float target, float maxStep) {
  return current + std::clamp(target - current, -maxStep, maxStep);
}

// Returns how loud the source is in the left and in the right channel.
glm::vec2 GetLoudness(const AudioSource& source, const Transform* ear) {
  const float volume = std::clamp(source.volume, 0.0f, 1.0f) *
                       (source.outputGroup ? source.outputGroup->GetVolume() : 1);
  const float spatial = std::clamp(source.spatialBlend, 0.0f, 1.0f);
  if (ear == nullptr || spatial == 0) {
    return {volume, volume};
  }
  const glm::vec3 fromEar = source.GetTransform()->GetPosition() - ear->GetPosition();
  const float nearness = fullVolumeDistance / std::max(glm::length(fromEar), fullVolumeDistance);
  const float loudness = volume * (1 - spatial + spatial * nearness);
  // From -1 for a source on the left to 1 for a source on the right. It is quieter in the other
  // ear.
  const float side = glm::dot(Normalised(fromEar), ear->GetRight());
  return {loudness * (1 - spatial * std::max(side, 0.0f)),
          loudness * (1 - spatial * std::max(-side, 0.0f))};
}

// Returns the sound's left and right sample at this place, which is counted in frames of the sound.
// It usually lies between two frames, so this interpolates between them.
glm::vec2 GetSample(const AudioSamples& sound, double place, bool looped) {
  const auto first = static_cast<std::size_t>(place);
  std::size_t second = first + 1;
  if (second == sound.GetFrameCount()) {
    second = looped ? 0 : first;
  }
  const auto part = static_cast<float>(place - std::floor(place));
  const auto channels = static_cast<std::size_t>(sound.channels);
  const auto getChannel = [&](std::size_t channel) {
    return std::lerp(sound.samples[first * channels + channel],
                     sound.samples[second * channels + channel], part);
  };
  // A mono sound has only one channel, which both ears hear.
  const std::size_t left = 0;
  const std::size_t right = channels - 1;
  return {getChannel(left), getChannel(right)};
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
  const double now = GetService<FrameTime>().preciseUnscaledTime;
  // Collect the new voices before locking, so that the sound device doesn't have to wait for it.
  CollectVoices(now);
  const std::lock_guard lock(mutex_);
  isPaused_ = false;
  for (Voice& old : voices_) {
    KeepVoice(old, now);
  }
  std::swap(voices_, nextVoices_);
}

void AudioOutput::CollectVoices(double now) {
  const Ref<AudioListener> listener = AudioListener::GetCurrent();
  const Ref<Transform> ear = listener ? listener->GetTransform() : nullptr;
  const std::uint64_t lastPlayId = newestPlayId_;
  nextVoices_.clear();
  for (const AudioSource* const source : AudioSource::GetAllActive()) {
    newestPlayId_ = std::max(newestPlayId_, source->GetPlayId());
    if (source->IsStopped() || source->clip->GetSamples() == nullptr) {
      continue;
    }
    // Play a new sound from its beginning, even if it should have ended by now. The sound device
    // can lag behind the game, so the player has not heard the sound yet.
    const bool isNew =
        source->GetPlayId() > lastPlayId && source->GetPlayedSeconds() < maxLeadSeconds;
    if (isNew || source->IsPlaying()) {
      nextVoices_.push_back(CreateVoice(*source, isNew, ear.Get(), now));
    }
  }
}

AudioOutput::Voice AudioOutput::CreateVoice(const AudioSource& source, bool isNew,
                                            const Transform* ear, double now) const {
  const std::shared_ptr<const AudioSamples>& sound = source.clip->GetSamples();
  const double pitch = source.GetPitch();
  const double playedSeconds = source.GetPlayedSeconds();
  // The position in the clip, in seconds. A negative one means that the sound starts after a delay.
  // Multiply the delay by the pitch, because Mix counts it down faster at a higher pitch.
  const double position = playedSeconds < 0 ? playedSeconds * pitch : playedSeconds;
  const double end = source.IsLooped() ? std::numeric_limits<double>::infinity()
                                       : now + (sound->GetLength() - position) / pitch;
  // A new sound starts at its beginning, even if the game is already ahead of the sound device.
  const double startPosition = isNew ? std::min(position, 0.0) : position;
  const glm::vec2 loudness = GetLoudness(source, ear) * volume;
  return {.playId = source.GetPlayId(),
          .sound = sound,
          .place = startPosition * sound->frequency,
          .pitch = pitch,
          .looped = source.IsLooped(),
          .targetLoudness = loudness,
          .loudness = loudness,
          .end = end};
}

void AudioOutput::KeepVoice(Voice& old, double now) {
  const auto next = std::find_if(nextVoices_.begin(), nextVoices_.end(),
                                 [&old](const Voice& other) { return other.playId == old.playId; });
  if (next != nextVoices_.end()) {
    // Continue at the position that the sound device has reached in the clip. The position that was
    // calculated from the frame's time would make the sound jump, because the lengths of frames
    // vary.
    next->place = old.place;
    next->loudness = old.loudness;
    return;
  }
  if (old.loudness == glm::vec2(0)) {
    return;
  }
  // Fade out a sound that was stopped. One that has reached its end keeps its loudness, because the
  // sound device may still have to play the rest.
  const bool wasStopped = old.end > now;
  if (wasStopped) {
    old.end = now;
    old.targetLoudness = glm::vec2(0);
  }
  // Drop sounds that should have ended long ago. They are only still in the list if the sound
  // device was stopped for a while.
  if (now - old.end < maxLeadSeconds) {
    nextVoices_.push_back(std::move(old));
  }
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
    // During a pause, each sound only continues until it has faded out.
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
  const auto end = static_cast<double>(sound.GetFrameCount());
  const double step = voice.pitch * sound.frequency / frequency;
  const float maxLoudnessStep = 1 / (fadeSeconds * static_cast<float>(frequency));
  for (std::size_t frame = 0; frame + 1 < stereo.size(); frame += 2, voice.place += step) {
    if (voice.place >= end && voice.looped && end > 0) {
      voice.place = std::fmod(voice.place, end);
    }
    if (voice.place < 0) {
      continue;  // The sound starts after a delay.
    }
    if (voice.place >= end) {
      voice.loudness = glm::vec2(0);
      return;
    }
    voice.loudness.x = Approach(voice.loudness.x, voice.targetLoudness.x, maxLoudnessStep);
    voice.loudness.y = Approach(voice.loudness.y, voice.targetLoudness.y, maxLoudnessStep);
    const glm::vec2 sample = GetSample(sound, voice.place, voice.looped);
    stereo[frame] += sample.x * voice.loudness.x;
    stereo[frame + 1] += sample.y * voice.loudness.y;
  }
}

}  // namespace engine
