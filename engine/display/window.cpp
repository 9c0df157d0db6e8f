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

// The part of the display that a window may take at first.
constexpr float displayPart = 0.9f;
// Below this nobody can read a menu.
constexpr glm::ivec2 smallestSize(270, 480);

constexpr float usualDpi = 96;
// Many a projector or television tells no size, or a wrong one.
constexpr float leastDpi = 50;
constexpr float mostDpi = 1000;
constexpr int usualRate = 60;
// A display's rate is told in whole numbers, and a window that is a little slower shows a picture
// twice every few seconds. So it aims at more where the driver does the waiting.
constexpr int rateMargin = 1;
// The driver's own waiting is never quite even, and must not be disturbed.
constexpr std::chrono::milliseconds shortestWait(2);
// What nobody sees, behind other windows or on a screen that sleeps, is held up by its display: X
// takes a second for each picture, Wayland ten times as long as usual.
constexpr std::chrono::milliseconds hiddenWait(100);
// A few slow pictures may be the machine's.
constexpr int mostHeldUp = 3;

// What the desktop goes by when it groups windows and looks for their launcher. GNOME shows it as
// the game's name where it finds none.
void NameForDesktop(const ApplicationFacts& application) {
  constexpr int keepGiven = 0;
  for (const char* const variable : {"SDL_VIDEO_X11_WMCLASS", "SDL_VIDEO_WAYLAND_WMCLASS"}) {
    SDL_setenv(variable, application.productName.c_str(), keepGiven);
  }
  SDL_SetHint(SDL_HINT_APP_NAME, application.productName.c_str());
}

// Empty where the library tells none.
std::string_view GetDriver() {
  const char* const name = SDL_GetCurrentVideoDriver();
  return name != nullptr ? name : "";
}

// Empty where the display is none of X.
void* FindX11Function(const char* name) {
  void* const library = GetDriver() == "x11" ? SDL_LoadObject("libX11.so.6") : nullptr;
  return library != nullptr ? SDL_LoadFunction(library, name) : nullptr;
}

struct LastDeed {
  std::function<void()> deed;
  std::thread::id thread;
};
LastDeed lastDeed;

// Called in the middle of whatever was asked of the display. Exits at once: what else is taken down
// at an end would ask it again, and wait for ever.
int EndWithDisplay(void* /*display*/) {
  static std::recursive_mutex ending;
  const std::lock_guard turn(ending);
  if (std::this_thread::get_id() != lastDeed.thread) {
    // A graphics driver has met it on a thread of its own. By then the game's waits for the
    // display, too.
    std::this_thread::sleep_for(std::chrono::milliseconds(500));
  }
  if (const auto deed = std::exchange(lastDeed.deed, nullptr)) {
    deed();
  }
  std::_Exit(EXIT_FAILURE);
}

// What happens at a request that the display refuses. The libraries tell of it and exit.
using ErrorHandler = int (*)(void* display, void* error);

// Returns the former one; empty where the display has none.
ErrorHandler SetErrorHandler(ErrorHandler handler) {
  void* const function = FindX11Function("XSetErrorHandler");
  return function != nullptr ? reinterpret_cast<ErrorHandler (*)(ErrorHandler)>(function)(handler)
                             : nullptr;
}

glm::ivec2 FitToDisplay(const glm::ivec2& size) {
  SDL_Rect usable;
  if (SDL_GetDisplayUsableBounds(0, &usable) != 0) {
    return size;
  }
  const float scale = std::min({1.0f, displayPart * float(usable.w) / float(size.x),
                                displayPart * float(usable.h) / float(size.y)});
  return glm::max(glm::ivec2(glm::vec2(size) * scale), glm::ivec2(1));
}

}  // namespace

