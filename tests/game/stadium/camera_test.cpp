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

// The game's own camera above empty ground. It shows 24.9 units from the middle to each edge.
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
  float GetWidth() const { return controller_->GetComponent<engine::FollowZoom>()->width; }

  // Starts a drag at this place, after just enough movement to tell it from a click.
  void StartDrag(const glm::vec2& place) {
    Down(place + glm::vec2(10.01f, 0));
    Move(place);
  }

  engine::Ref<DragCameraController> controller_;
};

constexpr float unitsPerPixel = 24.9f / 200;
// How far the view can move from the middle: ten units at a zoom of 8, none at 35.
constexpr float overviewLimit = 10 * (35 - 24.9f) / (35 - 8);

TEST_F(DragCameraTest, ClicksWithSlightMovementKeepTheViewStill) {
  Down({200, 200});
  Move({196, 200});
  MoveAndLift({191, 200});
  RunFrames(5, frameSeconds_);
  ExpectPlace({0, 0, 0});
  // The next click follows at once, in another place.
  Down({200, 200});
  MoveAndLift({198, 200});
  Down({350, 200});
  MoveAndLift({348, 200});
  ExpectPlace({0, 0, 0});
  // A drag starts where the finger has moved too far for a click, even if the whole drag takes only
  // one frame.
  Down({200, 200});
  MoveAndLift({170, 200});
  ExpectPlace({20 * unitsPerPixel, 0, 0});
}

TEST_F(DragCameraTest, GroundFollowsTheFingerAndGlidesOn) {
  const engine::Ref<engine::Camera> camera = engine::Camera::GetMain();
  EXPECT_NEAR(camera->GetTransform()->GetForward().x, 0, 1e-3);
  StartDrag({200, 200});
  Move({190, 200});
  ExpectPlace({10 * unitsPerPixel, 0, 0});
  Up();
  const float released = GetPlace().x;
  EXPECT_NEAR(released, (10 + 9) * unitsPerPixel, 0.02);
  RunFrames(1, frameSeconds_);
  EXPECT_NEAR(GetPlace().x - released, 0.8f * 9 * unitsPerPixel, 0.02);

  controller_->StopFollowing();
  const glm::vec3 before = GetPlace();
  StartDrag({300, 395});
  Move({300, 5});  // Too far for a finger in one frame.
  ExpectPlace(before);
  Up();
  StartDrag({300, 200});
  for (float x = 200; x >= 0; x -= 100) {
    Move({x, 200});
  }
  ExpectPlace({overviewLimit, 0, 0});

  // At a time scale of 0, the finger's speed cannot be calculated. The view must not glide to an
  // infinite position then.
  engine::GetService<engine::FrameTime>().timeScale = 0;
  Move({20, 200});
  engine::GetService<engine::FrameTime>().timeScale = 1;
  Up();
  RunFrames(50, frameSeconds_);
  EXPECT_TRUE(std::isfinite(GetPlace().x));
}

TEST_F(DragCameraTest, GroundFollowsTheFingerWithoutRaycastingToo) {
  engine::JsonContext().ReadMembers(*controller_, {{"useRaycasting", false}});
  const auto findMiddle = [] {
    return glm::vec2(engine::Camera::GetMain()->WorldToScreen(glm::vec3(0)));
  };
  for (const float turn : {0.0f, 70.0f}) {
    controller_->GetMainTransform()->Rotate(engine::upAxis, turn);
    for (const glm::vec2& finger : {glm::vec2(10, 0), glm::vec2(-10, 0), glm::vec2(0, 10)}) {
      controller_->PanToTarget(glm::vec3(0), 0, nullptr);
      RunFrames(2, frameSeconds_);
      const glm::vec2 start = findMiddle();
      StartDrag({200, 200});
      Move(glm::vec2(200) + finger);
      RunFrames(1, frameSeconds_);
      const glm::vec2 dragged = findMiddle();
      Up();
      RunFrames(1, frameSeconds_);
      for (const glm::vec2& way : {dragged - start, findMiddle() - dragged}) {
        EXPECT_GT(glm::dot(glm::normalize(way), finger), 9.9f) << turn;
      }
    }
  }
}

