#include "engine/display/window.h"

#include <SDL.h>
#include <gtest/gtest.h>
#include <sanitizer/lsan_interface.h>

#include <chrono>
#include <cstdlib>
#include <optional>
#include <thread>

#include "engine/base/errors.h"
#include "engine/platform/application_facts.h"

namespace engine {
namespace WindowTests {

TEST(WindowTest, StalledDisplayDisablesVsyncUntilThePointerMoves) {
  // Ignores leaks, because the graphics driver keeps some memory until the program ends.
  const __lsan::ScopedDisabler driverMemory;
  // Only a shown window uses vsync, so show one on a display that nobody sees.
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  std::optional<Window> window;
  try {
    window.emplace(WindowKind::Shown, ApplicationFacts(), glm::ivec2(200, 100));
  } catch (const Error&) {
    // Without a window, the test is skipped below.
  }
  unsetenv("SDL_VIDEODRIVER");
  const auto isVsyncOn = [] { return SDL_GL_GetSwapInterval() == 1; };
  if (!window || !isVsyncOn()) {
    GTEST_SKIP() << "Cannot create a window with vsync on this machine.";
  }
  const auto showSlowFrame = [&window] {
    // From 100 ms on, a frame counts as slow.
    window->Show([] { std::this_thread::sleep_for(std::chrono::milliseconds(100)); });
  };
  showSlowFrame();
  showSlowFrame();
  EXPECT_TRUE(isVsyncOn()) << "Two slow frames may just mean that the machine is busy.";
  showSlowFrame();
  EXPECT_FALSE(isVsyncOn());

  // Look while the frame is drawn, because vsync may be turned off again after it.
  SDL_WarpMouseInWindow(SDL_GL_GetCurrentWindow(), 50, 60);
  bool isVsyncOnAgain = false;
  window->Show([&] { isVsyncOnAgain = isVsyncOn(); });
  EXPECT_TRUE(isVsyncOnAgain);
}

}  // namespace WindowTests
}  // namespace engine
