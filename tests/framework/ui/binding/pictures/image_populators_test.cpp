#include <atomic>

#include "engine/base/object_heap.h"
#include "engine/base/platform_queue.h"
#include "engine/pictures/picture_file.h"
#include "engine/scene/frame_time.h"
#include "engine/ui/image.h"
#include "engine/ui/shadow.h"
#include "engine/world/renderer.h"
#include "framework/kernel/scene_manager.h"
#include "framework/persistence/assets/asset_manager.h"
#include "framework/persistence/files/cache_manager.h"
#include "framework/ui/binding/pictures/image_sequence_populators.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_image_reference.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_image_url.h"
#include "tests/framework/manager_fixture.h"
#include "tests/framework/ui/binding/populator_fixture.h"
#include "tests/loopback_server.h"

namespace Brumbold::Ui {
namespace ImagePopulatorsTests {

using engine::Ref;

class ImagePopulatorsTest : public tests::PopulatorFixture {
 protected:
  ImagePopulatorsTest() {
    for (const char* const name : {"a", "b", "c", "d", "e", "f"}) {
      WriteData(std::string("resources/") + name + ".json", R"({ "type": "Sprite" })");
    }
  }

  static Ref<engine::Sprite> Load(const char* name) {
    return engine::GetService<engine::ResourceLibrary>().Load<engine::Sprite>(name);
  }

  void StartManagers() {
    const auto initialiser = engine::GetService<engine::Scenes>()
                                 .CreateObject("Initialiser")
                                 ->AddComponent<tests::TestInitialiser>();
    initialiser->acquireManagers = [](tests::TestInitialiser& acquiring) {
      static_cast<void>(acquiring.AcquireManager<Cache::CacheManager>());
      static_cast<void>(acquiring.AcquireManager<SceneManager>());
      static_cast<void>(acquiring.AcquireManager<AssetManagement::AssetManager>());
    };
    RunFrames(1);
    manager_->cacheManager = initialiser->GetManager<Cache::CacheManager>();
    manager_->assetManager = initialiser->GetManager<AssetManagement::AssetManager>();
  }

