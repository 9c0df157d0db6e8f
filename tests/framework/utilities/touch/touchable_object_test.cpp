/*
 * Feeds finger events into the input service and checks how behaviours linked to TouchableObject
 * components react. A test builds boxes from authored JSON, registers them with the TouchManager,
 * queues Down, Move and Up events at chosen places, and runs a frame after each event so that the
 * manager handles it. Results show up in counters and hit lists inside small behaviours, or in
 * notifications that lambdas record. The fixture sets up the scene, the manager and the main
 * camera before each test.
 */
#include "framework/utilities/touch/touchable_object.h"

#include "engine/assets/authored_data.h"
#include "engine/assets/instantiate.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/scene_manager.h"
#include "framework/kernel/scene_notifications.h"
#include "framework/utilities/touch/touchable_behaviour.h"
#include "framework/utilities/touch/touchable_object_notifications.h"
#include "tests/framework/manager_fixture.h"

namespace Brumbold {
namespace TouchableObjectTests {

// Gate and IronGate form a chain of three classes with EngineBehaviour, for the tests that publish
// touches under a base class. Neither is an ITouchableBehaviour, so those tests observe touches
// through notifications.
class Gate : public EngineBehaviour {
 public:
  static void Describe(engine::TypeBuilder<Gate>& type) { type.Base<EngineBehaviour>(); }
};

class IronGate final : public Gate {
 public:
  static void Describe(engine::TypeBuilder<IronGate>& type) { type.Base<Gate>(); }
};

class Bell final : public EngineBehaviour, public ITouchableBehaviour {
 public:
  static void Describe(engine::TypeBuilder<Bell>& type) {
    type.Base<EngineBehaviour>().Base<ITouchableBehaviour>();
  }
  void OnTouched() override { ++rings; }

  int rings = 0;
};

class Drum final : public EngineBehaviour, public ITouchableBehaviourExtended {
 public:
  static void Describe(engine::TypeBuilder<Drum>& type) {
    type.Base<EngineBehaviour>().Base<ITouchableBehaviourExtended>();
  }
  void OnTouched(const TouchableBehaviourData& data) override {
    hits.push_back(data.raycastHit.point);
  }

  std::vector<glm::vec3> hits;
};

// The camera looks along z at boxes in a row: one unit is 100 pixels, with x = 0 in the middle.
class TouchableObjectTest : public tests::ManagerFixture {
 protected:
  TouchableObjectTest() {
    StartScene<TouchManager>();
    touches_ = &Get<TouchManager>();
    const engine::Ref<engine::SceneObject> eye =
        engine::GetService<engine::Scenes>().CreateObject("Camera");
    eye->SetTag("MainCamera");
    eye->GetTransform()->SetPosition({0, 0, -10});
    const engine::Ref<engine::Camera> camera = eye->AddComponent<engine::Camera>();
    // In an orthographic view, the distance to a box doesn't change where it appears. The size of
    // 9.6 belongs to the 960 pixels in Send: 960 / 9.6 gives 100 pixels per unit.
    camera->orthographic = true;
    camera->orthographicSize = 9.6f;
  }

  // Creates a box with this behaviour. `members` are further members of its TouchableObject.
  template <typename Behaviour>
  static engine::Ref<Behaviour> Build(const std::string& members = "") {
    // "#Box" refers back to the object itself, so its own collider and behaviour are linked. The
    // further members are pasted right after the last one, so the string must be empty or begin
    // with a comma.
    const std::string text =
        R"({"object": {"name": "Box", "components": [{"type": "BoxCollider"}, {"type": ")" +
        engine::TypeOf<Behaviour>().GetFullName() +
        R"("}, {"type": "TouchableObject", "colliders": ["#Box"], "linkedBehaviour": "#Box")" +
        members + "}]}}";
    const engine::Ref<engine::SceneObject> box =
        engine::Instantiate(engine::AuthoredData::CreateResource("box", engine::ParseJson(text))
                                .As<engine::SceneObject>());
    return box->GetComponent<Behaviour>();
  }
  template <typename Behaviour>
  engine::Ref<Behaviour> Create(float x, const std::string& members = "", int layer = 0) {
    const engine::Ref<Behaviour> behaviour = Build<Behaviour>(members);
    behaviour->GetTransform()->SetPosition({x, 0, 0});
    behaviour->GetSceneObject()->SetLayer(layer);
    touches_->RegisterAsset(behaviour);
    return behaviour;
  }

