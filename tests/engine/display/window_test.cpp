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
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  std::optional<Window> window;
  try {
    window.emplace(WindowKind::Shown, ApplicationFacts(), glm::ivec2(200, 100));
  } catch (const Error&) {
  }
  unsetenv("SDL_VIDEODRIVER");
  const auto driverWaits = [] { return SDL_GL_GetSwapInterval() == 1; };
  if (!window || !driverWaits()) {
    GTEST_SKIP() << "Cannot create a window with vsync on this machine.";
  }
  const auto showSlowly = [&window] {
    window->Show([] { std::this_thread::sleep_for(std::chrono::milliseconds(100)); });
  };
  showSlowly();
  showSlowly();
  EXPECT_TRUE(driverWaits());
  showSlowly();
  EXPECT_FALSE(driverWaits());
  SDL_WarpMouseInWindow(SDL_GL_GetCurrentWindow(), 50, 60);
  bool waitsAgain = false;
  window->Show([&] { waitsAgain = driverWaits(); });
  EXPECT_TRUE(waitsAgain);
}

}  // namespace WindowTests
}  // namespace engine
