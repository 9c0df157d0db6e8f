/*
 * Checks how data nodes put sprites, colours, material values and loaded pictures on images and
 * meshes. Most fixtures write resources, open a panel with nodes and then show objects whose
 * populators name those nodes. A test changes a node and looks at the component: image nodes take
 * effect at once, but the sequence, material and mesh nodes after a frame or an explicit update.
 * The nodes for references and URLs are tested without a populator. Their fixtures start the
 * managers before the panel opens, and their tests call FinishLoads before they check a result,
 * because loading takes several frames.
 */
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

using engine::Colour;
using engine::Ref;

constexpr Colour red{1, 0, 0, 1};
constexpr Colour green{0, 1, 0, 1};
constexpr Colour blue{0, 0, 1, 1};
constexpr Colour yellow{1, 1, 0, 1};

// There are six sprites, from "a" to "f".
class SpriteFixture : public tests::PopulatorFixture {
 protected:
  SpriteFixture() {
    for (const char* const name : {"a", "b", "c", "d", "e", "f"}) {
      WriteData(std::string("resources/") + name + ".json", R"({ "type": "Sprite" })");
    }
  }

  // The tests compare sprites by reference, so they rely on the library returning the same object
  // each time a name is loaded.
  static Ref<engine::Sprite> Load(const char* name) {
    return engine::GetService<engine::ResourceLibrary>().Load<engine::Sprite>(name);
  }

  void StartManagers() {
    const auto initialiser = engine::GetService<engine::Scenes>()
                                 .CreateObject("Initialiser")
                                 ->AddComponent<tests::TestInitialiser>();
    // The callback has to be set before the frame below: the managers are fetched from the
    // initialiser right after it and handed to the fixture's manager_.
    initialiser->acquireManagers = [](tests::TestInitialiser& acquiring) {
      static_cast<void>(acquiring.AcquireManager<Cache::CacheManager>());
      static_cast<void>(acquiring.AcquireManager<SceneManager>());
      static_cast<void>(acquiring.AcquireManager<AssetManagement::AssetManager>());
    };
    RunFrames(1);
    manager_->cacheManager = initialiser->GetManager<Cache::CacheManager>();
    manager_->assetManager = initialiser->GetManager<AssetManagement::AssetManager>();
  }
};

// One node controls two images, one for each class of image.
class UiImagePopulatorTest : public SpriteFixture {
 protected:
  // Both images start disabled, half filled and red. These values differ from those that the tests
  // set, so a look that was not changed or not restored shows up.
  UiImagePopulatorTest() {
    OpenPanel(R"([ { "key": "UiDataStorageNodeImage", "value": [ { "identifier": "icon" } ] } ])");
    Show(R"([
      { "name": "Engine", "transform": { "type": "RectTransform" }, "components": [
        { "type": "Image", "sprite": "a", "colour": [1, 0, 0, 1], "fillAmount": 0.5,
          "enabled": false },
        { "type": "UiImagePopulator", "image": "#Engine", "imageData": "panel#icon" } ] },
      { "name": "Framework", "transform": { "type": "RectTransform" }, "components": [
        { "type": "BrumboldImage", "sprite": "a", "colour": [1, 0, 0, 1], "fillAmount": 0.5,
          "enabled": false },
        { "type": "UiImagePopulator", "brumboldImage": "#Framework", "imageData": "panel#icon" } ] }
      ])");
    node_ = Find<UiDataStorageNodeImage>("icon");
  }

  struct Look {
    const char* sprite;
    Colour colour;
    float fillAmount;
    bool isEnabled;
  };
  void ExpectLook(const Look& look) const {
    for (const ImageTarget& image : {ImageTarget(FindComponent<engine::Image>("Engine")),
                                     ImageTarget(FindComponent<BrumboldImage>("Framework"))}) {
      EXPECT_EQ(image.GetSprite(), Load(look.sprite));
      EXPECT_EQ(image->GetColour(), look.colour);
      EXPECT_EQ(image.GetFillAmount(), look.fillAmount);
      EXPECT_EQ(image->IsEnabled(), look.isEnabled);
    }
  }
  void ExpectOriginalLook() const {
    ExpectLook({.sprite = "a", .colour = red, .fillAmount = 0.5f, .isEnabled = false});
  }

  Ref<UiDataStorageNodeImage> node_;
};