  static void Send(engine::TouchAction action, float x) {
    // Each event starts with the same 0, so that Down, Move and Up belong to one finger. The
    // position is in pixels: x = 2.2 gives 540 + 220 = 760. The event is only queued, so a frame
    // must run before its effect can be checked.
    engine::TouchEvent event{0, action};
    event.contact.position = {540 + 100 * x, 960};
    engine::GetService<engine::Input>().Queue(event);
  }
  void Tap(float x) {
    Send(engine::TouchAction::Down, x);
    RunFrames(1, 0.01);
    Send(engine::TouchAction::Up, x);
    RunFrames(1, 0.01);
  }

  struct Listener : NotificationManagement::INotificationListener {};

  TouchManager* touches_;
};

TEST_F(TouchableObjectTest, ATapReachesTheBehaviourUnderIt) {
  // Both objects are boxes with a width of 1, at x = 0 and x = 2.
  const engine::Ref<Bell> bell = Create<Bell>(0);
  const engine::Ref<Drum> drum = Create<Drum>(2);
  constexpr float besideBoth = 4;
  // The bell covers x from -0.5 to 0.5 and the drum from 1.5 to 2.5. So 0 hits the bell, 2.2 hits
  // the drum beside its middle, and 4 hits nothing.
  Tap(0);
  Tap(2.2f);
  Tap(besideBoth);
  EXPECT_EQ(bell->rings, 1);
  ASSERT_EQ(drum->hits.size(), 1u);
  const glm::vec3 pointOnTheFrontOfTheDrum(2.2f, 0, -0.5f);
  EXPECT_LT(glm::distance(drum->hits[0], pointOnTheFrontOfTheDrum), 1e-3f);
}

TEST_F(TouchableObjectTest, AnObjectReactsUntilItIsDeregistered) {
  const engine::Ref<Bell> bell = Create<Bell>(0);
  Tap(0);
  EXPECT_EQ(bell->rings, 1);
  touches_->DeregisterAsset(bell->GetSceneObject());
  Tap(0);
  EXPECT_EQ(bell->rings, 1);
}

TEST_F(TouchableObjectTest, AFingerThatMovesDoesNotTapAnObject) {
  const engine::Ref<Bell> bell = Create<Bell>(0);
  constexpr float besideTheBell = 4;
  constexpr float atTheBellsEdge = 0.4f;
  constexpr float middleOfTheBell = 0;
  // From 4, the finger goes down beside the bell and slides onto it. From 0.4, it goes down on the
  // bell, which ends at 0.5, and stays on it, but it moves by 40 pixels, which is too far for a
  // tap.
  for (const float start : {besideTheBell, atTheBellsEdge}) {
    Send(engine::TouchAction::Down, start);
    RunFrames(1);
    Send(engine::TouchAction::Move, middleOfTheBell);
    RunFrames(1);
    Send(engine::TouchAction::Up, middleOfTheBell);
    RunFrames(1);
  }
  EXPECT_EQ(bell->rings, 0);
  Tap(middleOfTheBell);
  EXPECT_EQ(bell->rings, 1);
}

TEST_F(TouchableObjectTest, ReactsOnlyToTheAuthoredKindOfTouch) {
  constexpr float x1 = 0;
  constexpr float x2 = 2;
  constexpr float x3 = 4;
  // The first bell reacts when the finger goes down, the second when a finger lifts over it, even
  // if it went down elsewhere, and the third needs pressure. They are 2 units apart, so no touch
  // hits two of them.
  const engine::Ref<Bell> onTouch = Create<Bell>(x1, R"(, "validTouchPhase": "Began")");
  const engine::Ref<Bell> onLift = Create<Bell>(x2, R"(, "doesNotRequireSingleTapAndLift": true)");
  const engine::Ref<Bell> onPressure = Create<Bell>(x3, R"(, "touchMode": "Pressure")");
  Send(engine::TouchAction::Down, x1);
  RunFrames(1);
  EXPECT_EQ(onTouch->rings, 1);
  // Lift the same finger over the second bell. This is no tap.
  Send(engine::TouchAction::Move, x2);
  RunFrames(1);
  Send(engine::TouchAction::Up, x2);
  RunFrames(1);
  EXPECT_EQ(onLift->rings, 1);
  Tap(x3);
  EXPECT_EQ(onPressure->rings, 0) << "The device doesn't measure pressure.";
}

