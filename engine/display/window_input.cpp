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
      if (event.window.event == SDL_WINDOWEVENT_MINIMIZED ||
          event.window.event == SDL_WINDOWEVENT_HIDDEN) {
        inBackground_ = true;
        CancelTouches();
      } else if (event.window.event == SDL_WINDOWEVENT_RESTORED ||
                 event.window.event == SDL_WINDOWEVENT_MAXIMIZED ||
                 event.window.event == SDL_WINDOWEVENT_SHOWN ||
                 event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) {
        inBackground_ = false;
      } else if (event.window.event == SDL_WINDOWEVENT_CLOSE) {
        isCloseRequested_ = true;
      } else if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) {
        CancelTouches();
      }
      // Redraw after any window event. The window may have lost its contents even without an
      // SDL_WINDOWEVENT_EXPOSED.
      needsRedraw_ = true;
      break;
    case SDL_MOUSEMOTION:
      if (event.motion.which != SDL_TOUCH_MOUSEID) {
        const glm::vec2 place = ToPixels({event.motion.x, event.motion.y});
        GetService<Input>().Queue(MouseMoveEvent{place});
        QueueTouch(mouseContact, TouchAction::Move, place);
      }
      break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (event.button.which != SDL_TOUCH_MOUSEID && event.button.button == SDL_BUTTON_LEFT) {
        const glm::vec2 place = ToPixels({event.button.x, event.button.y});
        if (event.type == SDL_MOUSEBUTTONUP) {
          QueueTouch(mouseContact, TouchAction::Up, place);
        }
        // Cancel all touches, because X11 sometimes doesn't report that a finger was lifted while
        // the mouse was used.
        CancelTouches();
        if (event.type == SDL_MOUSEBUTTONDOWN) {
          QueueTouch(mouseContact, TouchAction::Down, place);
          // Capture the mouse, so that a drag can continue outside the window.
          SDL_CaptureMouse(SDL_TRUE);
        }
      }
      break;
    case SDL_MOUSEWHEEL:
      GetService<Input>().Queue(MouseScrollEvent{{event.wheel.preciseX, event.wheel.preciseY}});
      break;
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: {
      const glm::vec2 place(event.tfinger.x, event.tfinger.y);
      const TouchAction action = event.type == SDL_FINGERDOWN ? TouchAction::Down
                                 : event.type == SDL_FINGERUP ? TouchAction::Up
                                                              : TouchAction::Move;
      QueueTouch(event.tfinger.fingerId + 1, action,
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

// Switches text input on while a text entry is open, because some systems send text only on
// request. Switches it off otherwise, because other systems would cover the game with their
// on-screen keyboard.
void WindowInput::UpdateTextInput() {
  const bool hasOpenEntry = GetService<OnScreenKeyboard>().GetOpenEntry() != nullptr;
  if (hasOpenEntry != (SDL_IsTextInputActive() == SDL_TRUE)) {
    (hasOpenEntry ? SDL_StartTextInput : SDL_StopTextInput)();
  }
}

void WindowInput::HandleKey(const SDL_Event& event) {
  const bool down = event.type == SDL_KEYDOWN;
  const SDL_Keycode key = event.key.keysym.sym;
  OnScreenKeyboard& keyboard = GetService<OnScreenKeyboard>();
  const KeyboardEntry* const entry = keyboard.GetOpenEntry();
  if (entry != nullptr && down) {
    const bool isReturn = key == SDLK_RETURN || key == SDLK_KP_ENTER;
    if (key == SDLK_ESCAPE) {
      keyboard.Cancel();
    } else if (isReturn && entry->options.multiline && (event.key.keysym.mod & KMOD_SHIFT) != 0) {
      keyboard.Type("\n");
    } else if (isReturn) {
      keyboard.Confirm();
    } else if (key == SDLK_BACKSPACE) {
      keyboard.Erase();
    } else if (key == SDLK_a && (event.key.keysym.mod & KMOD_CTRL) != 0) {
      keyboard.SelectAll();
    }
  } else if (event.key.repeat == 0 && key == SDLK_ESCAPE) {
    GetService<Input>().Queue(ButtonEvent{InputButton::Back, down});
  } else if (event.key.repeat == 0 && key == SDLK_a) {
    GetService<Input>().Queue(ButtonEvent{InputButton::A, down});
  }
}

void WindowInput::QueueTouch(std::int64_t contact, TouchAction action, const glm::vec2& position) {
  auto finger = std::find(contacts_.begin(), contacts_.end(), contact);
  if (finger == contacts_.end()) {
    if (action != TouchAction::Down) {
      return;
    }
    finger = std::find(contacts_.begin(), contacts_.end(), 0);
    finger = finger != contacts_.end() ? finger : contacts_.insert(finger, 0);
  }
  const bool isUp = action == TouchAction::Up || action == TouchAction::Cancel;
  *finger = isUp ? 0 : contact;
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
    if (contact != 0) {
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