TEST_F(UiImagePopulatorTest, KeepsTheOriginalLookAsLongAsTheNodeHasNoValues) {
  ExpectOriginalLook();
}

TEST_F(UiImagePopulatorTest, ShowsTheValuesOfTheNodeAtOnce) {
  // Some of these values are the defaults of their types. They must take effect too.
  node_->disabled.SetValue(false);
  // A fill amount of 0 must count as a value, so the populator has to ask whether the node's field
  // is assigned, not whether it differs from 0. No frame runs before the check, so the change
  // itself must trigger the update.
  node_->fillAmount.SetValue(0);
  node_->colour.SetValue(green);
  node_->sprite.SetValue(Load("b"));
  ExpectLook({.sprite = "b", .colour = green, .fillAmount = 0, .isEnabled = true});
}

TEST_F(UiImagePopulatorTest, RestoresTheOriginalLook) {
  node_->disabled.SetValue(false);
  node_->fillAmount.SetValue(0);
  node_->colour.SetValue(green);
  node_->sprite.SetValue(Load("b"));
  ExpectLook({.sprite = "b", .colour = green, .fillAmount = 0, .isEnabled = true});
  // Unset differs from setting a default: the populator has to bring back what it found before its
  // first change, including the disabled state.
  node_->disabled.Unset();
  node_->fillAmount.Unset();
  node_->colour.Unset();
  node_->sprite.Unset();
  ExpectOriginalLook();
}

// "Film" plays the six sprites as an animation. "Page" shows one of them.
class ImageSequencePopulatorTest : public SpriteFixture {
 protected:
  ImageSequencePopulatorTest() {
    OpenPanel(R"([ { "key": "UiDataStorageNodeImageSequence", "value": [
        { "identifier": "sequence", "spriteArray": ["a", "b", "c", "d", "e", "f"] } ] } ])");
    Show(R"([
      { "name": "Film", "transform": { "type": "RectTransform" }, "components": [
        { "type": "Image" },
        { "type": "UiImageSequencePopulator", "image": "#Film",
          "imageSequenceData": "panel#sequence" } ] },
      { "name": "Page", "transform": { "type": "RectTransform" }, "components": [
        { "type": "Image" },
        { "type": "UiManualImageSequencePopulator", "image": "#Page",
          "imageSequenceData": "panel#sequence" } ] } ])");
    node_ = Find<UiDataStorageNodeImageSequence>("sequence");
  }

  // Returns the sprite that "Film" shows so many seconds after the start of the application.
  Ref<engine::Sprite> GetFilmSprite(double seconds, float spritesPerSecond) const {
    // The clock is set by hand and the populator is updated directly, so the sprite depends on
    // exactly this time and not on the length of a frame.
    engine::GetService<engine::FrameTime>().preciseUnscaledTime = seconds;
    node_->speed.SetValue(spritesPerSecond);
    FindComponent<UiImageSequencePopulator>("Film")->OnUpdate();
    return FindComponent<engine::Image>("Film")->GetSprite();
  }
  Ref<engine::Sprite> GetPageSprite(int index) {
    node_->index.SetValue(index);
    RunFrames(1);
    return FindComponent<engine::Image>("Page")->GetSprite();
  }

  Ref<UiDataStorageNodeImageSequence> node_;
};

TEST_F(ImageSequencePopulatorTest, PlaysTheSpritesInALoop) {
  // 10.125 s * 24 = 243 = 40 loops of 6 sprites + 3.
  EXPECT_EQ(GetFilmSprite(10.125, 24), Load("d"));
}