TEST_F(TouchableObjectTest, ADoubleTapNeedsTwoTapsInQuickSuccession) {
  const engine::Ref<Bell> bell = Create<Bell>(0, R"(, "requiresDoubleTap": true)");
  // Lifts the finger at this time, and returns how often the bell has rung so far.
  const auto tapAt = [&](double time) {
    constexpr double tapDuration = 0.02;
    const double now = engine::GetService<engine::FrameTime>().preciseTime;
    // One long frame fills the time before the tap. For tapAt(1.2) after tapAt(1.0), it lasts 1.2
    // - 0.02 - 1.0 = 0.18 s, and the two frames of 0.01 s in Tap add the rest. The times must
    // therefore rise by more than 0.02 s from call to call.
    RunFrames(1, time - tapDuration - now);
    Tap(0);
    return bell->rings;
  };
  // Counted from the lift at 1.0, the next taps come after 0.2 s, 0.3 s and 0.5 s. The last one is
  // over the limit of 0.4 s and starts anew at 1.5, so the tap at 1.6 completes a pair after 0.1
  // s.
  EXPECT_EQ(tapAt(1.0), 0);
  EXPECT_EQ(tapAt(1.2), 1);
  EXPECT_EQ(tapAt(1.3), 2) << "Each further tap counts within 0.4 s of the first.";
  EXPECT_EQ(tapAt(1.5), 2) << "This tap is too late, so it begins a new double tap.";
  EXPECT_EQ(tapAt(1.6), 3);
}

TEST_F(TouchableObjectTest, FindsTouchedObjectsOnlyOnTheirLayers) {
  // The mask of layer 3 is 8, and the mask of layer 4 is 16.
  const engine::Ref<Bell> front = Create<Bell>(0, R"(, "touchLayerMask": 8)", 3);
  const engine::Ref<Bell> back = Create<Bell>(0, R"(, "touchLayerMask": 16)", 4);
  back->GetTransform()->SetPosition({0, 0, 5});
  Tap(0);
  EXPECT_EQ(front->rings, 1);
  EXPECT_EQ(back->rings, 1) << "The front bell is on another layer, so it must not be in the way.";

  // Only the mask changes, and the front bell stays on layer 3. A search on layer 4 can't find it,
  // but still finds the back bell.
  front->GetComponent<TouchableObject>()->SetTouchLayerMask(16);
  Tap(0);
  EXPECT_EQ(front->rings, 1) << "The front bell is no longer searched for on its own layer.";
  EXPECT_EQ(back->rings, 2);
}

TEST_F(TouchableObjectTest, PublishesTouchesForTheBehavioursClassOrABaseClass) {
  // All handlers append to one list, so comparing the whole list also proves that no other handler
  // ran. It has to be cleared between taps for this.
  std::vector<std::string> published;
  Listener listener;
  touches_->Listen<NotificationTouchableObjectTouched<IronGate>>(
      listener, [&](const auto& touched) {
        EXPECT_TRUE(touched.touchLinkedBehaviour.template As<IronGate>());
        published.push_back("IronGate touched");
      });
  touches_->Listen<NotificationTouchableObjectTouched<Gate>>(
      listener, [&](const auto&) { published.push_back("Gate touched"); });
  // The notification for a finger that goes down uses the same class as the one for a touch.
  touches_->Listen<NotificationTouchDownOnTouchableObject<EngineBehaviour>>(
      listener, [&](const auto&) { published.push_back("Finger down on EngineBehaviour"); });

  const std::string baseClass = R"(, "castEventToParentClass": true)";
  // Without a parentClassName, the touch is published for the direct base class, Gate. With the
  // name, it goes up to that class, here two levels.
  Create<IronGate>(0);
  Create<IronGate>(2, baseClass);
  Create<IronGate>(4, baseClass + R"(, "parentClassName": "EngineBehaviour")");
  // The touches at x = 0, 2 and 4 are published for IronGate, its base class Gate, and the base
  // class of Gate.
  Tap(0);
  EXPECT_EQ(published, std::vector<std::string>{"IronGate touched"});
  published.clear();
  Tap(2);
  EXPECT_EQ(published, std::vector<std::string>{"Gate touched"});
  published.clear();
  Tap(4);
  EXPECT_EQ(published, std::vector<std::string>{"Finger down on EngineBehaviour"});
}

