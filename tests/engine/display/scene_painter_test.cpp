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
#include "engine/world/light.h"
#include "tests/application_fixture.h"

namespace engine {
namespace PictureTests {

// Results of PictureTest::GetColour.
constexpr const char* black = "0 0 0";
constexpr const char* white = "255 255 255";
constexpr const char* red = "255 0 0";
constexpr const char* green = "0 255 0";
constexpr const char* blue = "0 0 255";
constexpr const char* yellow = "255 255 0";
constexpr const char* magenta = "255 0 255";
constexpr const char* cyan = "0 255 255";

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

  // Returns the red, green and blue of a pixel. (0, 0) is the lower left corner.
  std::string GetColour(int x, int y) const {
    const int row = drawn_.height - 1 - y;
    const std::size_t place = 3 * std::size_t(row * drawn_.width + x);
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

TEST_F(PictureTest, DrawsTextAndImagesWithinTheirMasks) {
  // Four pixels: red and green below, transparent and blue above.
  const Ref<Texture> texture = CreateDataAsset<Texture>();
  texture->SetPixels(2, 2, {{255, 0, 0, 255}, {0, 255, 0, 255}, {0, 0, 0, 0}, {0, 0, 255, 255}});
  // Positions are relative to the middle of the picture, which is at (100, 50).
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

  // "Picture" shows the texture in the left half, from (0, 0) to (100, 100).
  EXPECT_EQ(GetColour(5, 5), red);
  EXPECT_EQ(GetColour(95, 95), blue);
  EXPECT_EQ(GetColour(5, 95), black) << "The texture is transparent here.";

  // "Clip" cuts "Clipped" off outside the rectangle from (100, 30) to (150, 70).
  EXPECT_EQ(GetColour(125, 32), yellow);
  EXPECT_EQ(GetColour(125, 28), black);
  EXPECT_EQ(GetColour(102, 50), yellow);
  EXPECT_EQ(GetColour(98, 20), green) << "This is still the lower right corner of the texture.";

  // "Masked" is only visible where "Hole", from (150, 0) to (200, 100), isn't transparent.
  EXPECT_EQ(GetColour(160, 10), cyan);
  EXPECT_EQ(GetColour(155, 95), black) << "The texture of the mask is transparent here.";
  EXPECT_EQ(GetColour(145, 10), black);
  EXPECT_EQ(GetColour(198, 98), white) << "The mask must not affect what follows it.";

  // One of these pixels must lie in a stem of the letter.
  std::set<std::string> letterColours;
  for (int x = 100; x < 150; ++x) {
    letterColours.insert(GetColour(x, 86));
  }
  EXPECT_TRUE(letterColours.contains(white)) << "One of the colours is " << *letterColours.rbegin();
}

TEST_F(PictureTest, DrawsTheWorldWithUpToDateShadowsOnTheScreenAndInATexture) {
  WriteData("resources/Tower.json", R"({ "type": "Mesh", "parts": [
    { "shape": "Cylinder", "position": [0, 1, 0], "scale": [1, 2, 1], "colour": [0, 0, 1, 1] },
    { "shape": "Sphere", "position": [0, 2.5, 0], "colour": [1, 0, 0, 1] } ] })");
  // The camera looks down from above. The world's origin is in the middle of the picture, at
  // (100, 50), and a unit covers 10 pixels. The sun stands 45 degrees high, to the left.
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
      "components": [ { "type": "ParticleSystem", "playOnAwake": true, "loops": false, "duration": 0,
        "burst": 10, "speed": 0, "startSize": 2, "fades": false, "startColour": [1, 0, 1, 1] } ] },
    { "name": "Ball", "transform": { "position": [6, 2, -3] },
      "components": [ { "type": "TrailRenderer", "width": [[0, 1, 0, 0]],
        "colours": [[0, 1, 0, 1]] } ] } ] })");
  application_.Start("First");
  // Move the ball after the first frame, so that it leaves a trail.
  RunFrames(1, 0);
  GetService<Scenes>().FindActiveObject("Ball")->GetTransform()->SetPosition({6, 2, 3});
  Draw("world.png");

  // The ambient light, 0.2 of 255, plus the sunlight, cos(45 degrees) of 255.
  const std::string ground = "231 231 231";
  // Only the ambient light.
  const std::string shadow = "51 51 51";
  EXPECT_EQ(GetColour(100, 5), cyan) << "The background must be visible beside the ground.";
  EXPECT_EQ(GetColour(150, 50), ground);
  EXPECT_EQ(GetColour(75, 50), shadow) << "The tower must cast a shadow to the right.";
  EXPECT_EQ(GetColour(45, 50), ground) << "The tower must not cast a shadow to the left.";
  // The round top of the tower. Here it is tilted away from the sun, so it is darker than the
  // ground.
  EXPECT_EQ(GetColour(60, 50), "196 0 0");
  EXPECT_EQ(GetColour(140, 30), magenta) << "The sparks must be unlit.";
  EXPECT_EQ(GetColour(160, 50), green) << "The trail must face the camera.";
  EXPECT_EQ(GetColour(167, 50), ground) << "The trail must not be wider than 1 unit.";
  // The box is half transparent: the red and blue of the ground are halved, and the green is as
  // bright as the ground's.
  EXPECT_EQ(GetColour(140, 70), "115 231 115");

  // The shadows of still objects are cached, but must follow when such an object moves or
  // disappears.
  for (int frame = 0; frame < 5; ++frame) {
    Draw("world.png");
  }
  EXPECT_EQ(GetColour(75, 50), shadow);
  const Ref<SceneObject> tower = GetService<Scenes>().FindActiveObject("Tower");
  tower->GetTransform()->SetPosition({-4, 0, 3});
  Draw("moved.png");
  EXPECT_EQ(GetColour(75, 50), ground);
  EXPECT_EQ(GetColour(75, 80), shadow);
  tower->SetActive(false);
  Draw("gone.png");
  EXPECT_EQ(GetColour(75, 80), ground);
  tower->SetActive(true);
  tower->GetTransform()->SetPosition({-4, 0, 0});
  Draw("back.png");

  // The same camera draws the same picture into a texture. Look at the top of the tower again.
  const Ref<RenderTexture> texture = RenderTexture::Create(200, 100);
  const Ref<Camera> camera = GetService<Scenes>().FindComponent<Camera>();
  camera->SetEnabled(false);
  camera->SetTargetTexture(texture);
  picture_->RegisterServices(application_.GetServices());
  camera->Render();
  EXPECT_EQ(texture->GetPixels()[50 * 200 + 60], (ByteColour{196, 0, 0, 255}));
}