TEST_F(ImageSequencePopulatorTest, PlaysTheSpritesBackwardsAtANegativeSpeed) {
  EXPECT_EQ(GetFilmSprite(1, -1), Load("f"));
  // After 7 s the position is -7. The remainder in C++ keeps the sign, -7 % 6 = -1, so 6 must be
  // added to reach index 5, which is "f".
  EXPECT_EQ(GetFilmSprite(7, -1), Load("f"));
}

TEST_F(ImageSequencePopulatorTest, ShowsASpriteAtAnyPositiveSpeed) {
  // 1e30 does not fit into a 64-bit integer, and converting it would be undefined. The position
  // has to be reduced to the loop while it is still a floating-point number.
  EXPECT_TRUE(GetFilmSprite(1, 1e30f));
  // The remainder of an infinite position is NaN, so the populator needs a fallback, which is the
  // first sprite.
  EXPECT_EQ(GetFilmSprite(1, INFINITY), Load("a"));
}

TEST_F(ImageSequencePopulatorTest, ShowsTheSpriteWithTheNodesIndex) {
  EXPECT_EQ(GetPageSprite(3), Load("d"));
}

TEST_F(ImageSequencePopulatorTest, ShowsTheFirstOrLastSpriteIfTheIndexIsOutOfRange) {
  // The index is clamped, not wrapped: wrapping would turn -2 into 4, "e", and 99 into 3, "d".
  EXPECT_EQ(GetPageSprite(-2), Load("a"));
  EXPECT_EQ(GetPageSprite(99), Load("f"));
}

TEST_F(ImageSequencePopulatorTest, KeepsItsSpriteWhenTheNodeHasNoneLeft) {
  EXPECT_EQ(GetPageSprite(5), Load("f"));
  node_->spriteArray.SetEmpty();
  // With no sprites there is no valid index to clamp to, so the populator must leave the image
  // alone.
  EXPECT_EQ(GetPageSprite(0), Load("f"));
}

class UiPhasePopulatorImageTest : public SpriteFixture {};

// The object's sibling index selects the entry of stateList. "First" is there to put "Row" at
// index 1, which uses the node "odd". At index 0 the entry is empty, so the image falls back to
// its own sprite "a".
TEST_F(UiPhasePopulatorImageTest, ChoosesTheLookByThePositionAmongTheSiblings) {
  OpenPanel(R"([ { "key": "UiDataStorageNodeImage", "value": [
      { "identifier": "odd", "sprite": "c" } ] } ])");
  Show(R"([ { "name": "Table", "transform": { "type": "RectTransform" }, "children": [
      { "name": "First" },
      { "name": "Row", "transform": { "type": "RectTransform" }, "components": [
        { "type": "Image", "sprite": "a" },
        { "type": "UiPhasePopulatorImage", "image": "#Table/Row", "phaseTransform": "#Table/Row",
          "stateList": [ {}, { "imageData": "panel#odd" } ] } ] } ] } ])");
  const auto image = FindComponent<engine::Image>("Row");
  EXPECT_EQ(image->GetSprite(), Load("c"));
  FindObject("Row")->SetSiblingIndex(0);
  RunFrames(1);
  EXPECT_EQ(image->GetSprite(), Load("a")) << "Even rows must show their original sprite.";
}

