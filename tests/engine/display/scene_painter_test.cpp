#include "engine/display/scene_painter.h"

#include <sanitizer/lsan_interface.h>

#include <cstdlib>
#include <functional>
#include <optional>
#include <set>

#include "engine/base/errors.h"
#include "engine/display/window.h"
#include "engine/pictures/picture_file.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/screen.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/image.h"
#include "engine/ui/immediate_gui.h"
#include "engine/ui/rect_mask.h"
#include "engine/world/camera.h"
#include "engine/world/debug_lines.h"
#include "tests/application_fixture.h"

namespace engine {
namespace PictureTests {

class PictureTest : public tests::ApplicationFixture {
 protected:
  void SetUp() override {
    Screen& screen = GetService<Screen>();
    screen.width = 200;
    screen.height = 100;
    try {
      window_.emplace(WindowKind::Offscreen, ApplicationFacts(), glm::ivec2(64));
    } catch (const Error& error) {
      GTEST_SKIP() << "Cannot draw pictures on this machine: " << error.what();
    }
    picture_.emplace();
  }

  // Also saves the picture in the folder named by the environment variable PICTURES, if set.
  void Draw(const char* name) {
    RunFrames(1);
    picture_->Draw();
    ReadAndSavePicture(name);
  }
  void ReadAndSavePicture(const char* name) {
    drawn_ = picture_->Read();
    if (const char* const folder = std::getenv("PICTURES")) {
      const std::vector<std::uint8_t> bytes = EncodePng(drawn_);
      WriteFile(std::filesystem::path(folder) / name,
                {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    }
  }

  // The colour of a pixel, counted from the lower left corner.
  std::string GetColour(int x, int y) const {
    const std::size_t place = 3 * std::size_t((drawn_.height - 1 - y) * drawn_.width + x);
    const auto* const pixel = &drawn_.pixels[place];
    return std::to_string(pixel[0]) + " " + std::to_string(pixel[1]) + " " +
           std::to_string(pixel[2]);
  }

  // Ignores leaks, because the graphics driver keeps some memory until the program ends. Other
  // tests look for our own leaks.
  const __lsan::ScopedDisabler driverMemory_;
  std::optional<Window> window_;
  std::optional<ScenePainter> picture_;
  PixelImage drawn_;
};

TEST_F(PictureTest, DrawsCanvasImagesWithinTheirMasks) {
  // Four pixels, transparent in the upper left corner.
  const Ref<Texture> texture = CreateDataAsset<Texture>();
  texture->SetPixels(2, 2, {{255, 0, 0, 255}, {0, 255, 0, 255}, {0, 0, 0, 0}, {0, 0, 255, 255}});
  WriteData("scenes/First.json", R"({ "objects": [ { "name": "Canvas",
    "transform": { "type": "RectTransform" }, "components": [ { "type": "Canvas" } ], "children": [
      { "name": "Picture", "transform": { "type": "RectTransform", "position": [-50, 0, 0],
          "sizeDelta": [100, 100] },
        "components": [ { "type": "RawImage" } ] },
      { "name": "Clip", "transform": { "type": "RectTransform", "position": [25, 0, 0],
          "sizeDelta": [50, 40] }, "components": [ { "type": "RectMask" } ], "children": [
        { "name": "Clipped", "transform": { "type": "RectTransform", "sizeDelta": [100, 100] },
          "components": [ { "type": "Image", "colour": [1, 1, 0, 1] } ] } ] },
      { "name": "Hole", "transform": { "type": "RectTransform", "position": [75, 0, 0],
          "sizeDelta": [50, 100] },
        "components": [ { "type": "RawImage" }, { "type": "Mask", "showMaskGraphic": false } ],
        "children": [ { "name": "Masked", "transform": { "type": "RectTransform", "sizeDelta": [100, 100] },
          "components": [ { "type": "Image", "colour": [0, 1, 1, 1] } ] } ] },
      { "name": "Letter", "transform": { "type": "RectTransform", "position": [25, 36, 0],
          "sizeDelta": [50, 28] }, "components": [
            { "type": "MeshText", "text": "H", "fontSize": 28, "alignment": "MiddleCenter" } ] },
      { "name": "Last", "transform": { "type": "RectTransform", "position": [95, 45, 0],
          "sizeDelta": [10, 10] }, "components": [ { "type": "Image" } ] } ] } ] })");
  application_.Start("First");
  for (const Ref<RawImage>& image : GetService<Scenes>().FindComponents<RawImage>()) {
    image->SetTexture(texture);
  }
  Draw("canvas.png");

