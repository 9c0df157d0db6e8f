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

  static inline std::string hook;
  static inline std::function<void(Actor&)> act;
  static inline int created = 0;
  static inline int destroyed = 0;
  static inline int acted = 0;

  void OnCreated() override {
    EXPECT_FALSE(isCreated_);
    isCreated_ = true;
    ++created;
    Run("created");
  }
  void OnEnabled() override {
    EXPECT_TRUE(isCreated_ && !isEnabled_);
    isEnabled_ = true;
    Run("enabled");
  }
  void OnStart() override {
    EXPECT_TRUE(isEnabled_);
    Run("start");
  }
  Routine OnStartRoutine() override { return Work(Ref<Actor>(this)); }
  void OnFixedStep() override { Run("fixed"); }
  void OnFrame() override {
    EXPECT_TRUE(isEnabled_);
    Run("frame");
  }
  void OnLateFrame() override { Run("late"); }
  void OnDisabled() override {
    EXPECT_TRUE(isEnabled_);
    isEnabled_ = false;
    Run("disabled");
  }
  void OnDestroyed() override {
    EXPECT_TRUE(isCreated_ && !isEnabled_);
    isCreated_ = false;
    ++destroyed;
    Run("destroyed");
  }
  void OnApplicationPause(bool) override { Run("pause"); }
  void OnParentChanged() override { Run("parent"); }
  void OnChildrenChanged() override { Run("children"); }

  static Routine Work(Ref<Actor> actor) {
    while (true) {
      actor->Run("routine");
      co_await NextFrame();
    }
  }

 private:
  void Run(const std::string& name) {
    if (name == hook && acted < 3) {
      ++acted;
      act(*this);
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

TEST_F(ComponentLifeTest, HooksCanSafelyChangeOrDestroyTheirObject) {
  struct Action {
    std::string name;
    std::function<void(Actor&)> act;
  };
  static Ref<SceneObject> inactive;
  const Action actions[] = {
      {"destroy the object now",
       [](Actor& actor) { GetService<ObjectHeap>().DestroyNow(actor.GetSceneObject()); }},
      {"destroy the component now",
       [](Actor& actor) { GetService<ObjectHeap>().DestroyNow(Ref<Object>(&actor)); }},
      {"destroy the parent now",
       [](Actor& actor) {
         GetService<ObjectHeap>().DestroyNow(actor.GetSceneObject()->GetParent());
       }},
      {"destroy later", [](Actor& actor) { Destroy(actor.GetSceneObject()); }},
      {"deactivate", [](Actor& actor) { actor.GetSceneObject()->SetActive(false); }},
      {"deactivate and activate",
       [](Actor& actor) {
         actor.GetSceneObject()->SetActive(false);
         actor.GetSceneObject()->SetActive(true);
       }},
      {"disable and enable",
       [](Actor& actor) {
         actor.SetEnabled(false);
         actor.SetEnabled(true);
       }},
      {"move below an inactive parent",
       [](Actor& actor) { actor.GetSceneObject()->SetParent(inactive); }},
      {"become a root", [](Actor& actor) { actor.GetSceneObject()->SetParent(nullptr); }},
      {"add another", [](Actor& actor) { actor.GetSceneObject()->AddComponent<Actor>(); }},
      {"add a child",
       [](Actor& actor) {
         const Ref<SceneObject> child = CreateObject("Child");
         child->AddComponent<Actor>();
         child->SetParent(actor.GetSceneObject());
       }},
      {"copy itself below the parent",
       [](Actor& actor) {
         Instantiate(actor.GetSceneObject(), actor.GetSceneObject()->GetParent());
       }},
      {"start a routine",
       [](Actor& actor) { actor.StartRoutine(Actor::Work(Ref<Actor>(&actor))); }},
      {"throw", [](Actor&) { throw FormatError("broken"); }},
  };
  Scenes& scenes = GetService<Scenes>();
  const std::size_t before = GetService<ObjectHeap>().GetObjectCount();
  for (const Action& action : actions) {
    for (const char* hook : {"created", "enabled", "start", "fixed", "frame", "late", "routine",
                             "pause", "parent", "children", "disabled", "destroyed"}) {
      for (const bool destroysComponentOnly : {false, true}) {
        SCOPED_TRACE(action.name + " in " + hook);
        Actor::hook = hook;
        Actor::act = action.act;
        Actor::created = Actor::destroyed = Actor::acted = 0;
        const std::shared_ptr<Scene> scene = scenes.CreateScene("Stage");
        scenes.SetActive(scene);
        inactive = CreateObject("Inactive");
        inactive->SetActive(false);
        const Ref<SceneObject> parent = CreateObject("Parent");
        const Ref<SceneObject> object = CreateObject();
        object->SetParent(parent);
        const Ref<Actor> actor = object->AddComponent<Actor>();
        RunFrames(2);
        if (object) {
          CreateObject("Child")->SetParent(object);
        }
        if (object) {
          object->SetParent(CreateObject("Second parent"));
        }
        application_.SetPaused(true);
        if (destroysComponentOnly) {
          Destroy(actor);
        }
        RunFrames(3);
        scenes.Unload(scene);
        RunFrames(3);
        // Objects that the last hooks have created are in the remaining scene.
        while (!scenes.GetAllRoots().empty()) {
          GetService<ObjectHeap>().DestroyNow(scenes.GetAllRoots().front());
        }
        EXPECT_GT(Actor::acted, 0);
        EXPECT_EQ(Actor::created, Actor::destroyed);
        RunFrames(3);
        EXPECT_EQ(GetService<ObjectHeap>().GetObjectCount(), before);
      }
    }
  }
  // Only the thrown error and impossible actions may be reported.
  for (const std::string& exception : TakeExceptions()) {
    EXPECT_TRUE(exception.find("broken") != std::string::npos ||
                exception.find("destroyed") != std::string::npos ||
                exception.find("not active") != std::string::npos)
        << exception;
  }
}

TEST_F(ComponentLifeTest, DestroyedObjectCannotReturnToTheScene) {
  const Ref<SceneObject> object = CreateObject();
  const Ref<SceneObject> other = CreateObject();
  GetService<ObjectHeap>().DestroyNow(object);
  EXPECT_THROW(object->SetParent(other), InvalidOperationError);
  EXPECT_THROW(GetService<Scenes>().KeepAcrossScenes(object), InvalidOperationError);
  EXPECT_THROW(object->AddComponent<Actor>(), InvalidOperationError);
  EXPECT_EQ(other->GetChildCount(), 0u);
}

class TreeListener : public Component {
 public:
  ENGINE_BASES(TreeListener, Component);

  void OnParentChanged() override { ++parentChanges; }
  void OnChildrenChanged() override { ++childrenChanges; }

  int parentChanges = 0;
  int childrenChanges = 0;
};

TEST_F(ComponentLifeTest, NotifiesComponentsOfParentAndChildChanges) {
  const Ref<SceneObject> first = CreateObject();
  const Ref<SceneObject> second = CreateObject();
  const Ref<SceneObject> child = CreateObject();
  const Ref<TreeListener> above = first->AddComponent<TreeListener>();
  const Ref<TreeListener> below = child->AddComponent<TreeListener>();
  const auto expectAbove = [&above](int changes) {
    EXPECT_EQ(std::exchange(above->childrenChanges, 0), changes);
  };
  child->SetParent(first);
  expectAbove(1);
  EXPECT_EQ(below->parentChanges, 1);
  first->SetParent(second);
  expectAbove(0);
  EXPECT_EQ(below->parentChanges, 2);

  const Ref<SceneObject> copy = Instantiate(child, first);
  expectAbove(1);
  EXPECT_EQ(copy->GetComponent<TreeListener>()->parentChanges, 0);
  copy->SetSiblingIndex(9);
  expectAbove(0);
  copy->SetSiblingIndex(0);
  expectAbove(1);
  GetService<ObjectHeap>().DestroyNow(copy);
  expectAbove(1);
  child->SetParent(nullptr);
  expectAbove(1);
  EXPECT_EQ(below->parentChanges, 3);
}

TEST_F(ComponentLifeTest, ParentScaledToZeroKeepsChildPositionsFinite) {
  const Ref<SceneObject> parent = CreateObject();
  parent->GetTransform()->SetLocalPosition({1, 0, 0});
  parent->GetTransform()->SetLocalScale({0, 2, 1});
  const Ref<SceneObject> child = CreateObject();
  child->GetTransform()->SetPosition({5, 4, 3});
  child->SetParent(parent);
  EXPECT_EQ(child->GetTransform()->GetLocalPosition(), glm::vec3(0, 2, 3));
}

class LastingAsset : public DataAsset {
 public:
  static void Describe(TypeBuilder<LastingAsset>& type) { type.Base<DataAsset>(); }
  void OnDisabled() override {
    GetService<ObjectHeap>().DestroyNow(Ref<Object>(this));
    ++ended;
    if (ended == 1) {
      CreateDataAsset<LastingAsset>();
    }
  }
  static inline int ended = 0;
};

TEST(ApplicationEnd, RunsTheFinalHooksOfEveryObject) {
  LastingAsset::ended = 0;
  {
    Application application;
    CreateDataAsset<LastingAsset>();
  }
  // The last hook of the first asset has created the second one.
  EXPECT_EQ(LastingAsset::ended, 2);
}

}  // namespace ComponentLifeTests
}  // namespace engine
