#include "engine/ui/rect_transform.h"

#include "engine/assets/instantiate.h"
#include "engine/base/object_heap.h"
#include "engine/maths/rotation.h"
#include "tests/application_fixture.h"

namespace engine {
namespace RectTransformTests {

class SizeListener : public Component {
 public:
  ENGINE_BASES(SizeListener, Component);

  void OnRectTransformChanged() override {
    ++heard;
    // The rectangle is already up to date when the hook runs.
    width = GetTransform().As<RectTransform>()->GetRectangle().width;
    if (onChange) {
      onChange();
    }
  }

  int heard = 0;
  float width = 0;
  std::function<void()> onChange;
};

class RectTransformTest : public tests::ApplicationFixture {
 protected:
  RectTransformTest() { StartEmptyScene(); }

  static Ref<RectTransform> Create(const std::string& name, const Ref<RectTransform>& parent) {
    const Ref<SceneObject> object = GetService<Scenes>().CreateObject(name);
    const Ref<RectTransform> element = object->AddComponent<RectTransform>();
    if (parent) {
      object->SetParent(parent->GetSceneObject(), KeepPose::Local);
    }
    return element;
  }
};

TEST_F(RectTransformTest, KeepsItsDistanceFromTheAnchors) {
  const Ref<RectTransform> panel = Create("Panel", nullptr);
  panel->SetSizeDelta({400, 200});
  const Ref<RectTransform> bar = Create("Bar", panel);
  bar->SetAnchorMin({0, 1});
  bar->SetAnchorMax({1, 1});
  bar->SetOffsetMin({10, -30});
  bar->SetOffsetMax({-20, 0});
  const Ref<RectTransform> icon = Create("Icon", bar);
  icon->SetAnchorMin({1, 0.5f});
  icon->SetAnchorMax({1, 0.5f});

  // The panel reaches from (-200, -100) to (200, 100). The bar is 30 units high and at its upper
  // edge, 10 units from the left and 20 from the right. The icon is at the right end of the bar.
  EXPECT_EQ(bar->GetRectangle().Size(), glm::vec2(400 - 10 - 20, 30));
  constexpr std::size_t lowerLeft = 0;
  constexpr std::size_t upperRight = 2;
  EXPECT_EQ(bar->GetWorldCorners()[lowerLeft], glm::vec3(-200 + 10, 100 - 30, 0));
  EXPECT_EQ(bar->GetWorldCorners()[upperRight], glm::vec3(200 - 20, 100, 0));
  EXPECT_EQ(icon->GetPosition(), glm::vec3(180, 85, 0));

  // Now the panel reaches from (-300, -50) to (300, 50).
  panel->SetSizeDelta({600, 100});
  EXPECT_EQ(bar->GetRectangle().Size(), glm::vec2(570, 30));
  EXPECT_EQ(bar->GetOffsetMin(), glm::vec2(10, -30));
  EXPECT_EQ(icon->GetPosition(), glm::vec3(280, 35, 0));

  // The icon also keeps its new distance after it was moved. The bar is 10 units higher afterwards.
  icon->SetPosition({0, 0, 5});
  EXPECT_EQ(icon->GetAnchoredPosition(), glm::vec2(-280, -35));
  panel->SetSizeDelta({600, 120});
  EXPECT_EQ(icon->GetPosition(), glm::vec3(0, 10, 5));
}

TEST_F(RectTransformTest, NotifiesComponentsOncePerSizeChange) {
  const Ref<RectTransform> panel = Create("Panel", nullptr);
  const Ref<RectTransform> bar = Create("Bar", panel);
  bar->SetAnchorMin({0, 0});
  bar->SetAnchorMax({1, 1});
  // The icon has a fixed size.
  const Ref<RectTransform> icon = Create("Icon", bar);
  const auto panelListener = panel->GetSceneObject()->AddComponent<SizeListener>();
  const auto barListener = bar->GetSceneObject()->AddComponent<SizeListener>();
  const auto iconListener = icon->GetSceneObject()->AddComponent<SizeListener>();

  panel->SetSizeDelta({100, 50});
  // These calls don't change any size.
  panel->SetSizeDelta({100, 50});
  panel->SetAnchoredPosition({7, 7});
  EXPECT_EQ(panelListener->heard, 1);
  EXPECT_EQ(barListener->heard, 1);
  EXPECT_EQ(barListener->width, 100);
  EXPECT_EQ(iconListener->heard, 0);
}

TEST_F(RectTransformTest, HookCanDestroyAnObjectBeforeThatObjectIsNotified) {
  const Ref<RectTransform> panel = Create("Panel", nullptr);
  const Ref<RectTransform> bar = Create("Bar", panel);
  bar->SetAnchorMin({0, 0});
  bar->SetAnchorMax({1, 1});
  const auto panelListener = panel->GetSceneObject()->AddComponent<SizeListener>();
  const auto barListener = bar->GetSceneObject()->AddComponent<SizeListener>();
  panel->SetSizeDelta({100, 50});
  EXPECT_EQ(panelListener->heard, 1);
  EXPECT_EQ(barListener->heard, 1);

  panelListener->onChange = [&] { GetService<ObjectHeap>().DestroyNow(bar->GetSceneObject()); };
  panel->SetSizeDelta({200, 50});
  EXPECT_EQ(panelListener->heard, 2);
  // The members of a destroyed object can still be read in the same frame.
  EXPECT_EQ(barListener->heard, 1);
}

TEST_F(RectTransformTest, NewParentCanChangeTheSizeButNotThePosition) {
  const Ref<RectTransform> panel = Create("Panel", nullptr);
  panel->SetSizeDelta({200, 50});
  panel->SetAnchoredPosition({7, 7});
  // The bar is as wide as the right half of its parent. Without a parent, its width is 0.
  const Ref<RectTransform> bar = Create("Bar", nullptr);
  bar->SetAnchorMin({0.5f, 0.5f});
  bar->SetAnchorMax({1, 0.5f});
  const auto listener = bar->GetSceneObject()->AddComponent<SizeListener>();
  bar->GetSceneObject()->SetParent(panel->GetSceneObject());
  EXPECT_EQ(listener->heard, 1);
  EXPECT_EQ(listener->width, 100);
  EXPECT_EQ(bar->GetPosition(), glm::vec3(0));
}

TEST_F(RectTransformTest, AddedRectTransformReplacesTheTransform) {
  const Ref<SceneObject> object = GetService<Scenes>().CreateObject("Object");
  const Ref<SceneObject> child = GetService<Scenes>().CreateObject("Child");
  child->SetParent(object);
  object->GetTransform()->SetLocalPosition({1, 2, 3});
  object->GetTransform()->SetLocalScale({2, 2, 2});
  child->GetTransform()->SetLocalPosition({1, 0, 0});
  // The parent's scale doubles the child's distance.
  EXPECT_EQ(child->GetTransform()->GetPosition(), glm::vec3(1 + 2, 2, 3));

  const Ref<RectTransform> element = object->AddComponent<RectTransform>();
  EXPECT_EQ(object->GetTransform(), element);
  EXPECT_EQ(object->GetComponents().size(), 1u);
  EXPECT_EQ(element->GetPosition(), glm::vec3(1, 2, 3));
  // An object never has a second transform.
  EXPECT_EQ(object->AddComponent<RectTransform>(), element);
  EXPECT_EQ(object->AddComponent<Transform>(), element);

  // The child follows the new transform, which has kept its scale and its z coordinate.
  element->SetAnchoredPosition({0, 0});
  EXPECT_EQ(child->GetTransform()->GetPosition(), glm::vec3(0 + 2, 0, 3));
}

TEST_F(RectTransformTest, LoadsAndCopiesAllItsValues) {
  WriteData("scenes/Menu.json", R"({ "objects": [ { "name": "Menu",
    "children": [ { "name": "Button", "transform": { "type": "RectTransform",
      "position": [-10, 0, 4], "anchorMin": [1, 0], "anchorMax": [1, 1], "pivot": [1, 0.5],
      "sizeDelta": [50, -20], "rotation": [0, 0, 90], "scale": [2, 2, 2] } } ],
    "transform": { "type": "RectTransform", "sizeDelta": [300, 100] } } ] })");
  application_.Start("Menu");
  const Ref<SceneObject> menu = GetService<Scenes>().FindActiveObject("Menu");
  const Ref<SceneObject> button = menu->GetChild(0);
  const auto expectPlace = [](const Ref<SceneObject>& object) {
    const Ref<RectTransform> element = object->GetTransform().As<RectTransform>();
    ASSERT_TRUE(element);
    // The menu's right edge is at 150, and the button's pivot is 10 units to the left of it.
    EXPECT_EQ(element->GetLocalPosition(), glm::vec3(150 - 10, 0, 4));
    // The button is 20 units lower than the menu. Its pivot is in the middle of its right edge.
    EXPECT_EQ(element->GetRectangle(), (Rectangle{-50, -40, 50, 100 - 20}));
    EXPECT_EQ(element->GetLocalScale(), glm::vec3(2));
    EXPECT_NEAR(EulerFromRotation(element->GetLocalRotation()).z, 90, 0.001);
  };
  expectPlace(button);
  expectPlace(Instantiate(menu)->GetChild(0));
  expectPlace(Instantiate(button, menu));
  EXPECT_EQ(Instantiate(button, {7, 8, 9}, noRotation, menu)->GetTransform()->GetPosition(),
            glm::vec3(7, 8, 9));
}

TEST_F(RectTransformTest, SceneRefusesTransformsOfTheWrongClass) {
  WriteData("scenes/Bad.json",
            R"({ "objects": [ { "name": "A", "transform": { "type": "Camera" } } ] })");
  EXPECT_THROW(application_.Start("Bad"), InvalidOperationError);
  const std::vector<std::string> reported = TakeExceptions();
  ASSERT_EQ(reported.size(), 1u);
  EXPECT_NE(reported[0].find("object \"A\": There is no transform"), std::string::npos)
      << reported[0];
}

}  // namespace RectTransformTests
}  // namespace engine