  EXPECT_EQ(GetColour(5, 5), "255 0 0");
  EXPECT_EQ(GetColour(95, 95), "0 0 255");
  EXPECT_EQ(GetColour(5, 95), "0 0 0");

  EXPECT_EQ(GetColour(125, 32), "255 255 0");
  EXPECT_EQ(GetColour(125, 28), "0 0 0");
  EXPECT_EQ(GetColour(102, 50), "255 255 0");
  EXPECT_EQ(GetColour(98, 20), "0 255 0");

  EXPECT_EQ(GetColour(160, 10), "0 255 255");
  EXPECT_EQ(GetColour(155, 95), "0 0 0");
  EXPECT_EQ(GetColour(145, 10), "0 0 0");
  EXPECT_EQ(GetColour(198, 98), "255 255 255");

  // One of these pixels must lie in a stem of the letter.
  std::set<std::string> letter;
  for (int x = 100; x < 150; ++x) {
    letter.insert(GetColour(x, 86));
  }
  EXPECT_TRUE(letter.contains("255 255 255")) << *letter.rbegin();
}

TEST_F(PictureTest, DrawsTheWorldWithLightAndShadows) {
  WriteData("resources/Tower.json", R"({ "type": "Mesh", "parts": [
    { "shape": "Cylinder", "position": [0, 1, 0], "scale": [1, 2, 1], "colour": [0, 0, 1, 1] },
    { "shape": "Sphere", "position": [0, 2.5, 0], "colour": [1, 0, 0, 1] } ] })");
  WriteData("scenes/First.json", R"({ "objects": [
    { "name": "Camera", "transform": { "position": [0, 10, 0], "rotation": [0.70711, 0, 0, 0.70711] },
      "components": [ { "type": "Camera", "orthographic": true, "orthographicSize": 5,
        "clearColour": [0, 1, 1, 1] } ] },
    { "name": "Sun", "transform": { "rotation": [0.2706, 0.6533, -0.2706, 0.6533] },
      "components": [ { "type": "Light", "colour": "#ffffff", "intensity": 1, "ambient": [0.2, 0.2, 0.2, 1] } ] },
    { "name": "Ground", "transform": { "scale": [16, 1, 8] },
      "components": [ { "type": "MeshRenderer", "shape": "Plane" } ] },
    { "name": "Tower", "transform": { "position": [-4, 0, 0] },
      "components": [ { "type": "MeshRenderer", "mesh": "Tower" } ] },
    { "name": "Box", "transform": { "position": [4, 0, 2] },
      "components": [ { "type": "MeshRenderer", "shape": "Cube", "colour": [0, 1, 0, 0.5] } ] },
    { "name": "Sparks", "transform": { "position": [4, 1, -2] },
      "components": [ { "type": "ParticleSystem", "playOnAwake": true, "burst": 10, "speed": 0,
        "startSize": 2, "fades": false, "startColour": [1, 0, 1, 1] } ] },
    { "name": "Ball", "transform": { "position": [6, 2, -3] },
      "components": [ { "type": "TrailRenderer", "width": [[0, 1, 0, 0]],
        "colours": [[0, 1, 0, 1]] } ] } ] })");
  application_.Start("First");
  RunFrames(1, 0);
  GetService<Scenes>().FindActiveObject("Ball")->GetTransform()->SetPosition({6, 2, 3});
  Draw("world.png");

  EXPECT_EQ(GetColour(100, 5), "0 255 255");
  // The sun stands 45 degrees high, to the left of the picture.
  const std::string ground = GetColour(150, 50);
  EXPECT_EQ(ground, "231 231 231");
  EXPECT_EQ(GetColour(75, 50), "51 51 51") << "the tower's shadow";
  EXPECT_EQ(GetColour(45, 50), ground);
  EXPECT_EQ(GetColour(60, 50), "196 0 0") << "the round top of the tower, from above";
  EXPECT_EQ(GetColour(140, 30), "255 0 255");
  EXPECT_EQ(GetColour(160, 50), "0 255 0") << "the trail, which faces the camera";
  EXPECT_EQ(GetColour(167, 50), ground);
  EXPECT_EQ(GetColour(140, 70), "115 231 115");

  // The shadows of still objects are cached, but must follow when such an object moves or
  // disappears.
  for (int frame = 0; frame < 5; ++frame) {
    Draw("world.png");
  }
  EXPECT_EQ(GetColour(75, 50), "51 51 51");
  Ref<SceneObject> tower;
  for (const Ref<MeshRenderer>& thing : GetService<Scenes>().FindComponents<MeshRenderer>()) {
    tower = thing->GetName() == "Tower" ? thing->GetSceneObject() : tower;
  }
  tower->GetTransform()->SetPosition({-4, 0, 3});
  Draw("moved.png");
  EXPECT_EQ(GetColour(75, 50), ground);
  EXPECT_EQ(GetColour(75, 80), "51 51 51");
  tower->SetActive(false);
  Draw("gone.png");
  EXPECT_EQ(GetColour(75, 80), ground);
  tower->SetActive(true);
  tower->GetTransform()->SetPosition({-4, 0, 0});
  Draw("back.png");

  const Ref<RenderTexture> texture = RenderTexture::Create(200, 100);
  const Ref<Camera> camera = GetService<Scenes>().FindComponent<Camera>();
  camera->SetEnabled(false);
  camera->SetTargetTexture(texture);
  picture_->RegisterServices(application_.GetServices());
  camera->Render();
  EXPECT_EQ(texture->GetPixels()[50 * 200 + 60], (ByteColour{196, 0, 0, 255}));
}