// The shadow map only covers the ground near the camera, but the sea reaches to the horizon.
TEST_F(PictureTest, GroundBeyondTheShadowMapIsLit) {
  WriteData("scenes/First.json", R"({ "objects": [
    { "name": "Camera", "transform": { "position": [0, 8, -16], "rotation": [25, 0, 0] },
      "components": [ { "type": "Camera" } ] },
    { "name": "Sun", "transform": { "rotation": [41, 32, 0] }, "components": [ { "type": "Light" } ] },
    { "name": "Sea", "transform": { "scale": [400, 1, 400] },
      "components": [ { "type": "MeshRenderer", "shape": "Plane" } ] } ] })");
  application_.Start("First");
  Draw("sea.png");
  // The picture is 200 pixels wide and 100 high. Its lower part shows the nearest ground.
  const std::string nearGround = GetColour(100, 10);
  EXPECT_NE(nearGround, black);
  constexpr int rowOfFarGround = 80;
  for (const int x : {2, 100, 197}) {
    EXPECT_EQ(GetColour(x, rowOfFarGround), nearGround) << "x is " << x;
  }
  // A new painter hasn't drawn any shadows yet.
  picture_.emplace();
  Light::GetSun()->castsShadows = false;
  Draw("no_shadows.png");
  EXPECT_EQ(GetColour(100, 10), nearGround);
}