// The object "Icon" has an image, an outline and a mesh. The image and the mesh use the material
// "Shared".
class MaterialPopulatorsTest : public tests::PopulatorFixture {
 protected:
  // "_Rim" has a value from the start, while "_Glow" and the mesh's "_Color" have none and must
  // leave the material unchanged until they get one.
  MaterialPopulatorsTest() {
    WriteData("resources/Shared.json", R"({ "type": "Material", "colour": [0, 0, 1, 1] })");
    OpenPanel(R"([
        { "key": "UiDataStorageNodeMaterial", "value": [ { "identifier": "look",
          "colourShaderValue": [ { "shaderName": "_Rim", "value": [1, 0, 0, 1] } ],
          "floatShaderValue": [ { "shaderName": "_Glow" } ] } ] },
        { "key": "UiDataStorageNodeMesh", "value": [ { "identifier": "mesh",
          "shaderColourList": [ { "id": "_Color" } ] } ] },
        { "key": "UiDataStorageNodeOutline", "value": [
          { "identifier": "line", "colour": [0, 1, 0, 1] } ] } ])");
    Show(R"([ { "name": "Icon", "transform": { "type": "RectTransform" }, "components": [
        { "type": "Image", "material": "Shared" }, { "type": "Outline" },
        { "type": "MeshRenderer", "material": "Shared" },
        { "type": "UIMaterialPopulator", "graphics": "#Icon", "graphicsData": "panel#look" },
        { "type": "UiOutlinePopulator", "outline": "#Icon", "outlineData": "panel#line" },
        { "type": "Ui3dMeshPopulator", "meshRenderer": "#Icon", "meshData": "panel#mesh" }
        ] } ])");
    shared_ = engine::GetService<engine::ResourceLibrary>().Load<engine::Material>("Shared");
    // This is read after Show, when the populator has already given the image its own copy of
    // "Shared".
    imageMaterial_ = FindComponent<engine::Image>("Icon")->GetMaterial();
  }

  Ref<engine::Material> shared_;
  Ref<engine::Material> imageMaterial_;
};

TEST_F(MaterialPopulatorsTest, ChangesACopyOfTheImagesMaterial) {
  EXPECT_EQ(imageMaterial_->GetColour("_Rim"), red);
  EXPECT_FALSE(shared_->HasValue("_Rim"));
}

TEST_F(MaterialPopulatorsTest, SetsAMaterialPropertyOnceItHasAValue) {
  EXPECT_FALSE(imageMaterial_->HasValue("_Glow"));
  const auto look = Find<UiDataStorageNodeMaterial>("look");
  // FindShader returns a pointer to the entry inside the node, so setting it changes the node
  // itself. It is null if the list has no such name.
  UiDataStorageNodeMaterial::FindShader(look->floatShaderValue, "_Glow")->SetValue(2);
  RunFrames(1);
  EXPECT_EQ(imageMaterial_->GetFloat("_Glow"), 2);
}

TEST_F(MaterialPopulatorsTest, FindsMaterialPropertiesByNameAndType) {
  const auto look = Find<UiDataStorageNodeMaterial>("look");
  EXPECT_NE(UiDataStorageNodeMaterial::FindShader(look->floatShaderValue, "_Glow"), nullptr);
  EXPECT_EQ(UiDataStorageNodeMaterial::FindShader(look->colourShaderValue, "_Glow"), nullptr);
}

TEST_F(MaterialPopulatorsTest, DestroysTheCopyWithTheImage) {
  EXPECT_TRUE(imageMaterial_);
  // imageMaterial_ does not keep the copy alive. It turns false once the material is destroyed, so
  // the test can see that the copy goes with the object.
  engine::Destroy(FindObject("Icon"));
  RunFrames(1);
  EXPECT_FALSE(imageMaterial_);
}

TEST_F(MaterialPopulatorsTest, SetsTheColourOfAnOutline) {
  EXPECT_EQ(FindComponent<engine::Outline>("Icon")->GetEffectColour(), green);
}

TEST_F(MaterialPopulatorsTest, ChangesTheColourOfOneMeshOnly) {
  const auto mesh = FindComponent<engine::MeshRenderer>("Icon");
  EXPECT_EQ(mesh->GetMaterial()->GetColour(), blue);
  Find<UiDataStorageNodeMesh>("mesh")->shaderColourList[0].colour.SetValue(yellow);
  RunFrames(1);
  EXPECT_EQ(mesh->GetMaterial()->GetColour(), yellow);
  EXPECT_EQ(shared_->GetColour(), blue) << "Other objects use the original material too.";
}

