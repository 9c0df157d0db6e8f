#include "engine/display/sound_device.h"

#include <SDL.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <condition_variable>
#include <mutex>
#include <span>
#include <thread>
#include <utility>

namespace engine {

namespace {

constexpr std::chrono::seconds lookInterval(2);
constexpr std::chrono::seconds retryInterval(5);
// A server that answers takes a fifth of it.
constexpr std::chrono::milliseconds longestEnd(500);

}  // namespace

// Asks the sound server on a thread of its own: one that does not answer holds up whoever asks it,
// for ever. Such a thread is left behind, and ends with the process.
class SoundDevice::Connection {
 public:
  explicit Connection(AudioOutput& output) : output_(&output) {}

  // The thread's whole life.
  void Run();

  bool HasDevice() const { return hasDevice_; }
  // From here on the output is not used any more.
  void End();

 private:
  void Open();
  void Close();
  bool IsLost() const;
  bool IsToEndWithin(std::chrono::seconds time);
  bool HasFallenSilent();
  static void Fill(void* self, std::uint8_t* target, int length);

  std::atomic<bool> hasDevice_ = false;
  std::mutex mutex_;
  std::condition_variable change_;
  // Guarded by the mutex. The output is empty after the end.
  AudioOutput* output_;
  bool isEnding_ = false;
  bool hasEnded_ = false;
  // Whether all was silent before the device's last call: then the faded end has reached the
  // server.
  bool isSilent_ = false;

  // The thread's own. 0 without a device.
  SDL_AudioDeviceID device_ = 0;
  int frequency_ = 0;
  // A system's default device can work without being in its list.
  bool isListed_ = false;
  bool hasSystem_ = false;
};

void SoundDevice::Connection::Run() {
  const auto start = std::chrono::steady_clock::now();
  Open();
  // The sound server may restart, or a headset go. What was never there is not waited for; but what
  // took long to fail is a server that did not answer.
  const bool isThere = hasDevice_ || std::chrono::steady_clock::now() - start >= lookInterval;
  while (isThere && !IsToEndWithin(hasDevice_ ? lookInterval : retryInterval)) {
    if (IsLost()) {
      Close();
      Open();
    }
  }
  // Sounds that broke off would click.
  while (hasDevice_ && !HasFallenSilent()) {
    SDL_Delay(1);
  }
  Close();
  // The library does this only for threads of its own.
  SDL_TLSCleanup();
  const std::lock_guard lock(mutex_);
  hasEnded_ = true;
  change_.notify_all();
}

void SoundDevice::Connection::End() {
  std::unique_lock lock(mutex_);
  isEnding_ = true;
  // A sound may have begun since the device's last call.
  isSilent_ = false;
  change_.notify_all();
  change_.wait_for(lock, longestEnd, [this] { return hasEnded_; });
  output_ = nullptr;
}

void SoundDevice::Connection::Open() {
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
  hasDevice_ = device_ != 0;
}

void SoundDevice::Connection::Close() {
  hasDevice_ = false;
  if (device_ != 0) {
    SDL_CloseAudioDevice(std::exchange(device_, 0));
  }
  if (std::exchange(hasSystem_, false)) {
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }
}

bool SoundDevice::Connection::IsLost() const {
  // SDL 3 behind SDL 2's interface does not tell, but its list is empty then.
  return SDL_GetAudioDeviceStatus(device_) == SDL_AUDIO_STOPPED ||
         (isListed_ && SDL_GetNumAudioDevices(0) == 0);
}

bool SoundDevice::Connection::IsToEndWithin(std::chrono::seconds time) {
  std::unique_lock lock(mutex_);
  return change_.wait_for(lock, time, [this] { return isEnding_; });
}

bool SoundDevice::Connection::HasFallenSilent() {
  const std::lock_guard lock(mutex_);
  return output_ == nullptr || isSilent_;
}

void SoundDevice::Connection::Fill(void* self, std::uint8_t* target, int length) {
  auto& connection = *static_cast<Connection*>(self);
  const std::span<float> samples(reinterpret_cast<float*>(target),
                                 static_cast<std::size_t>(length) / sizeof(float));
  const std::lock_guard lock(connection.mutex_);
  if (connection.output_ != nullptr) {
    connection.isSilent_ = connection.output_->IsSilent();
    connection.output_->Mix(samples, connection.frequency_);
  } else {
    std::ranges::fill(samples, 0.0f);
  }
}

SoundDevice::SoundDevice(AudioOutput& output)
    : output_(output), connection_(std::make_shared<Connection>(output)) {
  std::thread([connection = connection_] { connection->Run(); }).detach();
}

SoundDevice::~SoundDevice() {
  output_.Pause();
  connection_->End();
}

void SoundDevice::Update() {
  if (connection_->HasDevice()) {
    output_.Update();
  }
}

}  // namespace engine
