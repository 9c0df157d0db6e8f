/*
 * Feeds touch, button and mouse events to an Input object, samples it once per simulated frame,
 * and checks what each frame shows. Events go in through Queue, optionally with a delay, and the
 * tests read the result only after a Sample call. Several tests queue more than one frame can
 * show, and expect the rest in later frames instead of losing it. Each test creates its own Input,
 * so no state passes between them.
 */
#include "engine/platform/input.h"

#include <gtest/gtest.h>

namespace engine {
namespace InputTests {

TouchEvent Finger(int id, TouchAction action, glm::vec2 position = {0, 0}) {
  return {id, action, {.position = position}};
}

ButtonEvent Press(InputButton button) {
  return {.button = button, .down = true};
}
ButtonEvent Release(InputButton button) {
  return {.button = button, .down = false};
}

// The length of each frame.
constexpr float frameSeconds = 0.1f;

// Keeps the order of GetTouches, because the tests compare that order as well as the ids.
std::vector<int> GetFingers(const Input& input) {
  std::vector<int> fingers;
  for (const Touch& touch : input.GetTouches()) {
    fingers.push_back(touch.fingerId);
  }
  return fingers;
}

TEST(Input, TracksAFingerAcrossFrames) {
  Input input;
  // The second argument is the event's delay. The order of the calls only matters for equal delays.
  input.Queue(Finger(3, TouchAction::Up), 4 * frameSeconds);
  // This event is due after 0.1 seconds and the Up above after 0.4, so the Down must take effect
  // first although it was queued second.
  input.Queue(Finger(3, TouchAction::Down, {10, 20}), frameSeconds);
  input.Queue(Finger(3, TouchAction::Move, {11, 20}), 2 * frameSeconds);
  // Both moves are due at 0.2 seconds and end up in one frame. The later one gives the position,
  // and the delta covers both: (14, 24) - (10, 20) = (4, 4).
  input.Queue(Finger(3, TouchAction::Move, {14, 24}), 2 * frameSeconds);

  struct Frame {
    TouchPhase phase;
    glm::vec2 position;
    glm::vec2 deltaPosition;
    float deltaTime;
  };
  // One row for each Sample call. No event is due at 0.3 seconds, so the third row is stationary.
  // The Up event carries the default position (0, 0), but the touch must end where it was last
  // seen, at (14, 24).
  const Frame frames[] = {{TouchPhase::Began, {10, 20}, {0, 0}, 0},
                          {TouchPhase::Moved, {14, 24}, {4, 4}, frameSeconds},
                          {TouchPhase::Stationary, {14, 24}, {0, 0}, frameSeconds},
                          {TouchPhase::Ended, {14, 24}, {0, 0}, frameSeconds}};
  for (const Frame& frame : frames) {
    input.Sample(frameSeconds);
    // Stops the test if there is no touch, because front() needs one.
    ASSERT_EQ(input.GetTouches().size(), 1u);
    const Touch& touch = input.GetTouches().front();
    EXPECT_EQ(touch.phase, frame.phase);
    EXPECT_EQ(touch.position, frame.position);
    EXPECT_EQ(touch.deltaPosition, frame.deltaPosition);
    EXPECT_EQ(touch.deltaTime, frame.deltaTime);
  }
  // A touch that has ended is listed for one frame only, so the fifth frame is empty.
  input.Sample(frameSeconds);
  EXPECT_TRUE(input.GetTouches().empty());
}

TEST(Input, TapsWithinAFrameAreNotLost) {
  Input input;
  constexpr int taps = 2;
  for (int tap = 0; tap < taps; ++tap) {
    input.Queue(Finger(1, TouchAction::Down, {5, 5}));
    input.Queue(Finger(1, TouchAction::Move, {9, 5}));
    input.Queue(Finger(1, TouchAction::Up));
  }
  // Each tap takes two frames, although all events were queued before the first one.
  for (int tap = 0; tap < taps; ++tap) {
    input.Sample(frameSeconds);
    EXPECT_EQ(input.GetTouches().at(0).phase, TouchPhase::Began);
    EXPECT_EQ(input.GetTouches().at(0).position, glm::vec2(5, 5));
    input.Sample(frameSeconds);
    EXPECT_EQ(input.GetTouches().at(0).phase, TouchPhase::Ended);
    // The move to x = 9 didn't show in the frame that began the touch. It must appear here, in the
    // frame that ends it, as a delta of 4.
    EXPECT_EQ(input.GetTouches().at(0).deltaPosition, glm::vec2(9 - 5, 0));
  }
  input.Sample(frameSeconds);
  EXPECT_TRUE(input.GetTouches().empty());
}

TEST(Input, ButtonPressWithinAFrameIsNotLost) {
  Input input;
  input.Queue(Press(InputButton::Back));
  input.Queue(Release(InputButton::Back));
  input.Sample(frameSeconds);
  EXPECT_TRUE(input.WentDown(InputButton::Back));
  // The release was queued before the first sample, but it is held back so that the press gets a
  // frame of its own.
  input.Sample(frameSeconds);
  EXPECT_TRUE(input.WentUp(InputButton::Back));
  input.Sample(frameSeconds);
  EXPECT_FALSE(input.WentDown(InputButton::Back));
  EXPECT_FALSE(input.WentUp(InputButton::Back));
}

TEST(Input, ListsFingersInTheOrderTheyWentDown) {
  Input input;
  for (const int finger : {7, 2, 5}) {
    input.Queue(Finger(finger, TouchAction::Down));
  }
  input.Sample(frameSeconds);
  EXPECT_EQ(GetFingers(input), (std::vector{7, 2, 5}));

  // The touch that ends is still listed in this frame.
  input.Queue(Finger(2, TouchAction::Cancel));
  input.Sample(frameSeconds);
  EXPECT_EQ(GetFingers(input), (std::vector{7, 2, 5}));
  EXPECT_EQ(input.GetTouches()[1].phase, TouchPhase::Cancelled);

  // Finger 2 comes back after its cancelled touch, so it counts as newly put down and moves from
  // the second place to the last.
  input.Queue(Finger(2, TouchAction::Down));
  // Ignored, because this finger was never put down.
  input.Queue(Finger(9, TouchAction::Move));
  input.Sample(frameSeconds);
  EXPECT_EQ(GetFingers(input), (std::vector{7, 5, 2}));
}

TEST(Input, MouseStaysWhereItsButtonWentDownUntilTheNextFrame) {
  Input input;
  input.Queue(MouseMoveEvent{{1, 2}});
  input.Queue(Press(InputButton::MouseLeft));
  input.Queue(MouseMoveEvent{{3, 4}});
  input.Sample(frameSeconds);
  EXPECT_TRUE(input.WentDown(InputButton::MouseLeft));
  // The move to (3, 4) was queued after the press. Code that handles the click in this frame must
  // still see the place that was clicked.
  EXPECT_EQ(input.GetMousePosition(), glm::vec2(1, 2));
  input.Queue(Release(InputButton::MouseLeft));
  input.Sample(frameSeconds);
  EXPECT_TRUE(input.WentUp(InputButton::MouseLeft));
  EXPECT_EQ(input.GetMousePosition(), glm::vec2(3, 4));
}

TEST(Input, FirstFingerActsAsTheMouse) {
  Input input;
  // No mouse event is queued in this test, so the button and the mouse position can only come from
  // the touch.
  input.Queue(Finger(0, TouchAction::Down, {50, 60}));
  input.Sample(frameSeconds);
  EXPECT_TRUE(input.WentDown(InputButton::MouseLeft));
  EXPECT_EQ(input.GetMousePosition(), glm::vec2(50, 60));
  input.Sample(frameSeconds);
  EXPECT_TRUE(input.IsHeld(InputButton::MouseLeft));
  EXPECT_FALSE(input.WentDown(InputButton::MouseLeft));
  input.Queue(Finger(0, TouchAction::Up));
  input.Sample(frameSeconds);
  EXPECT_TRUE(input.WentUp(InputButton::MouseLeft));
}

}  // namespace InputTests
}  // namespace engine
