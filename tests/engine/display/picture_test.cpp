/*
 * Draws a small scene without a visible window and checks the colours of single pixels, to test
 * how a canvas handles textures, clipping and masks. The fixture sets the screen size, opens an
 * offscreen window and then creates the picture. A test writes its scene as JSON, starts it and
 * calls Draw, which keeps the pixels that GetColour reads, so Draw must come first.
 */
#include "engine/display/picture.h"

#include <sanitizer/lsan_interface.h>

#include <cstdlib>
#include <optional>

#include "engine/base/errors.h"
#include "engine/display/window.h"
#include "engine/platform/screen.h"
#include "engine/ui/image.h"
#include "engine/ui/rect_mask.h"
#include "engine/world/picture_file.h"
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
      // The driver keeps some memory until the program ends.
      const __lsan::ScopedDisabler driverMemory;
      window_.emplace(WindowKind::Offscreen, "Test", glm::ivec2(64));
    } catch (const InvalidOperationError& error) {
      // This also returns from SetUp, so picture_ stays empty and the test body doesn't run.
      GTEST_SKIP() << "No picture can be drawn here: " << error.what();
    }
    picture_.emplace();
  }

  // Also left in the folder that PICTURES names, for a look at it.
  void Draw(const char* name) {
    RunFrames(1);
    picture_->Draw();
    drawn_ = picture_->Read();
    if (const char* const folder = std::getenv("PICTURES")) {
      const std::vector<std::uint8_t> bytes = EncodePng(drawn_);
      WriteFile(std::filesystem::path(folder) / name,
                {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    }
  }

  // From the lower left corner.
  std::string GetColour(int x, int y) const {
    // The rows are stored from the top down with three bytes per pixel, so y is flipped. In a
    // picture of 200 x 100, (5, 5) is in row 94 and starts at byte 3 * (94 * 200 + 5) = 56415.
    const std::size_t place = 3 * std::size_t((drawn_.height - 1 - y) * drawn_.width + x);
    const auto* const pixel = &drawn_.pixels[place];
    return std::to_string(pixel[0]) + " " + std::to_string(pixel[1]) + " " +
           std::to_string(pixel[2]);
  }

  // Must stay above picture_: members are destroyed in reverse order, so the picture goes before
  // its window.
  std::optional<Window> window_;
  std::optional<Picture> picture_;
  PixelImage drawn_;
};

TEST_F(PictureTest, ACanvasShowsItsImagesWithinTheirMasks) {
  // Four pixels, transparent in the upper left corner.
  const Ref<Texture> texture = CreateDataAsset<Texture>();
  texture->SetPixels(2, 2, {{255, 0, 0, 255}, {0, 255, 0, 255}, {0, 0, 0, 0}, {0, 0, 255, 255}});
  // Positions count from the middle of the screen, (100, 50). "Picture" fills x from 0 to 100,
  // "Clip" covers (100, 30) to (150, 70), and "Hole" fills x from 150 to 200.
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
      { "name": "Last", "transform": { "type": "RectTransform", "position": [95, 45, 0],
          "sizeDelta": [10, 10] }, "components": [ { "type": "Image" } ] } ] } ] })");
  application_.Start("First");
  // Finds both "Picture" and "Hole", so the mask has a transparent upper left quarter too.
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
  // Without the clip, "Clipped" would reach from x = 75 to 175 and turn this pixel yellow.
  EXPECT_EQ(GetColour(98, 20), "0 255 0");

  EXPECT_EQ(GetColour(160, 10), "0 255 255");
  EXPECT_EQ(GetColour(155, 95), "0 0 0");
  // "Masked" starts at x = 125, but the mask only at 150.
  EXPECT_EQ(GetColour(145, 10), "0 0 0");
  EXPECT_EQ(GetColour(198, 98), "255 255 255");
}

}  // namespace PictureTests
}  // namespace engine
