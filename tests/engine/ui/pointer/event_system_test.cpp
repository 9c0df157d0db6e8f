/*
 * Feeds simulated touches and mouse events to an event system and checks which handlers run, and
 * in what order. Recorder components append the object's name and the event to one shared list. A
 * test queues input, lets a frame run and then takes the list, which also empties it, so an
 * expectation covers just the input since the previous one. The raycast tests skip input and
 * frames and ask the event system directly what lies at a position.
 */
#include "engine/ui/pointer/event_system.h"

#include "engine/base/object_heap.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/rect_mask.h"
#include "tests/engine/ui/pointer_fixture.h"

namespace engine {
namespace EventSystemTests {

using Strings = std::vector<std::string>;

// What the recorders have received, such as "button down".
Strings events;

class PointerEventRecorder : public Component {
 public:
  ENGINE_BASES(PointerEventRecorder, Component);

 protected:
  // The text starts with the object's name, so objects in one test need different names to be told
  // apart.
  void RecordEvent(const char* event) const { events.push_back(GetName() + " " + event); }
};

// Implements no drag handler. A drag that starts on such a button therefore has to find its
// handler on a parent, which the drag tests rely on.
class PressRecorder final : public PointerEventRecorder,
                            public IPointerEnterHandler,
                            public IPointerExitHandler,
                            public IPointerDownHandler,
                            public IPointerUpHandler,
                            public IPointerClickHandler {
 public:
  ENGINE_BASES(PressRecorder, PointerEventRecorder);

  void OnPointerEnter(PointerEventData&) override { RecordEvent("enter"); }
  void OnPointerExit(PointerEventData&) override { RecordEvent("exit"); }
  void OnPointerDown(PointerEventData&) override {
    RecordEvent("down");
    // The event is recorded before the callback runs, so whatever the callback causes comes after
    // "down" in the list. An empty std::function throws when called, hence the check.
    if (onDown) {
      onDown();
    }
  }
  void OnPointerUp(PointerEventData&) override { RecordEvent("up"); }
  void OnPointerClick(PointerEventData&) override { RecordEvent("click"); }

  std::function<void()> onDown;
};

// Implements no press or hover handler, so a pointer that enters or leaves such an object adds
// nothing to the list.
class DragRecorder final : public PointerEventRecorder,
                           public IInitializePotentialDragHandler,
                           public IBeginDragHandler,
                           public IDragHandler,
                           public IEndDragHandler,
                           public IScrollHandler {
 public:
  ENGINE_BASES(DragRecorder, PointerEventRecorder);

  void OnInitializePotentialDrag(PointerEventData&) override { RecordEvent("initialize drag"); }
  void OnBeginDrag(PointerEventData&) override { RecordEvent("begin drag"); }
  void OnDrag(PointerEventData&) override { RecordEvent("drag"); }
  void OnEndDrag(PointerEventData&) override { RecordEvent("end drag"); }
  void OnScroll(PointerEventData&) override { RecordEvent("scroll"); }
};

class EventSystemTest : public tests::PointerFixture {
 protected:
  EventSystemTest() {
    // The list is a global and outlives the fixture, so events left by an earlier test must go
    // before this one starts.
    events.clear();
    StartEventSystem();
  }

  // Returns the list and leaves an empty one behind, so the next call sees new events alone.
  static Strings TakeEvents() { return std::exchange(events, {}); }

  Ref<PressRecorder> AddButton(const char* name, const Rectangle& place) {
    return AddImage(name, canvas_, place)->AddComponent<PressRecorder>();
  }

  // The events of a button that is tapped.
  static Strings GetTapEvents(const std::string& name) {
    // A finger that is lifted is no longer over anything, so the tap ends with "exit". A mouse
    // would stay over the button.
    return {name + " enter", name + " down", name + " up", name + " click", name + " exit"};
  }

