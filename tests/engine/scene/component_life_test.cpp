/*
 * Checks that components get their hooks in a valid order, and that objects are cleaned up, even
 * when a hook destroys, moves, copies or disables things. Each HookActionTest passes one action to
 * ExpectEveryHookCanRun, which runs it in twelve different places and with two ways to end an
 * actor's life, while Actor checks the order and counts its own instances. The other tests cover
 * destroyed objects, the tree changes that a TreeListener receives, and the hooks at the end of
 * the application. Actor and LastingAsset keep static state, which must be reset before each use.
 */
#include <functional>
#include <string>
#include <vector>

#include "engine/assets/data_asset.h"
#include "engine/assets/instantiate.h"
#include "engine/base/object_heap.h"
#include "engine/scene/component.h"
#include "engine/scene/routine.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"
#include "tests/application_fixture.h"

namespace engine {
namespace ComponentLifeTests {

// Runs an action inside one of its hooks, and checks that all hooks are still called in the right
// order.
class Actor : public Component {
 public:
  static void Describe(TypeBuilder<Actor>& type) { type.Base<Component>(); }

  // These are shared by all actors, because the action may create more of them.
  static inline std::string hookWithAction;
  static inline std::function<void(Actor&)> action;
  static inline int actionCount = 0;
  static inline int createdCount = 0;
  static inline int destroyedCount = 0;

  void OnCreated() override {
    EXPECT_FALSE(isCreated_);
    // The state changes before the action runs, here and in the other hooks. The action may
    // disable or destroy this actor at once, and the hooks called inside it check these flags.
    isCreated_ = true;
    ++createdCount;
    ActIn("OnCreated");
  }
  void OnEnabled() override {
    // An actor can be enabled many times in its life, but each time after the first needs an
    // OnDisabled in between.
    EXPECT_TRUE(isCreated_ && !isEnabled_);
    isEnabled_ = true;
    ActIn("OnEnabled");
  }
  void OnStart() override {
    EXPECT_TRUE(isEnabled_);
    ActIn("OnStart");
  }
  Routine OnStartRoutine() override { return ActInEveryFrame(Ref<Actor>(this)); }
  void OnFixedStep() override { ActIn("OnFixedStep"); }
  void OnFrame() override {
    EXPECT_TRUE(isEnabled_);
    ActIn("OnFrame");
  }
  void OnLateFrame() override { ActIn("OnLateFrame"); }
  void OnDisabled() override {
    EXPECT_TRUE(isEnabled_);
    // Cleared before the action, because an action that enables the actor again leads to
    // OnEnabled, which expects the flag to be false.
    isEnabled_ = false;
    ActIn("OnDisabled");
  }
  void OnDestroyed() override {
    // An enabled actor must get OnDisabled before it is destroyed. Clearing isCreated_ below makes
    // a second OnDestroyed fail this check.
    EXPECT_TRUE(isCreated_ && !isEnabled_);
    isCreated_ = false;
    ++destroyedCount;
    ActIn("OnDestroyed");
  }
  void OnApplicationPause(bool) override { ActIn("OnApplicationPause"); }
  void OnParentChanged() override { ActIn("OnParentChanged"); }
  void OnChildrenChanged() override { ActIn("OnChildrenChanged"); }

  // Static, with a Ref as its parameter, because a coroutine keeps copies of its parameters. A
  // member function would only keep a plain this pointer while it waits between frames.
  static Routine ActInEveryFrame(Ref<Actor> actor) {
    while (true) {
      actor->ActIn("routine");
      co_await NextFrame();
    }
  }

 private:
  void ActIn(const std::string& hook) {
    // Without a limit, actors whose action creates another actor would never end.
    constexpr int maxActionCount = 3;
    if (hook == hookWithAction && actionCount < maxActionCount) {
      // Counts before the action runs, because the action can lead back here through another
      // actor. If each new actor adds the next one, the first three act and the fourth does
      // nothing. An action that throws is counted, too.
      ++actionCount;
      action(*this);
    }
  }

  bool isCreated_ = false;
  bool isEnabled_ = false;
};

class ComponentLifeTest : public tests::ApplicationFixture {
 protected:
  ComponentLifeTest() { StartEmptyScene(); }

