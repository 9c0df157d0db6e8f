/*
 * Checks free functions that extend scene objects, transforms, paths, colours and interface
 * elements. The fixture starts an empty scene with one root object, and the tests build small
 * trees below it with Create and CreateElement. The expected numbers follow from simple sizes and
 * positions, so each can be worked out by hand. Functions that destroy objects need a frame before
 * their effect shows, while the others are checked right after the call.
 */
#include "framework/utilities/scene/scene_object_extensions.h"

#include "engine/platform/screen.h"
#include "engine/type/type_builder.h"
#include "engine/ui/layout/layout_group.h"
#include "engine/world/camera.h"
#include "framework/ui/layout/rect_transform_extensions.h"
#include "framework/utilities/maths/colour_extensions.h"
#include "tests/application_fixture.h"

namespace Brumbold::ExtensionMethods {
namespace SceneObjectExtensionsTests {

using engine::Ref;
using engine::SceneObject;

class SceneObjectExtensionsTest : public tests::ApplicationFixture {
 protected:
  // GoogleTest makes a new fixture for each test, so root_ has no children when a test begins.
  SceneObjectExtensionsTest() {
    StartEmptyScene();
    root_ = Create("Root");
  }

  // Without a parent, the object stays at the top level of the scene, as the root and the camera
  // do.
  static Ref<SceneObject> Create(const std::string& name, const Ref<SceneObject>& parent = {}) {
    const Ref<SceneObject> object = engine::GetService<engine::Scenes>().CreateObject(name);
    object->SetParent(parent);
    return object;
  }
  // Returns the transform rather than the object. To nest another element, a test gets the object
  // back with GetSceneObject().
  static Ref<engine::RectTransform> CreateElement(const std::string& name,
                                                  const Ref<SceneObject>& parent) {
    return Create(name, parent)->AddComponent<engine::RectTransform>();
  }

