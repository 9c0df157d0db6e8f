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

  std::string GetOrder() const {
    std::string names;
    for (const CanvasItem& item : canvas_->GetItems()) {
      names += item.graphic->GetName();
    }
    return names;
  }

  Ref<Canvas> canvas_;
};

TEST_F(CanvasTest, RootCanvasCoversTheScaledScreen) {
  canvas_->SetScaleFactor(2);
  const Ref<Image> image = Add<Image>("A", canvas_->GetSceneObject());
  image->GetRectTransform()->SetAnchorMin({0, 0});
  image->GetRectTransform()->SetAnchorMax({1, 0.5f});
  image->GetRectTransform()->SetSizeDelta({0, 0});
  RunFrames(1);
  EXPECT_EQ(image->GetRectTransform()->GetRectangle().Size(), glm::vec2(200, 200));
  EXPECT_EQ(image->GetRectTransform()->GetWorldCorners()[2], glm::vec3(400, 400, 0));
  ASSERT_EQ(image->GetMesh().vertices.size(), 4u);
  EXPECT_EQ(image->GetMesh().vertices[2].position, glm::vec3(100, 100, 0));

  GetService<Screen>().height = 1000;
  RunFrames(1);
  EXPECT_EQ(image->GetRectTransform()->GetRectangle().Size(), glm::vec2(200, 250));
  EXPECT_EQ(image->GetMesh().vertices[2].position, glm::vec3(100, 125, 0));
}

TEST_F(CanvasTest, DrawsItemsInTreeOrder) {
  const Ref<SceneObject> root = canvas_->GetSceneObject();
  const Ref<Image> first = Add<Image>("a", root);
  const Ref<Image> second = Add<Image>("b", root);
  Add<Image>("c", first->GetSceneObject());
  EXPECT_EQ(GetOrder(), "acb");
  second->GetSceneObject()->SetSiblingIndex(0);
  EXPECT_EQ(GetOrder(), "bac");
  first->GetSceneObject()->SetActive(false);
  EXPECT_EQ(GetOrder(), "b");
  first->GetSceneObject()->SetActive(true);
  second->SetEnabled(false);
  EXPECT_EQ(GetOrder(), "ac");

  first->GetSceneObject()->AddComponent<CanvasGroup>()->SetAlpha(0.5f);
  const Ref<RectMask> mask = root->AddComponent<RectMask>();
  for (const CanvasItem& item : canvas_->GetItems()) {
    EXPECT_EQ(item.groupAlpha, 0.5f);
    EXPECT_EQ(item.clip, &*mask);
  }
}

TEST_F(CanvasTest, DisabledInnerCanvasHidesItsChildren) {
  const Ref<SceneObject> root = canvas_->GetSceneObject();
  const Ref<Canvas> inner = Add<Canvas>("inner", root);
  Add<Image>("a", inner->GetSceneObject());
  Add<Image>("b", root);
  EXPECT_EQ(GetOrder(), "ab");
  inner->SetEnabled(false);
  EXPECT_EQ(GetOrder(), "b");
  inner->SetEnabled(true);
  EXPECT_EQ(GetOrder(), "ab");
}

TEST_F(CanvasTest, ForgetsRemovedGraphicsBelowPlainObjects) {
  const Ref<SceneObject> plain = GetService<Scenes>().CreateObject("Plain");
  plain->SetParent(canvas_->GetSceneObject(), KeepPose::Local);
  const Ref<Image> image = Add<Image>("a", plain);
  EXPECT_EQ(GetOrder(), "a");
  image->GetSceneObject()->SetParent(nullptr);
  EXPECT_EQ(GetOrder(), "");
  image->GetSceneObject()->SetParent(plain);
  EXPECT_EQ(GetOrder(), "a");
}

TEST_F(CanvasTest, MaskIsClippedByTheEnabledMaskAbove) {
  const auto addMask = [this](const Ref<SceneObject>& parent, float width) {
    const Ref<RectMask> mask = Add<RectMask>("Mask", parent);
    mask->GetTransform().As<RectTransform>()->SetSizeDelta({width, width});
    return mask;
  };
  const Ref<RectMask> outer = addMask(canvas_->GetSceneObject(), 50);
  const Ref<RectMask> middle = addMask(outer->GetSceneObject(), 20);
  const Ref<RectMask> inner = addMask(middle->GetSceneObject(), 100);
  EXPECT_EQ(inner->GetClipRectangle().width, 20);
  middle->SetEnabled(false);
  EXPECT_EQ(inner->GetClipRectangle().width, 50);
  middle->GetSceneObject()->AddComponent<Canvas>()->SetOverridesSorting(true);
  EXPECT_EQ(inner->GetClipRectangle().width, 100);
}

TEST_F(CanvasTest, RebuildsOnlyChangedGraphics) {
  const Ref<Image> first = Add<Image>("a", canvas_->GetSceneObject());
  const Ref<Image> second = Add<Image>("b", canvas_->GetSceneObject());
  RunFrames(2);
  const int before = second->GetMeshVersion();
  const int version = first->GetMeshVersion();
  first->SetColour(black);
  first->SetColour(white);
  RunFrames(2);
  EXPECT_EQ(first->GetMeshVersion(), version + 1);
  EXPECT_EQ(second->GetMeshVersion(), before);
}

}  // namespace CanvasTests
}  // namespace engine
