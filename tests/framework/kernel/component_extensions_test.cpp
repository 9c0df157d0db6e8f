/*
 * Checks the helpers that tell whether an object has a component and that search its parents for
 * one. The fixture provides a parent with one child. The type is given both as a template argument
 * and as a runtime type object, and the two forms must agree.
 */
#include "framework/kernel/component_extensions.h"

#include "engine/scene/transform.h"
#include "framework/kernel/scene_nested_object.h"
#include "tests/application_fixture.h"

namespace Brumbold::ComponentExtensions {
namespace ComponentExtensionsTests {

// Has an object below another one.
class ComponentExtensionsTest : public tests::ApplicationFixture {
 protected:
  ComponentExtensionsTest() {
    StartEmptyScene();
    engine::Scenes& scenes = engine::GetService<engine::Scenes>();
    parent_ = scenes.CreateObject("Parent");
    child_ = scenes.CreateObject("Child");
    child_->SetParent(parent_);
  }

  const engine::Type& nestedObjectType_ = engine::TypeOf<SceneNestedObject>();
  engine::Ref<engine::SceneObject> parent_;
  engine::Ref<engine::SceneObject> child_;
};

TEST_F(ComponentExtensionsTest, TellsWhetherAnObjectHasAComponent) {
  // HasComponent takes any component of the object in question.
  const engine::Component& component = *parent_->GetTransform();
  EXPECT_FALSE(HasComponent(component, nestedObjectType_));
  EXPECT_FALSE(HasComponent<SceneNestedObject>(component));
  parent_->AddComponent<SceneNestedObject>();
  EXPECT_TRUE(HasComponent(component, nestedObjectType_));
  EXPECT_TRUE(HasComponent<SceneNestedObject>(component));
}

TEST_F(ComponentExtensionsTest, FindsTheNearestComponentInParents) {
  const engine::Ref<SceneNestedObject> own = child_->AddComponent<SceneNestedObject>();
  const engine::Ref<SceneNestedObject> inherited = parent_->AddComponent<SceneNestedObject>();
  EXPECT_EQ(GetComponentInParent<SceneNestedObject>(*own, IncludeSelf::Yes), own);
  EXPECT_EQ(GetComponentInParent(*own, nestedObjectType_, IncludeSelf::Yes), own);
  // The search starts at the parent now, so the component on the child is passed over, although it
  // is the nearest.
  EXPECT_EQ(GetComponentInParent<SceneNestedObject>(*own, IncludeSelf::No), inherited);
  EXPECT_EQ(GetComponentInParent(*own, nestedObjectType_, IncludeSelf::No), inherited);
}

TEST_F(ComponentExtensionsTest, ReturnsNothingIfNoParentHasTheComponent) {
  // Only the child has the component, so a search that leaves out the child must end in null
  // rather than return the starting component.
  const engine::Ref<SceneNestedObject> own = child_->AddComponent<SceneNestedObject>();
  EXPECT_EQ(GetComponentInParent<SceneNestedObject>(*own, IncludeSelf::No), nullptr);
  EXPECT_EQ(GetComponentInParent(*own, nestedObjectType_, IncludeSelf::No), nullptr);

  // A root object has no parent at all.
  child_->SetParent(nullptr);
  EXPECT_EQ(GetComponentInParent<SceneNestedObject>(*own, IncludeSelf::No), nullptr);
}

}  // namespace ComponentExtensionsTests
}  // namespace Brumbold::ComponentExtensions
