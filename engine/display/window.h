#pragma once

#include <chrono>
#include <functional>
#include <glm/vec2.hpp>
#include <string>

struct SDL_Window;

namespace engine {

struct ApplicationFacts;
struct DecodedPicture;

enum class WindowKind {
  // On the player's display.
  Shown,
  // Not visible, for drawing on machines without a display.
  Offscreen
};

// A window with a graphics context, which stays current as long as the window exists. There can be
// only one window at a time.
class Window {
 public:
  // `wantedSize` is in points (see GetSizeInPoints). A window that is too large for the display is
  // made smaller. Throws an InvalidOperationError if there is no display, and a NotSupportedError
  // if the graphics driver is too old.
  Window(WindowKind kind, const ApplicationFacts& application, const glm::ivec2& wantedSize);
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  // Returns the size in pixels.
  glm::ivec2 GetSize() const;
  // Returns the size in points, the unit of mouse positions in SDL's events. On high-resolution
  // displays, a point covers several pixels.
  glm::ivec2 GetSizeInPoints() const;
  // Returns the dots per inch of the display that shows the window.
  float GetDpi() const;
  void SetIcon(const DecodedPicture& icon);
  // Brings the window to the front. If it is minimised or on another desktop, it asks for the
  // player's attention instead.
  void Raise();
  // Calls `draw`, then shows the result in the window.
  void Show(const std::function<void()>& draw);
  // Waits until the display can show the next frame, even if vsync is off or nothing was drawn.
  void WaitForDisplay();
  // Sets the maximum number of frames per second, for displays that could show more.
  void LimitPictureRate(int pictures) { maxPicturesPerSecond_ = pictures; }
  // Sets a function that saves the game if the display is lost, for example at logout. The process
  // exits right afterwards. The function must not use the window. It may run on another thread,
  // while the game's own thread is blocked.
  void SetDisplayLostHandler(std::function<void()> callback);

 private:
  using Clock = std::chrono::steady_clock;

  void EnableVsync();
  void Close();

  SDL_Window* window_ = nullptr;
  void* context_ = nullptr;
  bool isVsyncOn_ = false;
  // Whether the window had the focus, and where the mouse was, when the last frame was shown.
  bool hadFocus_ = false;
  glm::ivec2 pointer_{0};
  // How many frames in a row were slow. Not reset while vsync is off, so that a single slow frame
  // turns vsync off again if it was turned on too early.
  int slowPictures_ = 0;
  int maxPicturesPerSecond_ = 1000;
  // The earliest time for the next frame.
  Clock::time_point nextPicture_{};
};

// Shows a message box of the system, even if no Window can be created. Returns when the player has
// closed it.
void ShowMessage(const std::string& title, const std::string& text);

// Opens a web page in the player's browser, or a mail address in their mail program. Ignores all
// other addresses, because they could start any program.
void OpenAddress(const std::string& address);

}  // namespace engine
