#include "engine/assets/instantiate.h"
#include "engine/assets/resource_library.h"
#include "engine/maths/vectors.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/transform.h"
#include "engine/type/json_context.h"
#include "game/stadium/camera/debug_ua_camera_controller.h"
#include "game/stadium/camera/ua_debug_canvas.h"
#include "tests/engine/ui/pointer_fixture.h"
#include "tests/game/stadium/small_stadium_fixture.h"

namespace Game {
namespace CameraTests {

// Half the height of the view at the start, in world units.
constexpr float initialZoom = 24.9f;
constexpr float minZoom = 12;
constexpr float overviewZoom = 35;
constexpr float unitsPerPixel = initialZoom / 200;
// How much two fingers zoom in by moving one pixel apart: 40 units for the width of the screen.
constexpr float zoomPerPixel = 40.0f / 400;
// How far the view can move from the middle to the left and right.
constexpr float limit = 6.5f;
// After a drag, the view's speed is multiplied by this factor in each frame (at 60 frames per
// second).
constexpr float inertia = 0.8f;
// How far the view glides in the first frame after a drag, if it moved by 1 in the last frame of
// the drag: the average of the speeds at the start and end of the frame.
constexpr float firstGlide = (1 + inertia) / 2;
// For FollowTransform.
constexpr bool replacePreviousTarget = false;

// The game's own camera above empty ground, on a screen of 400 by 400 pixels.
class DragCameraTest : public tests::PointerFixture {
 protected:
  DragCameraTest() {
    engine::GetService<engine::ApplicationFacts>().authoredDataFolder =
        std::filesystem::absolute("data");
    StartEventSystem();
    frameSeconds_ = 1.0 / 60;
    controller_ =
        engine::Instantiate(engine::GetService<engine::ResourceLibrary>().Load<engine::SceneObject>(
                                "world/stadium_camera"))
            ->GetComponentInChildren<DragCameraController>();
    RunFrames(2, frameSeconds_);
  }

  glm::vec3 GetPlace() const { return controller_->GetFollowPosition(); }
  void ExpectPlace(const glm::vec3& expected) const {
    EXPECT_LT(glm::distance(GetPlace(), expected), 0.02f)
        << GetPlace().x << ", " << GetPlace().y << ", " << GetPlace().z;
  }
  float GetZoom() const { return controller_->GetComponent<engine::FollowZoom>()->width; }

  void PutDownTwoFingers() {
    Down({190, 200}, 0);
    Down({210, 200}, 1);
  }

  static engine::Ref<engine::Transform> AddObject(const glm::vec3& position) {
    const engine::Ref<engine::Transform> object =
        engine::GetService<engine::Scenes>().CreateObject("Object")->GetTransform();
    object->SetPosition(position);
    return object;
  }

