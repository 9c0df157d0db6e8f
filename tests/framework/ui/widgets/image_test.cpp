/*
 * Checks the image widgets through what they produce: the rendered texture, mesh, material and
 * preferred size, and the result of raycasts. Tests place widgets on a shared canvas in the middle
 * of a square screen, change their settings and run frames before they read meshes or rendered
 * textures and materials. Sprites are generated with a known transparent half, so that expected
 * values can be worked out by hand.
 */
#include "engine/assets/resource_library.h"
#include "engine/platform/screen.h"
#include "engine/ui/canvas.h"
#include "framework/ui/widgets/auto_adjust_image.h"
#include "framework/ui/widgets/brumbold_image_sheet.h"
#include "framework/ui/widgets/gradient_image.h"
#include "framework/ui/widgets/non_drawing_graphic.h"
#include "framework/ui/widgets/skew_image.h"
#include "tests/application_fixture.h"

namespace Brumbold::Ui {
namespace UiImageTests {

using engine::ByteColour;
using engine::Ref;
using engine::Sprite;
using engine::Texture;

class UiImageTest : public tests::ApplicationFixture {
 protected:
  UiImageTest() {
    // The screen's size is set before the canvas exists. With 1000 by 1000 pixels, the centre is
    // at (500, 500), from which the raycast tests derive their points.
    engine::Screen& screen = engine::GetService<engine::Screen>();
    screen.width = 1000;
    screen.height = 1000;
    StartEmptyScene();
    canvas_ = Add<engine::Canvas>({0, 0});
  }

  template <typename Class>
  Ref<Class> Add(const glm::vec2& size) {
    const Ref<engine::SceneObject> object =
        engine::GetService<engine::Scenes>().CreateObject("Element");
    // The size and the parent are set before the widget is added, so the widget finds both in
    // place from the start.
    object->AddComponent<engine::RectTransform>()->SetSizeDelta(size);
    // The constructor creates the canvas itself with this method. At that moment canvas_ is still
    // empty, so the canvas gets no parent, while later elements become its children.
    if (canvas_) {
      object->SetParent(canvas_->GetSceneObject(), engine::KeepPose::Local);
    }
    return object->AddComponent<Class>();
  }

  // The sprite's left half is transparent.
  static Ref<Sprite> MakeSpriteOfSize(int size) {
    std::vector<ByteColour> pixels(static_cast<std::size_t>(size * size));
    for (std::size_t index = 0; index < pixels.size(); ++index) {
      // The remainder is the pixel's column. With a size of 4, columns 0 and 1 get alpha 0, and
      // columns 2 and 3 get alpha 255. An odd size would make the opaque part one column wider.
      pixels[index].alpha = static_cast<int>(index) % size < size / 2 ? 0 : 255;
    }
    const Ref<Texture> texture = engine::CreateDataAsset<Texture>();
    texture->SetPixels(size, size, std::move(pixels));
    const Ref<Sprite> sprite = engine::CreateDataAsset<Sprite>();
    sprite->SetTexture(texture);
    return sprite;
  }