  static Ref<SceneObject> CreateObject(const std::string& name = "Object") {
    return GetService<Scenes>().CreateObject(name);
  }
};

// Tests that every hook can run a certain action, even if it destroys or changes the hook's object.
class HookActionTest : public ComponentLifeTest {
 protected:
  void ExpectEveryHookCanRun(const std::function<void(Actor&)>& action) {
    // Taken before anything is created, so that the count after each run shows whether some object
    // was left behind.
    const std::size_t objectCount = GetService<ObjectHeap>().GetObjectCount();
    for (const char* const hook :
         {"OnCreated", "OnEnabled", "OnStart", "OnFixedStep", "OnFrame", "OnLateFrame", "routine",
          "OnApplicationPause", "OnParentChanged", "OnChildrenChanged", "OnDisabled",
          "OnDestroyed"}) {
      // After ComponentDestroyed, the actor's object lives on until the scene is unloaded. With
      // SceneUnloaded, the actor is still there when its whole scene goes away.
      for (const End end : {End::ComponentDestroyed, End::SceneUnloaded}) {
        SCOPED_TRACE(hook);
        SCOPED_TRACE(end == End::ComponentDestroyed ? "component destroyed" : "scene unloaded");
        Actor::hookWithAction = hook;
        Actor::action = action;
        Actor::actionCount = 0;
        Actor::createdCount = 0;
        Actor::destroyedCount = 0;
        RunThroughAllHooks(end);
        // Without this check, a hook that is never called would pass the test without running the
        // action.
        EXPECT_GT(Actor::actionCount, 0) << "The hook was not called.";
        // Includes the actors that the action itself has added or copied.
        EXPECT_EQ(Actor::createdCount, Actor::destroyedCount);
        EXPECT_EQ(GetService<ObjectHeap>().GetObjectCount(), objectCount)
            << "The memory of all destroyed objects must be freed.";
      }
    }
    // Exceptions from hooks don't reach this method directly. They are collected over all runs and
    // checked here, and any message that IsExpected doesn't know fails the test.
    for (const std::string& exception : TakeExceptions()) {
      EXPECT_TRUE(IsExpected(exception)) << exception;
    }
  }

  // Every run replaces this object, so actions must read the member when they run instead of
  // keeping an earlier value.
  Ref<SceneObject> inactiveObject_;

 private:
  // How an actor's life ends.
  enum class End { ComponentDestroyed, SceneUnloaded };

  // Creates an actor in a new scene, makes the engine call each of its hooks, and destroys
  // everything again.
  void RunThroughAllHooks(End end) {
    Scenes& scenes = GetService<Scenes>();
    const std::shared_ptr<Scene> scene = scenes.CreateScene("Stage");
    // New objects go to the active scene, so this must come before the calls of CreateObject.
    scenes.SetActive(scene);
    inactiveObject_ = CreateObject("Inactive");
    inactiveObject_->SetActive(false);
    const Ref<SceneObject> parent = CreateObject("Parent");
    const Ref<SceneObject> object = CreateObject();
    // Happens before the actor is added, so this change doesn't reach its OnParentChanged. The
    // move to the second parent below is there for that.
    object->SetParent(parent);
    const Ref<Actor> actor = object->AddComponent<Actor>();
    // Gives the start, fixed step, frame and late frame hooks and the routine time to run.
    RunFrames(2);
    // The action may already have destroyed the object.
    if (object) {
      CreateObject("Child")->SetParent(object);
    }
    // Needs its own check, because adding the child calls OnChildrenChanged, whose action may have
    // destroyed the object just now.
    if (object) {
      object->SetParent(CreateObject("Second parent"));
    }
    application_.SetPaused(true);
    if (end == End::ComponentDestroyed) {
      Destroy(actor);
    }
    // Destroy only takes effect at the end of a frame, so the actor needs frames to go before the
    // scene is unloaded.
    RunFrames(3);
    scenes.Unload(scene);
    RunFrames(3);
    // Objects that the last hooks have created are in the remaining scene.
    while (!scenes.GetAllRoots().empty()) {
      // Asks for the roots again each time, because hooks that run during the destruction can add
      // or remove roots. The loop still ends, because the number of actions is limited.
      GetService<ObjectHeap>().DestroyNow(scenes.GetAllRoots().front());
    }
    // The memory of destroyed objects is only freed after further frames.
    RunFrames(3);
  }