TEST_F(PictureTest, GroundBeyondTheShadowMapIsLit) {
  WriteData("scenes/First.json", R"({ "objects": [
    { "name": "Camera", "transform": { "position": [0, 8, -16], "rotation": [25, 0, 0] },
      "components": [ { "type": "Camera" } ] },
    { "name": "Sun", "transform": { "rotation": [41, 32, 0] }, "components": [ { "type": "Light" } ] },
    { "name": "Sea", "transform": { "scale": [400, 1, 400] },
      "components": [ { "type": "MeshRenderer", "shape": "Plane" } ] } ] })");
  application_.Start("First");
  Draw("sea.png");
  for (const int x : {2, 100, 197}) {
    EXPECT_EQ(GetColour(x, 80), GetColour(100, 10)) << x;
  }
}

TEST_F(PictureTest, FastQualityKeepsCanvasesSharp) {
  picture_.emplace(PictureQuality::Fast);
  WriteData("scenes/First.json", R"({ "objects": [
    { "name": "Camera", "components": [ { "type": "Camera", "orthographic": true, "orthographicSize": 50,
      "clearColour": [0, 1, 1, 1] } ] },
    { "name": "Effects", "transform": { "position": [0, 0, -500] }, "components": [ { "type": "Camera",
      "orthographic": true, "orthographicSize": 50, "farClipPlane": 400, "depth": 1, "clear": "DepthOnly" } ] },
    { "name": "Wall", "transform": { "position": [-200, 0, 50], "scale": [400, 100, 1] },
      "components": [ { "type": "MeshRenderer", "shape": "Cube", "material": "Paint" } ] },
    { "name": "Signs", "transform": { "type": "RectTransform", "position": [0, 20, 60] },
      "components": [ { "type": "Canvas", "renderMode": "WorldSpace" } ], "children": [
        { "name": "Hidden", "transform": { "type": "RectTransform", "sizeDelta": [60, 10] },
          "components": [ { "type": "Image", "colour": [1, 1, 0, 1] } ] } ] },
    { "name": "Canvas", "transform": { "type": "RectTransform" }, "components": [ { "type": "Canvas" } ],
      "children": [ { "name": "Dot", "transform": { "type": "RectTransform", "anchorMin": [0, 0],
        "anchorMax": [0, 0], "position": [0, 0, 0], "pivot": [0, 0], "sizeDelta": [11, 11] },
        "components": [ { "type": "Image", "colour": [1, 0, 0, 1] } ] } ] } ] })");
  WriteData("resources/Paint.json",
            R"({ "type": "Material", "shader": "unlit", "colour": [0, 0, 1, 1] })");
  application_.Start("First");
  Screen& screen = GetService<Screen>();
  for (const glm::ivec2 size : {glm::ivec2(200, 100), glm::ivec2(333, 101), glm::ivec2(101, 99)}) {
    screen.width = size.x;
    screen.height = size.y;
    Draw("fast.png");
    const int middle = size.x / 2;
    EXPECT_EQ(drawn_.width, size.x);
    EXPECT_EQ(GetColour(middle - 3, 30), "0 0 255");
    EXPECT_EQ(GetColour(middle + 3, 30), "0 255 255");
    EXPECT_EQ(GetColour(size.x - 1, size.y - 1), "0 255 255");
    EXPECT_EQ(GetColour(middle + 10, 70), "255 255 0");
    EXPECT_EQ(GetColour(middle - 10, 70), "0 0 255") << "The wall must hide this part of the sign.";
    EXPECT_EQ(GetColour(10, 10), "255 0 0");
    EXPECT_EQ(GetColour(11, 10), "0 0 255");
  }
}