  Ref<engine::Canvas> canvas_;
};

TEST_F(UiImageTest, OverridesDoNotChangeTheAuthoredSprite) {
  const Ref<BrumboldImage> image = Add<BrumboldImage>({10, 10});
  const Ref<Sprite> sprite = MakeSpriteOfSize(4);
  const Ref<Sprite> other = MakeSpriteOfSize(8);
  image->SetSprite(sprite);
  RunFrames(1);
  EXPECT_EQ(image->GetRenderedTexture(), sprite->GetTexture());
  // The preferred width comes from the sprite's 4 pixels, not from the element's width of 10.
  EXPECT_EQ(image->GetPreferredWidth(), 4);

  image->SetOverrideSprite(other);
  RunFrames(1);
  EXPECT_EQ(image->GetRenderedTexture(), other->GetTexture());

  image->SetOverrideSprite({});
  // Without an override, the getter falls back to the authored sprite instead of returning
  // nothing.
  EXPECT_EQ(image->GetOverrideSprite(), sprite);
}

TEST_F(UiImageTest, CanTemporarilyShowNoSprite) {
  const Ref<BrumboldImage> image = Add<BrumboldImage>({10, 10});
  const Ref<Sprite> other = MakeSpriteOfSize(8);
  image->SetSprite(MakeSpriteOfSize(4));
  image->SetOverrideSprite(other);
  // This switch takes precedence over the override sprite but doesn't discard it, so the override
  // is back as soon as the switch is off.
  image->SetOverrideEmptySprite(true);
  RunFrames(1);
  EXPECT_EQ(image->GetRenderedTexture(), Texture::GetWhite());
  EXPECT_EQ(image->GetPreferredWidth(), 0);
  image->SetOverrideEmptySprite(false);
  EXPECT_EQ(image->GetOverrideSprite(), other);
}

TEST_F(UiImageTest, TheAlphaFactorAlsoAppliesToAnOverrideColour) {
  const Ref<BrumboldImage> image = Add<BrumboldImage>({10, 10});
  image->SetSprite(MakeSpriteOfSize(4));
  image->SetColour({1, 0, 0, 0.5f});
  image->SetAlphaFactor(0.5f);
  RunFrames(1);
  // The image's alpha is the colour's alpha multiplied by the factor: 0.25, or 64 of 255.
  EXPECT_EQ(image->GetMesh().vertices[0].colour, (ByteColour{255, 0, 0, 64}));
  image->SetOverrideColour(engine::white);
  RunFrames(1);
  // The override's alpha of 1 is multiplied by the factor 0.5. That is 127.5 of 255, which is
  // rounded up to 128.
  EXPECT_EQ(image->GetMesh().vertices[0].colour, (ByteColour{255, 255, 255, 128}));
  image->SetOverrideColour({});
  // Once the override is cleared, the getter returns the image's own colour with the factor
  // applied: 0.5 * 0.5 = 0.25.
  EXPECT_EQ(image->GetOverrideColour(), (engine::Colour{1, 0, 0, 0.25f}));
}

TEST_F(UiImageTest, DoesNotKeepTheAlphaTextureOfThePreviousSprite) {
  // The empty object is enough to give the sprite an alpha texture, which the generated sprites
  // don't have.
  WriteData("resources/split.json", R"({ "type": "Sprite", "alphaTexture": {} })");
  const auto split = engine::GetService<engine::ResourceLibrary>().Load<Sprite>("split");
  const Ref<BrumboldImage> image = Add<BrumboldImage>({10, 10});
  image->SetSprite(split);
  RunFrames(1);
  EXPECT_TRUE(image->GetAlphaTexture());
  image->SetSprite(MakeSpriteOfSize(4));
  RunFrames(1);
  EXPECT_FALSE(image->GetAlphaTexture());
}

TEST_F(UiImageTest, CorrectsOldAndInvalidImageData) {
  WriteData("scenes/Old.json", R"({ "objects": [ { "name": "Old", "components": [
    { "type": "BrumboldImage", "pixelScale": 2, "fillMethod": "Horizontal", "fillOrigin": 3,
      "fillAmount": 1.7 } ] } ] })");
  application_.Start("Old");
  const Ref<BrumboldImage> image =
      engine::GetService<engine::Scenes>().FindActiveObject("Old")->GetComponent<BrumboldImage>();
  EXPECT_EQ(image->GetPixelScale(), 0.5f) << "In old data, pixelScale was the inverse.";
  EXPECT_EQ(image->GetFillOrigin(), 0) << "A horizontal fill can't start at origin 3.";
  // The fill amount of 1.7 is limited to 1, a completely filled image.
  EXPECT_EQ(image->GetFillAmount(), 1);
}