Window::Window(WindowKind kind, const ApplicationFacts& application, const glm::ivec2& wantedSize) {
  const bool shown = kind == WindowKind::Shown;
  NameForDesktop(application);
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
  // What asks the application to quit is then the end of its display, and no player.
  SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0");
  // Who comes back from another window means the button that he clicks.
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
  // The game earns without its player: it must not keep his machine awake.
  SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
  // WindowInput does it: after another program got a button's release, this would take its clicks.
  SDL_SetHint(SDL_HINT_MOUSE_AUTO_CAPTURE, "0");
  // It runs beside other windows for hours: theirs must keep their shadows and see-through parts.
  SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
  // SDL 3 behind SDL 2's interface otherwise counts a window in pixels, then cuts it to a display's
  // size in points.
  SDL_SetHintWithPriority("SDL_VIDEO_WAYLAND_SCALE_TO_DISPLAY", "0", SDL_HINT_OVERRIDE);
  if (!shown) {
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
  }
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
    throw InvalidOperationError(std::string("There is no display: ") + SDL_GetError());
  }
  // The library may choose a driver that shows nothing by itself; whoever wants one names it.
  const std::string_view driver = GetDriver();
  if (shown && SDL_getenv("SDL_VIDEODRIVER") == nullptr &&
      (driver == "offscreen" || driver == "dummy" || driver == "KMSDRM" || driver == "evdev")) {
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    throw InvalidOperationError("There is no display.");
  }
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
  // It only shows what was drawn elsewhere.
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
  const glm::ivec2 size = shown ? FitToDisplay(wantedSize) : wantedSize;
  const Uint32 flags = SDL_WINDOW_OPENGL | (shown ? SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI
                                                  : SDL_WINDOW_HIDDEN);
  // A display without a working driver refuses what is asked of it first, then to close what it has
  // not opened. The process would exit before the player is told.
  static bool isRefused;
  isRefused = false;
  const ErrorHandler handler = SetErrorHandler([](void*, void*) {
    isRefused = true;
    return SDL_SetError("The display refuses it.");
  });
  window_ = SDL_CreateWindow(application.productName.c_str(), SDL_WINDOWPOS_CENTERED,
                             SDL_WINDOWPOS_CENTERED, size.x, size.y, flags);
  context_ = window_ != nullptr && !isRefused ? SDL_GL_CreateContext(window_) : nullptr;
  if (context_ == nullptr) {
    const std::string reason = SDL_GetError();
    Close();
    throw NotSupportedError("There is no OpenGL 3.3: " + reason);
  }
  SetErrorHandler(handler);
  if (shown) {
    const glm::ivec2 smallest = glm::min(smallestSize, size);
    SDL_SetWindowMinimumSize(window_, smallest.x, smallest.y);
    WaitWithDriver();
  }
}

Window::~Window() {
  Close();
}

void Window::SetLastDeed(std::function<void()> deed) {
  lastDeed = {std::move(deed), std::this_thread::get_id()};
  using Handler = int (*)(void* display);
  // Other displays only ask the application to quit.
  if (void* const function = FindX11Function("XSetIOErrorHandler")) {
    reinterpret_cast<Handler (*)(Handler)>(function)(EndWithDisplay);
  }
}

void Window::Close() {
  lastDeed = {};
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
  return dpi >= leastDpi && dpi <= mostDpi ? dpi : usualDpi;
}

void Window::SetIcon(const DecodedPicture& icon) {
  std::vector<ByteColour> rows;
  rows.reserve(icon.pixels.size());
  for (int row = icon.height; row-- > 0;) {
    const auto begin = icon.pixels.begin() + std::ptrdiff_t(row) * icon.width;
    rows.insert(rows.end(), begin, begin + icon.width);
  }
  constexpr int bits = 8 * sizeof(ByteColour);
  SDL_Surface* const surface = SDL_CreateRGBSurfaceWithFormatFrom(
      rows.data(), icon.width, icon.height, bits, icon.width * int(sizeof(ByteColour)),
      SDL_PIXELFORMAT_RGBA32);
  SDL_SetWindowIcon(window_, surface);
  SDL_FreeSurface(surface);
}

void Window::Raise() {
  if ((SDL_GetWindowFlags(window_) & SDL_WINDOW_MINIMIZED) != 0) {
    // To bring it back, the library would wait until the player comes to its desktop.
    SDL_FlashWindow(window_, SDL_FLASH_UNTIL_FOCUSED);
  }
  SDL_RaiseWindow(window_);
}

void Window::WaitWithDriver() {
  driverWaits_ = SDL_GL_SetSwapInterval(1) == 0;
}

// The game goes on while nobody sees it. So a window that is held up goes by the clock alone until
// the player turns to it again; the one that he has left in front keeps the focus, and only sees
// the pointer move. Its pictures may be torn until then.
void Window::Show(const std::function<void()>& draw) {
  // Some drivers wait when the next picture is begun.
  const Clock::time_point start = Clock::now();
  const bool hasFocus = (SDL_GetWindowFlags(window_) & SDL_WINDOW_INPUT_FOCUS) != 0;
  glm::ivec2 pointer(0);
  SDL_GetMouseState(&pointer.x, &pointer.y);
  if (!driverWaits_ && ((hasFocus && !hadFocus_) || pointer != pointer_)) {
    WaitWithDriver();
  }
  hadFocus_ = hasFocus;
  pointer_ = pointer;
  draw();
  SDL_GL_SwapWindow(window_);
  if (driverWaits_) {
    heldUp_ = Clock::now() - start >= hiddenWait ? heldUp_ + 1 : 0;
    if (heldUp_ >= mostHeldUp) {
      driverWaits_ = SDL_GL_SetSwapInterval(0) != 0;
    }
  }
}

void Window::WaitForDisplay() {
  SDL_DisplayMode mode{};
  SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(window_), &mode);
  const int displayRate =
      (mode.refresh_rate > 0 ? mode.refresh_rate : usualRate) + (driverWaits_ ? rateMargin : 0);
  const int rate = std::min(displayRate, mostPictures_);
  const std::chrono::nanoseconds interval =
      std::chrono::nanoseconds(std::chrono::seconds(1)) / rate;
  const Clock::time_point now = Clock::now();
  if (nextPicture_ - now >= shortestWait) {
    std::this_thread::sleep_until(nextPicture_);
  }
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
