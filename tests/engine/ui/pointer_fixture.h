/*
 * Builds a small scene in which touches can reach UI objects, and drives it frame by frame. The
 * constructor prepares the screen, the scene and one canvas. A test then starts an event system,
 * adds elements and moves fingers. A finger's action becomes an event in the input service, and
 * the frame that follows lets the input module handle it, so its effects can be checked as soon as
 * the call returns.
 */
#pragma once

#include "engine/platform/input.h"
#include "engine/platform/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/pointer/event_system.h"
#include "engine/ui/pointer/raycaster.h"
#include "engine/ui/pointer/standalone_input_module.h"
#include "tests/application_fixture.h"

namespace tests {

// Adds a canvas of 400 by 400 pixels and simulated fingers to another fixture. The fingers need an
// event system: StartEventSystem creates one.
template <typename TFixture>
class PointerFixtureOn : public TFixture {
 protected:
  PointerFixtureOn() {
    // The size is set before the canvas exists, so the canvas never sees another one.
    engine::Screen& screen = engine::GetService<engine::Screen>();
    screen.width = 400;
    screen.height = 400;
    // The base class depends on a template parameter, so its members are found only through
    // "this".
    this->StartEmptyScene();
    canvas_ = AddCanvas("Canvas");
  }

  // Returns the input module and keeps the event system in the member. A second call replaces the
  // member but leaves the first system in the scene.
  template <typename Module = engine::StandaloneInputModule>
  engine::Ref<Module> StartEventSystem() {
    const engine::Ref<engine::SceneObject> object =
        engine::GetService<engine::Scenes>().CreateObject("EventSystem");
    system_ = object->AddComponent<engine::EventSystem>();
    return object->AddComponent<Module>();
  }

  // Does not touch the member for the first canvas, so callers must keep the returned object. The
  // raycaster is what lets touches find the canvas's images.
  template <typename Raycaster = engine::CanvasRaycaster>
  engine::Ref<engine::SceneObject> AddCanvas(const char* name) {
    const engine::Ref<engine::SceneObject> object =
        engine::GetService<engine::Scenes>().CreateObject(name);
    object->AddComponent<engine::RectTransform>();
    object->AddComponent<engine::Canvas>();
    object->AddComponent<Raycaster>();
    return object;
  }

  // The place is in pixels from the parent's lower left corner.
  static engine::Ref<engine::SceneObject> AddElement(const char* name,
                                                     const engine::Ref<engine::SceneObject>& parent,
                                                     const engine::Rectangle& place) {
    const engine::Ref<engine::SceneObject> object =
        engine::GetService<engine::Scenes>().CreateObject(name);
    const engine::Ref<engine::RectTransform> element =
        object->AddComponent<engine::RectTransform>();
    // Keeps the local values instead of the position in the world, so the parent's own place does
    // not leak into the element's.
    object->SetParent(parent, engine::KeepPose::Local);
    // With both anchors and the pivot at a lower left corner, the size delta is the size itself
    // and the anchored position is the element's lower left corner. For example, {100, 0, 100,
    // 100} covers x from 100 to 200.
    element->SetAnchorMin({0, 0});
    element->SetAnchorMax({0, 0});
    element->SetPivot({0, 0});
    element->SetSizeDelta(place.Size());
    element->SetAnchoredPosition(place.Min());
    return object;
  }
  static engine::Ref<engine::SceneObject> AddImage(const char* name,
                                                   const engine::Ref<engine::SceneObject>& parent,
                                                   const engine::Rectangle& place) {
    const engine::Ref<engine::SceneObject> object = AddElement(name, parent, place);
    // The image makes the element a target for raycasts.
    object->AddComponent<engine::Image>();
    return object;
  }

  // Each of these runs one frame.
  void Down(const glm::vec2& position, int finger = 0) {
    Touch(finger, engine::TouchAction::Down, position);
  }
  void Move(const glm::vec2& position, int finger = 0) {
    Touch(finger, engine::TouchAction::Move, position);
  }
  // The event's position is left at zero and must not matter: the finger is expected to be lifted
  // where it was last. Tests that move to (200, 200) and then lift depend on this.
  void Up(int finger = 0) { Touch(finger, engine::TouchAction::Up, {}); }
  // Moves and lifts the finger within one frame, as a quick swipe does at a low frame rate.
  void MoveAndLift(const glm::vec2& position, int finger = 0) {
    // This is merely queued. The frame that Up runs then handles both events.
    Queue(finger, engine::TouchAction::Move, position);
    Up(finger);
  }
  // Takes two frames, which is 0.02 seconds by default. Tests of double clicks have to count this
  // time.
  void Tap(const glm::vec2& position) {
    Down(position);
    Up();
  }

  engine::Ref<engine::SceneObject> canvas_;
  engine::Ref<engine::EventSystem> system_;
  // The simulated length of the frame that follows a finger's action.
  double frameSeconds_ = 0.01;

 private:
  static void Queue(int finger, engine::TouchAction action, const glm::vec2& position) {
    engine::TouchEvent event{finger, action};
    event.contact.position = position;
    engine::GetService<engine::Input>().Queue(event);
  }
  void Touch(int finger, engine::TouchAction action, const glm::vec2& position) {
    Queue(finger, action, position);
    this->RunFrames(1, frameSeconds_);
  }
};

using PointerFixture = PointerFixtureOn<ApplicationFixture>;

}  // namespace tests
