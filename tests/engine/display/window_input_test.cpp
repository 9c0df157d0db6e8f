#include "engine/display/window_input.h"

#include <SDL.h>
#include <sanitizer/lsan_interface.h>

#include <cstring>
#include <optional>
#include <vector>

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

  // `type` is SDL_KEYDOWN or SDL_KEYUP.
  void SendKey(Uint32 type, SDL_Keycode key, Uint16 modifiers = KMOD_NONE) {
    SDL_Event event{};
    event.type = type;
    event.key.keysym.sym = key;
    event.key.keysym.mod = modifiers;
    input_->Handle(event);
  }

  // `type` is SDL_MOUSEBUTTONDOWN or SDL_MOUSEBUTTONUP.
  void SendLeftButton(Uint32 type, const glm::ivec2& position = {0, 0}) {
    SDL_Event event{};
    event.type = type;
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = position.x;
    event.button.y = position.y;
    input_->Handle(event);
  }

  void SendWindowEvent(SDL_WindowEventID what) {
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = what;
    input_->Handle(event);
  }

  // `type` is SDL_FINGERDOWN, SDL_FINGERMOTION or SDL_FINGERUP.
  void SendFinger(Uint32 type, SDL_FingerID finger) {
    SDL_Event event{};
    event.type = type;
    event.tfinger.fingerId = finger;
    input_->Handle(event);
  }

  // Returns the IDs of all touches in the order in which they began.
  static std::vector<int> GetFingerIds() {
    std::vector<int> fingers;
    for (const Touch& touch : GetService<Input>().GetTouches()) {
      fingers.push_back(touch.fingerId);
    }
    return fingers;
  }

  static void ExpectSingleTouch(TouchPhase phase) {
    const auto& touches = GetService<Input>().GetTouches();
    ASSERT_EQ(touches.size(), 1u);
    EXPECT_EQ(touches[0].phase, phase);
  }

  void TypeText(const char* text) {
    SDL_Event event{};
    event.type = SDL_TEXTINPUT;
    std::strcpy(event.text.text, text);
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
  constexpr float defaultDpi = 96;
  EXPECT_EQ(screen.dpi, defaultDpi) << "An offscreen display doesn't know its size.";
}

TEST_F(WindowInputTest, MouseButtonActsAsAFinger) {
  const Input& input = GetService<Input>();
  SendLeftButton(SDL_MOUSEBUTTONDOWN, {30, 10});
  RunFrame();
  ASSERT_EQ(input.GetTouches().size(), 1u);
  // SDL counts from the top of the window, which is 100 pixels high, and the game from the bottom.
  EXPECT_EQ(input.GetTouches()[0].position, glm::vec2(30, 100 - 10));
  SendLeftButton(SDL_MOUSEBUTTONUP, {30, 10});
  // The touch ends in the first frame and is gone in the second.
  RunFrame();
  RunFrame();
  EXPECT_TRUE(input.GetTouches().empty());
}

TEST_F(WindowInputTest, MouseWheelScrolls) {
  SDL_Event event{};
  event.type = SDL_MOUSEWHEEL;
  event.wheel.preciseY = 2;
  input_->Handle(event);
  RunFrame();
  EXPECT_EQ(GetService<Input>().GetMouseScroll(), glm::vec2(0, 2));
}

TEST_F(WindowInputTest, FingersGetTheLowestFreeId) {
  // SDL's own IDs can be any numbers.
  constexpr SDL_FingerID first = 70;
  constexpr SDL_FingerID second = 71;
  constexpr SDL_FingerID third = 72;
  SendFinger(SDL_FINGERDOWN, first);
  SendFinger(SDL_FINGERDOWN, second);
  RunFrame();
  EXPECT_EQ(GetFingerIds(), (std::vector<int>{0, 1}));
  SendFinger(SDL_FINGERUP, first);
  RunFrame();
  SendFinger(SDL_FINGERDOWN, third);
  RunFrame();
  EXPECT_EQ(GetFingerIds(), (std::vector<int>{1, 0})) << "The third finger must get the free 0.";
}

// X11 may not report that fingers are lifted during a click.
TEST_F(WindowInputTest, ClickEndsTheTouchesOfAllFingers) {
  SendFinger(SDL_FINGERDOWN, 70);
  SendFinger(SDL_FINGERDOWN, 71);
  RunFrame();
  EXPECT_EQ(GetFingerIds(), (std::vector<int>{0, 1}));
  SendLeftButton(SDL_MOUSEBUTTONDOWN);
  // The touches end in the first frame and are gone in the second.
  RunFrame();
  RunFrame();
  EXPECT_EQ(GetFingerIds(), (std::vector<int>{0})) << "Only the mouse's touch must be left.";
}