TEST_F(DragCameraTest, MovementInTheReleaseFrameCounts) {
  StartDrag({200, 200});
  MoveAndLift({190, 200});
  ExpectPlace({10 * unitsPerPixel, 0, 0});
  RunFrames(1, frameSeconds_);
  EXPECT_GT(GetPlace().x, 11 * unitsPerPixel);
  Down({200, 200});
  const glm::vec3 pressed = GetPlace();
  Up();
  RunFrames(5, frameSeconds_);
  ExpectPlace(pressed);
  controller_->StopFollowing();
  controller_->PanToTarget(glm::vec3(0), 0, nullptr);
  // The view glides on at its earlier speed, although the last movement was short.
  StartDrag({200, 200});
  Move({190, 200});
  MoveAndLift({189, 200});
  RunFrames(1, frameSeconds_);
  ExpectPlace({(11 + 9) * unitsPerPixel, 0, 0});

  Down({190, 200}, 0);
  Down({210, 200}, 1);
  MoveAndLift({310, 200}, 1);
  EXPECT_NEAR(GetWidth(), 14.9f, 1e-3);
}

TEST_F(DragCameraTest, GlidesCorrectlyWithSeveralFramesPerPicture) {
  // The game runs three frames for each drawn picture, and only the first of them gets input.
  const auto show = [this] { RunFrames(2, frameSeconds_); };
  StartDrag({200, 200});
  show();
  Move({190, 200});
  show();
  Move({180, 200});
  show();
  const float before = GetPlace().x;
  Up();
  show();
  EXPECT_NEAR(GetPlace().x - before, (1 + 0.8f + 0.64f) / 3 * 9 * unitsPerPixel, 0.02);
}

TEST_F(DragCameraTest, GlidesEquallyFarAtAnyFrameRate) {
  constexpr float pixelsPerSecond = 60;
  for (const double framesPerSecond : {30, 60, 144}) {
    frameSeconds_ = 1 / framesPerSecond;
    float x = 200;
    StartDrag({x, 200});
    for (int frame = 0; frame < 3; ++frame) {
      x -= pixelsPerSecond * static_cast<float>(frameSeconds_);
      Move({x, 200});
    }
    const float before = GetPlace().x;
    Up();
    RunFrames(200, frameSeconds_);
    EXPECT_NEAR((GetPlace().x - before) / (pixelsPerSecond * unitsPerPixel), 0.075, 0.002)
        << framesPerSecond;
  }
}

TEST_F(DragCameraTest, IgnoresThirdFingersAndTouchesOnButtons) {
  AddImage("Button", canvas_, {0, 0, 100, 100});
  Down({50, 50});
  Move({90, 50});
  ExpectPlace({0, 0, 0});
  Up();
  Down({200, 200}, 2);
  Move({220, 200}, 2);
  ExpectPlace({0, 0, 0});
  Up(2);

  // The view does not move while another virtual camera is shown.
  engine::GetService<engine::Scenes>().CreateObject("Other")->AddComponent<engine::VirtualCamera>();
  Down({200, 200});
  Move({220, 200});
  ExpectPlace({0, 0, 0});
  Up();
}

