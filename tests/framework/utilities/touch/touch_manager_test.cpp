#include "framework/utilities/touch/touch_manager.h"

#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/pointer/event_system.h"
#include "engine/ui/pointer/raycaster.h"
#include "engine/ui/pointer/standalone_input_module.h"
#include "framework/utilities/touch/input_handler_manager.h"
#include "tests/framework/manager_fixture.h"

namespace Brumbold {
namespace TouchManagerTests {

using engine::TouchAction;

// Lets the test say which fingers lie over the UI.
class UiHandler final : public Manager, public IInputHandlerManager {
 public:
  static void Describe(engine::TypeBuilder<UiHandler>& type) {
    type.Base<Manager>().Base<IInputHandlerManager>();
  }

  bool IsHandlingInput() override { return !fingersOverUi.empty(); }
  bool IsHandlingInput(int pointerId) override { return fingersOverUi.contains(pointerId); }

  std::set<int> fingersOverUi;
};

class TouchManagerTest : public tests::ManagerFixture {
 protected:
  using Names = std::vector<std::string>;

  TouchManagerTest() {
    StartScene<TouchManager, UiHandler>();
    touches_ = &Get<TouchManager>();
    ui_ = &Get<UiHandler>();
    Record<NotificationFirstTouchBegunOverUi>("FirstFingerDownOverUi");
    Record<NotificationSingleTouchContinuesOverUi>("FingerStaysOverUi");
    Record<NotificationTouchedLifted>("Lifted");
    Record<NotificationIsTouchingScreen>("Touching");
    Record<NotificationNoTouches>("NoTouches");
    Record<NotificationAdditionalTouchBegun>("AnyFingerDown");
    Record<NotificationSingleTouchContinues>("SingleFingerStays");
    Record<NotificationMultiTouchContinues>("AnyFingerStays");
    Record<NotificationFirstTouchBegun>("FirstFingerDown");
    Record<NotificationSingleTouchAndLift>("Tap");
    Record<NotificationSingleUiTouchAndLift>("UiTap");
    Record<NotificationInputTilt>("Tilt", [this](const NotificationInputTilt& notification) {
      tilt_.push_back(notification.tiltData.deltaTilt);
    });
    Record<NotificationInputZoom>("Zoom", [this](const NotificationInputZoom& notification) {
      zoom_.push_back(notification.zoomData.deltaZoom);
    });
    Record<NotificationInputRotate>("Rotate", [this](const NotificationInputRotate& notification) {
      rotate_.push_back(notification.rotateData.deltaRotate);
    });
    Record<NotificationInputSwipe>("Swipe", [this](const NotificationInputSwipe& notification) {
      swipe_ = notification.swipeData.GetSwipeDirection();
    });
  }

  // Adds `name` to `published_` for each notification of this class, then calls `inspect`.
  template <typename Notification>
  void Record(const std::string& name, std::function<void(const Notification&)> inspect = nullptr) {
    touches_->Listen<Notification>(listeners_[name],
                                   [this, name, inspect](const Notification& notification) {
                                     published_.push_back(name);
                                     if (inspect) {
                                       inspect(notification);
                                     }
                                   });
  }

  struct Finger {
    int id;
    TouchAction action;
    glm::vec2 position{0, 0};
  };
  // Runs one frame with these touches, and returns the names of the notifications in it.
  Names SendTouches(const std::vector<Finger>& fingers = {}) {
    for (const Finger& finger : fingers) {
      engine::TouchEvent event{finger.id, finger.action};
      event.contact.position = finger.position;
      engine::GetService<engine::Input>().Queue(event);
    }
    published_.clear();
    RunFrames(1);
    return published_;
  }

  static bool Contains(const Names& names, const std::string& name) {
    return std::find(names.begin(), names.end(), name) != names.end();
  }

  struct Listener : NotificationManagement::INotificationListener {};

