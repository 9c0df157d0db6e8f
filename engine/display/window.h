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
  // Nowhere: for pictures on machines without a display.
  Offscreen
};

// A window with a graphics context, which is current as long as the window lives. One at a time.
// Raises an InvalidOperationError where there is no display, and a NotSupportedError where the
// graphics driver is too old for the game.
class Window {
 public:
  // The desktop knows the window by the application's names. The wanted size is in pixels; a shown
  // window is made smaller, in the same shape, to fit the display.
  Window(WindowKind kind, const ApplicationFacts& application, const glm::ivec2& wantedSize);
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  // In pixels.
  glm::ivec2 GetSize() const;
  // Events count in these units, which differ from pixels on some displays.
  glm::ivec2 GetSizeInPoints() const;
  // Of the display that shows the window.
  float GetDpi() const;
  void SetIcon(const DecodedPicture& icon);
  // In front of others. A minimised one, or one on another desktop, calls for the player.
  void Raise();
  // Shows what this draws on the window.
  void Show(const std::function<void()>& draw);
  // Until the display can show the next picture. Also where the driver does not wait, or nothing
  // was drawn.
  void WaitForDisplay();
  // Shows no more pictures a second than these, whatever the display can do.
  void LimitRate(int pictures) { mostPictures_ = pictures; }
  // A display that ends, as at a logout, may take the process with it at once. This is called
  // before, while the calling thread waits for the display at the latest, and must not use the
  // window any more.
  void SetLastDeed(std::function<void()> deed);

 private:
  using Clock = std::chrono::steady_clock;

  void WaitWithDriver();
  void Close();

  SDL_Window* window_ = nullptr;
  void* context_ = nullptr;
  bool driverWaits_ = false;
  // Of the last picture.
  bool hadFocus_ = false;
  glm::ivec2 pointer_{0};
  // So many pictures running. At the next try a single one is enough.
  int heldUp_ = 0;
  int mostPictures_ = 1000;
  // When the display shows the next picture.
  Clock::time_point nextPicture_{};
};

// Tells the player in a box of the system's own, also where no Window can be made. Returns when it
// has been read.
void ShowMessage(const std::string& title, const std::string& text);

// In the player's browser or mail program, if he has one. Nothing but web pages and mail is opened:
// an address of another kind could start any program.
void OpenAddress(const std::string& address);

}  // namespace engine
