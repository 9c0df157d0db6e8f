#include "engine/display/window_input.h"

#include <SDL.h>

#include <algorithm>
#include <glm/common.hpp>

#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/on_screen_keyboard.h"
#include "engine/platform/screen.h"

namespace engine {

namespace {

// The mouse is treated as a finger with this ID. Real fingers on a touch screen have IDs greater
// than 0.
constexpr std::int64_t mouseContact = -1;
// Marks an entry of `contacts_` that is free for a new finger.
constexpr std::int64_t noContact = 0;

TouchAction GetTouchAction(Uint32 eventType) {
  switch (eventType) {
    case SDL_FINGERDOWN:
      return TouchAction::Down;
    case SDL_FINGERUP:
      return TouchAction::Up;
    default:
      return TouchAction::Move;
  }
}

}  // namespace

void WindowInput::Read() {
  UpdateTextInput();
  for (SDL_Event event; SDL_PollEvent(&event) != 0;) {
    Handle(event);
  }
  const glm::ivec2 size = window_.GetSize();
  Screen& screen = GetService<Screen>();
  screen.SetSize(std::max(size.x, 1), std::max(size.y, 1));
  screen.dpi = window_.GetDpi();
}

void WindowInput::WaitAndRead(int milliseconds) {
  SDL_WaitEventTimeout(nullptr, milliseconds);
  Read();
}

void WindowInput::Handle(const SDL_Event& event) {
  switch (event.type) {
    case SDL_QUIT:
      GetService<ApplicationFacts>().quitRequested = true;
      break;
    case SDL_WINDOWEVENT:
      HandleWindowEvent(event);
      break;
    case SDL_MOUSEMOTION:
      // Ignore the mouse events that SDL makes from touches, because the touches are handled below.
      if (event.motion.which != SDL_TOUCH_MOUSEID) {
        const glm::vec2 place = ToPixels({event.motion.x, event.motion.y});
        GetService<Input>().Queue(MouseMoveEvent{place});
        QueueTouch(mouseContact, TouchAction::Move, place);
      }
      break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (event.button.which != SDL_TOUCH_MOUSEID && event.button.button == SDL_BUTTON_LEFT) {
        HandleMouseButton(event);
      }
      break;
    case SDL_MOUSEWHEEL:
      GetService<Input>().Queue(MouseScrollEvent{{event.wheel.preciseX, event.wheel.preciseY}});
      break;
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: {
      // SDL's position is a fraction of the window's size.
      const glm::vec2 place(event.tfinger.x, event.tfinger.y);
      // SDL's IDs may start at 0, which means "no finger" in `contacts_`.
      const std::int64_t contact = event.tfinger.fingerId + 1;
      QueueTouch(contact, GetTouchAction(event.type),
                 ToPixels(place * glm::vec2(window_.GetSizeInPoints())));
      break;
    }
    case SDL_TEXTINPUT:
      GetService<OnScreenKeyboard>().Type(event.text.text);
      break;
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      HandleKey(event);
      break;
    default:
      break;
  }
}

void WindowInput::HandleWindowEvent(const SDL_Event& event) {
  switch (event.window.event) {
    case SDL_WINDOWEVENT_MINIMIZED:
    case SDL_WINDOWEVENT_HIDDEN:
      inBackground_ = true;
      CancelTouches();
      break;
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_MAXIMIZED:
    case SDL_WINDOWEVENT_SHOWN:
    case SDL_WINDOWEVENT_FOCUS_GAINED:
      inBackground_ = false;
      break;
    case SDL_WINDOWEVENT_CLOSE:
      isCloseRequested_ = true;
      break;
    case SDL_WINDOWEVENT_FOCUS_LOST:
      CancelTouches();
      break;
    default:
      break;
  }
  // Redraw after any window event. The window may have lost its contents even without an
  // SDL_WINDOWEVENT_EXPOSED.
  needsRedraw_ = true;
}

void WindowInput::HandleMouseButton(const SDL_Event& event) {
  const glm::vec2 place = ToPixels({event.button.x, event.button.y});
  if (event.type == SDL_MOUSEBUTTONUP) {
    // Do this first, so that the mouse's own touch ends as a click instead of being cancelled.
    QueueTouch(mouseContact, TouchAction::Up, place);
  }
  // Cancel all touches, because X11 sometimes doesn't report that a finger was lifted while the
  // mouse was used.
  CancelTouches();
  if (event.type == SDL_MOUSEBUTTONDOWN) {
    QueueTouch(mouseContact, TouchAction::Down, place);
    // Capture the mouse, so that a drag can continue outside the window.
    SDL_CaptureMouse(SDL_TRUE);
  }
}

// Switches text input on while a text entry is open, because some systems send text only on
// request. Switches it off otherwise, because other systems would cover the game with their
// on-screen keyboard.
void WindowInput::UpdateTextInput() {
  const bool hasOpenEntry = GetService<OnScreenKeyboard>().GetOpenEntry() != nullptr;
  const bool isActive = SDL_IsTextInputActive() == SDL_TRUE;
  if (hasOpenEntry && !isActive) {
    SDL_StartTextInput();
  } else if (!hasOpenEntry && isActive) {
    SDL_StopTextInput();
  }
}

void WindowInput::HandleKey(const SDL_Event& event) {
  const bool down = event.type == SDL_KEYDOWN;
  // The game always gets the release of a key, because the key may have been pressed before the
  // text entry was opened.
  if (down && GetService<OnScreenKeyboard>().GetOpenEntry() != nullptr) {
    HandleTextEntryKey(event);
    return;
  }
  // Ignore the events that SDL repeats while a key is held down.
  if (event.key.repeat != 0) {
    return;
  }
  const SDL_Keycode key = event.key.keysym.sym;
  if (key == SDLK_ESCAPE) {
    GetService<Input>().Queue(ButtonEvent{InputButton::Back, down});
  } else if (key == SDLK_a) {
    GetService<Input>().Queue(ButtonEvent{InputButton::A, down});
  }
}

// Handles the keys that edit the open text entry. Letters arrive as SDL_TEXTINPUT instead.
void WindowInput::HandleTextEntryKey(const SDL_Event& event) {
  OnScreenKeyboard& keyboard = GetService<OnScreenKeyboard>();
  const SDL_Keycode key = event.key.keysym.sym;
  const bool withShift = (event.key.keysym.mod & KMOD_SHIFT) != 0;
  const bool withCtrl = (event.key.keysym.mod & KMOD_CTRL) != 0;
  const bool isReturn = key == SDLK_RETURN || key == SDLK_KP_ENTER;
  if (key == SDLK_ESCAPE) {
    keyboard.Cancel();
  } else if (isReturn && withShift && keyboard.GetOpenEntry()->options.multiline) {
    keyboard.Type("\n");
  } else if (isReturn) {
    keyboard.Confirm();
  } else if (key == SDLK_BACKSPACE) {
    keyboard.Erase();
  } else if (key == SDLK_a && withCtrl) {
    keyboard.SelectAll();
  }
}

void WindowInput::QueueTouch(std::int64_t contact, TouchAction action, const glm::vec2& position) {
  auto finger = std::find(contacts_.begin(), contacts_.end(), contact);
  if (finger == contacts_.end()) {
    if (action != TouchAction::Down) {
      return;
    }
    // This finger is new. Give it the first free entry, or a new one if all are in use.
    finger = std::find(contacts_.begin(), contacts_.end(), noContact);
    if (finger == contacts_.end()) {
      finger = contacts_.insert(finger, noContact);
    }
  }
  const bool isUp = action == TouchAction::Up || action == TouchAction::Cancel;
  *finger = isUp ? noContact : contact;
  TouchEvent event;
  event.fingerId = static_cast<int>(finger - contacts_.begin());
  event.action = action;
  event.contact.position = position;
  GetService<Input>().Queue(event);
}

// Known limitation: this can't reset SDL's own state of the mouse button. If another window gets
// the button's release, SDL ignores the next click in the game.
void WindowInput::CancelTouches() {
  for (const std::int64_t contact : contacts_) {
    if (contact != noContact) {
      // This only replaces the list's entry by `noContact`, so the loop can go on.
      QueueTouch(contact, TouchAction::Cancel, {});
    }
  }
  SDL_CaptureMouse(SDL_FALSE);
}

glm::vec2 WindowInput::ToPixels(const glm::vec2& points) const {
  const glm::vec2 size(window_.GetSize());
  const glm::vec2 place = points * size / glm::max(glm::vec2(window_.GetSizeInPoints()), 1.0f);
  return {place.x, size.y - place.y};
}

}  // namespace engine