  // Runs enough frames for a download, its decoding and the write to the cache.
  void FinishLoads() {
    for (int step = 0; step < 6; ++step) {
      engine::GetService<engine::ThreadPool>().WaitUntilIdle();
      ASSERT_TRUE(engine::GetService<engine::PlatformQueue>().WaitForReserved(
          std::chrono::milliseconds(20000)));
      RunFrames(1);
    }
  }
};

TEST_F(ImagePopulatorsTest, ImagesShowTheNodeThenTheirAuthoredLook) {
  OpenPanel(R"([ { "key": "UiDataStorageNodeImage", "value": [ { "identifier": "icon" } ] } ])");
  Show(R"([
    { "name": "Plain", "transform": { "type": "RectTransform" }, "components": [
      { "type": "Image", "sprite": "a", "colour": [1, 0, 0, 1], "fillAmount": 0.5,
        "enabled": false },
      { "type": "UiImagePopulator", "image": "#Plain", "imageData": "panel#icon" } ] },
    { "name": "Framework", "transform": { "type": "RectTransform" }, "components": [
      { "type": "BrumboldImage", "sprite": "a", "colour": [1, 0, 0, 1], "fillAmount": 0.5,
        "enabled": false },
      { "type": "UiImagePopulator", "brumboldImage": "#Framework", "imageData": "panel#icon" } ] }
    ])");
  const auto node = Find<UiDataStorageNodeImage>("icon");
  const auto expectBoth = [this](const char* sprite, const engine::Colour& colour, float fillAmount,
                                 bool isEnabled) {
    for (const ImageTarget& target : {ImageTarget(FindComponent<engine::Image>("Plain")),
                                      ImageTarget(FindComponent<BrumboldImage>("Framework"))}) {
      EXPECT_EQ(target.GetSprite(), Load(sprite));
      EXPECT_EQ(target->GetColour(), colour);
      EXPECT_EQ(target.GetFillAmount(), fillAmount);
      EXPECT_EQ(target->IsEnabled(), isEnabled);
    }
  };
  expectBoth("a", {1, 0, 0, 1}, 0.5f, false);
  // Changes take effect at once, even if the first value is the type's default.
  node->disabled.SetValue(false);
  node->fillAmount.SetValue(0);
  node->colour.SetValue({0, 1, 0, 1});
  node->sprite.SetValue(Load("b"));
  expectBoth("b", {0, 1, 0, 1}, 0, true);
  node->disabled.Unset();
  node->fillAmount.Unset();
  node->colour.Unset();
  node->sprite.Unset();
  expectBoth("a", {1, 0, 0, 1}, 0.5f, false);
}

TEST_F(ImagePopulatorsTest, PicksSpritesByTimeIndexOrSiblingIndex) {
  OpenPanel(R"([
      { "key": "UiDataStorageNodeImageSequence", "value": [
        { "identifier": "film", "spriteArray": ["a", "b", "c", "d", "e", "f"] } ] },
      { "key": "UiDataStorageNodeImage", "value": [ { "identifier": "odd", "sprite": "c" } ] } ])");
  Show(R"([
    { "name": "Film", "transform": { "type": "RectTransform" }, "components": [ { "type": "Image" },
      { "type": "UiImageSequencePopulator", "image": "#Film", "imageSequenceData": "panel#film" }
    ] },
    { "name": "Page", "transform": { "type": "RectTransform" }, "components": [ { "type": "Image" },
      { "type": "UiManualImageSequencePopulator", "image": "#Page",
        "imageSequenceData": "panel#film" } ] },
    { "name": "Table", "transform": { "type": "RectTransform" }, "children": [ { "name": "First" },
      { "name": "Row", "transform": { "type": "RectTransform" }, "components": [
        { "type": "Image", "sprite": "a" },
        { "type": "UiPhasePopulatorImage", "image": "#Table/Row", "phaseTransform": "#Table/Row",
          "stateList": [ {}, { "imageData": "panel#odd" } ] } ] } ] } ])");
  const auto node = Find<UiDataStorageNodeImageSequence>("film");
  struct Moment {
    double time;
    float speed;
    const char* sprite;
  };
  for (const Moment& moment : {Moment{10.125, 24, "d"}, Moment{1, -1, "f"}, Moment{7, -1, "f"},
                               Moment{1, 1e30f, nullptr}, Moment{1, INFINITY, "a"}}) {
    engine::GetService<engine::FrameTime>().preciseUnscaledTime = moment.time;
    node->speed.SetValue(moment.speed);
    FindComponent<UiImageSequencePopulator>("Film")->OnUpdate();
    if (moment.sprite != nullptr) {
      EXPECT_EQ(FindComponent<engine::Image>("Film")->GetSprite(), Load(moment.sprite))
          << moment.time;
    }
  }
  node->speed.Unset();
  for (const auto& [index, sprite] : {std::pair{-2, "a"}, {3, "d"}, {99, "f"}}) {
    node->index.SetValue(index);
    RunFrames(1);
    EXPECT_EQ(FindComponent<engine::Image>("Page")->GetSprite(), Load(sprite)) << index;
  }
  // Without sprites, the last picture stays.
  node->spriteArray.SetEmpty();
  RunFrames(1);
  EXPECT_EQ(FindComponent<engine::Image>("Page")->GetSprite(), Load("f"));

  EXPECT_EQ(FindComponent<engine::Image>("Row")->GetSprite(), Load("c"));
  FindObject("Row")->SetSiblingIndex(0);
  RunFrames(1);
  EXPECT_EQ(FindComponent<engine::Image>("Row")->GetSprite(), Load("a"));
}

TEST_F(ImagePopulatorsTest, ChangesMaterialsOnlyForTheBoundObject) {
  WriteData("resources/Shared.json", R"({ "type": "Material", "colour": [0, 0, 1, 1] })");
  OpenPanel(R"([
      { "key": "UiDataStorageNodeMaterial", "value": [ { "identifier": "look",
        "colourShaderValue": [ { "shaderName": "_Rim", "value": [1, 0, 0, 1] } ],
        "floatShaderValue": [ { "shaderName": "_Glow" } ] } ] },
      { "key": "UiDataStorageNodeMesh", "value": [ { "identifier": "mesh",
        "shaderColourList": [ { "id": "_Color" } ] } ] },
      { "key": "UiDataStorageNodeOutline", "value": [
        { "identifier": "line", "colour": [0, 1, 0, 1] } ] } ])");
  Show(R"([
    { "name": "It", "transform": { "type": "RectTransform" }, "components": [
      { "type": "Image", "material": "Shared" }, { "type": "Outline" }, { "type": "MeshRenderer",
        "material": "Shared" },
      { "type": "UIMaterialPopulator", "graphics": "#It", "graphicsData": "panel#look" },
      { "type": "UiOutlinePopulator", "outline": "#It", "outlineData": "panel#line" },
      { "type": "Ui3dMeshPopulator", "meshRenderer": "#It", "meshData": "panel#mesh" } ] } ])");
  const Ref<engine::Material> material = FindComponent<engine::Image>("It")->GetMaterial();
  const auto shared =
      engine::GetService<engine::ResourceLibrary>().Load<engine::Material>("Shared");
  EXPECT_EQ(material->GetColour("_Rim"), (engine::Colour{1, 0, 0, 1}));
  EXPECT_FALSE(material->HasValue("_Glow"));
  EXPECT_FALSE(shared->HasValue("_Rim"));
  EXPECT_EQ(FindComponent<engine::Outline>("It")->GetEffectColour(), (engine::Colour{0, 1, 0, 1}));

  const auto look = Find<UiDataStorageNodeMaterial>("look");
  EXPECT_EQ(UiDataStorageNodeMaterial::FindShader(look->colourShaderValue, "_Glow"), nullptr);
  UiDataStorageNodeMaterial::FindShader(look->floatShaderValue, "_Glow")->SetValue(2);
  const auto mesh = FindComponent<engine::MeshRenderer>("It");
  EXPECT_EQ(mesh->GetMaterial()->GetColour(), (engine::Colour{0, 0, 1, 1}));
  Find<UiDataStorageNodeMesh>("mesh")->shaderColourList[0].colour.SetValue({1, 1, 0, 1});
  RunFrames(1);
  EXPECT_EQ(material->GetFloat("_Glow"), 2);
  EXPECT_EQ(mesh->GetMaterial()->GetColour(), (engine::Colour{1, 1, 0, 1}));
  EXPECT_EQ(shared->GetColour(), (engine::Colour{0, 0, 1, 1}));
  engine::Destroy(FindObject("It"));
  RunFrames(1);
  EXPECT_FALSE(material);
}