  Ref<SceneObject> root_;
};

TEST_F(SceneObjectExtensionsTest, DestroysOnlyTheOtherActiveChildrenOrAllChildren) {
  const Ref<SceneObject> kept = Create("Kept", root_);
  const Ref<SceneObject> hidden = Create("Hidden", root_);
  hidden->SetActive(false);
  const Ref<SceneObject> other = Create("Other", root_);
  // Each of the three children covers one case: the first is spared because it is listed, the
  // second because it is inactive, and only the third is destroyed.
  DestroyActiveChildren(root_->GetTransform(), {kept->GetTransform()});
  EXPECT_TRUE(other) << "Objects are only destroyed at the end of the frame.";
  RunFrames(1);
  EXPECT_FALSE(other);
  EXPECT_TRUE(kept && hidden);

  // This variant takes no exceptions and also removes the inactive child, so none of the two that
  // are left may survive.
  DestroyChildren(root_->GetTransform());
  RunFrames(1);
  EXPECT_EQ(root_->GetChildCount(), 0u);
}

TEST_F(SceneObjectExtensionsTest, FindsDescendantsByName) {
  const Ref<SceneObject> child = Create("Child", root_);
  const Ref<SceneObject> grandchild = Create("Grandchild", child);
  child->SetActive(false);
  // The inactive child lies between the root and the grandchild, so the search must also pass
  // through inactive objects.
  EXPECT_EQ(ReturnDecendantOfParent(root_, "Grandchild"), grandchild);
  EXPECT_FALSE(ReturnDecendantOfParent(root_, "Root")) << "An object isn't its own descendant.";
}

TEST_F(SceneObjectExtensionsTest, CanSetTheLayerOfAllDescendants) {
  const Ref<SceneObject> child = Create("Child", root_);
  const Ref<SceneObject> grandchild = Create("Grandchild", child);
  // Inactive objects must get the layer, too.
  child->SetActive(false);
  SetLayer(root_, 4, Children::Exclude);
  // Only the root gets layer 4. The grandchild keeps the default layer, 0.
  EXPECT_EQ(grandchild->GetLayer(), 0);
  SetLayer(root_, 5, Children::Include);
  EXPECT_EQ(grandchild->GetLayer(), 5);
}

TEST_F(SceneObjectExtensionsTest, RoundsDotProducts) {
  // The root isn't rotated, so its axes are those of the world and each dot product equals one
  // component of the vector: 0.9 becomes 1, -0.9 becomes -1 and 0.4 becomes 0.
  EXPECT_EQ(DotProduct(root_->GetTransform(), {0.9f, -0.9f, 0.4f}), glm::vec3(1, -1, 0));
}

TEST_F(SceneObjectExtensionsTest, TotalBoundsIncludeActiveChildren) {
  // Each collider is a cube with sides of length 1.
  const Ref<engine::Collider> collider = root_->AddComponent<engine::BoxCollider>();
  const Ref<SceneObject> child = Create("Child", root_);
  child->AddComponent<engine::BoxCollider>();
  child->GetTransform()->SetLocalPosition({3, 0, 0});
  EXPECT_EQ(TotalBounds(collider).Max(), glm::vec3(3.5f, 0.5f, 0.5f));
  child->SetActive(false);
  // Without the child, which reached from 2.5 to 3.5 along x, only the root's own cube is left. It
  // ends half a side from its centre.
  EXPECT_EQ(TotalBounds(collider).Max(), glm::vec3(0.5f));
}

TEST(NavigationPathExtensionsTest, AddsUpTheLengthOfAPath) {
  // The path goes 5 units along the ground, then 2 units up.
  engine::NavigationPath path{engine::NavigationPath::Status::Partial,
                              {{0, 0, 0}, {3, 0, 4}, {3, 2, 4}}};
  // A partial path counts like a complete one: 5 + 2 = 7.
  EXPECT_EQ(GetPathLength(path), 7);
  path.status = engine::NavigationPath::Status::Invalid;
  // The points are still there, but the status alone makes the length 0.
  EXPECT_EQ(GetPathLength(path), 0);
}

TEST_F(SceneObjectExtensionsTest, CreatesATextureOfOneColour) {
  const Ref<engine::Texture> texture = ToTex({1, 0, 0, 1});
  EXPECT_EQ(texture->GetWidth(), 2);
  // The texture is 2 pixels wide and has 4 pixels, so it is 2 x 2. A channel of 1 is stored as
  // 255.
  EXPECT_EQ(texture->GetPixels(), std::vector(4, engine::ByteColour{255, 0, 0, 255}));
}

TEST_F(SceneObjectExtensionsTest, CountsTheVisibleCornersOfAnElement) {
  engine::Screen& screen = engine::GetService<engine::Screen>();
  // On a square screen the camera sees as far to the side as it does upwards. With any other
  // shape, the counts below could differ.
  screen.width = 100;
  screen.height = 100;
  const Ref<engine::Camera> camera = Create("Camera")->AddComponent<engine::Camera>();
  camera->orthographic = true;
  // The camera sees 5 units in each direction. The element reaches 2 units from its centre.
  camera->orthographicSize = 5;
  const Ref<engine::RectTransform> element = CreateElement("Element", root_);
  element->SetSizeDelta({4, 4});
  EXPECT_TRUE(IsFullyVisibleFrom(element, camera));
  element->SetLocalPosition({5, 0, 0});
  // The element now spans 3 to 7 along x, and the view ends at 5. Its two left corners are inside.
  EXPECT_EQ(CountCornersVisibleFrom(element, camera), 2);
  EXPECT_TRUE(IsVisibleFrom(element, camera));
  element->SetLocalPosition({5, 5, 0});
  // Shifted along both axes, only the corner at (3, 3) is still inside.
  EXPECT_EQ(CountCornersVisibleFrom(element, camera), 1);
  element->SetLocalPosition({9, 0, 0});
  // The element begins at x = 7, beyond the edge of the view at 5.
  EXPECT_FALSE(IsVisibleFrom(element, camera));
}

TEST_F(SceneObjectExtensionsTest, SetsEachEdgeOfAnElement) {
  const Ref<engine::RectTransform> panel = CreateElement("Panel", root_);
  panel->SetSizeDelta({100, 100});
  const Ref<engine::RectTransform> element = CreateElement("Element", panel->GetSceneObject());
  // With the anchors in opposite corners of the panel, the element stretches with it, and its
  // offsets are the distances from the panel's edges.
  element->SetAnchorMin({0, 0});
  element->SetAnchorMax({1, 1});
  SetLeft(element, 1);
  SetRight(element, 2);
  SetTop(element, 3);
  SetBottom(element, 4);
  EXPECT_EQ(element->GetOffsetMin(), glm::vec2(1, 4));
  // These offsets are measured from the upper right corner, where inwards is negative. So the
  // distances 2 and 3 appear as -2 and -3.
  EXPECT_EQ(element->GetOffsetMax(), glm::vec2(-2, -3));
  EXPECT_EQ(element->GetRectangle().Size(), glm::vec2(100 - 1 - 2, 100 - 3 - 4));
}

// Moves its only child in the last step of the layout, as a real list may.
class ListGroup final : public engine::LayoutGroup {
 public:
  static constexpr float childDepth = 300;