TEST_F(UiImageTest, TouchesPassThroughTransparentPixels) {
  // The image is in the centre of the screen, at (500, 500).
  const Ref<BrumboldImage> image = Add<BrumboldImage>({100, 100});
  image->SetSprite(MakeSpriteOfSize(10));
  // The sprite's left half is transparent.
  const glm::vec2 transparentHalf(460, 500);
  const glm::vec2 opaqueHalf(540, 500);
  EXPECT_TRUE(image->Raycast(transparentHalf, nullptr)) << "By default, the alpha doesn't matter.";
  for (const engine::ImageType type : {engine::ImageType::Simple, engine::ImageType::Sliced}) {
    image->SetImageType(type);
    // This older function sets the highest transparency that can be touched, not the lowest alpha.
    image->SetEventAlphaThreshold(0.25f);
    // A highest transparency of 0.25 means a lowest alpha of 0.75, so alpha 0 is rejected and
    // alpha 1 accepted.
    EXPECT_EQ(image->GetAlphaHitTestMinimumThreshold(), 1 - 0.25f);
    EXPECT_FALSE(image->Raycast(transparentHalf, nullptr));
    EXPECT_TRUE(image->Raycast(opaqueHalf, nullptr));
    // An alpha is at most 1, so even opaque pixels fail here. The next pass of the loop starts by
    // setting the threshold again.
    image->SetAlphaHitTestMinimumThreshold(1.5f);
    EXPECT_FALSE(image->Raycast(opaqueHalf, nullptr)) << "No alpha is as high as this threshold.";
  }
}

TEST_F(UiImageTest, ATouchBlockerIsInvisibleAndCanHaveHoles) {
  // Both elements are in the centre of the screen, at (500, 500).
  const Ref<NonDrawingGraphic> touchBlocker = Add<NonDrawingGraphic>({100, 100});
  // The hole covers 490 to 510 on both axes, and the blocker 450 to 550. So (505, 505) is inside
  // the hole, and (530, 505) is beside it but still on the blocker.
  touchBlocker->AddHole(Add<engine::Image>({20, 20})->GetRectTransform());
  const glm::vec2 inHole(505, 505);
  const glm::vec2 besideHole(530, 505);
  EXPECT_FALSE(touchBlocker->Raycast(inHole, nullptr));
  EXPECT_TRUE(touchBlocker->Raycast(besideHole, nullptr));
  RunFrames(1);
  EXPECT_TRUE(touchBlocker->GetMesh().vertices.empty());
}

TEST_F(UiImageTest, AnImageSheetPlaysItsFrames) {
  const Ref<BrumboldImageSheet> sheet = Add<BrumboldImageSheet>({10, 10});
  sheet->SetSprite(MakeSpriteOfSize(8));
  sheet->SetGrid(4, 2);
  sheet->SetFrameRate(10);
  // After 0.55 seconds, the sheet shows frame 5 of the frames 0 to 7.
  RunFrames(1, 0.55);
  EXPECT_EQ(sheet->GetCurrentFrame(), 5);
  // Frame 5 is the second one of the lower row.
  EXPECT_EQ(sheet->GetMesh().vertices[0].uv, glm::vec2(0.25f, 0));
  EXPECT_EQ(sheet->GetMesh().vertices[2].uv, glm::vec2(0.5f, 0.5f));
  // The total is now 0.95 seconds, or 9.5 frames. Frame 9 of 8 wraps around to 9 - 8 = 1.
  RunFrames(1, 0.4);
  EXPECT_EQ(sheet->GetCurrentFrame(), 1) << "The first frame must follow the last one.";
}

TEST_F(UiImageTest, AnImageSheetWithoutAValidGridShowsTheWholeSprite) {
  const Ref<BrumboldImageSheet> sheet = Add<BrumboldImageSheet>({10, 10});
  sheet->SetSprite(MakeSpriteOfSize(8));
  sheet->SetGrid(4, 2);
  sheet->SetFrameRate(10);
  RunFrames(1, 0.55);
  EXPECT_EQ(sheet->GetCurrentFrame(), 5);
  // A grid with 0 columns has no frames to divide the sprite into. The sheet must leave frame 5
  // and go back to frame 0 with the full texture area.
  sheet->SetGrid(0, 2);
  RunFrames(1, 0.4);
  EXPECT_EQ(sheet->GetCurrentFrame(), 0);
  // The upper right corner shows that of the sprite.
  EXPECT_EQ(sheet->GetMesh().vertices[2].uv, glm::vec2(1));
}