  // Returns the names of the objects at this position.
  Strings GetHits(const glm::vec2& position) const {
    // Fresh data with nothing but a position is enough for a raycast. No frame runs, so this can
    // be called repeatedly without raising events.
    PointerEventData data;
    data.position = position;
    std::vector<RaycastResult> results;
    system_->RaycastAll(data, results);
    Strings names;
    for (const RaycastResult& result : results) {
      names.push_back(result.object->GetName());
    }
    return names;
  }
};

TEST_F(EventSystemTest, RaycastListsTheTopmostHitFirst) {
  const Ref<SceneObject> back = AddImage("back", canvas_, {0, 0, 200, 200});
  // The place counts from the parent's corner, so the child covers 100 to 300 on both axes and
  // sticks out of its parent. That is why (250, 250) hits the child alone.
  AddImage("child of back", back, {100, 100, 200, 200});
  AddImage("front", canvas_, {0, 0, 150, 150});
  // Neither canvas has been given a sorting order yet, and the one created later comes first. Its
  // image is 110 high, so it covers (105, 105) but not (250, 250).
  const Ref<SceneObject> newCanvas = AddCanvas("New");
  AddImage("on new canvas", newCanvas, {0, 0, 400, 110});
  EXPECT_EQ(GetHits({105, 105}), (Strings{"on new canvas", "front", "child of back", "back"}));
  EXPECT_EQ(GetHits({250, 250}), Strings{"child of back"});
  EXPECT_EQ(GetHits({350, 350}), Strings());

  // The lower order moves the whole canvas behind the older one, although it was created later.
  newCanvas->GetComponent<Canvas>()->SetSortingOrder(-1);
  EXPECT_EQ(GetHits({105, 105}), (Strings{"front", "child of back", "back", "on new canvas"}));
}

TEST_F(EventSystemTest, RaycastIgnoresWhatCannotBeTouched) {
  const Ref<SceneObject> parent = AddImage("parent", canvas_, {0, 0, 200, 200});
  const Ref<SceneObject> child = AddImage("child", parent, {100, 100, 200, 200});
  const glm::vec2 overBoth(150, 150);
  const glm::vec2 onlyOverChild(250, 250);
  EXPECT_EQ(GetHits(overBoth), (Strings{"child", "parent"}));
  EXPECT_EQ(GetHits(onlyOverChild), Strings{"child"});

  child->GetTransform()->SetLocalScale({0, 0, 1});
  EXPECT_EQ(GetHits(overBoth), Strings{"parent"}) << "The child has no size.";
  // The scale is restored, as the raycast target is below, so that the next expectation has a
  // single cause.
  child->GetTransform()->SetLocalScale(glm::vec3(1));
  child->GetComponent<Image>()->SetRaycastTarget(false);
  EXPECT_EQ(GetHits(overBoth), Strings{"parent"}) << "The child is no raycast target.";
  child->GetComponent<Image>()->SetRaycastTarget(true);
  // The mask covers the parent's 0 to 200, so it cuts off the child at (250, 250) but not at (150,
  // 150).
  parent->AddComponent<RectMask>();
  EXPECT_EQ(GetHits(onlyOverChild), Strings()) << "The mask hides this part of the child.";
  EXPECT_EQ(GetHits(overBoth), (Strings{"child", "parent"}));
  child->AddComponent<CanvasGroup>()->SetBlocksRaycasts(false);
  EXPECT_EQ(GetHits(overBoth), Strings{"parent"}) << "The child's group lets touches through.";
  canvas_->GetComponent<CanvasRaycaster>()->SetEnabled(false);
  EXPECT_EQ(GetHits(overBoth), Strings()) << "The canvas has no active raycaster.";
}

TEST_F(EventSystemTest, ClicksOnlyWhenReleasedOnThePressedObject) {
  const Ref<PressRecorder> button = AddButton("button", {0, 0, 100, 100});
  // The label has no handlers and covers (10, 10), so a press there must be passed up to the
  // button.
  AddImage("Label", button->GetSceneObject(), {0, 0, 50, 50});
  Down({10, 10});
  EXPECT_EQ(TakeEvents(), (Strings{"button enter", "button down"}));
  constexpr int finger = 0;
  constexpr int otherFinger = 1;
  EXPECT_TRUE(system_->IsPointerOver(finger));
  EXPECT_FALSE(system_->IsPointerOver(otherFinger));
  // Moving from the button's label to the button itself must raise no events.
  Move({80, 80});
  EXPECT_EQ(TakeEvents(), Strings());
  // The button is clicked although the finger went down on its label and is lifted beside the
  // label: what counts is the object that handles the press, not the image that was hit.
  Up();
  EXPECT_EQ(TakeEvents(), (Strings{"button up", "button click", "button exit"}));
  EXPECT_FALSE(system_->IsPointerOver(finger));

  // Releasing the finger beside the button must not click it.
  Down({10, 10});
  // Leaving the button raises "exit" but does not end the press, so the button still gets its "up"
  // later.
  Move({200, 200});
  EXPECT_EQ(TakeEvents(), (Strings{"button enter", "button down", "button exit"}));
  Up();
  EXPECT_EQ(TakeEvents(), Strings{"button up"});

  // Nor must a touch that the system cancels.
  Down({10, 10});
  GetService<Input>().Queue(TouchEvent{0, TouchAction::Cancel});
  RunFrames(1);
  EXPECT_EQ(TakeEvents(), (Strings{"button enter", "button down", "button up", "button exit"}));
}

TEST_F(EventSystemTest, DoubleClickDoesNotPressANewElement) {
  AddButton("old", {0, 0, 100, 100});
  Tap({50, 50});
  EXPECT_EQ(TakeEvents(), GetTapEvents("old"));
  // The first click has opened a window with a new button in the same place. A click that follows
  // within 0.7 seconds is probably the second half of a double click on the old button.
  AddButton("new", {0, 0, 100, 100});
  // The second press comes about 0.42 seconds after the first: this frame plus two short ones of
  // 0.01. It is also just 2 pixels away, so it counts as the same place.
  RunFrames(1, 0.4);
  Tap({52, 50});
  // The new button still notices the finger above it. What is withheld is the press: "down", "up"
  // and "click".
  EXPECT_EQ(TakeEvents(), (Strings{"new enter", "new exit"}));
  RunFrames(1, 0.4);
  // This press is about 0.84 seconds after the first one but 0.42 after the ignored one. It counts
  // only if the ignored press has not started a new waiting time.
  Tap({52, 50});
  EXPECT_EQ(TakeEvents(), GetTapEvents("new"))
      << "The third click comes late enough after the first one, so it must count.";
}

TEST_F(EventSystemTest, QuickClicksInDifferentPlacesCount) {
  AddButton("old", {0, 0, 100, 100});
  Tap({50, 50});
  EXPECT_EQ(TakeEvents(), GetTapEvents("old"));
  // Covers the old button completely, so the next tap hits this one. The time between the taps is
  // far below 0.7 seconds, which leaves the distance of 40 pixels to decide.
  AddButton("new", {0, 0, 100, 100});
  Tap({90, 50});
  EXPECT_EQ(TakeEvents(), GetTapEvents("new"))
      << "This click is too far from the first one for a double click.";

  AddButton("neighbour", {100, 0, 100, 100});
  // Makes "new" the target of the previous press. The next tap is just 10 pixels away, but on the
  // other side of the border at x = 100.
  Tap({95, 50});
  EXPECT_EQ(TakeEvents(), GetTapEvents("new"));
  Tap({105, 50});
  EXPECT_EQ(TakeEvents(), GetTapEvents("neighbour"))
      << "The first button is still there, so the player wanted to click the other one.";
}

TEST_F(EventSystemTest, SecondPressIsAccidentalIfTheFirstTargetIsGone) {
  AddButton("button", {0, 0, 100, 100});
  Down({50, 50});
  EXPECT_FALSE(system_->FindPointer(0)->isAccidental);
  Up();
  // The second press of a double click would now hit the world behind the canvas.
  Destroy(canvas_);
  // Keeps the second press well within the 0.7 seconds.
  RunFrames(1, 0.1);
  Down({50, 50});
  // With the canvas gone, no recorder is left to show the result, so the test reads the flag from
  // the pointer itself while the finger is down.
  EXPECT_TRUE(system_->FindPointer(0)->isAccidental);
  Up();
}

TEST_F(EventSystemTest, QuickTapAfterATapOnNothingCounts) {
  // The canvas is still empty, so this press has no target that a second press could have been
  // meant for.
  Tap({50, 50});
  AddButton("button", {0, 0, 100, 100});
  Tap({50, 50});
  EXPECT_EQ(TakeEvents(), GetTapEvents("button"));
}

TEST_F(EventSystemTest, DoubleClickOnTheWorldDoesNotPressANewElement) {
  // The canvas has nothing here. The code that finds the house at this point of the world records
  // the press itself.
  Tap({50, 50});
  const Ref<SceneObject> house = GetService<Scenes>().CreateObject("House");
  // Gives the press a target after the fact. Without it, this would be the case of
  // QuickTapAfterATapOnNothingCounts, where the second tap clicks the button.
  system_->RecordPress(house, {50, 50});
  // The tap on the house has opened a menu with a button in the same place.
  AddButton("button", {0, 0, 100, 100});
  Tap({50, 50});
  EXPECT_EQ(TakeEvents(), (Strings{"button enter", "button exit"}));
}

TEST_F(EventSystemTest, ListDisabledByThePressGetsNoDrag) {
  const Ref<SceneObject> list = AddImage("list", canvas_, {0, 0, 200, 200});
  const Ref<DragRecorder> drag = list->AddComponent<DragRecorder>();
  const Ref<PressRecorder> button =
      AddImage("button", list, {0, 0, 100, 100})->AddComponent<PressRecorder>();
  // Runs while the press is being handled, before the list would hear of a possible drag. The list
  // is then disabled, so not even "initialize drag" may reach it.
  button->onDown = [drag] { drag->SetEnabled(false); };
  Down({10, 10});
  // This is far enough to begin a drag.
  Move({60, 60});
  EXPECT_EQ(TakeEvents(), (Strings{"button enter", "button down"}));
  Up();
  // As no drag has taken over, the press still belongs to the button. The finger is at (60, 60),
  // inside the button, so lifting it clicks.
  EXPECT_EQ(TakeEvents(), (Strings{"button up", "button click", "button exit"}));
}

TEST_F(EventSystemTest, DragCancelsThePressOfAnotherObject) {
  const Ref<SceneObject> list = AddImage("list", canvas_, {0, 0, 200, 200});
  list->AddComponent<DragRecorder>();
  AddImage("button", list, {0, 0, 100, 100})->AddComponent<PressRecorder>();
  // By default, a drag begins after 10 pixels.
  Down({10, 10});
  // 9 pixels from the press are not enough. The next move makes it exactly 10, which is.
  Move({19, 10});
  EXPECT_EQ(TakeEvents(), (Strings{"button enter", "button down", "list initialize drag"}));
  Move({20, 10});
  // The button gets its "up" between the start of the drag and its first step, and no click
  // follows, even though the finger is lifted above the button later.
  EXPECT_EQ(TakeEvents(), (Strings{"list begin drag", "button up", "list drag"}));
  Move({21, 10});
  Up();
  EXPECT_EQ(TakeEvents(), (Strings{"list drag", "list end drag", "button exit"}));
}

TEST_F(EventSystemTest, MouseHoversClicksAndScrolls) {
  AddButton("button", {0, 0, 100, 100});
  AddImage("list", canvas_, {100, 0, 100, 100})->AddComponent<DragRecorder>();
  Input& input = GetService<Input>();
  // Runs one frame for each event, so the expected strings show what that event alone has caused.
  const auto getEventsAfter = [this, &input](InputEvent event) {
    input.Queue(event);
    RunFrames(1);
    return TakeEvents();
  };
  EXPECT_EQ(getEventsAfter(MouseMoveEvent{{10, 10}}), Strings{"button enter"});
  // Without a finger's number, this asks about the mouse.
  EXPECT_TRUE(system_->IsPointerOver());
  EXPECT_EQ(getEventsAfter(ButtonEvent{.button = InputButton::MouseLeft, .down = true}),
            Strings{"button down"});
  // There is no "exit" here, because the mouse stays where it is after its button is released.
  EXPECT_EQ(getEventsAfter(ButtonEvent{.button = InputButton::MouseLeft, .down = false}),
            (Strings{"button up", "button click"}));
  EXPECT_EQ(getEventsAfter(MouseMoveEvent{{110, 10}}), Strings{"button exit"});
  // The scroll event carries no pointer position. It goes to the list because the last move left
  // the mouse there, at (110, 10).
  EXPECT_EQ(getEventsAfter(MouseScrollEvent{{0, 1}}), Strings{"list scroll"});
}

TEST_F(EventSystemTest, FingerReplacesTheMouse) {
  AddButton("button", {0, 0, 100, 100});
  GetService<Input>().Queue(MouseMoveEvent{{10, 10}});
  RunFrames(1);
  EXPECT_TRUE(system_->IsPointerOver());
  EXPECT_EQ(TakeEvents(), Strings{"button enter"});

  Tap({20, 20});
  Strings expected = GetTapEvents("button");
  expected.insert(expected.begin(), "button exit");
  EXPECT_EQ(TakeEvents(), expected) << "The mouse must leave the button before the finger.";
  // This frame has no input. A mouse that had taken over the finger's position would enter the
  // button again now.
  RunFrames(1);
  EXPECT_FALSE(system_->IsPointerOver()) << "The finger's position must not count as the mouse's.";
  EXPECT_EQ(TakeEvents(), Strings());
}

TEST_F(EventSystemTest, HandlerCanDisableTheInputModule) {
  const Ref<PressRecorder> button = AddButton("button", {0, 0, 100, 100});
  const Ref<StandaloneInputModule> module = system_->GetComponent<StandaloneInputModule>();
  // The module is switched off in the middle of its own work on the press. It must then end the
  // press at once, with "up" and "exit" but no click.
  button->onDown = [&module] { module->SetEnabled(false); };
  Down({10, 10});
  EXPECT_EQ(TakeEvents(), (Strings{"button enter", "button down", "button up", "button exit"}));
  // The module is still disabled and does not handle this event, so it cannot rely on seeing the
  // finger lifted.
  Up();
  // The module must have forgotten the finger.
  module->SetEnabled(true);
  RunFrames(1);
  EXPECT_FALSE(system_->IsPointerOver(0));
  EXPECT_EQ(TakeEvents(), Strings());
}

TEST_F(EventSystemTest, FirstEventSystemStaysCurrent) {
  // StartEventSystem overwrites the member, so the first system must be kept here to be compared
  // and destroyed later.
  const Ref<EventSystem> first = system_;
  // Replaces `system_` with a second event system.
  StartEventSystem();
  AddButton("button", {0, 0, 100, 100});
  EXPECT_EQ(EventSystem::GetCurrent(), first);
  Down({10, 10});
  // Both systems have an input module, yet each event arrives once: the second system stays idle
  // while the first is current.
  EXPECT_EQ(TakeEvents(), (Strings{"button enter", "button down"}));
  Destroy(first->GetSceneObject());
  RunFrames(1);
  EXPECT_EQ(EventSystem::GetCurrent(), system_);
  // The press ends with its event system, and without a click.
  EXPECT_EQ(TakeEvents(), (Strings{"button up", "button exit"}));
}

}  // namespace EventSystemTests
}  // namespace engine
