#include "framework/kernel/component_extensions.h"

#include "engine/scene/transform.h"
#include "framework/kernel/scene_nested_object.h"
#include "tests/application_fixture.h"

namespace Brumbold::ComponentExtensions {
namespace ComponentExtensionsTests {

class ComponentExtensionsTest : public tests::ApplicationFixture {};

TEST_F(ComponentExtensionsTest, FindsTheNearestComponentInParents) {
  StartEmptyScene();
  engine::Scenes& scenes = engine::GetService<engine::Scenes>();
  const engine::Type& type = engine::TypeOf<SceneNestedObject>();
  const engine::Ref<engine::SceneObject> top = scenes.CreateObject("Top");
  const engine::Ref<engine::SceneObject> bottom = scenes.CreateObject("Bottom");
  const engine::Ref<SceneNestedObject> below = bottom->AddComponent<SceneNestedObject>();
  EXPECT_EQ(GetComponentInParent<SceneNestedObject>(*below, IncludeSelf::No), nullptr);
  bottom->SetParent(top);
  EXPECT_EQ(GetComponentInParent(*below, type, IncludeSelf::No), nullptr);
  EXPECT_FALSE(HasComponent(*top->GetTransform(), type));

  const engine::Ref<SceneNestedObject> above = top->AddComponent<SceneNestedObject>();
  EXPECT_TRUE(HasComponent(*top->GetTransform(), type));
  EXPECT_TRUE(HasComponent<SceneNestedObject>(*top->GetTransform()));
  for (const IncludeSelf includeSelf : {IncludeSelf::No, IncludeSelf::Yes}) {
    const auto& expected = includeSelf == IncludeSelf::Yes ? below : above;
    EXPECT_EQ(GetComponentInParent<SceneNestedObject>(*below, includeSelf), expected);
    EXPECT_EQ(GetComponentInParent(*below, type, includeSelf), expected);
  }
}

}  // namespace ComponentExtensionsTests
}  // namespace Brumbold::ComponentExtensions