  // Some actions are impossible in some hooks, such as starting a routine on an inactive object.
  static bool IsExpected(const std::string& exception) {
    return exception.find("thrown by the action") != std::string::npos ||
           exception.find("destroyed") != std::string::npos ||
           exception.find("not active") != std::string::npos;
  }
};

TEST_F(HookActionTest, HooksCanDestroyTheirObject) {
  ExpectEveryHookCanRun(
      [](Actor& actor) { GetService<ObjectHeap>().DestroyNow(actor.GetSceneObject()); });
}

TEST_F(HookActionTest, HooksCanDestroyTheirComponent) {
  ExpectEveryHookCanRun(
      [](Actor& actor) { GetService<ObjectHeap>().DestroyNow(Ref<Object>(&actor)); });
}

TEST_F(HookActionTest, HooksCanDestroyTheParent) {
  // The parent takes its children with it, so this also destroys the actor whose hook is running.
  ExpectEveryHookCanRun([](Actor& actor) {
    GetService<ObjectHeap>().DestroyNow(actor.GetSceneObject()->GetParent());
  });
}

TEST_F(HookActionTest, HooksCanDestroyTheirObjectAtTheEndOfTheFrame) {
  // Unlike with DestroyNow, the object still exists when the action returns, and goes only after
  // the current hook has finished.
  ExpectEveryHookCanRun([](Actor& actor) { Destroy(actor.GetSceneObject()); });
}

TEST_F(HookActionTest, HooksCanDeactivateTheirObject) {
  ExpectEveryHookCanRun([](Actor& actor) { actor.GetSceneObject()->SetActive(false); });
}

TEST_F(HookActionTest, HooksCanDeactivateAndActivateTheirObject) {
  // The hooks for both changes can run inside the current hook. In OnDisabled, the action even
  // leads to OnDisabled again, until the limit in ActIn stops it.
  ExpectEveryHookCanRun([](Actor& actor) {
    actor.GetSceneObject()->SetActive(false);
    actor.GetSceneObject()->SetActive(true);
  });
}

TEST_F(HookActionTest, HooksCanDisableAndEnableTheirComponent) {
  ExpectEveryHookCanRun([](Actor& actor) {
    actor.SetEnabled(false);
    actor.SetEnabled(true);
  });
}

TEST_F(HookActionTest, HooksCanMoveTheirObjectBelowAnInactiveOne) {
  // The object's own active state isn't touched. It becomes inactive through its new parent.
  ExpectEveryHookCanRun(
      [this](Actor& actor) { actor.GetSceneObject()->SetParent(inactiveObject_); });
}

TEST_F(HookActionTest, HooksCanRemoveTheirObjectFromItsParent) {
  ExpectEveryHookCanRun([](Actor& actor) { actor.GetSceneObject()->SetParent(nullptr); });
}

TEST_F(HookActionTest, HooksCanAddAComponent) {
  // The new component is an actor as well, so it can run the same action in its own hook.
  ExpectEveryHookCanRun([](Actor& actor) { actor.GetSceneObject()->AddComponent<Actor>(); });
}

TEST_F(HookActionTest, HooksCanAddAChild) {
  ExpectEveryHookCanRun([](Actor& actor) {
    // The child gets its actor before its parent, so the new actor sees a change of parent, too.
    const Ref<SceneObject> child = CreateObject("Child");
    child->AddComponent<Actor>();
    child->SetParent(actor.GetSceneObject());
  });
}

TEST_F(HookActionTest, HooksCanCopyTheirObject) {
  // The copy contains an actor of its own and is placed next to the original, under the same
  // parent.
  ExpectEveryHookCanRun([](Actor& actor) {
    Instantiate(actor.GetSceneObject(), actor.GetSceneObject()->GetParent());
  });
}

TEST_F(HookActionTest, HooksCanStartRoutines) {
  ExpectEveryHookCanRun(
      [](Actor& actor) { actor.StartRoutine(Actor::ActInEveryFrame(Ref<Actor>(&actor))); });
}

TEST_F(HookActionTest, HooksCanThrow) {
  // The text must match the one that IsExpected looks for.
  ExpectEveryHookCanRun([](Actor&) { throw FormatError("thrown by the action"); });
}

TEST_F(ComponentLifeTest, DestroyedObjectCannotReturnToTheScene) {
  const Ref<SceneObject> object = CreateObject();
  const Ref<SceneObject> other = CreateObject();
  GetService<ObjectHeap>().DestroyNow(object);
  // The memory of destroyed objects stays valid for another frame, so these calls are possible.
  EXPECT_THROW(object->SetParent(other), InvalidOperationError);
  // The rejected call must not leave the destroyed object among the children.
  EXPECT_EQ(other->GetChildCount(), 0u);
  EXPECT_THROW(GetService<Scenes>().KeepAcrossScenes(object), InvalidOperationError);
}

TEST_F(ComponentLifeTest, DestroyedObjectCannotGetComponents) {
  const Ref<SceneObject> object = CreateObject();
  GetService<ObjectHeap>().DestroyNow(object);
  EXPECT_THROW(object->AddComponent<Actor>(), InvalidOperationError);
}

// Counts the changes in the tree that its hooks report.
class TreeListener : public Component {
 public:
  ENGINE_BASES(TreeListener, Component);

