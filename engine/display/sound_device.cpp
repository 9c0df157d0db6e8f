#include "engine/display/sound_device.h"

#include <SDL.h>

#include <algorithm>
#include <utility>

namespace engine {

namespace {

constexpr std::chrono::seconds lookInterval(2);

}  // namespace

SoundDevice::SoundDevice(AudioOutput& output) : output_(output) {
  Open();
  hasDevice_ = device_ != 0;
}

void SoundDevice::Open() {
  // A failed start has nothing to end: some versions would take the window's events along.
  hasSystem_ = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
  if (!hasSystem_) {
    return;
  }
  SDL_AudioSpec wanted{};
  wanted.freq = 48000;
  wanted.format = AUDIO_F32SYS;
  wanted.channels = 2;
  // Short enough for a tap to sound at once.
  wanted.samples = 1024;
  wanted.callback = Fill;
  wanted.userdata = this;
  SDL_AudioSpec given{};
  device_ = SDL_OpenAudioDevice(nullptr, 0, &wanted, &given, SDL_AUDIO_ALLOW_FREQUENCY_CHANGE);
  isListed_ = SDL_GetNumAudioDevices(0) > 0;
  // Known before the first call, since a device starts paused.
  frequency_ = given.freq;
  if (device_ != 0) {
    SDL_PauseAudioDevice(device_, 0);
  }
}

SoundDevice::~SoundDevice() {
  // Sounds that broke off would click. A device that stands still is not waited for.
  output_.Pause();
  isAnswering_ = false;
  const auto hasFallenSilent = [this] { return isAnswering_ && output_.IsSilent(); };
  for (int wait = 0; device_ != 0 && !hasFallenSilent() && wait < 200; ++wait) {
    SDL_Delay(1);
  }
  if (device_ != 0 && !isAnswering_) {
    // Closing it would wait for the sound server for ever. From here on it asks for nothing more,
    // and ends with the process.
    SDL_PauseAudioDevice(device_, 1);
    return;
  }
  Close();
}

void SoundDevice::Close() {
  if (device_ != 0) {
    SDL_CloseAudioDevice(std::exchange(device_, 0));
  }
  if (std::exchange(hasSystem_, false)) {
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }
}

void SoundDevice::Reopen() {
  const Clock::time_point start = Clock::now();
  Close();
  Open();
  // A server that does not answer holds up the frame, and may do so only now and then.
  const Clock::time_point end = Clock::now();
  nextLook_ = end + std::max<Clock::duration>(std::chrono::seconds(5), 100 * (end - start));
}

void SoundDevice::Update() {
  // The sound server may restart, or a headset go. What was never there is not waited for.
  if (const Clock::time_point now = Clock::now(); hasDevice_ && now >= nextLook_) {
    nextLook_ = now + lookInterval;
    if (IsLost()) {
      Reopen();
    }
  }
  if (device_ != 0) {
    output_.Update();
  }
}

bool SoundDevice::IsLost() const {
  // SDL 3 behind SDL 2's interface does not tell, but its list is empty then.
  return SDL_GetAudioDeviceStatus(device_) == SDL_AUDIO_STOPPED ||
         (isListed_ && SDL_GetNumAudioDevices(0) == 0);
}

void SoundDevice::Fill(void* self, std::uint8_t* target, int length) {
  auto& device = *static_cast<SoundDevice*>(self);
  device.isAnswering_ = true;
  device.output_.Mix(
      {reinterpret_cast<float*>(target), static_cast<std::size_t>(length) / sizeof(float)},
      device.frequency_);
}

}  // namespace engine
