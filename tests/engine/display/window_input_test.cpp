#include "engine/display/window_input.h"

#include <SDL.h>
#include <sanitizer/lsan_interface.h>

#include <cstring>
#include <optional>

#include "engine/base/errors.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/on_screen_keyboard.h"
#include "engine/platform/screen.h"
#include "tests/application_fixture.h"

namespace engine {
namespace WindowInputTests {

class WindowInputTest : public tests::ApplicationFixture {
 protected:
  void SetUp() override {
    try {
      window_.emplace(WindowKind::Offscreen, ApplicationFacts(), glm::ivec2(200, 100));
    } catch (const Error& error) {
      GTEST_SKIP() << "Cannot create a window on this machine: " << error.what();
    }
    input_.emplace(*window_);
    RunFrame();
  }

  void RunFrame() {
    input_->Read();
    GetService<Input>().Sample(0.02f);
  }

  void Press(Uint32 type, SDL_Keycode key) {
    SDL_Event event{};
    event.type = type;
    event.key.keysym.sym = key;
    input_->Handle(event);
  }

  // Ignores leaks, because the graphics driver keeps some memory until the program ends. Other
  // tests look for our own leaks.
  const __lsan::ScopedDisabler driverMemory_;
  std::optional<Window> window_;
  std::optional<WindowInput> input_;
};

TEST_F(WindowInputTest, ScreenTakesSizeAndDpiFromTheWindow) {
  const Screen& screen = GetService<Screen>();
  EXPECT_EQ(glm::ivec2(screen.width, screen.height), glm::ivec2(200, 100));
  // The default, because this display does not know its size.
  EXPECT_EQ(screen.dpi, 96);
}

TEST_F(WindowInputTest, MouseActsAsAFingerWithAWheel) {
  const Input& input = GetService<Input>();
  SDL_Event event{};
  event.type = SDL_MOUSEBUTTONDOWN;
  event.button.button = SDL_BUTTON_LEFT;
  event.button.x = 30;
  event.button.y = 10;
  input_->Handle(event);
  RunFrame();
  ASSERT_EQ(input.GetTouches().size(), 1u);
  EXPECT_EQ(input.GetTouches()[0].position, glm::vec2(30, 90));
  event.type = SDL_MOUSEBUTTONUP;
  input_->Handle(event);
  RunFrame();
  RunFrame();
  EXPECT_TRUE(input.GetTouches().empty());

  event = {};
  event.type = SDL_MOUSEWHEEL;
  event.wheel.preciseY = 2;
  input_->Handle(event);
  RunFrame();
  EXPECT_EQ(input.GetMouseScroll(), glm::vec2(0, 2));
}

TEST_F(WindowInputTest, FingersGetTheLowestFreeNumber) {
  const auto touch = [this](Uint32 type, SDL_FingerID finger) {
    SDL_Event event{};
    event.type = type;
    event.tfinger.fingerId = finger;
    input_->Handle(event);
  };
  const auto getFingers = [this] {
    RunFrame();
    std::vector<int> fingers;
    for (const Touch& found : GetService<Input>().GetTouches()) {
      fingers.push_back(found.fingerId);
    }
    return fingers;
  };
  touch(SDL_FINGERDOWN, 70);
  touch(SDL_FINGERDOWN, 71);
  EXPECT_EQ(getFingers(), (std::vector<int>{0, 1}));
  touch(SDL_FINGERUP, 70);
  RunFrame();
  touch(SDL_FINGERDOWN, 72);
  EXPECT_EQ(getFingers(), (std::vector<int>{1, 0}));

  // A click also lifts all fingers, because X11 may not report when fingers are lifted during a
  // click.
  SDL_Event click{};
  click.type = SDL_MOUSEBUTTONDOWN;
  click.button.button = SDL_BUTTON_LEFT;
  input_->Handle(click);
  RunFrame();
  EXPECT_EQ(getFingers(), (std::vector<int>{0}));
}

TEST_F(WindowInputTest, IsInBackgroundOnlyWhenHiddenOrMinimised) {
  const auto sendWindowEvent = [this](SDL_WindowEventID what) {
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = what;
    input_->Handle(event);
    RunFrame();
    return input_->IsInBackground();
  };
  EXPECT_FALSE(sendWindowEvent(SDL_WINDOWEVENT_FOCUS_LOST));
  EXPECT_TRUE(sendWindowEvent(SDL_WINDOWEVENT_MINIMIZED));
  EXPECT_FALSE(sendWindowEvent(SDL_WINDOWEVENT_RESTORED));
  EXPECT_TRUE(sendWindowEvent(SDL_WINDOWEVENT_HIDDEN));
  EXPECT_FALSE(sendWindowEvent(SDL_WINDOWEVENT_SHOWN));
}

TEST_F(WindowInputTest, LosingFocusOrMinimisingCancelsTouches) {
  SDL_Event press{};
  press.button.button = SDL_BUTTON_LEFT;
  SDL_Event event{};
  event.type = SDL_WINDOWEVENT;
  for (const SDL_WindowEventID what : {SDL_WINDOWEVENT_MINIMIZED, SDL_WINDOWEVENT_FOCUS_LOST}) {
    press.type = SDL_MOUSEBUTTONDOWN;
    input_->Handle(press);
    RunFrame();
    ASSERT_EQ(GetService<Input>().GetTouches().size(), 1u);
    EXPECT_EQ(GetService<Input>().GetTouches()[0].phase, TouchPhase::Began);
    event.window.event = what;
    input_->Handle(event);
    RunFrame();
    ASSERT_EQ(GetService<Input>().GetTouches().size(), 1u);
    EXPECT_EQ(GetService<Input>().GetTouches()[0].phase, TouchPhase::Cancelled);

    // The button may be released later, and the next press works again.
    press.type = SDL_MOUSEBUTTONUP;
    input_->Handle(press);
    RunFrame();
    EXPECT_TRUE(GetService<Input>().GetTouches().empty());
  }

  SDL_Event finger{};
  finger.type = SDL_FINGERDOWN;
  input_->Handle(finger);
  RunFrame();
  input_->Handle(event);
  finger.type = SDL_FINGERMOTION;
  input_->Handle(finger);
  RunFrame();
  ASSERT_EQ(GetService<Input>().GetTouches().size(), 1u);
  EXPECT_EQ(GetService<Input>().GetTouches()[0].phase, TouchPhase::Cancelled);
}

TEST_F(WindowInputTest, KeyboardTypesTextAndEscapeGoesBack) {
  Press(SDL_KEYDOWN, SDLK_ESCAPE);
  RunFrame();
  EXPECT_TRUE(GetService<Input>().WentDown(InputButton::Back));
  Press(SDL_KEYUP, SDLK_ESCAPE);
  RunFrame();

  EXPECT_FALSE(SDL_IsTextInputActive());
  const auto entry = GetService<OnScreenKeyboard>().Open({"guest_1"});
  RunFrame();
  EXPECT_TRUE(SDL_IsTextInputActive());
  SDL_Event event{};
  event.type = SDL_TEXTINPUT;
  std::strcpy(event.text.text, "é");
  input_->Handle(event);
  input_->Handle(event);
  Press(SDL_KEYDOWN, SDLK_BACKSPACE);
  Press(SDL_KEYDOWN, SDLK_RETURN);
  RunFrame();
  // The old text was selected, so typing has replaced it.
  EXPECT_EQ(entry->text, "é");
  EXPECT_EQ(entry->status, KeyboardStatus::Done);

  const auto second = GetService<OnScreenKeyboard>().Open({"Jo"});
  GetService<OnScreenKeyboard>().SetText("Zo");
  input_->Handle(event);
  RunFrame();
  EXPECT_EQ(second->text, "Zoé");
  SDL_Event all{};
  all.type = SDL_KEYDOWN;
  all.key.keysym.sym = SDLK_a;
  all.key.keysym.mod = KMOD_LCTRL;
  input_->Handle(all);
  Press(SDL_KEYDOWN, SDLK_BACKSPACE);
  RunFrame();
  EXPECT_EQ(second->text, "");
}

TEST_F(WindowInputTest, ClosingTheWindowIsNotAQuitRequest) {
  SDL_Event event{};
  event.type = SDL_WINDOWEVENT;
  event.window.event = SDL_WINDOWEVENT_CLOSE;
  input_->Handle(event);
  RunFrame();
  EXPECT_TRUE(input_->TakeCloseRequest());
  EXPECT_FALSE(input_->TakeCloseRequest());
  EXPECT_FALSE(GetService<ApplicationFacts>().quitRequested);

  event.type = SDL_QUIT;
  input_->Handle(event);
  RunFrame();
  EXPECT_TRUE(GetService<ApplicationFacts>().quitRequested);
}

}  // namespace WindowInputTests
}  // namespace engine