  void OnParentChanged() override { ++parentChanges; }
  void OnChildrenChanged() override { ++childrenChanges; }

  int parentChanges = 0;
  int childrenChanges = 0;
};

TEST_F(ComponentLifeTest, ReportsNewParentsOfTheObjectAndItsAncestors) {
  const Ref<SceneObject> parent = CreateObject();
  const Ref<SceneObject> object = CreateObject();
  const Ref<TreeListener> listener = object->AddComponent<TreeListener>();
  object->SetParent(parent);
  EXPECT_EQ(listener->parentChanges, 1);
  parent->SetParent(CreateObject("Grandparent"));
  // The object still has the same parent. A new parent further up counts as well, because it
  // changes what lies above the object.
  EXPECT_EQ(listener->parentChanges, 2);
  object->SetParent(nullptr);
  EXPECT_EQ(listener->parentChanges, 3);
}

TEST_F(ComponentLifeTest, DoesNotReportTheFirstParentOfACopy) {
  const Ref<SceneObject> original = CreateObject();
  original->AddComponent<TreeListener>();
  // The parent is passed to Instantiate, so it is part of creating the copy and not a later
  // change.
  const Ref<SceneObject> copy = Instantiate(original, CreateObject("Parent"));
  EXPECT_EQ(copy->GetComponent<TreeListener>()->parentChanges, 0);
}

TEST_F(ComponentLifeTest, ReportsAddedAndRemovedChildren) {
  const Ref<SceneObject> parent = CreateObject();
  const Ref<TreeListener> listener = parent->AddComponent<TreeListener>();
  const Ref<SceneObject> child = CreateObject();
  child->SetParent(parent);
  EXPECT_EQ(listener->childrenChanges, 1);
  const Ref<SceneObject> copy = Instantiate(child, parent);
  // A copy that is created directly below the parent counts as one added child, just like a child
  // that is moved there.
  EXPECT_EQ(listener->childrenChanges, 2);
  GetService<ObjectHeap>().DestroyNow(copy);
  EXPECT_EQ(listener->childrenChanges, 3);
  child->SetParent(nullptr);
  EXPECT_EQ(listener->childrenChanges, 4);
}

TEST_F(ComponentLifeTest, DoesNotReportChildrenWhenTheirParentMoves) {
  const Ref<SceneObject> parent = CreateObject();
  CreateObject("Child")->SetParent(parent);
  // Added after the child, so the counter doesn't include the child's arrival.
  const Ref<TreeListener> listener = parent->AddComponent<TreeListener>();
  parent->SetParent(CreateObject("Grandparent"));
  EXPECT_EQ(listener->childrenChanges, 0);
}

TEST_F(ComponentLifeTest, ReportsANewOrderOfChildren) {
  const Ref<SceneObject> parent = CreateObject();
  CreateObject("First")->SetParent(parent);
  const Ref<SceneObject> last = CreateObject("Last");
  last->SetParent(parent);
  const Ref<TreeListener> listener = parent->AddComponent<TreeListener>();
  // An index that is too high means the last place, where the object already is.
  last->SetSiblingIndex(9);
  EXPECT_EQ(listener->childrenChanges, 0);
  // Moves the object from index 1 to index 0. One call is one change, although both children get a
  // new index.
  last->SetSiblingIndex(0);
  EXPECT_EQ(listener->childrenChanges, 1);
}

// The first of these assets creates a second one when it is destroyed.
class LastingAsset : public DataAsset {
 public:
  static void Describe(TypeBuilder<LastingAsset>& type) { type.Base<DataAsset>(); }
  void OnDisabled() override {
    // Has no effect, because the asset is already being destroyed.
    GetService<ObjectHeap>().DestroyNow(Ref<Object>(this));
    ++disabledCount;
    // Only the first asset creates another one. Otherwise each asset would create the next, and
    // the application would never finish ending.
    if (disabledCount == 1) {
      CreateDataAsset<LastingAsset>();
    }
  }
  static inline int disabledCount = 0;
};

TEST(ApplicationEnd, RunsTheFinalHooksOfEveryObject) {
  LastingAsset::disabledCount = 0;
  {
    // The inner block destroys the application before the counter is checked.
    Application application;
    CreateDataAsset<LastingAsset>();
  }
  EXPECT_EQ(LastingAsset::disabledCount, 2)
      << "The OnDisabled hook of the first asset creates a second one, which needs its hook, too.";
}

}  // namespace ComponentLifeTests
}  // namespace engine
