#include "engine/display/window_input.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>

#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/on_screen_keyboard.h"
#include "engine/platform/screen.h"

namespace engine {

namespace {

constexpr int mouseFinger = 0;
constexpr int firstPinchFinger = 1;
constexpr int firstTouchFinger = 3;

// Parts of the screen's height.
constexpr float startPinch = 0.1f;
constexpr float smallestPinch = 0.02f;
constexpr float largestPinch = 0.4f;
// For one notch of the wheel.
constexpr float pinchStep = 1.15f;
constexpr int pinchFrames = 12;

}  // namespace

void WindowInput::Read() {
  for (SDL_Event event; SDL_PollEvent(&event) != 0;) {
    Handle(event);
  }
  const glm::ivec2 size = window_.GetSize();
  Screen& screen = GetService<Screen>();
  screen.width = std::max(size.x, 1);
  screen.height = std::max(size.y, 1);
  MovePinch();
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
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST ||
          event.window.event == SDL_WINDOWEVENT_MINIMIZED) {
        inBackground_ = true;
      } else if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) {
        inBackground_ = false;
      }
      break;
    case SDL_MOUSEMOTION:
      if (event.motion.which != SDL_TOUCH_MOUSEID) {
        mouse_ = ToPixels({event.motion.x, event.motion.y});
        GetService<Input>().Queue(MouseMoveEvent{mouse_});
        if (mouseIsDown_) {
          TouchWith(mouseFinger, TouchAction::Move, mouse_);
        }
      }
      break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (event.button.which != SDL_TOUCH_MOUSEID && event.button.button == SDL_BUTTON_LEFT) {
        mouse_ = ToPixels({event.button.x, event.button.y});
        mouseIsDown_ = event.type == SDL_MOUSEBUTTONDOWN;
        TouchWith(mouseFinger, mouseIsDown_ ? TouchAction::Down : TouchAction::Up, mouse_);
      }
      break;
    case SDL_MOUSEWHEEL:
      if (pinch_ == 0) {
        wantedPinch_ = startPinch;
        pinchCentre_ = mouse_;
      }
      wantedPinch_ = std::clamp(wantedPinch_ * std::pow(pinchStep, event.wheel.preciseY),
                                smallestPinch, largestPinch);
      quietFrames_ = 0;
      break;
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: {
      const int finger = GetFinger(event.tfinger.fingerId + 1);
      const glm::vec2 place(event.tfinger.x, event.tfinger.y);
      const TouchAction action = event.type == SDL_FINGERDOWN ? TouchAction::Down
                                 : event.type == SDL_FINGERUP ? TouchAction::Up
                                                              : TouchAction::Move;
      TouchWith(firstTouchFinger + finger, action,
                ToPixels(place * glm::vec2(window_.GetSizeInPoints())));
      if (action == TouchAction::Up) {
        touches_[static_cast<std::size_t>(finger)] = 0;
      }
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

void WindowInput::TouchWith(int finger, TouchAction action, const glm::vec2& position) const {
  TouchEvent event;
  event.fingerId = finger;
  event.action = action;
  event.contact.position = position;
  GetService<Input>().Queue(event);
}

void WindowInput::MovePinch() {
  if (wantedPinch_ == 0) {
    return;
  }
  const bool begins = pinch_ == 0;
  const bool ends = ++quietFrames_ > pinchFrames;
  // Fingers take a moment, and touch down before they move.
  pinch_ = begins ? startPinch : pinch_ + (wantedPinch_ - pinch_) * 0.4f;
  const glm::vec2 offset(0, pinch_ * static_cast<float>(GetService<Screen>().height));
  const TouchAction action = begins ? TouchAction::Down
                             : ends ? TouchAction::Up
                                    : TouchAction::Move;
  TouchWith(firstPinchFinger, action, pinchCentre_ - offset);
  TouchWith(firstPinchFinger + 1, action, pinchCentre_ + offset);
  if (ends && !begins) {
    pinch_ = 0;
    wantedPinch_ = 0;
  }
}

glm::vec2 WindowInput::ToPixels(const glm::vec2& points) const {
  const glm::vec2 size(window_.GetSize());
  const glm::vec2 place = points * size / glm::max(glm::vec2(window_.GetSizeInPoints()), 1.0f);
  return {place.x, size.y - place.y};
}

int WindowInput::GetFinger(std::int64_t device) {
  auto place = std::find(touches_.begin(), touches_.end(), device);
  if (place == touches_.end()) {
    place = std::find(touches_.begin(), touches_.end(), 0);
  }
  if (place == touches_.end()) {
    place = touches_.insert(place, device);
  }
  *place = device;
  return static_cast<int>(place - touches_.begin());
}

}  // namespace engine
