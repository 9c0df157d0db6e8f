#include <cmath>
#include <glm/trigonometric.hpp>

#include "engine/base/object_heap.h"
#include "engine/maths/rotation.h"
#include "engine/platform/screen.h"
#include "framework/ui/binding/layout/screen_position_populators.h"
#include "framework/ui/binding/layout/ui_transform_populators.h"
#include "framework/ui/data/rect_transform_inset.h"
#include "framework/ui/layout/rect_transform_extensions.h"
#include "tests/framework/ui/ui_data_fixture.h"

namespace Brumbold::Ui {
namespace TransformPopulatorsTests {

using engine::Ref;
using FollowMode = UiDataStorageNodeTransform::FollowMode;

// An element ("Coin") in the middle of a canvas of 400 x 400 pixels, and an object of the world
// ("House") in front of a camera.
class TransformPopulatorsTest : public tests::UiDataFixture {
 protected:
  TransformPopulatorsTest() {
    engine::Screen& screen = engine::GetService<engine::Screen>();
    screen.width = 400;
    screen.height = 400;
    // Write all scenes now, because files that are added after the first load are not found.
    WriteData("scenes/Far.json", R"({ "objects": [
        { "name": "Camera", "components": [ { "type": "Camera" } ] },
        { "name": "House", "transform": { "position": [1, 1, 10] }, "components": [
            { "type": "Ui3dTransformPopulator", "transformData": "panel#house",
              "ui3dCamera": "#Camera" } ] } ] })");
    WriteWorld("World", "");
    WriteWorld("Rectangle", R"(, "moveRectangle": true)");
    WriteData("scenes/Place.json", R"({ "objects": [ { "name": "Place", "transform": {
      "type": "RectTransform", "position": [30, 40, 0] }, "components": [
      { "type": "UiScreenPositionPopulator", "screenPositionData": "panel#place" } ] } ] })");
    WriteData("scenes/Corner.json", R"({ "objects": [ { "name": "Canvas", "transform": {
        "type": "RectTransform" }, "components": [ { "type": "Canvas" } ], "children": [
          { "name": "Corner", "transform": { "type": "RectTransform", "anchorMin": [1, 1],
            "anchorMax": [1, 1], "position": [-50, -50, 0] }, "components": [
            { "type": "UiScreenPositionPopulator", "screenPositionData": "panel#place" } ] },
          { "name": "Card", "transform": { "type": "RectTransform", "sizeDelta": [60, 80] },
            "components": [ { "type": "UiTransformInsetPopulator",
              "transformInsetData": "panel#inset" } ] } ] } ] })");
    // On this canvas, two units are one pixel of the window while the window is 400 pixels wide.
    // "Badge" is in the upper right corner, "Strip" along the lower edge.
    WriteData("scenes/Scaled.json", R"({ "objects": [ { "name": "Canvas", "transform": {
        "type": "RectTransform" }, "components": [ { "type": "Canvas" }, { "type": "CanvasScaler",
          "scaleMode": "ScaleWithScreenSize", "referenceResolution": [800, 800] } ], "children": [
          { "name": "Badge", "transform": { "type": "RectTransform", "anchorMin": [1, 1],
            "anchorMax": [1, 1], "position": [-40, -40, 0], "sizeDelta": [20, 20] }, "components": [
            { "type": "UiTransformPopulator", "transformData": "panel#coin", "canvas": "#Canvas" } ] },
          { "name": "Strip", "transform": { "type": "RectTransform", "anchorMin": [0, 0],
            "anchorMax": [1, 0], "sizeDelta": [0, 80] }, "components": [
            { "type": "UiTransformPopulator", "transformData": "panel#house", "canvas": "#Canvas" },
            { "type": "UiScreenRectanglePopulator", "screenRectangleData": "panel#area",
              "canvas": "#Canvas" } ] } ] } ] })");
    OpenPanel(R"([
        { "key": "UiDataStorageNodeScreenRectangle", "value": [ { "identifier": "area" } ] },
        { "key": "UiDataStorageNodeTransform", "value": [
            { "identifier": "coin" }, { "identifier": "house" } ] },
        { "key": "UiDataStorageNodeTransformInset", "value": [ { "identifier": "inset" } ] },
        { "key": "UiDataStorageNodeScreenPosition", "value": [ { "identifier": "place" } ] } ])");
    coin_ = Find<UiDataStorageNodeTransform>("coin");
    house_ = Find<UiDataStorageNodeTransform>("house");
  }

  // `coinSettings` are further members of the coin's UiTransformPopulator.
  void WriteWorld(const std::string& name, const std::string& coinSettings) {
    WriteData("scenes/" + name + ".json", R"({ "objects": [
        { "name": "Camera", "components": [ { "type": "Camera" } ] },
        { "name": "House", "transform": { "position": [0, 0, 10] }, "components": [
            { "type": "Ui3dTransformPopulator", "transformData": "panel#house", "id": "house",
              "ui3dCamera": "#Camera", "ignoreMovement": true } ] },
        { "name": "Canvas", "transform": { "type": "RectTransform" }, "components": [
            { "type": "Canvas" } ],
          "children": [ { "name": "Coin", "transform": { "type": "RectTransform",
              "sizeDelta": [20, 10] }, "components": [
            { "type": "UiTransformPopulator", "transformData": "panel#coin", "id": "coin",
              "canvas": "#Canvas")" + coinSettings +
                                              R"( } ] } ] } ] })");
  }
  void Open(const char* name = "World") {
    engine::GetService<engine::Scenes>().LoadAdditive(name);
    RunFrames(2);
  }

  static Ref<engine::SceneObject> FindObject(const char* name) {
    return engine::GetService<engine::Scenes>().FindActiveObject(name);
  }
  static void ExpectNear(const glm::vec2& value, const glm::vec2& expected) {
    EXPECT_LT(glm::distance(value, expected), 0.01f) << value.x << ", " << value.y;
  }

  Ref<UiDataStorageNodeTransform> coin_;
  Ref<UiDataStorageNodeTransform> house_;
};

TEST_F(TransformPopulatorsTest, BlendsPositionAndRotationByWeight) {
  Open();
  const Ref<engine::Transform> coin = FindObject("Coin")->GetTransform();
  // The coin's own position is the middle of the canvas.
  ExpectNear(coin->GetPosition(), {200, 200});
  coin_->screenPosition.SetValue({100, 0, 0});
  coin_->rotation.SetValue(90);
  struct Case {
    float weight;
    glm::vec2 position;
    float rotation;
  };
  // A weight above 1 has the same effect as 1.
  for (const Case& each : {Case{0, {200, 200}, 0}, Case{0.5f, {150, 100}, 45},
                           Case{1, {100, 0}, 90}, Case{3, {100, 0}, 90}}) {
    coin_->screenPositionWeight = each.weight;
    RunFrames(1);
    ExpectNear(coin->GetPosition(), each.position);
    EXPECT_NEAR(engine::EulerFromRotation(coin->GetRotation()).z, each.rotation, 0.01f);
    ExpectNear(coin_->GetInstancePosition("coin"), each.position);
  }
}

TEST_F(TransformPopulatorsTest, CoversTheNodesScreenRectangle) {
  Open("Rectangle");
  // Without a value, the coin, which has 20 x 10 pixels, stays in the middle of the canvas.
  EXPECT_EQ(coin_->GetFirstInstanceRectangle(), (engine::Rectangle{190, 195, 20, 10}));
  coin_->screenRectangle.SetValue({10, 20, 30, 40});
  RunFrames(1);
  EXPECT_EQ(coin_->GetFirstInstanceRectangle(), (engine::Rectangle{10, 20, 30, 40}));
}

TEST_F(TransformPopulatorsTest, RegistersAnElementUntilItIsDestroyed) {
  // There is no element yet.
  EXPECT_THROW(coin_->GetFirstInstance(), engine::InvalidOperationError);
  EXPECT_THROW(coin_->GetInstance("coin"), engine::KeyNotFoundError);
  Open();
  EXPECT_TRUE(coin_->HasEnabledInstance());
  const Ref<engine::SceneObject> coin = FindObject("Coin");
  // A disabled element stays registered.
  coin->GetComponent<UiPopulator>()->SetEnabled(false);
  EXPECT_EQ(coin_->GetInstanceCount(), 1);
  EXPECT_FALSE(coin_->HasEnabledInstance());
  engine::Destroy(coin);
  RunFrames(1);
  EXPECT_EQ(coin_->GetInstanceCount(), 0);
}

TEST_F(TransformPopulatorsTest, AnElementFollowsAnObjectInTheWorld) {
  Open();
  const Ref<engine::Transform> coin = FindObject("Coin")->GetTransform();
  // The house is in the middle of the screen, at (200, 200). The coin stays above it.
  const glm::vec3 offset{0, 50, 0};
  coin_->FollowOtherElement(house_, FollowMode::Position, offset);
  RunFrames(2);
  ExpectNear(coin->GetPosition(), {200, 250});
  // At this distance from the camera, one unit of the world is about 35 pixels.
  FindObject("House")->GetTransform()->SetPosition({1, 0, 10});
  RunFrames(2);
  EXPECT_GT(coin->GetPosition().x, 210) << "The coin should follow the house to the right.";
}

TEST_F(TransformPopulatorsTest, OnlyTheFollowedNodeMayMoveAnElement) {
  coin_->FollowOtherElement(house_, FollowMode::Position, {});
  EXPECT_THROW(coin_->UpdateFollowOtherElement("", coin_), engine::InvalidOperationError);
}

TEST_F(TransformPopulatorsTest, AnElementKeepsItsPositionIfTheObjectToFollowIsMissing) {
  Open();
  // No object is registered as "tree".
  coin_->screenPosition.SetValue({100, 100, 0});
  coin_->FollowOtherElement(house_, FollowMode::Position, {}, "tree");
  RunFrames(2);
  ExpectNear(FindObject("Coin")->GetTransform()->GetPosition(), {100, 100});
}

TEST_F(TransformPopulatorsTest, StopsFollowingWhenThePanelCloses) {
  coin_->FollowOtherElement(house_, FollowMode::Position, {});
  EXPECT_TRUE(coin_->IsInFollowMode());
  coin_->OnShutdown();
  EXPECT_FALSE(coin_->IsInFollowMode());
}

TEST_F(TransformPopulatorsTest, ShrinksWithTheDistanceToTheCamera) {
  Open();
  coin_->scaleCamera = FindObject("Camera")->GetComponent<engine::Camera>();
  coin_->scaleMultiplier = 2;
  // 200 pixels are half the height of the screen. The camera sees 30 degrees above its centre.
  coin_->scaleOffset = {0, 200, 0};
  for (const float distance : {10.0f, 20.0f}) {
    coin_->screenPosition.SetValue({200, 200, distance});
    RunFrames(1);
    // At twice the distance, these pixels cover twice the length in the world, so the coin must be
    // half as large.
    const float offsetInWorld = distance * std::tan(glm::radians(30.0f));
    EXPECT_NEAR(FindObject("Coin")->GetTransform()->GetLocalScale().x,
                coin_->scaleMultiplier / offsetInWorld, 1e-3f);
  }
}

TEST_F(TransformPopulatorsTest, KeepsItsSizeWithoutAScaleOffset) {
  // The offset is 0 by default. The calculated scale would then be infinite.
  Open();
  coin_->scaleCamera = FindObject("Camera")->GetComponent<engine::Camera>();
  coin_->scaleMultiplier = 2;
  coin_->screenPosition.SetValue({200, 200, 10});
  RunFrames(1);
  EXPECT_EQ(FindObject("Coin")->GetTransform()->GetLocalScale(), glm::vec3(1));
}

TEST_F(TransformPopulatorsTest, SyncsThePositionBetweenNodeAndElement) {
  Open("Place");
  const auto node = Find<UiDataStorageNodeScreenPosition>("place");
  // The node first gets the element's own position, which is (30, 40).
  EXPECT_EQ(node->screenPosition.GetValue(), glm::vec3(30, 40, 0));
  const auto element = FindObject("Place")->GetComponent<engine::RectTransform>();
  node->screenPosition.SetValue({1, 2, 0});
  EXPECT_EQ(element->GetPosition(), glm::vec3(1, 2, 0));
  // Other code moves the element. The node gets the new position when the element is resized.
  element->SetPosition({5, 6, 0});
  element->SetSizeDelta({7, 7});
  EXPECT_EQ(node->screenPosition.GetValue(), glm::vec3(5, 6, 0));
}

TEST_F(TransformPopulatorsTest, UpdatesThePositionAfterTheWindowIsResized) {
  Open("Corner");
  const Ref<engine::SceneObject> corner = FindObject("Corner");
  // The element is always 50 pixels away from the right and the upper edge of the window, which is
  // 400 pixels high.
  const auto expectPosition = [&](const glm::vec2& position) {
    ExpectNear(corner->GetTransform()->GetPosition(), position);
    ExpectNear(Find<UiDataStorageNodeScreenPosition>("place")->screenPosition.GetValue(), position);
  };
  // The element is inactive during the first resize, and active during the second one.
  corner->SetActive(false);
  engine::GetService<engine::Screen>().width = 800;
  RunFrames(1);
  corner->SetActive(true);
  expectPosition({750, 350});
  engine::GetService<engine::Screen>().width = 600;
  RunFrames(2);
  expectPosition({550, 350});
}

TEST_F(TransformPopulatorsTest, AnInsetStretchesTheElement) {
  Open("Corner");
  const auto getCardSize = [] {
    return FindObject("Card")->GetComponent<engine::RectTransform>()->GetRectangle().Size();
  };
  engine::GetService<engine::Screen>().width = 800;
  RunFrames(1);
  // Without an inset, the card keeps its own size.
  ExpectNear(getCardSize(), {60, 80});
  const auto inset = std::make_shared<RectTransformInset>();
  inset->left = 100;
  Find<UiDataStorageNodeTransformInset>("inset")->inset.SetValue(inset);
  RunFrames(1);
  // With one, it fills the canvas of 800 x 400 pixels, except for the 100 pixels on the left.
  ExpectNear(getCardSize(), {700, 400});
}

TEST_F(TransformPopulatorsTest, ResizingTheWindowKeepsElementsInTheMiddle) {
  Open();
  const Ref<engine::Transform> coin = FindObject("Coin")->GetTransform();
  engine::GetService<engine::Screen>().width = 800;
  RunFrames(2);
  ExpectNear(coin->GetPosition(), {400, 200});
  // With a weight of 0, the node's position has no effect.
  coin_->screenPosition.SetValue({100, 0, 0});
  coin_->screenPositionWeight = 0;
  engine::GetService<engine::Screen>().width = 600;
  RunFrames(2);
  ExpectNear(coin->GetPosition(), {300, 200});
}

TEST_F(TransformPopulatorsTest, AnInactiveElementStaysInItsCornerWhenTheWindowIsResized) {
  Open("Scaled");
  const Ref<engine::SceneObject> badge = FindObject("Badge");
  // The badge is 40 units away from the right and the upper edge. Two units are one pixel.
  ExpectNear(badge->GetTransform()->GetPosition(), {380, 380});

  badge->SetActive(false);
  engine::GetService<engine::Screen>().SetSize(800, 600);
  RunFrames(1);
  badge->SetActive(true);
  RunFrames(2);
  // The window is twice as wide, so one unit is now one pixel.
  ExpectNear(badge->GetTransform()->GetPosition(), {760, 560});
}

TEST_F(TransformPopulatorsTest, AnElementStaysAtTheLowerEdgeWhenTheWindowIsResized) {
  Open("Scaled");
  const auto getStrip = [] {
    return RectTransformExtensions::GetScreenRectangle(
        FindObject("Strip")->GetComponent<engine::RectTransform>(), nullptr);
  };
  // The strip is as wide as the window and 80 units high. Its centre is on the lower edge. Two
  // units are one pixel.
  EXPECT_EQ(getStrip(), (engine::Rectangle{0, -20, 400, 40}));

  engine::GetService<engine::Screen>().SetSize(800, 600);
  RunFrames(3);
  // The window is twice as wide, so one unit is now one pixel.
  const engine::Rectangle strip{0, -40, 800, 80};
  EXPECT_EQ(getStrip(), strip);
  EXPECT_EQ(Find<UiDataStorageNodeScreenRectangle>("area")->screenRectangle.GetValue(), strip);
}

TEST_F(TransformPopulatorsTest, ResizingTheWindowDoesNotMoveWorldObjects) {
  Open("Far");
  engine::GetService<engine::Screen>().width = 800;
  RunFrames(2);
  ExpectNear(FindObject("House")->GetTransform()->GetPosition(), {1, 1});
}

}  // namespace TransformPopulatorsTests
}  // namespace Brumbold::Ui