TEST_F(WindowInputTest, IsInBackgroundOnlyWhenHiddenOrMinimised) {
  const auto isInBackgroundAfter = [this](SDL_WindowEventID what) {
    SendWindowEvent(what);
    RunFrame();
    return input_->IsInBackground();
  };
  EXPECT_FALSE(isInBackgroundAfter(SDL_WINDOWEVENT_FOCUS_LOST));
  EXPECT_TRUE(isInBackgroundAfter(SDL_WINDOWEVENT_MINIMIZED));
  EXPECT_FALSE(isInBackgroundAfter(SDL_WINDOWEVENT_RESTORED));
  EXPECT_TRUE(isInBackgroundAfter(SDL_WINDOWEVENT_HIDDEN));
  EXPECT_FALSE(isInBackgroundAfter(SDL_WINDOWEVENT_SHOWN));
}

TEST_F(WindowInputTest, LosingFocusOrMinimisingCancelsTouches) {
  for (const SDL_WindowEventID what : {SDL_WINDOWEVENT_MINIMIZED, SDL_WINDOWEVENT_FOCUS_LOST}) {
    SendLeftButton(SDL_MOUSEBUTTONDOWN);
    RunFrame();
    ExpectSingleTouch(TouchPhase::Began);
    SendWindowEvent(what);
    RunFrame();
    ExpectSingleTouch(TouchPhase::Cancelled);

    // The button may be released later, and the next press works again.
    SendLeftButton(SDL_MOUSEBUTTONUP);
    RunFrame();
    EXPECT_TRUE(GetService<Input>().GetTouches().empty());
  }
}

TEST_F(WindowInputTest, MovingAFingerDoesNotRenewItsCancelledTouch) {
  constexpr SDL_FingerID finger = 0;
  SendFinger(SDL_FINGERDOWN, finger);
  RunFrame();
  ExpectSingleTouch(TouchPhase::Began);
  SendWindowEvent(SDL_WINDOWEVENT_FOCUS_LOST);
  SendFinger(SDL_FINGERMOTION, finger);
  RunFrame();
  ExpectSingleTouch(TouchPhase::Cancelled);
}

TEST_F(WindowInputTest, EscapeGoesBack) {
  SendKey(SDL_KEYDOWN, SDLK_ESCAPE);
  RunFrame();
  EXPECT_TRUE(GetService<Input>().WentDown(InputButton::Back));
}

TEST_F(WindowInputTest, OpeningATextEntrySwitchesTextInputOn) {
  EXPECT_FALSE(SDL_IsTextInputActive());
  const auto entry = GetService<OnScreenKeyboard>().Open({"guest_1"});
  RunFrame();
  EXPECT_TRUE(SDL_IsTextInputActive());
}

TEST_F(WindowInputTest, KeysEditAndConfirmTheOpenTextEntry) {
  // The old text is selected at first, so typing replaces it.
  const auto entry = GetService<OnScreenKeyboard>().Open({"guest_1"});
  TypeText("é");
  TypeText("é");
  SendKey(SDL_KEYDOWN, SDLK_BACKSPACE);
  SendKey(SDL_KEYDOWN, SDLK_RETURN);
  RunFrame();
  EXPECT_EQ(entry->text, "é");
  EXPECT_EQ(entry->status, KeyboardStatus::Done);
}

TEST_F(WindowInputTest, TypingAddsToATextThatTheGameHasSet) {
  const auto entry = GetService<OnScreenKeyboard>().Open({"Jo"});
  GetService<OnScreenKeyboard>().SetText("Zo");
  TypeText("é");
  RunFrame();
  EXPECT_EQ(entry->text, "Zoé");
}

TEST_F(WindowInputTest, CtrlASelectsTheWholeText) {
  const auto entry = GetService<OnScreenKeyboard>().Open({"Jo"});
  // A text that the game sets isn't selected.
  GetService<OnScreenKeyboard>().SetText("Zoé");
  SendKey(SDL_KEYDOWN, SDLK_a, KMOD_LCTRL);
  SendKey(SDL_KEYDOWN, SDLK_BACKSPACE);
  RunFrame();
  EXPECT_EQ(entry->text, "");
}

TEST_F(WindowInputTest, ClosingTheWindowIsReportedOnceAndIsNotAQuitRequest) {
  SendWindowEvent(SDL_WINDOWEVENT_CLOSE);
  RunFrame();
  EXPECT_TRUE(input_->TakeCloseRequest());
  EXPECT_FALSE(input_->TakeCloseRequest()) << "The request must be reported only once.";
  EXPECT_FALSE(GetService<ApplicationFacts>().quitRequested);
}

TEST_F(WindowInputTest, LostDisplayIsAQuitRequest) {
  EXPECT_FALSE(GetService<ApplicationFacts>().quitRequested);
  // SDL sends this event when the display goes away.
  SDL_Event event{};
  event.type = SDL_QUIT;
  input_->Handle(event);
  RunFrame();
  EXPECT_TRUE(GetService<ApplicationFacts>().quitRequested);
}

}  // namespace WindowInputTests
}  // namespace engine