TEST_F(DragCameraTest, TwoFingersZoomWithinTheLimits) {
  Down({190, 200}, 0);
  Down({210, 200}, 1);
  EXPECT_NEAR(GetWidth(), 24.9f, 1e-3);
  Move({310, 200}, 1);
  EXPECT_NEAR(GetWidth(), 14.9f, 1e-3);
  EXPECT_TRUE(controller_->IsZoomedClose());
  EXPECT_EQ(controller_->GetAmountZoomed(), 0);
  RunFrames(100, frameSeconds_);
  EXPECT_NEAR(engine::Camera::GetMain()->orthographicSize, 14.9f, 0.1);

  controller_->SetCurrentlyAllowedInput(TypeOfInputAllowed::Zoom);
  Move({390, 200}, 1);
  EXPECT_NEAR(GetWidth(), 8, 1e-3);
  EXPECT_NEAR(controller_->GetAmountZoomed(), 8, 1e-3);
  controller_->SetCurrentlyAllowedInput(TypeOfInputAllowed::Drag);
  Move({200, 200}, 1);
  EXPECT_NEAR(GetWidth(), 8, 1e-3);
  controller_->ResetZoomLevel();
  EXPECT_NEAR(GetWidth(), 24.9f, 1e-3);
}

TEST_F(DragCameraTest, OverviewAdaptsToTheWindowsShape) {
  engine::Screen& screen = engine::GetService<engine::Screen>();
  const float former = GetWidth();
  screen.width = 160;
  RunFrames(1, frameSeconds_);
  // In a narrow window, the camera zooms out to show the necessary width of the ground.
  const float narrow = GetWidth();
  EXPECT_GT(narrow, former + 1);
  screen.width = 1000;
  RunFrames(1, frameSeconds_);
  EXPECT_EQ(GetWidth(), former);

  // A zoom that the player has chosen stays.
  controller_->SetZoomLevel(12);
  screen.width = 160;
  RunFrames(1, frameSeconds_);
  EXPECT_EQ(GetWidth(), 12);
  controller_->ResetZoomLevel();
  EXPECT_EQ(GetWidth(), narrow);
}

TEST_F(DragCameraTest, MouseWheelZoomsOnlyOverTheWorld) {
  engine::Input& input = engine::GetService<engine::Input>();
  AddImage("Button", canvas_, {0, 0, 100, 100});
  const auto turn = [&](const glm::vec2& place, float steps) {
    input.Queue(engine::MouseMoveEvent{place});
    input.Queue(engine::MouseScrollEvent{{0, steps}});
    RunFrames(1, frameSeconds_);
  };
  turn({50, 50}, 2);
  EXPECT_NEAR(GetWidth(), 24.9f, 1e-3);
  turn({200, 200}, 2);
  const float closer = GetWidth();
  EXPECT_LT(closer, 24);
  RunFrames(2, frameSeconds_);
  EXPECT_EQ(GetWidth(), closer);
  controller_->SetInputEnabled(false);
  turn({200, 200}, -2);
  EXPECT_EQ(GetWidth(), closer);
}

TEST_F(DragCameraTest, InputIsDisabledDuringAPan) {
  int done = 0;
  engine::GetService<engine::FrameTime>().timeScale = 0;
  controller_->PanToTarget(glm::vec3(4, 7, 2), 1, [&done] { ++done; });
  controller_->PanToTarget(glm::vec3(-9, 0, 0), 0, [&done] { done += 100; });
  EXPECT_FALSE(controller_->IsInputEnabled());
  RunFrames(5);
  EXPECT_GT(GetPlace().x, 1);
  EXPECT_LT(GetPlace().x, 3.5f);
  // If a menu disables input during the pan, it stays disabled afterwards.
  controller_->SetInputEnabled(false);
  RunFrames(8);
  EXPECT_EQ(done, 1);
  ExpectPlace({4, 0, 2});
  EXPECT_FALSE(controller_->IsInputEnabled());

  controller_->SetInputEnabled(true);
  controller_->PanToTarget(glm::vec3(0), 0, [&done] { ++done; });
  EXPECT_EQ(done, 2);
  EXPECT_TRUE(controller_->IsInputEnabled());
}