  TouchManager* touches_;
  UiHandler* ui_;
  std::map<std::string, Listener> listeners_;
  Names published_;
  std::vector<float> tilt_;
  std::vector<float> zoom_;
  std::vector<float> rotate_;
  InputSwipeData::Direction swipe_ = InputSwipeData::Direction::Unknown;
};

constexpr TouchAction down = TouchAction::Down;
constexpr TouchAction move = TouchAction::Move;
constexpr TouchAction up = TouchAction::Up;

TEST_F(TouchManagerTest, AFingerMayMoveSlightlyDuringATap) {
  // Up to 0.05 inches are allowed. At 400 dpi, this is 20 pixels.
  EXPECT_EQ(SendTouches({{7, down, {100, 100}}}),
            (Names{"Touching", "FirstFingerDown", "AnyFingerDown"}));
  EXPECT_EQ(SendTouches({{7, move, {100, 119}}}),
            (Names{"Touching", "SingleFingerStays", "AnyFingerStays"}));
  // Wait until it is too late for a swipe.
  SendTouches();
  SendTouches();
  EXPECT_EQ(SendTouches({{7, up}}), (Names{"Lifted", "NoTouches", "Tap"}));
}

TEST_F(TouchManagerTest, AFingerThatMovesAwayAndReturnsIsNoTap) {
  SendTouches({{7, down, {100, 100}}});
  // In a tap, a finger may move by 20 pixels.
  SendTouches({{7, move, {100, 124}}});
  SendTouches({{7, move, {100, 100}}});
  // Wait until it is too late for a swipe.
  SendTouches();
  EXPECT_EQ(SendTouches({{7, up}}), (Names{"Lifted", "NoTouches"}));
}

TEST_F(TouchManagerTest, ASwipeIsQuickAndGoesInTheDirectionOfItsFirstMove) {
  struct Path {
    glm::vec2 firstMoveTo;
    glm::vec2 thenMoveTo;
    int framesToWait = 0;
  };
  const auto getSwipeDirection = [this](const Path& path) {
    swipe_ = InputSwipeData::Direction::Unknown;
    SendTouches({{0, down, {500, 500}}});
    SendTouches({{0, move, path.firstMoveTo}});
    SendTouches({{0, move, path.thenMoveTo}});
    for (int frame = 0; frame < path.framesToWait; ++frame) {
      SendTouches();
    }
    // If this completes a swipe, the fixture stores its direction in `swipe_`.
    SendTouches({{0, up}});
    return swipe_;
  };
  using Direction = InputSwipeData::Direction;
  // Slow the time down, because a swipe must take less than 0.3 s, and each frame takes 0.1 s.
  engine::GetService<engine::FrameTime>().timeScale = 0.5f;
  EXPECT_EQ(getSwipeDirection({.firstMoveTo = {600, 500}, .thenMoveTo = {500, 900}}),
            Direction::Right);
  EXPECT_EQ(getSwipeDirection({.firstMoveTo = {490, 516}, .thenMoveTo = {0, 500}}), Direction::Up);
  EXPECT_EQ(getSwipeDirection({.firstMoveTo = {500, 485}, .thenMoveTo = {500, 0}}),
            Direction::Unknown)
      << "The first move of 15 pixels is too short for a swipe.";
  EXPECT_EQ(
      getSwipeDirection({.firstMoveTo = {500, 400}, .thenMoveTo = {500, 0}, .framesToWait = 3}),
      Direction::Unknown)
      << "This is too slow for a swipe.";
}

TEST_F(TouchManagerTest, TwoFingersTiltZoomAndRotate) {
  SendTouches({{0, down, {400, 500}}});
  EXPECT_EQ(SendTouches({{1, down, {600, 500}}}),
            (Names{"Touching", "AnyFingerDown", "AnyFingerStays"}));
  EXPECT_EQ(SendTouches(), (Names{"Touching", "AnyFingerStays", "Tilt", "Zoom", "Rotate"}));
  EXPECT_TRUE(touches_->IsPerformingMultiTouch());
  // Both fingers move up by 10 pixels. The distance between them grows from 200 to 300 pixels.
  SendTouches({{0, move, {350, 510}}, {1, move, {650, 510}}});
  // The fingers turn around the point between them, and keep their distance.
  SendTouches({{0, move, {500, 360}}, {1, move, {500, 660}}});
  // These are the changes that each notification has reported. The first ones are 0, because a
  // gesture only begins with the second finger.
  EXPECT_EQ(tilt_, (std::vector<float>{0, 10, 0}));
  EXPECT_EQ(zoom_, (std::vector<float>{0, 100, 0}));
  EXPECT_NEAR(rotate_.back(), 90, 1e-4f);
}

TEST_F(TouchManagerTest, EachTwoFingerGestureStartsWithAZoomOfZero) {
  SendTouches({{0, down, {400, 500}}, {1, down, {600, 500}}});
  SendTouches();
  EXPECT_TRUE(touches_->IsPerformingMultiTouch());
  SendTouches({{0, up}});
  EXPECT_FALSE(touches_->IsPerformingMultiTouch());

  // The finger returns at another distance from the other one, which must not count as a zoom.
  SendTouches({{0, down, {100, 100}}});
  SendTouches();
  EXPECT_TRUE(touches_->IsPerformingMultiTouch());
  // Each of the two gestures has reported one zoom.
  EXPECT_EQ(zoom_, (std::vector<float>{0, 0}));
}

TEST_F(TouchManagerTest, ATouchThatWasPartOfAGestureIsNoTap) {
  SendTouches({{0, down, {400, 500}}, {1, down, {600, 500}}});
  SendTouches();
  ASSERT_TRUE(touches_->IsPerformingMultiTouch());
  SendTouches({{0, up}});
  EXPECT_FALSE(Contains(SendTouches({{1, up}}), "Tap"));
}

TEST_F(TouchManagerTest, APinchIsNeitherASwipeNorATap) {
  // Slow the time down, so that each touch is quick enough for a swipe.
  engine::GetService<engine::FrameTime>().timeScale = 0.1f;
  const glm::vec2 starts[] = {{100, 100}, {300, 100}};
  // Lift either finger first. The other one then stays where it is, or moves on like in a swipe.
  for (const int liftedFirst : {0, 1}) {
    const int liftedLast = 1 - liftedFirst;
    for (const float pixelsPerFrame : {0.0f, 100.0f}) {
      SendTouches({{0, down, starts[0]}});
      SendTouches({{1, down, starts[1]}});
      SendTouches({{liftedFirst, up}});
      const glm::vec2 movement(pixelsPerFrame, 0);
      SendTouches({{liftedLast, move, starts[liftedLast] + movement}});
      SendTouches({{liftedLast, move, starts[liftedLast] + 2.0f * movement}});
      // The next touch begins in the same frame in which the pinch ends.
      const Names end = SendTouches({{liftedLast, up}, {5, down, {500, 500}}});
      EXPECT_FALSE(Contains(end, "Swipe"));
      EXPECT_FALSE(Contains(end, "Tap"));
      EXPECT_TRUE(Contains(end, "FirstFingerDown"));
      SendTouches({{5, move, {600, 500}}});
      EXPECT_TRUE(Contains(SendTouches({{5, up}}), "Swipe"))
          << "The pinch must not affect the next touch.";
    }
  }
}

TEST_F(TouchManagerTest, RecognisesAlternatingTapsOfTwoThumbs) {
  SendTouches({{0, down, {100, 100}}});
  const Names change = SendTouches({{0, up}, {1, down, {500, 500}}});
  EXPECT_TRUE(Contains(change, "Tap"));
  EXPECT_TRUE(Contains(change, "FirstFingerDown"));
  const Names end = SendTouches({{1, up}});
  EXPECT_TRUE(Contains(end, "Tap"));
  EXPECT_FALSE(Contains(end, "Swipe"));
}

TEST_F(TouchManagerTest, OnlyTheThumbOnAButtonTouchesTheUi) {
  constexpr int buttonThumb = 3;
  ui_->fingersOverUi = {buttonThumb};
  std::vector<int> begun;
  touches_->OnTouchBegin().Add([&](const TouchData& touch) { begun.push_back(touch.fingerId); });
  // The thumbs alternate: each goes down in the frame in which the previous one is lifted.
  SendTouches({{2, down, {100, 100}}});
  EXPECT_EQ(SendTouches({{2, up}, {buttonThumb, down, {500, 500}}}),
            (Names{"FirstFingerDownOverUi", "Lifted", "Touching", "Tap"}));
  EXPECT_EQ(SendTouches({{buttonThumb, up}, {4, down, {100, 100}}}),
            (Names{"Lifted", "Touching", "UiTap", "FirstFingerDown", "AnyFingerDown"}));
  EXPECT_EQ(begun, (std::vector<int>{2, 4})) << "The thumb on the button belongs to the UI.";
}

TEST_F(TouchManagerTest, KeepsTheDataOfAFingerWhenAnotherOneIsLifted) {
  std::map<int, glm::vec2> starts;
  std::map<int, bool> moved;
  touches_->OnTouchContinues().Add([&](const TouchData& touch) {
    starts[touch.fingerId] = touch.startPosition;
    moved[touch.fingerId] = touch.hasBeenIntentionallyMovedDuringLifespan;
  });
  SendTouches({{0, down, {100, 0}}, {1, down, {200, 0}}, {2, down, {300, 0}}});
  SendTouches({{0, up}});
  SendTouches();
  EXPECT_EQ(starts, (std::map<int, glm::vec2>{{1, {200, 0}}, {2, {300, 0}}}));
  EXPECT_EQ(moved, (std::map<int, bool>{{1, false}, {2, false}}));
}

TEST_F(TouchManagerTest, IgnoresASixthFingerUntilAnotherOneIsLifted) {
  std::map<int, glm::vec2> starts;
  touches_->OnTouchContinues().Add(
      [&](const TouchData& touch) { starts[touch.fingerId] = touch.startPosition; });
  SendTouches({{1, down}, {2, down}, {3, down}, {4, down}, {5, down}, {6, down, {900, 0}}});
  SendTouches();
  EXPECT_TRUE(starts.contains(5));
  EXPECT_FALSE(starts.contains(6));
  SendTouches({{1, up}});
  SendTouches();
  EXPECT_EQ(starts.at(6), glm::vec2(900, 0));
}

TEST_F(TouchManagerTest, TouchesThatStartOnTheUiBelongToIt) {
  ui_->fingersOverUi = {0};
  EXPECT_EQ(SendTouches({{0, down, {100, 100}}}), (Names{"FirstFingerDownOverUi", "Touching"}));
  EXPECT_EQ(SendTouches(), (Names{"FingerStaysOverUi", "Touching"}));
  ui_->fingersOverUi.clear();
  EXPECT_EQ(SendTouches({{0, up}}), (Names{"Lifted", "NoTouches", "UiTap"}))
      << "A lifted finger must still count as being over the UI.";
}

TEST_F(TouchManagerTest, ATouchThatLeavesTheUiIsNeitherASwipeNorATap) {
  // Begin with a swipe and a tap, because their data must not affect the next touch.
  SendTouches({{0, down, {100, 100}}});
  SendTouches({{0, move, {200, 100}}});
  SendTouches({{0, up}});
  SendTouches({{0, down, {100, 100}}});
  SendTouches({{0, up}});

  ui_->fingersOverUi = {0};
  SendTouches({{0, down, {100, 100}}});
  ui_->fingersOverUi.clear();
  EXPECT_EQ(SendTouches(), (Names{"Touching", "SingleFingerStays", "AnyFingerStays"}));
  EXPECT_EQ(SendTouches({{0, up}}), (Names{"Lifted", "NoTouches"}));
}

TEST_F(TouchManagerTest, MeasuresTheTimeWithoutTouches) {
  std::vector<float> times;
  Listener listener;
  touches_->Listen<NotificationNoTouches>(listener, [&times](const NotificationNoTouches& none) {
    times.push_back(none.inactivityTimeInSeconds);
  });
  // The time counts even while the game is paused.
  engine::GetService<engine::FrameTime>().timeScale = 0;
  SendTouches({{0, down}});
  SendTouches({{0, up}});
  SendTouches();
  SendTouches();
  // Each frame takes 0.1 s.
  EXPECT_EQ(times, (std::vector<float>{0, 0.1f, 0.2f}));
}

TEST_F(TouchManagerTest, TouchOffsetsDoNotCountAsMovement) {
  std::vector<glm::vec2> positions;
  touches_->OnTouchEnd().Add([&](const TouchData& touch) { positions.push_back(touch.position); });
  SendTouches({{0, down, {100, 100}}});
  touches_->SetTouchOffset({0, 500});
  EXPECT_TRUE(Contains(SendTouches({{0, up}}), "Tap"));
  EXPECT_EQ(positions, (std::vector<glm::vec2>{{100, 600}}));
}

TEST(InputSwipeDataTest, CalculatesTheDirectionFromTheFirstStep) {
  using Direction = InputSwipeData::Direction;
  const auto direction = [](const glm::vec2& step) {
    InputSwipeData swipe;
    swipe.touchPositions = {{0, 0}, step};
    return swipe.GetSwipeDirection();
  };
  EXPECT_EQ(direction({10, 10}), Direction::Up);
  EXPECT_EQ(direction({10, -9}), Direction::Right);
  EXPECT_EQ(direction({-10, 0}), Direction::Left);
  EXPECT_EQ(direction({0, -20}), Direction::Down);
  EXPECT_THROW(static_cast<void>(InputSwipeData().GetSwipeDirection()),
               engine::ArgumentOutOfRangeError)
      << "A swipe needs two positions to have a direction.";
}

TEST_F(TouchManagerTest, FingersRotateByTurningOrMovingSideways) {
  const InputTiltData* const noTilt = nullptr;
  const InputZoomData* const noZoom = nullptr;
  // The second finger moves by 2 pixels around the first one, at a distance of 100 pixels. This is
  // 2 / 100 radians, or 1.146 degrees. On its way, the angle jumps from 180 to -180 degrees.
  InputRotateData rotate({0, 0}, {-100, 1});
  rotate.UpdateRotate({0, 0}, {-100, -1}, noTilt, noZoom);
  EXPECT_NEAR(rotate.deltaRotate, 1.146f, 1e-3f);
  // Both fingers move sideways by 60 pixels. Half the screen's width, 540 pixels, counts as 90
  // degrees, so this counts as 10 degrees.
  rotate.UpdateRotate({60, 0}, {-40, -1}, noTilt, noZoom);
  EXPECT_NEAR(rotate.deltaRotate, 10, 1e-3f);
}

TEST_F(TouchManagerTest, TouchesOnACanvasCountAsUiTouches) {
  engine::Scenes& scenes = engine::GetService<engine::Scenes>();
  const engine::Ref<engine::SceneObject> canvas = scenes.CreateObject("Canvas");
  canvas->AddComponent<engine::RectTransform>();
  canvas->AddComponent<engine::Canvas>();
  canvas->AddComponent<engine::CanvasRaycaster>();
  canvas->AddComponent<engine::Image>();
  EXPECT_TRUE(Contains(SendTouches({{3, down, {100, 100}}}), "FirstFingerDown"))
      << "Without an event system, the canvas doesn't react to touches.";
  SendTouches({{3, up}});

  const engine::Ref<engine::SceneObject> system = scenes.CreateObject("EventSystem");
  system->AddComponent<engine::EventSystem>();
  system->AddComponent<engine::StandaloneInputModule>();
  EXPECT_EQ(SendTouches({{3, down, {100, 100}}}), (Names{"FirstFingerDownOverUi", "Touching"}));
}

}  // namespace TouchManagerTests
}  // namespace Brumbold