// The prefab "Ball" refers to the sprite "b".
class ImageReferenceNodeTest : public SpriteFixture {
 protected:
  ImageReferenceNodeTest() {
    WriteData("resources/Ball.json", R"({ "object": { "name": "Ball", "components": [
        { "type": "SpriteReference", "sprite": "b" } ] } })");
    StartManagers();
    OpenPanel(R"([ { "key": "UiDataStorageNodeImageReference", "value": [
        { "identifier": "icon" } ] } ])");
    node_ = Find<UiDataStorageNodeImageReference>("icon");
  }

  // Loads are spread over frames, so a check right after SetReference would come too early.
  void FinishLoads() { RunFrames(4); }

  Ref<UiDataStorageNodeImageReference> node_;
};

TEST_F(ImageReferenceNodeTest, LoadsTheSpriteOfTheLatestReference) {
  node_->SetReference("Missing");
  // The second request replaces the first before a frame has run. The failure of "Missing" must
  // not clear the sprite of "Ball", whichever finishes last.
  node_->SetReference("Ball");
  FinishLoads();
  ASSERT_TRUE(node_->sprite.IsAssigned());
  EXPECT_EQ(node_->sprite.GetValue(), Load("b"));
}

TEST_F(ImageReferenceNodeTest, RemovesTheSpriteIfTheNextOneIsMissing) {
  node_->SetReference("Ball");
  FinishLoads();
  EXPECT_TRUE(node_->sprite.IsAssigned());
  // A failed load clears both fields here, unlike the URL node, which keeps its previous picture.
  node_->SetReference("Missing");
  FinishLoads();
  EXPECT_FALSE(node_->sprite.IsAssigned());
  EXPECT_FALSE(node_->imageReference.IsAssigned());
}

TEST_F(ImageReferenceNodeTest, UnsetCancelsTheLoad) {
  node_->SetReference("Ball");
  node_->Unset();
  FinishLoads();
  EXPECT_FALSE(node_->sprite.IsAssigned());
}

// Two nodes download pictures from a server, and share a cache folder.
class ImageUrlNodeTest : public SpriteFixture {
 protected:
  ImageUrlNodeTest() {
    // Requests to the local server must not go through a proxy that the environment names. The
    // variable has to be set before the first download.
    setenv("no_proxy", "127.0.0.1", 1);
    StartManagers();
    OpenPanel(R"([ { "key": "UiDataStorageNodeImageUrl", "value": [
        { "identifier": "first", "cacheFolder": "pictures" },
        { "identifier": "second", "cacheFolder": "pictures" } ] } ])");
    first_ = Find<UiDataStorageNodeImageUrl>("first");
    second_ = Find<UiDataStorageNodeImageUrl>("second");
  }

  // Runs enough frames for a download, its decoding and the write to the cache.
  void FinishLoads() {
    // A download passes between worker threads, the platform queue and frames. Each round waits
    // for the first two and then runs a frame, which may start the next stage, so the loop repeats
    // this. The 20 seconds are a limit, not a fixed wait.
    for (int step = 0; step < 6; ++step) {
      engine::GetService<engine::ThreadPool>().WaitUntilIdle();
      ASSERT_TRUE(engine::GetService<engine::PlatformQueue>().WaitForReserved(
          std::chrono::milliseconds(20000)));
      RunFrames(1);
    }
  }

  // ASSERT_TRUE leaves only this function when it fails. That avoids reading a missing texture,
  // but the calling test goes on.
  static void ExpectPicture(const Ref<UiDataStorageNodeImageUrl>& node) {
    ASSERT_TRUE(node->texture.IsAssigned());
    EXPECT_EQ(node->texture.GetValue()->GetWidth(), pictureWidth);
  }

  static constexpr int pictureWidth = 2;
  const std::vector<std::uint8_t> png_ =
      engine::EncodePng({pictureWidth, 1, {255, 0, 0, 0, 255, 0}});
  // The server's handler uses these two members and png_. They are declared before server_, so
  // they are ready when it starts and are destroyed after it. They are atomic because the handler
  // may run on another thread than the test.
  std::atomic<int> requests_ = 0;
  std::atomic<bool> isServerBroken_ = false;
  tests::LoopbackServer server_{[this](const std::string& /*request*/) {
    ++requests_;
    // A broken server still answers "200 OK", so the failure appears only when the body is decoded
    // as a picture.
    return tests::LoopbackServer::MakeResponse(
        "200 OK", isServerBroken_ ? "Come back later" : std::string(png_.begin(), png_.end()));
  }};
  const std::string ballUrl_ = server_.GetAddress() + "/ball.png";
  const std::string batUrl_ = server_.GetAddress() + "/bat.png";
  Ref<UiDataStorageNodeImageUrl> first_;
  Ref<UiDataStorageNodeImageUrl> second_;
};

