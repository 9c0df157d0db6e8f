#include "engine/ui/pointer/event_system.h"

#include "engine/base/object_heap.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/rect_mask.h"
#include "tests/engine/ui/pointer_fixture.h"

namespace engine {
namespace EventSystemTests {

std::string heard;

class PointerEventRecorder : public Component {
 public:
  ENGINE_BASES(PointerEventRecorder, Component);

 protected:
  void RecordEvent(const char* what) const { heard += GetName() + what + " "; }
};

class PressRecorder final : public PointerEventRecorder,
                            public IPointerEnterHandler,
                            public IPointerExitHandler,
                            public IPointerDownHandler,
                            public IPointerUpHandler,
                            public IPointerClickHandler {
 public:
  ENGINE_BASES(PressRecorder, PointerEventRecorder);

  void OnPointerEnter(PointerEventData&) override { RecordEvent(":enter"); }
  void OnPointerExit(PointerEventData&) override { RecordEvent(":exit"); }
  void OnPointerDown(PointerEventData&) override {
    RecordEvent(":down");
    if (onDown) {
      onDown();
    }
  }
  void OnPointerUp(PointerEventData&) override { RecordEvent(":up"); }
  void OnPointerClick(PointerEventData&) override { RecordEvent(":click"); }

  std::function<void()> onDown;
};

class DragRecorder final : public PointerEventRecorder,
                           public IInitializePotentialDragHandler,
                           public IBeginDragHandler,
                           public IDragHandler,
                           public IEndDragHandler,
                           public IScrollHandler {
 public:
  ENGINE_BASES(DragRecorder, PointerEventRecorder);

  void OnInitializePotentialDrag(PointerEventData&) override { RecordEvent(":announce"); }
  void OnBeginDrag(PointerEventData&) override { RecordEvent(":begin"); }
  void OnDrag(PointerEventData&) override { RecordEvent(":drag"); }
  void OnEndDrag(PointerEventData&) override { RecordEvent(":end"); }
  void OnScroll(PointerEventData&) override { RecordEvent(":scroll"); }
};

class EventSystemTest : public tests::PointerFixture {
 protected:
  EventSystemTest() {
    heard.clear();
    StartEventSystem();
  }

  static std::string Take() { return std::exchange(heard, {}); }