// Still objects are cached from picture to picture. The test compares with a new ScenePainter,
// which has no cache yet.
TEST_F(PictureTest, CachedWorldLooksLikeAFreshDrawing) {
  picture_.emplace(PictureQuality::Fast);
  WriteData("resources/glow.json", R"({ "type": "Material", "shader": "unlit" })");
  WriteData("scenes/First.json", R"({ "objects": [
    { "name": "Camera", "transform": { "position": [0, 20, -20], "rotation": [45, 0, 0] },
      "components": [ { "type": "Camera", "orthographic": true, "orthographicSize": 5 } ] },
    { "name": "Ground", "transform": { "scale": [40, 1, 40] },
      "components": [ { "type": "MeshRenderer", "shape": "Plane", "colour": [0.5, 0.8, 0.4, 1] } ] },
    { "name": "Tower", "transform": { "position": [-3, 1, 0], "scale": [1, 2, 1] },
      "components": [ { "type": "MeshRenderer", "shape": "Cylinder" } ] },
    { "name": "Wall", "transform": { "position": [0, 1, 1.5], "scale": [9, 2, 0.2] },
      "components": [ { "type": "MeshRenderer", "shape": "Cube" } ] },
    { "name": "Sign", "transform": { "position": [-0.5, 0.02, 0.7], "scale": [3, 1, 1.4] },
      "components": [ { "type": "MeshRenderer", "shape": "Plane", "material": "glow" } ] },
    { "name": "Walker", "transform": { "position": [-2, 1, 0] },
      "components": [ { "type": "MeshRenderer", "shape": "Sphere" } ] } ] })");
  application_.Start("First");
  const auto find = [](std::string_view name) {
    for (const Ref<MeshRenderer>& thing : GetService<Scenes>().FindComponents<MeshRenderer>()) {
      if (thing->GetName() == name) {
        return thing;
      }
    }
    return Ref<MeshRenderer>();
  };
  const auto countDifferences = [this] {
    Draw("kept.png");
    ScenePainter another(PictureQuality::Fast);
    another.Draw();
    const PixelImage whole = another.Read();
    int count = 0;
    for (std::size_t place = 0; place < whole.pixels.size(); ++place) {
      count += std::abs(int(whole.pixels[place]) - int(drawn_.pixels[place])) > 8 ? 1 : 0;
    }
    return count;
  };
  // Single pixels at the edges of shadows may differ.
  constexpr int few = 60;
  const std::pair<const char*, std::function<void()>> changes[] = {
      {"nothing", [] {}},
      {"a colour",
       [&] {
         find("Tower")->colour = {1, 0, 0, 1};
       }},
      {"a position",
       [&] {
         find("Tower")->GetTransform()->SetPosition({3, 1, 1});
       }},
      {"a hidden object", [&] { find("Tower")->GetSceneObject()->SetActive(false); }},
      {"the view", [&] {
         GetService<Scenes>().FindComponent<Camera>()->GetTransform()->SetPosition({1, 20, -20});
       }}};
  for (const auto& [what, change] : changes) {
    change();
    for (int step = 0; step < 5; ++step) {
      find("Walker")->GetTransform()->SetPosition({-2 + 0.6f * float(step), 1, 0.3f});
      EXPECT_LE(countDifferences(), few) << what << ", step " << step;
    }
  }
}

