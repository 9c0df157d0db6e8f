#include "engine/ui/canvas.h"

#include "engine/platform/screen.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/image.h"
#include "engine/ui/rect_mask.h"
#include "tests/application_fixture.h"

namespace engine {
namespace CanvasTests {

class CanvasTest : public tests::ApplicationFixture {
 protected:
  CanvasTest() {
    Screen& screen = GetService<Screen>();
    screen.width = 400;
    screen.height = 800;
    StartEmptyScene();
    canvas_ = Add<Canvas>("Canvas", nullptr);
  }

  template <typename Class>
  Ref<Class> Add(const char* name, const Ref<SceneObject>& parent) {
    const Ref<SceneObject> object = GetService<Scenes>().CreateObject(name);
    object->AddComponent<RectTransform>();
    if (parent) {
      object->SetParent(parent, KeepPose::Local);
    }
    return object->AddComponent<Class>();
  }

  using Names = std::vector<std::string>;

  // Returns the names of the graphics that the canvas draws, in drawing order.
  Names GetDrawnNames() const {
    Names names;
    for (const CanvasItem& item : canvas_->GetItems()) {
      names.push_back(item.graphic->GetName());
    }
    return names;
  }

  Ref<Canvas> canvas_;
};

TEST_F(CanvasTest, RootCanvasCoversTheScaledScreen) {
  // The screen has 400 by 800 pixels, so the canvas has 200 by 400 units.
  canvas_->SetScaleFactor(2);
  // The image covers the lower half of the canvas.
  const Ref<Image> image = Add<Image>("Image", canvas_->GetSceneObject());
  image->GetRectTransform()->SetAnchorMin({0, 0});
  image->GetRectTransform()->SetAnchorMax({1, 0.5f});
  image->GetRectTransform()->SetSizeDelta({0, 0});
  RunFrames(1);
  EXPECT_EQ(image->GetRectTransform()->GetRectangle().Size(), glm::vec2(200, 200));
  // The world coordinates are pixels. Meshes are measured from the middle of their element.
  constexpr std::size_t upperRight = 2;
  EXPECT_EQ(image->GetRectTransform()->GetWorldCorners()[upperRight], glm::vec3(400, 400, 0));
  ASSERT_EQ(image->GetMesh().vertices.size(), 4u);
  EXPECT_EQ(image->GetMesh().vertices[upperRight].position, glm::vec3(100, 100, 0));

  // A change of the screen size resizes the canvas, the image and its mesh.
  GetService<Screen>().height = 1000;
  RunFrames(1);
  EXPECT_EQ(image->GetRectTransform()->GetRectangle().Size(), glm::vec2(200, 250));
  EXPECT_EQ(image->GetMesh().vertices[upperRight].position, glm::vec3(100, 125, 0));
}

TEST_F(CanvasTest, DrawsVisibleItemsInTreeOrder) {
  const Ref<SceneObject> root = canvas_->GetSceneObject();
  const Ref<Image> panel = Add<Image>("panel", root);
  const Ref<Image> button = Add<Image>("button", root);
  Add<Image>("icon", panel->GetSceneObject());
  EXPECT_EQ(GetDrawnNames(), (Names{"panel", "icon", "button"}));
  button->GetSceneObject()->SetSiblingIndex(0);
  EXPECT_EQ(GetDrawnNames(), (Names{"button", "panel", "icon"}));
  panel->GetSceneObject()->SetActive(false);
  EXPECT_EQ(GetDrawnNames(), (Names{"button"}));
  panel->GetSceneObject()->SetActive(true);
  button->SetEnabled(false);
  EXPECT_EQ(GetDrawnNames(), (Names{"panel", "icon"}));
}

TEST_F(CanvasTest, ItemsInheritFadingAndClipping) {
  const Ref<Image> panel = Add<Image>("panel", canvas_->GetSceneObject());
  Add<Image>("icon", panel->GetSceneObject());
  // Let the canvas list its items now, so that the changes below have to update the list.
  EXPECT_EQ(GetDrawnNames(), (Names{"panel", "icon"}));
  panel->GetSceneObject()->AddComponent<CanvasGroup>()->SetAlpha(0.5f);
  const Ref<RectMask> mask = canvas_->GetSceneObject()->AddComponent<RectMask>();
  ASSERT_EQ(canvas_->GetItems().size(), 2u);
  for (const CanvasItem& item : canvas_->GetItems()) {
    EXPECT_EQ(item.groupAlpha, 0.5f);
    EXPECT_EQ(item.clip, &*mask);
  }
  // The panel's group must also fade a canvas below it that is drawn separately.
  const Ref<Canvas> separate = Add<Canvas>("separate", panel->GetSceneObject());
  separate->SetOverridesSorting(true);
  Add<Image>("hint", separate->GetSceneObject());
  for (const float alpha : {0.5f, 0.0f}) {
    panel->GetComponent<CanvasGroup>()->SetAlpha(alpha);
    EXPECT_EQ(separate->GetItems().at(0).groupAlpha, alpha);
  }
}

TEST_F(CanvasTest, DisabledInnerCanvasHidesItsChildren) {
  const Ref<SceneObject> root = canvas_->GetSceneObject();
  const Ref<Canvas> innerCanvas = Add<Canvas>("inner canvas", root);
  Add<Image>("inner", innerCanvas->GetSceneObject());
  Add<Image>("outer", root);
  EXPECT_EQ(GetDrawnNames(), (Names{"inner", "outer"}));
  innerCanvas->SetEnabled(false);
  EXPECT_EQ(GetDrawnNames(), (Names{"outer"}));
  innerCanvas->SetEnabled(true);
  EXPECT_EQ(GetDrawnNames(), (Names{"inner", "outer"}));
}

TEST_F(CanvasTest, NoticesAddedAndRemovedGraphicsBelowPlainObjects) {
  // An object without a RectTransform doesn't tell the canvas that its children have changed.
  const Ref<SceneObject> plain = GetService<Scenes>().CreateObject("Plain");
  plain->SetParent(canvas_->GetSceneObject(), KeepPose::Local);
  const Ref<Image> image = Add<Image>("image", plain);
  EXPECT_EQ(GetDrawnNames(), (Names{"image"}));
  image->GetSceneObject()->SetParent(nullptr);
  EXPECT_EQ(GetDrawnNames(), Names{});
  image->GetSceneObject()->SetParent(plain);
  EXPECT_EQ(GetDrawnNames(), (Names{"image"}));
}

TEST_F(CanvasTest, MaskIsClippedByTheEnabledMaskAbove) {
  const auto addMask = [this](const Ref<SceneObject>& parent, float width) {
    const Ref<RectMask> mask = Add<RectMask>("Mask", parent);
    mask->GetTransform().As<RectTransform>()->SetSizeDelta({width, width});
    return mask;
  };
  constexpr float outerWidth = 50;
  constexpr float middleWidth = 20;
  constexpr float innerWidth = 100;
  const Ref<RectMask> outer = addMask(canvas_->GetSceneObject(), outerWidth);
  const Ref<RectMask> middle = addMask(outer->GetSceneObject(), middleWidth);
  const Ref<RectMask> inner = addMask(middle->GetSceneObject(), innerWidth);
  EXPECT_EQ(inner->GetClipRectangle().width, middleWidth);
  middle->SetEnabled(false);
  EXPECT_EQ(inner->GetClipRectangle().width, outerWidth);
  // The outer mask doesn't clip a canvas that overrides its sorting, so only the inner mask's own
  // size counts.
  middle->GetSceneObject()->AddComponent<Canvas>()->SetOverridesSorting(true);
  EXPECT_EQ(inner->GetClipRectangle().width, innerWidth);
}

TEST_F(CanvasTest, RebuildsOnlyChangedGraphics) {
  const Ref<Image> changed = Add<Image>("changed", canvas_->GetSceneObject());
  const Ref<Image> unchanged = Add<Image>("unchanged", canvas_->GetSceneObject());
  RunFrames(2);
  const int changedVersion = changed->GetMeshVersion();
  const int unchangedVersion = unchanged->GetMeshVersion();
  // Several changes in one frame cause a single rebuild.
  changed->SetColour(black);
  changed->SetColour(white);
  RunFrames(2);
  EXPECT_EQ(changed->GetMeshVersion(), changedVersion + 1);
  EXPECT_EQ(unchanged->GetMeshVersion(), unchangedVersion);
}

}  // namespace CanvasTests
}  // namespace engine
