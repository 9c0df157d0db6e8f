#include "engine/display/window.h"

#include <SDL.h>

#include <algorithm>
#include <cstdlib>
#include <glm/common.hpp>
#include <mutex>
#include <string_view>
#include <thread>
#include <utility>
#include <vector>

#include "engine/base/errors.h"
#include "engine/pictures/picture_file.h"
#include "engine/platform/application_facts.h"

namespace engine {

namespace {

// The part of the display that a new window may fill.
constexpr float maxDisplayFraction = 0.9f;
// In a smaller window, menus would be unreadable.
constexpr glm::ivec2 minWindowSize(270, 480);

constexpr float defaultDpi = 96;
// Ignore values outside this range. The dpi is calculated from the display's physical size, which
// many projectors and televisions don't report correctly.
constexpr float minDpi = 50;
constexpr float maxDpi = 1000;
constexpr int defaultRefreshRate = 60;
// With vsync on, allow this many frames per second more than the display's refresh rate. The
// reported rate may be rounded down, and the game would stutter if it were slightly slower than the
// display.
constexpr int rateMargin = 1;
// Skip waits that are shorter than this. With vsync on, the driver also waits, and short extra
// waits would only make the frames more irregular.
constexpr std::chrono::milliseconds minWait(2);
// If showing a frame takes this long, the window is probably hidden or the display is asleep. X11
// then takes a second for each frame, and Wayland ten times as long as usual.
constexpr std::chrono::milliseconds slowPictureTime(100);
// After this many slow frames in a row, turn vsync off. A single slow frame may just mean that the
// machine is busy.
constexpr int maxSlowPictures = 3;

// Sets the name by which the desktop groups the game's windows and finds its launcher (the .desktop
// file). Without a launcher, GNOME shows this name to the player.
void NameForDesktop(const ApplicationFacts& application) {
  constexpr int dontOverwrite = 0;
  for (const char* const variable : {"SDL_VIDEO_X11_WMCLASS", "SDL_VIDEO_WAYLAND_WMCLASS"}) {
    SDL_setenv(variable, application.productName.c_str(), dontOverwrite);
  }
  SDL_SetHint(SDL_HINT_APP_NAME, application.productName.c_str());
}

std::string_view GetDriver() {
  const char* const name = SDL_GetCurrentVideoDriver();
  return name != nullptr ? name : "";
}

// Returns null if the display isn't X11.
void* FindX11Function(const char* name) {
  if (GetDriver() != "x11") {
    return nullptr;
  }
  void* const library = SDL_LoadObject("libX11.so.6");
  return library != nullptr ? SDL_LoadFunction(library, name) : nullptr;
}

struct DisplayLostHandler {
  std::function<void()> callback;
  std::thread::id thread;
};
DisplayLostHandler displayLostHandler;

// X11 calls this when the connection to the display is lost, in the middle of another call. Exits
// at once, because a normal shutdown would use the display again and hang.
int OnDisplayLost(void* /*display*/) {
  static std::recursive_mutex ending;
  const std::lock_guard turn(ending);
  if (std::this_thread::get_id() != displayLostHandler.thread) {
    // This thread belongs to the graphics driver. Wait, because the game's thread will probably
    // call this function, too. The mutex then stops the game's thread, so that the callback can run
    // safely.
    std::this_thread::sleep_for(std::chrono::milliseconds(500));
  }
  // Remove the callback before calling it, so that it can't run twice if the display causes another
  // error meanwhile.
  const std::function<void()> callback = std::move(displayLostHandler.callback);
  displayLostHandler.callback = nullptr;
  if (callback) {
    callback();
  }
  std::_Exit(EXIT_FAILURE);
}

// X11 calls this when the display rejects a request. The default handler prints an error and exits.
using ErrorHandler = int (*)(void* display, void* error);

// Returns the previous handler, or null if the display isn't X11.
ErrorHandler SetErrorHandler(ErrorHandler handler) {
  using Setter = ErrorHandler (*)(ErrorHandler newHandler);
  const auto setHandler = reinterpret_cast<Setter>(FindX11Function("XSetErrorHandler"));
  return setHandler != nullptr ? setHandler(handler) : nullptr;
}

glm::ivec2 FitToDisplay(const glm::ivec2& size) {
  constexpr int mainDisplay = 0;
  SDL_Rect usable;
  if (SDL_GetDisplayUsableBounds(mainDisplay, &usable) != 0) {
    return size;
  }
  const float scale = std::min({1.0f, maxDisplayFraction * float(usable.w) / float(size.x),
                                maxDisplayFraction * float(usable.h) / float(size.y)});
  return glm::max(glm::ivec2(glm::vec2(size) * scale), glm::ivec2(1));
}

// Sets SDL's options. Must be called before SDL_InitSubSystem.
void SetSdlHints(WindowKind kind) {
  // Leave signals such as Ctrl+C to TerminationSignals.
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
  // Don't let SDL send SDL_QUIT when the player closes the window, so that SDL_QUIT only ever means
  // that the display has gone away.
  SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0");
  // Let a click that brings the window to the front also count as a click in the game.
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
  // Let the machine go to sleep while the player is away. They earn coins even if the game doesn't
  // run.
  SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
  // Don't let SDL capture the mouse, because WindowInput does that. SDL can miss the release of a
  // button, and would then keep other programs from getting clicks.
  SDL_SetHint(SDL_HINT_MOUSE_AUTO_CAPTURE, "0");
  // Keep the desktop's compositor on. The game runs beside other windows for hours, and they need
  // it for their shadows and transparency.
  SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
  // Make sdl2-compat (SDL 3 behind the interface of SDL 2) measure windows in points instead of
  // pixels. Otherwise, windows would be too small on high-resolution displays.
  SDL_SetHintWithPriority("SDL_VIDEO_WAYLAND_SCALE_TO_DISPLAY", "0", SDL_HINT_OVERRIDE);
  if (kind == WindowKind::Offscreen) {
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
  }
}

// Throws an InvalidOperationError if there is no display.
void ConnectToDisplay(WindowKind kind) {
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
    throw InvalidOperationError(std::string("There is no display: ") + SDL_GetError());
  }
  // SDL may choose a driver that shows nothing. Accept that only if the environment asks for it.
  const std::string_view driver = GetDriver();
  const bool showsNothing =
      driver == "offscreen" || driver == "dummy" || driver == "KMSDRM" || driver == "evdev";
  if (kind == WindowKind::Shown && showsNothing && SDL_getenv("SDL_VIDEODRIVER") == nullptr) {
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    throw InvalidOperationError("There is no display.");
  }
}

// Sets what SDL_CreateWindow and SDL_GL_CreateContext must provide.
void RequestOpenGl() {
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
  // The window needs no depth buffer, because it only shows copies of a RenderTarget.
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
}

}  // namespace