  engine::Ref<DragCameraController> controller_;
};

TEST_F(DragCameraTest, GroundFollowsTheFingerAndGlidesOn) {
  // The camera looks along the z axis, so a horizontal drag moves the view along the x axis.
  EXPECT_NEAR(engine::Camera::GetMain()->GetTransform()->GetForward().x, 0, 1e-3);
  constexpr float draggedPixels = 10;
  constexpr float dragged = draggedPixels * unitsPerPixel;
  Down({200, 200});
  Move({200 - draggedPixels, 200});
  ExpectPlace({dragged, 0, 0});
  // The view already glides in the frame in which the finger is lifted.
  Up();
  const float released = GetPlace().x;
  EXPECT_NEAR(released, dragged + dragged * firstGlide, 0.02);
  // In the next frame, the view glides less far, because its speed has been multiplied by inertia.
  RunFrames(1, frameSeconds_);
  EXPECT_NEAR(GetPlace().x - released, dragged * firstGlide * inertia, 0.02);
}

TEST_F(DragCameraTest, IgnoresMovementsThatAreTooLongForAFinger) {
  Down({300, 395});
  Move({300, 5});
  ExpectPlace({0, 0, 0});
}

TEST_F(DragCameraTest, StopsAtTheLimits) {
  Down({300, 200});
  for (const float x : {200, 100, 0}) {
    Move({x, 200});
  }
  ExpectPlace({limit, 0, 0});
}

TEST_F(DragCameraTest, DragsInAPausedGameDontThrowTheViewToInfinity) {
  Down({200, 200});
  // At a time scale of 0, the finger's speed cannot be calculated.
  engine::GetService<engine::FrameTime>().timeScale = 0;
  Move({220, 200});
  engine::GetService<engine::FrameTime>().timeScale = 1;
  Up();
  RunFrames(50, frameSeconds_);
  EXPECT_TRUE(std::isfinite(GetPlace().x));
}

TEST_F(DragCameraTest, GroundFollowsTheFingerWithoutRaycastingToo) {
  engine::JsonContext().ReadMembers(*controller_, {{"useRaycasting", false}});
  // Returns where the middle of the ground is on the screen.
  const auto findMiddle = [] {
    return glm::vec2(engine::Camera::GetMain()->WorldToScreen(glm::vec3(0)));
  };
  for (const float turn : {0.0f, 70.0f}) {
    controller_->GetMainTransform()->Rotate(engine::upAxis, turn);
    for (const glm::vec2& direction : {glm::vec2(1, 0), glm::vec2(-1, 0), glm::vec2(0, 1)}) {
      // Return to the middle.
      controller_->PanToTarget(glm::vec3(0), 0, nullptr);
      RunFrames(2, frameSeconds_);
      const glm::vec2 start = findMiddle();
      Down({200, 200});
      Move(glm::vec2(200) + direction * 10.0f);
      RunFrames(1, frameSeconds_);
      const glm::vec2 dragged = findMiddle();
      Up();
      RunFrames(1, frameSeconds_);
      const glm::vec2 glided = findMiddle();
      // The ground must move in the finger's direction, and then glide on in the same direction.
      constexpr float minCosine = 0.99f;
      EXPECT_GT(glm::dot(glm::normalize(dragged - start), direction), minCosine) << turn;
      EXPECT_GT(glm::dot(glm::normalize(glided - dragged), direction), minCosine) << turn;
    }
  }
}

TEST_F(DragCameraTest, GlidesCorrectlyWithSeveralFramesPerPicture) {
  // The game runs three frames for each drawn picture, and only the first of them gets input.
  const auto runFramesWithoutInput = [this] { RunFrames(2, frameSeconds_); };
  Down({200, 200});
  runFramesWithoutInput();
  Move({190, 200});
  runFramesWithoutInput();
  Move({180, 200});
  runFramesWithoutInput();
  const float before = GetPlace().x;
  Up();
  runFramesWithoutInput();
  // The finger has moved 10 pixels in three frames. The view then glides for three frames, in each
  // of them `inertia` times as far as in the one before.
  constexpr float pixelsPerFrame = 10 / 3.0f;
  constexpr float pixels = pixelsPerFrame * firstGlide * (1 + inertia + inertia * inertia);
  EXPECT_NEAR(GetPlace().x - before, pixels * unitsPerPixel, 0.02);
}

TEST_F(DragCameraTest, GlidesEquallyFarAtAnyFrameRate) {
  constexpr float pixelsPerSecond = 60;
  // After t seconds, the view has inertia^(60 t) of its first speed. According to the integral over
  // t, it glides as far as in this time at full speed:
  const float secondsAtFullSpeed = 1 / (60 * std::log(1 / inertia));
  for (const double framesPerSecond : {30, 60, 144}) {
    frameSeconds_ = 1 / framesPerSecond;
    float x = 200;
    Down({x, 200});
    for (int frame = 0; frame < 3; ++frame) {
      x -= pixelsPerSecond * static_cast<float>(frameSeconds_);
      Move({x, 200});
    }
    const float before = GetPlace().x;
    Up();
    RunFrames(static_cast<int>(framesPerSecond), frameSeconds_);
    EXPECT_NEAR((GetPlace().x - before) / (pixelsPerSecond * unitsPerPixel), secondsAtFullSpeed,
                0.002)
        << framesPerSecond;
  }
}

TEST_F(DragCameraTest, IgnoresDragsOnButtons) {
  AddImage("Button", canvas_, {0, 0, 100, 100});
  Down({50, 50});
  Move({90, 50});
  ExpectPlace({0, 0, 0});
}

TEST_F(DragCameraTest, IgnoresAThirdFinger) {
  // The first two fingers have the IDs 0 and 1.
  constexpr int thirdFinger = 2;
  Down({200, 200}, thirdFinger);
  Move({220, 200}, thirdFinger);
  ExpectPlace({0, 0, 0});
}

TEST_F(DragCameraTest, IgnoresDragsWhileAnotherCameraIsShown) {
  // The newest virtual camera is shown.
  engine::GetService<engine::Scenes>().CreateObject("Other")->AddComponent<engine::VirtualCamera>();
  Down({200, 200});
  Move({220, 200});
  ExpectPlace({0, 0, 0});
  Up();
}

TEST_F(DragCameraTest, ForgetsAFingerThatIsLiftedWhileAnotherCameraIsShown) {
  constexpr int secondFinger = 1;
  Down({200, 200}, secondFinger);
  Move({220, 200}, secondFinger);
  const auto other = engine::GetService<engine::Scenes>().CreateObject("Other");
  other->AddComponent<engine::VirtualCamera>();
  Up(secondFinger);
  other->SetActive(false);
  // Wait until the view has stopped gliding.
  RunFrames(200, frameSeconds_);

  const float before = GetPlace().x;
  constexpr float draggedPixels = 10;
  Down({200, 200});
  Move({200 - draggedPixels, 200});
  EXPECT_NEAR(GetPlace().x - before, draggedPixels * unitsPerPixel, 1e-2);
}

TEST_F(DragCameraTest, TwoFingersZoomSmoothly) {
  PutDownTwoFingers();
  EXPECT_NEAR(GetZoom(), initialZoom, 1e-3);
  EXPECT_FALSE(controller_->IsZoomedClose());
  // The second finger, which was at x = 210, moves 100 pixels away from the first one.
  Move({310, 200}, 1);
  EXPECT_NEAR(GetZoom(), initialZoom - 100 * zoomPerPixel, 1e-3);
  EXPECT_TRUE(controller_->IsZoomedClose());
  // The camera zooms smoothly.
  RunFrames(100, frameSeconds_);
  EXPECT_NEAR(engine::Camera::GetMain()->orthographicSize, GetZoom(), 0.1);
}

TEST_F(DragCameraTest, ZoomStopsAtTheMinimumAndCanBeResetToTheOverview) {
  PutDownTwoFingers();
  // The fingers move apart by 180 pixels, which would be enough to zoom in further.
  Move({310, 200}, 1);
  Move({390, 200}, 1);
  EXPECT_NEAR(GetZoom(), minZoom, 1e-3);
  controller_->ResetZoomLevel();
  EXPECT_EQ(GetZoom(), overviewZoom);
}

TEST_F(DragCameraTest, MeasuresZoomingOnlyWhileNoOtherInputIsAllowed) {
  PutDownTwoFingers();
  Move({310, 200}, 1);
  EXPECT_EQ(controller_->GetAmountZoomed(), 0);

  controller_->SetCurrentlyAllowedInput(TypeOfInputAllowed::Zoom);
  Move({390, 200}, 1);
  EXPECT_NEAR(controller_->GetAmountZoomed(), 80 * zoomPerPixel, 1e-3);

  controller_->SetCurrentlyAllowedInput(TypeOfInputAllowed::Drag);
  const float zoom = GetZoom();
  Move({200, 200}, 1);
  EXPECT_EQ(GetZoom(), zoom) << "Zooming is not allowed.";
}

TEST_F(DragCameraTest, MouseWheelZoomsOnlyOverTheWorldAndWhileInputIsEnabled) {
  AddImage("Button", canvas_, {0, 0, 100, 100});
  const auto turnWheel = [this](const glm::vec2& place, float steps) {
    engine::Input& input = engine::GetService<engine::Input>();
    input.Queue(engine::MouseMoveEvent{place});
    input.Queue(engine::MouseScrollEvent{{0, steps}});
    RunFrames(1, frameSeconds_);
  };
  turnWheel({50, 50}, 2);
  EXPECT_NEAR(GetZoom(), initialZoom, 1e-3) << "The mouse is over the button.";

  // Each step zooms as much as two fingers that move apart by 24 pixels, 6 % of the screen's width.
  turnWheel({200, 200}, 2);
  const float closer = GetZoom();
  EXPECT_NEAR(closer, initialZoom - 2 * 24 * zoomPerPixel, 1e-3);
  RunFrames(2, frameSeconds_);
  EXPECT_EQ(GetZoom(), closer) << "The wheel has stopped.";

  controller_->SetInputEnabled(false);
  turnWheel({200, 200}, -2);
  EXPECT_EQ(GetZoom(), closer) << "Input is disabled.";
}

TEST_F(DragCameraTest, PansInAPausedGameAndIgnoresASecondPan) {
  engine::GetService<engine::FrameTime>().timeScale = 0;
  int pansDone = 0;
  bool isSecondPanDone = false;
  constexpr float panSeconds = 1;
  controller_->PanToTarget(glm::vec3(4, 7, 2), panSeconds, [&pansDone] { ++pansDone; });
  controller_->PanToTarget(glm::vec3(-9, 0, 0), 0, [&isSecondPanDone] { isSecondPanDone = true; });
  // After half a second, the view is still on its way from 0 to 4.
  RunFrames(5, 0.1);
  EXPECT_GT(GetPlace().x, 1);
  EXPECT_LT(GetPlace().x, 3.5f);
  RunFrames(8, 0.1);
  EXPECT_EQ(pansDone, 1);
  EXPECT_FALSE(isSecondPanDone);
  ExpectPlace({4, 0, 2});
}

TEST_F(DragCameraTest, PansEndWithinTheLimits) {
  glm::vec3 end(0);
  constexpr float panSeconds = 0.5f;
  controller_->PanToTarget(glm::vec3(50, 0, 2), panSeconds, [&] { end = GetPlace(); });
  RunFrames(7, 0.1);
  EXPECT_EQ(end, glm::vec3(limit, 0, 2));
}

TEST_F(DragCameraTest, InputIsDisabledDuringAPan) {
  constexpr float panSeconds = 1;
  controller_->PanToTarget(glm::vec3(4, 0, 2), panSeconds, nullptr);
  EXPECT_FALSE(controller_->IsInputEnabled());
  // If a menu disables input during the pan, it stays disabled afterwards.
  controller_->SetInputEnabled(false);
  RunFrames(13, 0.1);
  EXPECT_FALSE(controller_->IsInputEnabled());

  controller_->SetInputEnabled(true);
  // A pan that takes no time is done at once, so input is enabled again.
  bool isDone = false;
  controller_->PanToTarget(glm::vec3(0), 0, [&isDone] { isDone = true; });
  EXPECT_TRUE(isDone);
  EXPECT_TRUE(controller_->IsInputEnabled());
}

TEST_F(DragCameraTest, StopFollowingEndsThePanToTheTarget) {
  constexpr float panSeconds = 0.5f;
  controller_->FollowTransform(AddObject({50, 0, 0}), panSeconds, replacePreviousTarget);
  RunFrames(2, 0.1);
  ASSERT_FALSE(controller_->IsInputEnabled()) << "The pan must still be running.";
  controller_->StopFollowing();
  EXPECT_TRUE(controller_->IsInputEnabled());
  // The view can be moved again, and stays in its new place.
  controller_->PanToTarget(glm::vec3(1, 0, 1), 0, nullptr);
  RunFrames(7, 0.1);
  ExpectPlace({1, 0, 1});
}

TEST_F(DragCameraTest, FollowsATargetBeyondTheLimitsAndThenReturns) {
  const engine::Ref<engine::Transform> fan = AddObject({50, 0, 0});
  constexpr float panSeconds = 0.5f;
  controller_->FollowTransform(fan, panSeconds, replacePreviousTarget);
  RunFrames(7, 0.1);
  ExpectPlace({50, 0, 0});

  // This call has no effect, because the camera already has a target.
  controller_->FollowTransform(AddObject({-10, 0, 0}), replacePreviousTarget);
  // In 0.05 seconds, the camera moves half the way to its target.
  fan->SetPosition({60, 0, 0});
  RunFrames(1, 0.05);
  ExpectPlace({55, 0, 0});

  controller_->StopFollowing();
  RunFrames(1, 0.1);
  ExpectPlace({limit, 0, 0});
}

class DebugCameraTest : public tests::SmallStadiumFixture {};

TEST_F(DebugCameraTest, DebugShotCirclesItsTargetOnceAndEnds) {
  // The camera "Shot" starts at the origin and circles around "Middle", 10 units away.
  Start({}, R"(, { "template": "world/stadium_camera", "name": "Camera" },
      { "name": "Middle", "transform": { "position": [10, 0, 0] } },
      { "name": "Shot", "active": false, "components": [ { "type": "VirtualCamera" } ] },
      { "name": "Circle", "components": [ { "type": "TrackRotate", "LookAtObject": "#Middle",
          "followObject": "#Shot" } ] },
      { "name": "Rig", "components": [ { "type": "DebugUACameraController", "delayTime": 1,
          "scrollSpeed": 90, "rotatePairs": [ { "internalAreaID": "Stadium_Side", "cam": "#Shot",
            "lookAt": "#Circle" } ] } ] })");
  const auto circle = Find<TrackRotate>();
  Find<DebugUACameraController>()->SetAreaId(InternalAreaId::Stadium_Side);
  // The camera stands still for a second.
  RunSeconds(0.9);
  const auto shot = engine::GetService<engine::Scenes>().FindActiveObject("Shot");
  ASSERT_TRUE(shot);
  EXPECT_EQ(circle->GetRotation(), 0);

  // After another second, it has moved through a quarter of the circle, at 90 degrees per second.
  RunSeconds(1.1);
  EXPECT_NEAR(circle->GetRotation(), 90, 10);
  const glm::vec3 fromMiddle = shot->GetTransform()->GetPosition() - glm::vec3(10, 0, 0);
  EXPECT_NEAR(glm::length(fromMiddle), 10, 0.01);
  EXPECT_GT(fromMiddle.z, 9) << "After a quarter of the circle, z must be almost 10.";

  RunSeconds(4);
  EXPECT_FALSE(IsShown("Shot"));
}

TEST(UADebugCanvasTest, MostOfTheSliderIsForLowHeights) {
  // The height rises evenly from 5.5 to 250 in the first 80 % of the slider, and then to 1000.
  const std::pair<float, float> heights[] = {
      {0, 5.5f}, {0.4f, (5.5f + 250) / 2}, {0.8f, 250}, {0.9f, (250 + 1000) / 2}, {1, 1000}};
  for (const auto& [sliderValue, height] : heights) {
    EXPECT_NEAR(UADebugCanvas::GetHeight(sliderValue), height, 1e-2);
    EXPECT_NEAR(UADebugCanvas::GetSliderValue(height), sliderValue, 1e-4);
  }
  // The slider stops at its ends if the camera is lower or higher.
  EXPECT_EQ(UADebugCanvas::GetSliderValue(-100), 0);
  EXPECT_EQ(UADebugCanvas::GetSliderValue(5000), 1);
}

}  // namespace CameraTests
}  // namespace Game