  std::string GetHits(const glm::vec2& position) const {
    PointerEventData data;
    data.position = position;
    std::vector<RaycastResult> results;
    system_->RaycastAll(data, results);
    std::string names;
    for (const RaycastResult& result : results) {
      names += result.object->GetName();
    }
    return names;
  }
};

TEST_F(EventSystemTest, RaycastListsTheTopmostHitFirst) {
  const Ref<SceneObject> a = AddImage("a", canvas_, {0, 0, 200, 200});
  const Ref<SceneObject> b = AddImage("b", a, {100, 100, 200, 200});
  const Ref<SceneObject> c = AddImage("c", canvas_, {0, 0, 150, 150});
  const Ref<SceneObject> above = AddCanvas("Above");
  AddImage("d", above, {0, 0, 400, 110});
  EXPECT_EQ(GetHits({105, 105}), "dcba");
  EXPECT_EQ(GetHits({250, 250}), "b");
  EXPECT_EQ(GetHits({350, 350}), "");

  above->GetComponent<Canvas>()->SetSortingOrder(-1);
  EXPECT_EQ(GetHits({105, 105}), "cbad");
  above->GetComponent<CanvasRaycaster>()->SetEnabled(false);
  EXPECT_EQ(GetHits({105, 105}), "cba");
  c->GetTransform()->SetLocalScale({0, 0, 1});
  EXPECT_EQ(GetHits({105, 105}), "ba");
  c->GetTransform()->SetLocalScale(glm::vec3(1));
  c->GetComponent<Image>()->SetRaycastTarget(false);
  EXPECT_EQ(GetHits({105, 105}), "ba");
  a->AddComponent<RectMask>();
  EXPECT_EQ(GetHits({250, 250}), "");
  b->AddComponent<CanvasGroup>()->SetBlocksRaycasts(false);
  EXPECT_EQ(GetHits({105, 105}), "a");
}

TEST_F(EventSystemTest, ClicksOnlyWhenReleasedOnThePressedObject) {
  const Ref<SceneObject> button = AddImage("b", canvas_, {0, 0, 100, 100});
  button->AddComponent<PressRecorder>();
  AddImage("Label", button, {0, 0, 50, 50});
  Down({10, 10});
  EXPECT_EQ(Take(), "b:enter b:down ");
  EXPECT_TRUE(system_->IsPointerOver(0));
  EXPECT_FALSE(system_->IsPointerOver(1));
  // Moving from the button's label to the button itself must raise no events.
  Move({80, 80});
  EXPECT_EQ(Take(), "");
  Up();
  EXPECT_EQ(Take(), "b:up b:click b:exit ");
  EXPECT_FALSE(system_->IsPointerOver(0));

  Down({10, 10});
  Move({200, 200});
  EXPECT_EQ(Take(), "b:enter b:down b:exit ");
  Up();
  EXPECT_EQ(Take(), "b:up ");

  Down({10, 10});
  GetService<Input>().Queue(TouchEvent{0, TouchAction::Cancel});
  RunFrames(1);
  EXPECT_EQ(Take(), "b:enter b:down b:up b:exit ");
}

TEST_F(EventSystemTest, DoubleClickDoesNotPressANewElement) {
  AddImage("a", canvas_, {0, 0, 100, 100})->AddComponent<PressRecorder>();
  Tap({50, 50});
  AddImage("b", canvas_, {0, 0, 100, 100})->AddComponent<PressRecorder>();
  Take();
  const auto tap = [this](const glm::vec2& place) {
    RunFrames(1, 0.4);
    Tap(place);
    return Take();
  };
  EXPECT_EQ(tap({52, 50}), "b:enter b:exit ");
  EXPECT_EQ(tap({52, 50}), "b:enter b:down b:up b:click b:exit ")
      << "The third click comes late enough after the first one, so it must count.";
  AddImage("c", canvas_, {0, 0, 100, 100})->AddComponent<PressRecorder>();
  EXPECT_EQ(tap({90, 50}), "c:enter c:down c:up c:click c:exit ")
      << "A click in another place must count.";

  AddImage("d", canvas_, {100, 0, 100, 100})->AddComponent<PressRecorder>();
  Tap({95, 50});
  Take();
  Tap({105, 50});
  EXPECT_EQ(Take(), "d:enter d:down d:up d:click d:exit ")
      << "A click on the element next to it must count.";

  // The second press of a double click also counts as accidental if the target of the first one has
  // disappeared, so that it would hit the world behind.
  Destroy(canvas_);
  RunFrames(1, 0.1);
  Down({105, 50});
  EXPECT_TRUE(system_->FindPointer(0)->isAccidental);
  Up();
}

TEST_F(EventSystemTest, TapOnNothingCanBeRepeatedAtOnce) {
  Tap({50, 50});
  AddImage("a", canvas_, {0, 0, 100, 100})->AddComponent<PressRecorder>();
  Tap({50, 50});
  EXPECT_EQ(Take(), "a:enter a:down a:up a:click a:exit ");
  // If the first tap has hit something in the world and opened a menu, the second one must not
  // press that menu.
  Tap({150, 50});
  system_->RecordPress(canvas_, {150, 50});
  AddImage("b", canvas_, {100, 0, 100, 100})->AddComponent<PressRecorder>();
  Tap({150, 50});
  EXPECT_EQ(Take(), "b:enter b:exit ");
}

TEST_F(EventSystemTest, ListDisabledByThePressGetsNoDrag) {
  const Ref<SceneObject> list = AddImage("l", canvas_, {0, 0, 200, 200});
  const Ref<DragRecorder> drag = list->AddComponent<DragRecorder>();
  AddImage("b", list, {0, 0, 100, 100})->AddComponent<PressRecorder>()->onDown = [drag] {
    drag->SetEnabled(false);
  };
  Down({10, 10});
  Move({60, 60});
  EXPECT_EQ(Take(), "b:enter b:down ");
  Up();
  EXPECT_EQ(Take(), "b:up b:click b:exit ");
}

TEST_F(EventSystemTest, DragCancelsThePressOfAnotherObject) {
  const Ref<SceneObject> list = AddImage("l", canvas_, {0, 0, 200, 200});
  list->AddComponent<DragRecorder>();
  AddImage("b", list, {0, 0, 100, 100})->AddComponent<PressRecorder>();
  Down({10, 10});
  Move({19, 10});
  EXPECT_EQ(Take(), "b:enter b:down l:announce ");
  Move({20, 10});
  EXPECT_EQ(Take(), "l:begin b:up l:drag ");
  Move({21, 10});
  Up();
  EXPECT_EQ(Take(), "l:drag l:end b:exit ");
}

TEST_F(EventSystemTest, MouseHoversClicksAndScrolls) {
  AddImage("b", canvas_, {0, 0, 100, 100})->AddComponent<PressRecorder>();
  AddImage("l", canvas_, {100, 0, 100, 100})->AddComponent<DragRecorder>();
  Input& input = GetService<Input>();
  const auto run = [this, &input](InputEvent event) {
    input.Queue(event);
    RunFrames(1);
    return Take();
  };
  EXPECT_EQ(run(MouseMoveEvent{{10, 10}}), "b:enter ");
  EXPECT_TRUE(system_->IsPointerOver());
  EXPECT_EQ(run(ButtonEvent{InputButton::MouseLeft, true}), "b:down ");
  EXPECT_EQ(run(ButtonEvent{InputButton::MouseLeft, false}), "b:up b:click ");
  EXPECT_EQ(run(MouseMoveEvent{{110, 10}}), "b:exit ");
  EXPECT_EQ(run(MouseScrollEvent{{0, 1}}), "l:scroll ");
  // A finger replaces the mouse, and leaves no pointer behind when it is lifted.
  Tap({10, 10});
  RunFrames(1);
  EXPECT_EQ(Take(), "b:enter b:down b:up b:click b:exit ");
  EXPECT_FALSE(system_->IsPointerOver());
}

TEST_F(EventSystemTest, HandlerCanDisableTheInputModule) {
  const Ref<PressRecorder> recorder =
      AddImage("b", canvas_, {0, 0, 100, 100})->AddComponent<PressRecorder>();
  const Ref<StandaloneInputModule> module = system_->GetComponent<StandaloneInputModule>();
  recorder->onDown = [&module] { module->SetEnabled(false); };
  Down({10, 10});
  EXPECT_EQ(Take(), "b:enter b:down b:up b:exit ");
  Up();
  module->SetEnabled(true);
  RunFrames(1);
  EXPECT_FALSE(system_->IsPointerOver(0));
  EXPECT_EQ(Take(), "");
}

TEST_F(EventSystemTest, FirstEventSystemStaysCurrent) {
  const Ref<EventSystem> first = system_;
  StartEventSystem();
  AddImage("b", canvas_, {0, 0, 100, 100})->AddComponent<PressRecorder>();
  EXPECT_EQ(EventSystem::GetCurrent(), first);
  Down({10, 10});
  EXPECT_EQ(Take(), "b:enter b:down ");
  Destroy(first->GetSceneObject());
  RunFrames(1);
  EXPECT_EQ(EventSystem::GetCurrent(), system_);
  // The press ends without a click.
  EXPECT_EQ(Take(), "b:up b:exit ");
}

}  // namespace EventSystemTests
}  // namespace engine
