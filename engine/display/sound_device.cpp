#include "engine/display/sound_device.h"

#include <SDL.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <condition_variable>
#include <mutex>
#include <span>
#include <thread>

namespace engine {

namespace {

// Tells SDL that a function is about devices that play sound, not about microphones.
constexpr int forPlayback = 0;

constexpr std::chrono::seconds checkInterval(2);
constexpr std::chrono::seconds retryInterval(5);
// How long to wait for the sound server when the game ends. A server that works needs a fifth of
// this time.
constexpr std::chrono::milliseconds shutdownTimeout(500);

}  // namespace

// Talks to the sound server on a separate thread, because calls to a server that doesn't respond
// never return. If that happens, the thread is abandoned and ends with the process.
class SoundDevice::Connection {
 public:
  explicit Connection(AudioOutput& output) : output_(&output) {}

  // The thread's main function.
  void Run();

  bool HasDevice() const { return hasDevice_; }
  // Ends the thread when the sounds have faded out. The AudioOutput is no longer used afterwards,
  // even if the thread hangs.
  void End();

 private:
  void Open();
  void Close();
  bool IsLost() const;
  // Waits until End is called, but at most this long. Returns whether it has been called.
  bool WaitForEnd(std::chrono::seconds time);
  bool HasFadedOut();
  // SDL calls this on a thread of its own when the device needs more sound. `self` is the
  // Connection, and `length` is in bytes.
  static void Fill(void* self, std::uint8_t* target, int length);

  std::atomic<bool> hasDevice_ = false;
  std::mutex mutex_;
  std::condition_variable change_;
  // These are guarded by the mutex. `output_` is null after End.
  AudioOutput* output_;
  bool isEnding_ = false;
  bool hasEnded_ = false;
  // Whether all sounds had already faded out when Fill was last called.
  bool isSilent_ = false;

  // Only the connection's thread changes these members. `device_` is 0 if there is no device.
  SDL_AudioDeviceID device_ = 0;
  int frequency_ = 0;
  // Whether SDL listed any devices when the connection was opened. If so, an empty list later means
  // that the device was lost.
  bool hasListedDevice_ = false;
  bool isSubsystemOpen_ = false;
};

void SoundDevice::Connection::Run() {
  const auto start = std::chrono::steady_clock::now();
  Open();
  const auto openingTime = std::chrono::steady_clock::now() - start;
  // If the first attempt failed at once, there is no sound server, so don't try again. If it failed
  // only after a while, there is a server that didn't respond.
  const bool hasSoundServer = hasDevice_ || openingTime >= checkInterval;
  while (hasSoundServer && !WaitForEnd(hasDevice_ ? checkInterval : retryInterval)) {
    // Reconnect after the sound server has restarted or a headset was unplugged.
    if (IsLost()) {
      Close();
      Open();
    }
  }
  // Wait for the fade-out, because sounds that are cut off would click.
  while (hasDevice_ && !HasFadedOut()) {
    SDL_Delay(1);
  }
  Close();
  // Free SDL's data for this thread. SDL does that by itself only for threads that it has created.
  SDL_TLSCleanup();
  const std::lock_guard lock(mutex_);
  hasEnded_ = true;
  change_.notify_all();
}

void SoundDevice::Connection::End() {
  std::unique_lock lock(mutex_);
  isEnding_ = true;
  // Make the thread wait for the next call of Fill, because a sound may have started since the last
  // call.
  isSilent_ = false;
  change_.notify_all();
  change_.wait_for(lock, shutdownTimeout, [this] { return hasEnded_; });
  output_ = nullptr;
}

void SoundDevice::Connection::Open() {
  // After a failure, SDL_QuitSubSystem must not be called: some versions of SDL would shut down the
  // window's events, too.
  isSubsystemOpen_ = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
  if (!isSubsystemOpen_) {
    return;
  }
  SDL_AudioSpec wanted{};
  wanted.freq = 48000;
  wanted.format = AUDIO_F32SYS;
  wanted.channels = 2;
  // A short buffer, so that the sound of a tap isn't delayed.
  wanted.samples = 1024;
  wanted.callback = Fill;
  wanted.userdata = this;
  SDL_AudioSpec given{};
  constexpr const char* defaultDevice = nullptr;
  device_ = SDL_OpenAudioDevice(defaultDevice, forPlayback, &wanted, &given,
                                SDL_AUDIO_ALLOW_FREQUENCY_CHANGE);
  hasListedDevice_ = SDL_GetNumAudioDevices(forPlayback) > 0;
  // Set this before Fill is called for the first time. The device is still paused here.
  frequency_ = given.freq;
  if (device_ != 0) {
    constexpr int play = 0;
    SDL_PauseAudioDevice(device_, play);
  }
  hasDevice_ = device_ != 0;
}

void SoundDevice::Connection::Close() {
  hasDevice_ = false;
  if (device_ != 0) {
    SDL_CloseAudioDevice(device_);
    device_ = 0;
  }
  if (isSubsystemOpen_) {
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    isSubsystemOpen_ = false;
  }
}

bool SoundDevice::Connection::IsLost() const {
  // With sdl2-compat (SDL 3 behind the interface of SDL 2), a lost device keeps its status, and
  // only the list of devices becomes empty.
  return SDL_GetAudioDeviceStatus(device_) == SDL_AUDIO_STOPPED ||
         (hasListedDevice_ && SDL_GetNumAudioDevices(forPlayback) == 0);
}

bool SoundDevice::Connection::WaitForEnd(std::chrono::seconds time) {
  std::unique_lock lock(mutex_);
  return change_.wait_for(lock, time, [this] { return isEnding_; });
}

bool SoundDevice::Connection::HasFadedOut() {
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
  // The thread shares the connection, because it may outlive this object if the sound server hangs.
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