TEST_F(ImageUrlNodeTest, DownloadsAPictureOnlyOnce) {
  // Request the same picture again from the same node, and from another one.
  first_->SetUrl(ballUrl_);
  first_->SetUrl(ballUrl_);
  // The second node asks before the test has waited for the first download. It has to share that
  // file through the common folder, as a request of its own would raise the count to 2.
  second_->SetUrl(ballUrl_);
  FinishLoads();
  ExpectPicture(first_);
  ExpectPicture(second_);
  EXPECT_EQ(requests_, 1);
}

TEST_F(ImageUrlNodeTest, DoesNotCacheABrokenPicture) {
  isServerBroken_ = true;
  first_->SetUrl(ballUrl_);
  FinishLoads();
  EXPECT_FALSE(first_->texture.IsAssigned());
  EXPECT_EQ(requests_, 1);

  isServerBroken_ = false;
  // Otherwise, SetUrl would ignore the URL that the node already has.
  first_->Unset();
  first_->SetUrl(ballUrl_);
  FinishLoads();
  ExpectPicture(first_);
  EXPECT_EQ(requests_, 2);
}

TEST_F(ImageUrlNodeTest, ACancelledLoadReleasesItsCacheFile) {
  first_->SetUrl(ballUrl_);
  // No frame runs between these calls, so the first node may still hold the cache file. If Cancel
  // did not release it, the second node could not load the same picture.
  first_->Cancel();
  second_->SetUrl(ballUrl_);
  FinishLoads();
  ExpectPicture(second_);
}

TEST_F(ImageUrlNodeTest, KeepsThePreviousPictureIfTheNextOneDoesNotLoad) {
  first_->SetUrl(ballUrl_);
  FinishLoads();
  ExpectPicture(first_);
  const Ref<engine::Texture> ball = first_->texture.GetValue();
  first_->SetUrl(batUrl_);
  first_->Cancel();
  EXPECT_EQ(first_->texture.GetValue(), ball);
  first_->SetUrl("nowhere");
  FinishLoads();
  EXPECT_EQ(first_->texture.GetValue(), ball);
  ExpectPicture(first_);
}

TEST_F(ImageUrlNodeTest, DestroysThePictureWhenThePanelCloses) {
  first_->SetUrl(ballUrl_);
  FinishLoads();
  const Ref<engine::Texture> texture = first_->texture.GetValue();
  EXPECT_TRUE(texture);
  // The local reference does not keep the texture alive. It turns false once the panel's shutdown
  // has destroyed the picture that the node downloaded.
  container_->Shutdown();
  RunFrames(1);
  EXPECT_FALSE(texture);
}

}  // namespace ImagePopulatorsTests
}  // namespace Brumbold::Ui
