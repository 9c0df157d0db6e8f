#include "engine/display/window_input.h"

#include <SDL.h>
#include <sanitizer/lsan_interface.h>

#include <cstring>
#include <optional>

#include "engine/base/errors.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/on_screen_keyboard.h"
#include "tests/application_fixture.h"

namespace engine {
namespace WindowInputTests {

class WindowInputTest : public tests::ApplicationFixture {
 protected:
  void SetUp() override {
    try {
      window_.emplace(WindowKind::Offscreen, "Test", glm::ivec2(200, 100));
    } catch (const InvalidOperationError& error) {
      GTEST_SKIP() << "No window can be made here: " << error.what();
    }
    input_.emplace(*window_);
    RunFrame();
  }

  void RunFrame() {
    input_->Read();
    GetService<Input>().Sample(0.02f);
  }

  static void Press(Uint32 type, SDL_Keycode key) {
    SDL_Event event{};
    event.type = type;
    event.key.keysym.sym = key;
    SDL_PushEvent(&event);
  }

  // The driver keeps some memory until the program ends. Other tests look for our own leaks.
  const __lsan::ScopedDisabler driverMemory_;
  std::optional<Window> window_;
  std::optional<WindowInput> input_;
};

TEST_F(WindowInputTest, TheMouseIsAFingerAndItsWheelTwo) {
  const Input& input = GetService<Input>();
  SDL_Event event{};
  event.type = SDL_MOUSEBUTTONDOWN;
  event.button.button = SDL_BUTTON_LEFT;
  event.button.x = 30;
  event.button.y = 10;
  SDL_PushEvent(&event);
  RunFrame();
  ASSERT_EQ(input.GetTouches().size(), 1u);
  EXPECT_EQ(input.GetTouches()[0].position, glm::vec2(30, 90));
  event.type = SDL_MOUSEBUTTONUP;
  SDL_PushEvent(&event);
  RunFrame();
  RunFrame();
  EXPECT_TRUE(input.GetTouches().empty());

  event = {};
  event.type = SDL_MOUSEWHEEL;
  event.wheel.preciseY = 2;
  SDL_PushEvent(&event);
  RunFrame();
  ASSERT_EQ(input.GetTouches().size(), 2u);
  const auto getDistance = [&input] {
    return input.GetTouches()[1].position.y - input.GetTouches()[0].position.y;
  };
  const float before = getDistance();
  RunFrame();
  RunFrame();
  EXPECT_GT(getDistance(), before);
  for (int frame = 0; frame < 20; ++frame) {
    RunFrame();
  }
  EXPECT_TRUE(input.GetTouches().empty());
}

TEST_F(WindowInputTest, TheKeyboardTypesOrGoesBack) {
  Press(SDL_KEYDOWN, SDLK_ESCAPE);
  RunFrame();
  EXPECT_TRUE(GetService<Input>().WentDown(InputButton::Back));
  Press(SDL_KEYUP, SDLK_ESCAPE);
  RunFrame();

  const auto entry = GetService<OnScreenKeyboard>().Open({"guest_1"});
  SDL_Event event{};
  event.type = SDL_TEXTINPUT;
  std::strcpy(event.text.text, "é");
  SDL_PushEvent(&event);
  SDL_PushEvent(&event);
  Press(SDL_KEYDOWN, SDLK_BACKSPACE);
  Press(SDL_KEYDOWN, SDLK_RETURN);
  RunFrame();
  // What stood there was selected.
  EXPECT_EQ(entry->text, "é");
  EXPECT_EQ(entry->status, KeyboardStatus::Done);

  const auto second = GetService<OnScreenKeyboard>().Open({"Jo"});
  GetService<OnScreenKeyboard>().SetText("Zo");
  SDL_PushEvent(&event);
  RunFrame();
  EXPECT_EQ(second->text, "Zoé");
  SDL_Event all{};
  all.type = SDL_KEYDOWN;
  all.key.keysym.sym = SDLK_a;
  all.key.keysym.mod = KMOD_LCTRL;
  SDL_PushEvent(&all);
  Press(SDL_KEYDOWN, SDLK_BACKSPACE);
  RunFrame();
  EXPECT_EQ(second->text, "");

  event.type = SDL_QUIT;
  SDL_PushEvent(&event);
  RunFrame();
  EXPECT_TRUE(GetService<ApplicationFacts>().quitRequested);
}

}  // namespace WindowInputTests
}  // namespace engine