Window::Window(WindowKind kind, const ApplicationFacts& application, const glm::ivec2& wantedSize) {
  const bool shown = kind == WindowKind::Shown;
  NameForDesktop(application);
  SetSdlHints(kind);
  ConnectToDisplay(kind);
  RequestOpenGl();
  const glm::ivec2 size = shown ? FitToDisplay(wantedSize) : wantedSize;
  const Uint32 flags = SDL_WINDOW_OPENGL | (shown ? SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI
                                                  : SDL_WINDOW_HIDDEN);
  // A display without a working driver rejects the window. X11's default error handler would then
  // exit before the game can show a message to the player. The variable is static because X11 takes
  // only lambdas without captures.
  static bool isRefused;
  isRefused = false;
  const ErrorHandler previousHandler = SetErrorHandler([](void*, void*) {
    isRefused = true;
    return SDL_SetError("The display has rejected the window.");
  });
  window_ = SDL_CreateWindow(application.productName.c_str(), SDL_WINDOWPOS_CENTERED,
                             SDL_WINDOWPOS_CENTERED, size.x, size.y, flags);
  context_ = window_ != nullptr && !isRefused ? SDL_GL_CreateContext(window_) : nullptr;
  if (context_ == nullptr) {
    const std::string reason = SDL_GetError();
    // Don't restore the default error handler. It would exit when closing the rejected window
    // causes another error.
    Close();
    throw NotSupportedError("There is no OpenGL 3.3: " + reason);
  }
  SetErrorHandler(previousHandler);
  if (shown) {
    const glm::ivec2 smallest = glm::min(minWindowSize, size);
    SDL_SetWindowMinimumSize(window_, smallest.x, smallest.y);
    EnableVsync();
  }
}

Window::~Window() {
  Close();
}

void Window::SetDisplayLostHandler(std::function<void()> callback) {
  displayLostHandler = {std::move(callback), std::this_thread::get_id()};
  using Handler = int (*)(void* display);
  using Setter = Handler (*)(Handler newHandler);
  // Only X11 ends the process when the display goes away. On other displays, SDL sends SDL_QUIT.
  const auto setHandler = reinterpret_cast<Setter>(FindX11Function("XSetIOErrorHandler"));
  if (setHandler != nullptr) {
    setHandler(OnDisplayLost);
  }
}