TEST_F(PictureTest, RedrawsOnlyWhenSomethingVisibleChanged) {
  WriteData("scenes/First.json", R"({ "objects": [
    { "name": "Camera", "components": [ { "type": "Camera", "cullingMask": 0 } ] },
    { "name": "Thing", "components": [ { "type": "MeshRenderer" } ] },
    { "name": "Canvas", "transform": { "type": "RectTransform" },
      "components": [ { "type": "Canvas" }, { "type": "CanvasGroup" } ], "children": [
        { "name": "Clip", "transform": { "type": "RectTransform", "sizeDelta": [50, 40] },
          "components": [ { "type": "RectMask" } ], "children": [
            { "name": "Picture", "transform": { "type": "RectTransform" },
              "components": [ { "type": "RawImage" } ] } ] } ] } ] })");
  application_.Start("First");
  const auto isNew = [this] {
    RunFrames(1);
    picture_->Draw();
    const bool isNew = picture_->NeedsCopyToWindow();
    picture_->CopyToWindow(window_->GetSize());
    return isNew;
  };
  Scenes& scenes = GetService<Scenes>();
  const Ref<RawImage> image = scenes.FindComponents<RawImage>().front();
  const Ref<RectMask> clip = scenes.FindComponents<RectMask>().front();
  const Ref<Camera> camera = scenes.FindComponents<Camera>().front();
  const Ref<Texture> texture = CreateDataAsset<Texture>();
  const std::pair<const char*, std::function<void()>> changes[] = {
      {"the first picture", [] {}},
      {"texture", [&] { image->SetTexture(texture); }},
      {"pixels",
       [&] {
         texture->SetPixels(1, 1, {{255, 0, 0, 255}});
       }},
      {"colour",
       [&] {
         image->SetColour({0, 1, 0, 1});
       }},
      {"place",
       [&] {
         image->GetTransform()->SetLocalPosition({1, 0, 0});
       }},
      {"alpha", [&] { scenes.FindComponent<CanvasGroup>()->SetAlpha(0.5f); }},
      {"clip",
       [&] {
         clip->GetTransform().As<RectTransform>()->SetSizeDelta({20, 20});
       }},
      {"background",
       [&] {
         camera->clearColour = {0, 0, 1, 1};
       }},
      {"screen", [] { GetService<Screen>().width = 210; }},
      {"end", [&] { scenes.FindComponent<CanvasGroup>()->SetAlpha(0); }}};
  for (const auto& [name, change] : changes) {
    change();
    EXPECT_TRUE(isNew()) << name;
    EXPECT_FALSE(isNew()) << name;
  }
  image->SetColour({1, 0, 0, 1});
  EXPECT_FALSE(isNew()) << "The image is invisible, so its colour must not matter.";
  camera->cullingMask = allLayers;
  EXPECT_TRUE(isNew());
  EXPECT_TRUE(isNew()) << "A picture of the world must always count as new.";
  camera->cullingMask = 0;
  EXPECT_TRUE(isNew());
  EXPECT_FALSE(isNew());
}

TEST_F(PictureTest, DrawsDebugLinesOnlyWhenSwitchedOn) {
  WriteData("scenes/First.json", R"({ "objects": [
      { "name": "Camera", "components": [ { "type": "Camera" } ] },
      { "name": "Wall", "transform": { "position": [0, 0, 10], "scale": [1, 9, 1] },
        "components": [ { "type": "MeshRenderer", "shape": "Cube" } ] } ] })");
  application_.Start("First");
  DebugLines& lines = GetService<DebugLines>();
  lines.Add({{-20, 1, 20}, {20, 1, 20}, {1, 0, 0, 1}, 9});
  lines.Add({{-20, -1, 20}, {20, -1, 20}, {0, 1, 0, 1}, 9, false});
  // This line starts behind the camera.
  lines.Add({{4, -1, -20}, {0, 0, 20}, {0, 0, 1, 1}, 9});
  // The heights of the first two lines in the picture.
  const int above = 54;
  const int below = 45;
  Draw("no_lines.png");
  EXPECT_EQ(GetColour(60, above), "0 0 0");
  lines.visible = true;
  Draw("lines.png");
  EXPECT_EQ(GetColour(60, above), "255 0 0");
  EXPECT_NE(GetColour(100, above), "255 0 0");
  EXPECT_EQ(GetColour(60, below), "0 255 0");
  EXPECT_EQ(GetColour(100, below), "0 255 0");
  EXPECT_EQ(GetColour(185, 29), "0 0 255");
  EXPECT_EQ(GetColour(185, 36), "0 0 0");
}

TEST_F(PictureTest, DrawsImmediateGuiOnlyWhenSwitchedOn) {
  StartEmptyScene();
  ImmediateGui& gui = GetService<ImmediateGui>();
  const auto draw = [&](const char* name) {
    RunFrames(1);
    EXPECT_TRUE(gui.GetControls().empty());
    gui.Box({10, 10, 90, 30}, GuiContent::FromText("Wide WWW\nlines"), gui.skin.box);
    gui.Toggle({110, 10, 80, 20}, true, GuiContent::FromText("Toggle"), gui.skin.toggle);
    picture_->Draw();
    ReadAndSavePicture(name);
  };
  draw("no_controls.png");
  EXPECT_EQ(GetColour(188, 72), "0 0 0");
  gui.visible = true;
  draw("controls.png");
  EXPECT_NE(GetColour(188, 72), "0 0 0");
  EXPECT_EQ(GetColour(188, 68), "0 0 0");
}

}  // namespace PictureTests
}  // namespace engine
