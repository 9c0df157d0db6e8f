#include "engine/display/window_input.h"

#include <SDL.h>

#include <algorithm>
#include <glm/common.hpp>
#include <string>

#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/on_screen_keyboard.h"
#include "engine/platform/screen.h"

namespace engine {

namespace {

// Fingers on a touch screen have higher ones.
constexpr std::int64_t mouseContact = -1;

// Without the last character, however many bytes it has.
std::string WithoutLast(std::string text) {
  while (!text.empty()) {
    const bool isContinued = (static_cast<unsigned char>(text.back()) & 0xc0) == 0x80;
    text.pop_back();
    if (!isContinued) {
      break;
    }
  }
  return text;
}

}  // namespace

void WindowInput::Read() {
  for (SDL_Event event; SDL_PollEvent(&event) != 0;) {
    Handle(event);
  }
  const glm::ivec2 size = window_.GetSize();
  Screen& screen = GetService<Screen>();
  screen.width = std::max(size.x, 1);
  screen.height = std::max(size.y, 1);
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
      } else if (event.window.event == SDL_WINDOWEVENT_RESTORED ||
                 event.window.event == SDL_WINDOWEVENT_MAXIMIZED ||
                 event.window.event == SDL_WINDOWEVENT_SHOWN ||
                 event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) {
        inBackground_ = false;
      }
      break;
    case SDL_MOUSEMOTION:
      if (event.motion.which != SDL_TOUCH_MOUSEID) {
        const glm::vec2 place = ToPixels({event.motion.x, event.motion.y});
        GetService<Input>().Queue(MouseMoveEvent{place});
        if (mouseIsDown_) {
          TouchWith(mouseContact, TouchAction::Move, place);
        }
      }
      break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (event.button.which != SDL_TOUCH_MOUSEID && event.button.button == SDL_BUTTON_LEFT) {
        mouseIsDown_ = event.type == SDL_MOUSEBUTTONDOWN;
        TouchWith(mouseContact, mouseIsDown_ ? TouchAction::Down : TouchAction::Up,
                  ToPixels({event.button.x, event.button.y}));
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
      TouchWith(event.tfinger.fingerId + 1, action,
                ToPixels(place * glm::vec2(window_.GetSizeInPoints())));
      break;
    }
    case SDL_TEXTINPUT:
      TypeText(event.text.text);
      break;
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      HandleKey(event);
      break;
    default:
      break;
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
      TypeText("\n");
    } else if (isReturn) {
      keyboard.Confirm();
    } else if (key == SDLK_BACKSPACE) {
      keyboard.SetText(WithoutLast(entry->text));
    }
  } else if (event.key.repeat == 0 && key == SDLK_ESCAPE) {
    GetService<Input>().Queue(ButtonEvent{InputButton::Back, down});
  } else if (event.key.repeat == 0 && key == SDLK_a) {
    GetService<Input>().Queue(ButtonEvent{InputButton::A, down});
  }
}

void WindowInput::TypeText(std::string_view text) {
  OnScreenKeyboard& keyboard = GetService<OnScreenKeyboard>();
  if (const KeyboardEntry* const entry = keyboard.GetOpenEntry()) {
    keyboard.SetText(entry->text + std::string(text));
  }
}

void WindowInput::TouchWith(std::int64_t contact, TouchAction action, const glm::vec2& position) {
  TouchEvent event;
  event.fingerId = GetFinger(contact);
  event.action = action;
  event.contact.position = position;
  GetService<Input>().Queue(event);
  if (action == TouchAction::Up) {
    contacts_[static_cast<std::size_t>(event.fingerId)] = 0;
  }
}

glm::vec2 WindowInput::ToPixels(const glm::vec2& points) const {
  const glm::vec2 size(window_.GetSize());
  const glm::vec2 place = points * size / glm::max(glm::vec2(window_.GetSizeInPoints()), 1.0f);
  return {place.x, size.y - place.y};
}

int WindowInput::GetFinger(std::int64_t contact) {
  auto place = std::find(contacts_.begin(), contacts_.end(), contact);
  if (place == contacts_.end()) {
    place = std::find(contacts_.begin(), contacts_.end(), 0);
  }
  if (place == contacts_.end()) {
    place = contacts_.insert(place, contact);
  }
  *place = contact;
  return static_cast<int>(place - contacts_.begin());
}

}  // namespace engine