TEST_F(TouchableObjectTest, ReportsAnUnknownBaseClass) {
  // "gate" is wrong, because the base class is called "Gate". The touchable object is called "Box".
  Create<IronGate>(0, R"(, "castEventToParentClass": true, "parentClassName": "gate")");
  Tap(0);
  const std::vector<std::string> errors = TakeExceptions();
  ASSERT_FALSE(errors.empty());
  EXPECT_NE(errors[0].find("Class: 'Box' does not have a parent: 'gate' within its hierarchy"),
            std::string::npos)
      << errors[0];
}

TEST_F(TouchableObjectTest, ATouchHandlerCanUnregisterOtherObjects) {
  // Two touchable objects share the same collider and the same bell.
  const engine::Ref<Bell> bell = Create<Bell>(0);
  const engine::Ref<TouchableObject> second =
      bell->GetSceneObject()->AddComponent<TouchableObject>();
  second->SetLinkedBehaviour(bell);
  second->AddColliderLink(bell->GetComponent<engine::Collider>());
  touches_->RegisterManagedBehaviour(second);
  Tap(0);
  EXPECT_EQ(bell->rings, 2);

  Listener listener;
  touches_->Listen<NotificationTouchDownOnTouchableObject<Bell>>(listener, [&](const auto&) {
    // The first call destroys the object.
    if (second) {
      // This runs while the manager is still handling the finger that goes down, so it must cope
      // with an object that disappears in the middle. The tap then adds one ring to the 2 from
      // before, instead of two.
      touches_->UnregisterTouchableObject(*second);
    }
  });
  Tap(0);
  EXPECT_EQ(bell->rings, 3) << "Only the first touchable object must still ring the bell.";
}

TEST_F(TouchableObjectTest, RegistersAssetSceneObjectsUntilTheNextScene) {
  StartScene<TouchManager, SceneManager>();
  const engine::Ref<Bell> bell = Build<Bell>();
  touches_->Trigger(NotificationAssetSceneLoaded(Get<SceneManager>().CreateScene(
      "Assets", SceneManager::Persistence::UntilShutdown, {bell->GetSceneObject()})));
  Tap(0);
  EXPECT_EQ(bell->rings, 1);
  // The asset scene was created with UntilShutdown, so the bell outlives this scene start and its
  // counter can still be read.
  StartScene<TouchManager, SceneManager>();
  Tap(0);
  EXPECT_EQ(bell->rings, 1) << "The bell still exists, but it is no longer registered.";
}

TEST_F(TouchableObjectTest, IgnoresCollidersOfNestedTouchableObjects) {
  engine::Scenes& scenes = engine::GetService<engine::Scenes>();
  const auto createCollider = [&scenes](const engine::Ref<engine::SceneObject>& parent) {
    const engine::Ref<engine::SceneObject> object = scenes.CreateObject("Part");
    object->AddComponent<engine::SphereCollider>();
    object->SetParent(parent);
    return object;
  };
  // The outer touchable object has the root's collider and that of the root's inactive child. The
  // other two colliders belong to the inner touchable object.
  const engine::Ref<engine::SceneObject> root = createCollider(nullptr);
  createCollider(root)->SetActive(false);
  const engine::Ref<engine::SceneObject> inner = createCollider(root);
  createCollider(inner)->SetActive(false);
  const engine::Ref<TouchableObject> outerTouchable = root->AddComponent<TouchableObject>();
  // Marks where the search for the outer object's colliders stops. Without this component it would
  // collect all 4 instead of 2, so it has to be there before the search.
  inner->AddComponent<TouchableObject>();
  outerTouchable->CacheAllChildColliders();
  EXPECT_EQ(outerTouchable->GetColliders().size(), 2u);
  outerTouchable->EnableColliders(false);
  EXPECT_FALSE(root->GetComponent<engine::Collider>()->IsEnabled());
  EXPECT_TRUE(inner->GetComponent<engine::Collider>()->IsEnabled());
}

}  // namespace TouchableObjectTests
}  // namespace Brumbold