  static void Describe(engine::TypeBuilder<ListGroup>& type) { type.Base<engine::LayoutGroup>(); }
  void SetLayoutHorizontal() override {}
  // The target gets its place only here, so the result of SnapTo shows whether the layout was
  // brought up to date before the target was measured.
  void SetLayoutVertical() override {
    GetSceneObject()->GetChild(0)->GetTransform()->SetLocalPosition({0, -childDepth, 0});
  }
};

TEST_F(SceneObjectExtensionsTest, SnapToScrollsToTheTargetUnlessItIsNear) {
  // SnapTo doesn't receive the margin, so this must equal the one it uses itself.
  constexpr float margin = 50;
  constexpr float seekRange = 1;
  const Ref<engine::RectTransform> view = CreateElement("View", root_);
  const Ref<engine::RectTransform> content = CreateElement("Content", view->GetSceneObject());
  const Ref<engine::RectTransform> target = CreateElement("Target", content->GetSceneObject());
  content->GetSceneObject()->AddComponent<ListGroup>();
  // SnapTo leaves two margins above the target, so that the player also sees what comes before it.
  const glm::vec2 withTwoMargins(0, ListGroup::childDepth - 2 * margin);
  SnapTo(view, content, target, seekRange);
  EXPECT_EQ(content->GetAnchoredPosition(), withTwoMargins);
  // The content is at 200 now, 50 units from the place with one margin and thus far outside
  // seekRange. So SnapTo calculates its goal again, and must get 200 and not add to the present
  // position.
  SnapTo(view, content, target, seekRange);
  EXPECT_EQ(content->GetAnchoredPosition(), withTwoMargins)
      << "The second call must change nothing.";

  // One margin is enough if the target is already there, give or take seekRange.
  const glm::vec2 withOneMargin(0, ListGroup::childDepth - margin);
  // This is 249.5, only 0.5 away from 300 - 50 = 250 and so within the seekRange of 1.
  const glm::vec2 nearlyOneMargin = withOneMargin - glm::vec2(0, 0.5f * seekRange);
  content->SetAnchoredPosition(nearlyOneMargin);
  SnapTo(view, content, target, seekRange);
  EXPECT_EQ(content->GetAnchoredPosition(), nearlyOneMargin) << "The content must not move.";
}

TEST_F(SceneObjectExtensionsTest, SnapToTopScrollsBackToTheStart) {
  const Ref<engine::RectTransform> view = CreateElement("View", root_);
  const Ref<engine::RectTransform> content = CreateElement("Content", view->GetSceneObject());
  // A positive y means that the content is scrolled down its list, as with the 200 that SnapTo
  // sets for a target 300 units below the top.
  content->SetAnchoredPosition({0, 250});
  SnapToTop(view, content);
  EXPECT_EQ(content->GetAnchoredPosition(), glm::vec2(0, 0));
}

}  // namespace SceneObjectExtensionsTests
}  // namespace Brumbold::ExtensionMethods