TEST_F(UiImageTest, SkewsAnImageByItsAngle) {
  const Ref<SkewImage> image = Add<SkewImage>({100, 50});
  image->SetUniformSide(SkewImage::UniformSide::SideOne);
  image->SetSkewAngle(45);
  RunFrames(1);
  // This refers to the image's own mesh, so the checks further down see the vertices as rebuilt by
  // the latest frame. Vertex 0 is the lower left corner and vertex 1 the upper left one.
  const std::vector<engine::UiVertex>& vertices = image->GetMesh().vertices;
  // The skew isn't a real angle: the largest value, 45, moves the lower side by the whole width of
  // the image. The upper side stays.
  EXPECT_EQ(vertices[0].position, glm::vec3(-50 + 100, -25, 0));
  EXPECT_EQ(vertices[1].position, glm::vec3(-50, 25, 0));
  image->GetRectTransform()->SetSizeDelta({200, 50});
  RunFrames(1);
  EXPECT_EQ(vertices[0].position, glm::vec3(-100 + 200, -25, 0))
      << "The skew must depend on the current width.";
  image->GetRectTransform()->SetSizeDelta({100, 0});
  RunFrames(1);
  EXPECT_EQ(vertices[0].position, glm::vec3(-50, 0, 0))
      << "An image without height must not be skewed.";
}

TEST_F(UiImageTest, ASkewedImageReportsAnInvalidSide) {
  const Ref<SkewImage> image = Add<SkewImage>({100, 50});
  // The cast makes a value that the enumeration doesn't name. The setter accepts it, and the test
  // reads the resulting error from the fixture after a frame has run.
  image->SetUniformSide(static_cast<SkewImage::UniformSide>(7));
  RunFrames(1);
  const std::vector<std::string> exceptions = TakeExceptions();
  ASSERT_EQ(exceptions.size(), 1u);
  EXPECT_NE(exceptions[0].find("No such state was found: 7"), std::string::npos);
}

TEST_F(UiImageTest, ScalesBordersWithTheElement) {
  const Ref<AutoAdjustImage> image = Add<AutoAdjustImage>({256, 256});
  image->SetAutoPixelsPerUnit(true);
  EXPECT_EQ(image->GetPixelsPerUnitMultiplier(), 1) << "There is no sprite yet.";
  image->SetSprite(MakeSpriteOfSize(512));
  // The multiplier is the sprite's size divided by the element's size, here 2.
  EXPECT_EQ(image->GetPixelsPerUnitMultiplier(), 512 / 256);
  image->GetRectTransform()->SetSizeDelta({1024, 1024});
  // The quotient would be 512 / 1024 = 0.5, but the multiplier doesn't go below 1.
  EXPECT_EQ(image->GetPixelsPerUnitMultiplier(), 1) << "Borders must never become larger.";
}

TEST_F(UiImageTest, EachGradientHasItsOwnTints) {
  WriteData("resources/material_ui_defaultgradient.json",
            R"({ "type": "Material", "shader": "gradient" })");
  const Ref<GradientImage> first = Add<GradientImage>({20, 10});
  const Ref<GradientImage> second = Add<GradientImage>({20, 10});
  // Both gradients use the same material asset. If they also shared one instance of it, these
  // tints would show up in the first image too.
  second->SetTints(engine::black, engine::white);
  RunFrames(1);
  // "_Color" is the first tint, which is white by default.
  EXPECT_EQ(first->GetRenderedMaterial()->GetColour("_Color"), engine::white);
  EXPECT_EQ(second->GetRenderedMaterial()->GetColour("_Color"), engine::black);
}

TEST_F(UiImageTest, AGradientTellsItsMaterialTheRectangleOfTheImage) {
  WriteData("resources/material_ui_defaultgradient.json",
            R"({ "type": "Material", "shader": "gradient" })");
  const Ref<GradientImage> image = Add<GradientImage>({20, 10});
  RunFrames(1);
  // The left and lower edge, measured from the centre, and the size.
  EXPECT_EQ(image->GetRenderedMaterial()->GetVector("_Rectangle"), glm::vec4(-10, -5, 20, 10));
}

}  // namespace UiImageTests
}  // namespace Brumbold::Ui