TEST_F(ImagePopulatorsTest, LoadsASpriteByReference) {
  WriteData("resources/Ball.json", R"({ "object": { "name": "Ball", "components": [
      { "type": "SpriteReference", "sprite": "b" } ] } })");
  StartManagers();
  OpenPanel(R"([ { "key": "UiDataStorageNodeImageReference", "value": [
      { "identifier": "icon" } ] } ])");
  const auto node = Find<UiDataStorageNodeImageReference>("icon");
  node->SetReference("Missing");
  node->SetReference("Ball");
  RunFrames(4);
  ASSERT_TRUE(node->sprite.IsAssigned());
  EXPECT_EQ(node->sprite.GetValue(), Load("b"));
  node->SetReference("Missing");
  RunFrames(4);
  EXPECT_FALSE(node->sprite.IsAssigned());
  EXPECT_FALSE(node->imageReference.IsAssigned());
  node->SetReference("Ball");
  node->Unset();
  RunFrames(4);
  EXPECT_FALSE(node->sprite.IsAssigned());
}

TEST_F(ImagePopulatorsTest, CachesDownloadedPicturesButNotBrokenOnes) {
  setenv("no_proxy", "127.0.0.1", 1);
  const std::vector<std::uint8_t> png = engine::EncodePng({2, 1, {255, 0, 0, 0, 255, 0}});
  std::atomic<int> requests = 0;
  std::atomic<bool> isBroken = true;
  tests::LoopbackServer server([&](const std::string& /*request*/) {
    ++requests;
    return tests::LoopbackServer::MakeResponse(
        "200 OK", isBroken ? "Come back later" : std::string(png.begin(), png.end()));
  });
  StartManagers();
  OpenPanel(R"([ { "key": "UiDataStorageNodeImageUrl", "value": [
      { "identifier": "first", "cacheFolder": "pictures" },
      { "identifier": "second", "cacheFolder": "pictures" } ] } ])");
  const auto first = Find<UiDataStorageNodeImageUrl>("first");
  const auto second = Find<UiDataStorageNodeImageUrl>("second");
  const std::string url = server.GetAddress() + "/ball.png";
  first->SetUrl(url);
  first->SetUrl(url);
  FinishLoads();
  EXPECT_EQ(requests, 1);
  EXPECT_FALSE(first->texture.IsAssigned());

  isBroken = false;
  first->Unset();
  first->SetUrl(url);
  second->SetUrl(url);
  FinishLoads();
  EXPECT_EQ(requests, 2);
  ASSERT_TRUE(first->texture.IsAssigned() && second->texture.IsAssigned());
  EXPECT_EQ(first->texture.GetValue()->GetWidth(), 2);
  EXPECT_EQ(second->texture.GetValue()->GetWidth(), 2);

  // A cancelled load releases its cache file, and the previous picture stays.
  first->SetUrl(server.GetAddress() + "/bat.png");
  first->Cancel();
  EXPECT_TRUE(first->texture.GetValue());
  second->SetUrl(server.GetAddress() + "/bat.png");
  first->SetUrl("nowhere");
  FinishLoads();
  EXPECT_EQ(second->texture.GetValue()->GetWidth(), 2);
  const Ref<engine::Texture> texture = second->texture.GetValue();
  container_->Shutdown();
  RunFrames(1);
  EXPECT_FALSE(texture);
}

}  // namespace ImagePopulatorsTests
}  // namespace Brumbold::Ui
