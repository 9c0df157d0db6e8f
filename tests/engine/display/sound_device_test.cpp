#include "engine/display/sound_device.h"

#include <poll.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <thread>

#include "engine/assets/resource_library.h"
#include "engine/audio/audio_source.h"
#include "engine/platform/files.h"
#include "tests/application_fixture.h"

namespace engine {
namespace SoundDeviceTests {

constexpr int maxWaitMilliseconds = 10000;

class SoundDeviceTest : public tests::ApplicationFixture {
 protected:
  ~SoundDeviceTest() override {
    unsetenv("SDL_AUDIODRIVER");
    unsetenv("PULSE_SERVER");
  }

  static bool WaitUntil(const std::function<bool()>& isReached) {
    for (int wait = 0; wait < maxWaitMilliseconds; ++wait) {
      if (isReached()) {
        return true;
      }
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return false;
  }

  // Returns the number of our own threads. Leaves out the threads of the sound libraries, which
  // have names of their own, because one of them may stay behind.
  static auto CountThreads() {
    const std::string name = ReadFileText("/proc/self/comm");
    return std::count_if(
        std::filesystem::directory_iterator("/proc/self/task"), {},
        [&name](const auto& thread) { return TryReadFileText(thread.path() / "comm") == name; });
  }

  AudioOutput& output_ = GetService<AudioOutput>();
  std::optional<SoundDevice> device_;
};

TEST_F(SoundDeviceTest, FadesSoundsOutBeforeClosing) {
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  // A WAV file with two 16-bit samples at 8000 Hz. Its 48 bytes are the header and the samples.
  WriteData("resources/Tone.wav",
            std::string("RIFF\x28\0\0\0WAVEfmt \x10\0\0\0\x01\0\x01\0\x40\x1f"
                        "\0\0\x80\x3e\0\0\x02\0\x10\0data\x04\0\0\0\0\x40\0\xc0",
                        48));
  WriteData("scenes/First.json", R"({ "objects": [ { "name": "Horn", "components": [
      { "type": "AudioSource", "clip": "Tone", "looped": true } ] } ] })");
  application_.Start("First");
  // If the machine stalls for half a second, the device closes before the sound has faded out. Then
  // try again.
  constexpr int maxAttempts = 3;
  for (int attempt = 0; attempt < maxAttempts; ++attempt) {
    device_.emplace(output_);
    EXPECT_TRUE(WaitUntil([this] {
      device_->Update();
      return !output_.IsSilent();
    })) << "The sound must start.";
    device_.reset();
    if (output_.IsSilent()) {
      break;
    }
  }
  EXPECT_TRUE(output_.IsSilent());
}

TEST_F(SoundDeviceTest, UnresponsiveSoundServerDoesNotBlockTheGame) {
  // A server that accepts connections, but never answers.
  sockaddr_un address = {AF_UNIX, {}};
  const std::string path = folder_.GetPath() / "server";
  path.copy(address.sun_path, sizeof address.sun_path - 1);
  const int server = socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0);
  ASSERT_EQ(bind(server, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
  ASSERT_EQ(listen(server, 8), 0);
  setenv("SDL_AUDIODRIVER", "pulseaudio", 1);
  setenv("PULSE_SERVER", ("unix:" + path).c_str(), 1);

  const auto threadsBefore = CountThreads();
  device_.emplace(output_);
  // Wait until the device connects.
  pollfd client = {server, POLLIN, 0};
  EXPECT_EQ(poll(&client, 1, maxWaitMilliseconds), 1);
  // These calls must return, although the server doesn't answer.
  device_->Update();
  device_.reset();
  // The thread that waits for the server was left behind, and ends with the server.
  EXPECT_GT(CountThreads(), threadsBefore);
  close(server);
  EXPECT_TRUE(WaitUntil([threadsBefore] { return CountThreads() == threadsBefore; }));
}

}  // namespace SoundDeviceTests
}  // namespace engine