// PictureQuality::Fast enlarges the picture of the world, but not the canvases. The camera sees a
// blue wall on the left and the cyan background on the right. A yellow sign stands behind the wall
// and sticks out on the right. A red dot of 11 x 11 pixels covers the lower left corner. The second
// camera, "Effects", sees nothing, and must not erase what the first one has drawn.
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
        { "name": "Sign", "transform": { "type": "RectTransform", "sizeDelta": [60, 10] },
          "components": [ { "type": "Image", "colour": [1, 1, 0, 1] } ] } ] },
    { "name": "Canvas", "transform": { "type": "RectTransform" }, "components": [ { "type": "Canvas" } ],
      "children": [ { "name": "Dot", "transform": { "type": "RectTransform", "anchorMin": [0, 0],
        "anchorMax": [0, 0], "position": [0, 0, 0], "pivot": [0, 0], "sizeDelta": [11, 11] },
        "components": [ { "type": "Image", "colour": [1, 0, 0, 1] } ] } ] } ] })");
  WriteData("resources/Paint.json",
            R"({ "type": "Material", "shader": "unlit", "colour": [0, 0, 1, 1] })");
  application_.Start("First");
  Screen& screen = GetService<Screen>();
  // The world is only enlarged on the last of these screens.
  for (const glm::ivec2 size :
       {glm::ivec2(200, 100), glm::ivec2(333, 101), glm::ivec2(101, 99), glm::ivec2(801, 799)}) {
    screen.width = size.x;
    screen.height = size.y;
    Draw("fast.png");
    const int middle = size.x / 2;
    // The view is 100 units high, and the sign hangs 20 units above its middle.
    const int signHeight = size.y * (50 + 20) / 100;
    EXPECT_EQ(drawn_.width, size.x);
    // At a height of 30, there are only the wall and the background.
    EXPECT_EQ(GetColour(middle - 3, 30), blue);
    EXPECT_EQ(GetColour(middle + 3, 30), cyan);
    EXPECT_EQ(GetColour(size.x - 1, size.y - 1), cyan);
    EXPECT_EQ(GetColour(middle + 10, signHeight), yellow);
    EXPECT_EQ(GetColour(middle - 10, signHeight), blue) << "The wall must hide a part of the sign.";
    EXPECT_EQ(GetColour(10, 10), red);
    EXPECT_EQ(GetColour(11, 10), blue) << "The edge of the dot must be sharp.";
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
  const Ref<SceneObject> tower = GetService<Scenes>().FindActiveObject("Tower");
  const Ref<SceneObject> walker = GetService<Scenes>().FindActiveObject("Walker");
  const auto countDifferences = [this] {
    Draw("cached.png");
    ScenePainter newPainter(PictureQuality::Fast);
    newPainter.Draw();
    const PixelImage fresh = newPainter.Read();
    constexpr int tolerance = 8;
    int count = 0;
    for (std::size_t place = 0; place < fresh.pixels.size(); ++place) {
      if (std::abs(int(fresh.pixels[place]) - int(drawn_.pixels[place])) > tolerance) {
        ++count;
      }
    }
    return count;
  };
  // Single pixels at the edges of shadows may differ. Each of them counts up to three times, for
  // its red, green and blue.
  constexpr int maxDifferences = 60;
  const std::pair<const char*, std::function<void()>> changes[] = {
      {"nothing", [] {}},
      {"a colour",
       [&] {
         tower->GetComponent<MeshRenderer>()->colour = {1, 0, 0, 1};
       }},
      {"a position",
       [&] {
         tower->GetTransform()->SetPosition({3, 1, 1});
       }},
      {"a hidden object", [&] { tower->SetActive(false); }},
      {"the view", [&] {
         GetService<Scenes>().FindComponent<Camera>()->GetTransform()->SetPosition({1, 20, -20});
       }}};
  for (const auto& [what, change] : changes) {
    change();
    // The walker moves in each frame, so that its shadow falls on different cached things.
    for (int step = 0; step < 5; ++step) {
      walker->GetTransform()->SetPosition({-2 + 0.6f * float(step), 1, 0.3f});
      EXPECT_LE(countDifferences(), maxDifferences) << "after " << what << ", step " << step;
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
  // Runs a frame, and returns whether the picture was drawn again.
  const auto redraws = [this] {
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
      {"invisible image", [&] { scenes.FindComponent<CanvasGroup>()->SetAlpha(0); }}};
  for (const auto& [name, change] : changes) {
    change();
    EXPECT_TRUE(redraws()) << name;
    EXPECT_FALSE(redraws()) << name << ", although nothing has changed since";
  }
  image->SetColour({1, 0, 0, 1});
  EXPECT_FALSE(redraws()) << "The image is invisible, so its colour must not matter.";

  // Now the camera sees the 3D world, which is redrawn in every frame.
  camera->cullingMask = allLayers;
  EXPECT_TRUE(redraws());
  EXPECT_TRUE(redraws());
  camera->cullingMask = 0;
  EXPECT_TRUE(redraws()) << "The world must disappear.";
  EXPECT_FALSE(redraws());
}

TEST_F(PictureTest, DrawsDebugLinesOnlyWhenSwitchedOn) {
  WriteData("scenes/First.json", R"({ "objects": [
      { "name": "Camera", "components": [ { "type": "Camera" } ] },
      { "name": "Wall", "transform": { "position": [0, 0, 10], "scale": [1, 9, 1] },
        "components": [ { "type": "MeshRenderer", "shape": "Cube" } ] } ] })");
  application_.Start("First");
  DebugLines& lines = GetService<DebugLines>();
  constexpr float seconds = 9;
  constexpr bool depthTest = false;
  // A red line and a green one cross the picture behind the wall. The green one ignores the wall.
  lines.Add({{-20, 1, 20}, {20, 1, 20}, {1, 0, 0, 1}, seconds});
  lines.Add({{-20, -1, 20}, {20, -1, 20}, {0, 1, 0, 1}, seconds, depthTest});
  // A blue line starts behind the camera.
  lines.Add({{4, -1, -20}, {0, 0, 20}, {0, 0, 1, 1}, seconds});
  // The heights of the first two lines in the picture.
  const int redHeight = 54;
  const int greenHeight = 45;
  // The wall covers the middle of the picture.
  const int besideWall = 60;
  const int atWall = 100;
  // On the right, the blue line comes from behind the camera.
  const int besideCamera = 185;
  const int blueHeight = 29;
  const int slightlyAboveBlue = 36;
  Draw("no_lines.png");
  EXPECT_EQ(GetColour(besideWall, redHeight), black);
  lines.visible = true;
  Draw("lines.png");
  EXPECT_EQ(GetColour(besideWall, redHeight), red);
  EXPECT_NE(GetColour(atWall, redHeight), red);
  EXPECT_EQ(GetColour(besideWall, greenHeight), green);
  EXPECT_EQ(GetColour(atWall, greenHeight), green);
  EXPECT_EQ(GetColour(besideCamera, blueHeight), blue);
  EXPECT_EQ(GetColour(besideCamera, slightlyAboveBlue), black)
      << "The blue line must be thin, even close to the camera.";
}

TEST_F(PictureTest, DrawsImmediateGuiOnlyWhenSwitchedOn) {
  StartEmptyScene();
  ImmediateGui& gui = GetService<ImmediateGui>();
  const auto draw = [&](const char* name) {
    RunFrames(1);
    EXPECT_TRUE(gui.GetControls().empty()) << "Each frame must start without controls.";
    gui.Box({10, 10, 90, 30}, GuiContent::FromText("Wide WWW\nlines"), gui.skin.box);
    gui.Toggle({110, 10, 80, 20}, true, GuiContent::FromText("Toggle"), gui.skin.toggle);
    picture_->Draw();
    ReadAndSavePicture(name);
  };
  // The toggle reaches from (110, 70) to (190, 90), counted from the lower left corner.
  const glm::ivec2 insideToggle(188, 72);
  const glm::ivec2 belowToggle(188, 68);
  draw("no_controls.png");
  EXPECT_EQ(GetColour(insideToggle.x, insideToggle.y), black);
  gui.visible = true;
  draw("controls.png");
  EXPECT_NE(GetColour(insideToggle.x, insideToggle.y), black);
  EXPECT_EQ(GetColour(belowToggle.x, belowToggle.y), black);
}

}  // namespace PictureTests
}  // namespace engine