void Window::Close() {
  displayLostHandler = {};
  if (context_ != nullptr) {
    SDL_GL_DeleteContext(context_);
  }
  if (window_ != nullptr) {
    SDL_DestroyWindow(window_);
  }
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

glm::ivec2 Window::GetSize() const {
  glm::ivec2 size(0);
  SDL_GL_GetDrawableSize(window_, &size.x, &size.y);
  return size;
}

glm::ivec2 Window::GetSizeInPoints() const {
  glm::ivec2 size(0);
  SDL_GetWindowSize(window_, &size.x, &size.y);
  return size;
}

float Window::GetDpi() const {
  float dpi = 0;
  SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(window_), &dpi, nullptr, nullptr);
  return dpi >= minDpi && dpi <= maxDpi ? dpi : defaultDpi;
}

void Window::SetIcon(const DecodedPicture& icon) {
  // Turn the picture upside down, because DecodedPicture starts with the bottom row and SDL with
  // the top row.
  std::vector<ByteColour> rows;
  rows.reserve(icon.pixels.size());
  for (int row = icon.height; row-- > 0;) {
    const auto begin = icon.pixels.begin() + std::ptrdiff_t(row) * icon.width;
    rows.insert(rows.end(), begin, begin + icon.width);
  }
  constexpr int bytesPerPixel = sizeof(ByteColour);
  SDL_Surface* const surface =
      SDL_CreateRGBSurfaceWithFormatFrom(rows.data(), icon.width, icon.height, 8 * bytesPerPixel,
                                         icon.width * bytesPerPixel, SDL_PIXELFORMAT_RGBA32);
  SDL_SetWindowIcon(window_, surface);
  SDL_FreeSurface(surface);
}

void Window::Raise() {
  if ((SDL_GetWindowFlags(window_) & SDL_WINDOW_MINIMIZED) != 0) {
    // Ask for the player's attention instead of restoring the window. Restoring it could block the
    // game, because SDL waits until the player switches to the window's desktop.
    SDL_FlashWindow(window_, SDL_FLASH_UNTIL_FOCUSED);
  }
  SDL_RaiseWindow(window_);
}

void Window::EnableVsync() {
  isVsyncOn_ = SDL_GL_SetSwapInterval(1) == 0;
}

// With vsync on, the driver may delay every frame while the window is hidden. Turns vsync off after
// a few slow frames, so that the game keeps running. Turns it on again when the player comes back,
// to avoid screen tearing.
void Window::Show(const std::function<void()>& draw) {
  // Also measure the time of `draw`, because some drivers wait for the display there instead of in
  // SDL_GL_SwapWindow.
  const Clock::time_point start = Clock::now();
  const bool hasFocus = (SDL_GetWindowFlags(window_) & SDL_WINDOW_INPUT_FOCUS) != 0;
  glm::ivec2 pointer(0);
  SDL_GetMouseState(&pointer.x, &pointer.y);
  // Turn vsync on again when the window gets the focus. If only the display was asleep, the window
  // has kept the focus, so also look for movements of the mouse.
  const bool hasReceivedFocus = hasFocus && !hadFocus_;
  if (!isVsyncOn_ && (hasReceivedFocus || pointer != pointer_)) {
    EnableVsync();
  }
  hadFocus_ = hasFocus;
  pointer_ = pointer;
  draw();
  SDL_GL_SwapWindow(window_);
  if (isVsyncOn_) {
    const bool isSlow = Clock::now() - start >= slowPictureTime;
    slowPictures_ = isSlow ? slowPictures_ + 1 : 0;
    if (slowPictures_ >= maxSlowPictures) {
      constexpr int withoutVsync = 0;
      const bool isSwitchedOff = SDL_GL_SetSwapInterval(withoutVsync) == 0;
      isVsyncOn_ = !isSwitchedOff;
    }
  }
}

void Window::WaitForDisplay() {
  SDL_DisplayMode mode{};
  SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(window_), &mode);
  int displayRate = mode.refresh_rate > 0 ? mode.refresh_rate : defaultRefreshRate;
  if (isVsyncOn_) {
    // Wait slightly less than necessary, because the driver then waits for the exact time.
    displayRate += rateMargin;
  }
  const int rate = std::min(displayRate, maxPicturesPerSecond_);
  const std::chrono::nanoseconds interval =
      std::chrono::nanoseconds(std::chrono::seconds(1)) / rate;
  const Clock::time_point now = Clock::now();
  if (nextPicture_ - now >= minWait) {
    std::this_thread::sleep_until(nextPicture_);
  }
  // After a slow frame, start from now, so that the game doesn't hurry to catch up.
  nextPicture_ = std::max(nextPicture_, now) + interval;
}

void ShowMessage(const std::string& title, const std::string& text) {
  SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), text.c_str(), nullptr);
}

void OpenAddress(const std::string& address) {
  for (const char* const scheme : {"https://", "http://", "mailto:"}) {
    if (address.starts_with(scheme)) {
      SDL_OpenURL(address.c_str());
    }
  }
}

}  // namespace engine