TEST_F(DragCameraTest, FollowsATargetUntilStopFollowingIsCalled) {
  const auto place = [](const char* name, const glm::vec3& position) {
    const engine::Ref<engine::Transform> object =
        engine::GetService<engine::Scenes>().CreateObject(name)->GetTransform();
    object->SetPosition(position);
    return object;
  };
  const engine::Ref<engine::Transform> fan = place("Fan", {50, 0, 0});
  controller_->FollowTransform(fan, 0.5f, false);
  RunFrames(2);
  // If StopFollowing is called before the view has reached the target, the view can be moved again.
  controller_->StopFollowing();
  EXPECT_TRUE(controller_->IsInputEnabled());
  controller_->PanToTarget(glm::vec3(1, 0, 1), 0, nullptr);
  RunFrames(7);
  ExpectPlace({1, 0, 1});
  controller_->FollowTransform(fan, 0.5f, false);
  RunFrames(7);
  ExpectPlace({50, 0, 0});
  controller_->FollowTransform(place("Other", {-10, 0, 0}), false);
  fan->SetPosition({60, 0, 0});
  RunFrames(1, 0.05);
  ExpectPlace({55, 0, 0});
  // The view stays for a moment, then comes back.
  controller_->StopFollowing();
  RunFrames(10, 0.1);
  ExpectPlace({55, 0, 0});
  RunFrames(50, 0.1);
  ExpectPlace({overviewLimit, 0, 0});
}

class DebugCameraTest : public tests::SmallStadiumFixture {};

TEST_F(DebugCameraTest, DebugShotCirclesItsTargetOnceAndEnds) {
  Start({}, R"(, { "template": "world/stadium_camera", "name": "Camera" },
      { "name": "Middle", "transform": { "position": [10, 0, 0] } },
      { "name": "Shot", "active": false, "components": [ { "type": "VirtualCamera" } ] },
      { "name": "Circle", "components": [ { "type": "TrackRotate", "LookAtObject": "#Middle",
          "followObject": "#Shot" } ] },
      { "name": "Rig", "components": [ { "type": "DebugUACameraController", "delayTime": 1,
          "scrollSpeed": 90, "rotatePairs": [ { "internalAreaID": "Stadium_Side", "cam": "#Shot",
            "lookAt": "#Circle" } ] } ] })");
  const auto rig = Find<DebugUACameraController>();
  const auto circle = Find<TrackRotate>();
  const engine::Ref<engine::SceneObject> shot =
      engine::GetService<engine::Scenes>()
          .FindComponents<engine::VirtualCamera>(engine::Inactive::Include)
          .back()
          ->GetSceneObject();
  rig->SetAreaId(InternalAreaId::Stadium_Side);
  RunSeconds(0.9);
  EXPECT_TRUE(IsShown("Shot"));
  EXPECT_EQ(circle->GetRotation(), 0);
  RunSeconds(1.1);
  EXPECT_NEAR(circle->GetRotation(), 90, 10);
  const glm::vec3 way = shot->GetTransform()->GetPosition() - glm::vec3(10, 0, 0);
  EXPECT_NEAR(glm::length(way), 10, 0.01);
  EXPECT_GT(way.z, 9);
  RunSeconds(4);
  EXPECT_FALSE(IsShown("Shot"));
}

TEST(UADebugCanvasTest, MostOfTheSliderIsForLowHeights) {
  const std::pair<float, float> rows[] = {
      {0, 5.5f}, {0.4f, 127.75f}, {0.8f, 250}, {0.9f, 625}, {1, 1000}};
  for (const auto& [value, height] : rows) {
    EXPECT_NEAR(UADebugCanvas::GetHeight(value), height, 1e-2);
    EXPECT_NEAR(UADebugCanvas::GetSliderValue(height), value, 1e-4);
  }
  EXPECT_EQ(UADebugCanvas::GetSliderValue(-100), 0);
  EXPECT_EQ(UADebugCanvas::GetSliderValue(5000), 1);
}

}  // namespace CameraTests
}  // namespace Game
