#include "engine/assets/resource_library.h"
#include "engine/fonts/glyph_atlas.h"
#include "engine/pictures/picture_file.h"
#include "engine/text/text.h"
#include "engine/ui/bitmap_text.h"
#include "engine/ui/canvas.h"
#include "engine/ui/mesh_text.h"
#include "engine/world/text_mesh.h"
#include "tests/application_fixture.h"

namespace engine {
namespace TextGraphicTests {

class TextGraphicTest : public tests::ApplicationFixture {
 protected:
  TextGraphicTest() {
    StartEmptyScene();
    canvas_ = GetService<Scenes>().CreateObject("Canvas");
    canvas_->AddComponent<RectTransform>();
    canvas_->AddComponent<Canvas>();
  }

  template <typename Class>
  Ref<Class> Add(const glm::vec2& size) {
    const Ref<SceneObject> object = GetService<Scenes>().CreateObject("Text");
    object->AddComponent<RectTransform>()->SetSizeDelta(size);
    object->SetParent(canvas_, KeepPose::Local);
    return object->AddComponent<Class>();
  }

  // Each character has a quad of its own.
  static constexpr std::size_t verticesPerCharacter = 4;

  Ref<SceneObject> canvas_;
};

TEST_F(TextGraphicTest, DoesNotRebuildUnchangedText) {
  const Ref<MeshText> text = Add<MeshText>({200, 100});
  text->SetText("Score");
  RunFrames(2);
  const int version = text->GetMeshVersion();
  text->SetText("Score");
  text->SetFontSize(text->GetFontSize());
  RunFrames(2);
  EXPECT_EQ(text->GetMeshVersion(), version);
}

TEST_F(TextGraphicTest, DrawsOnlyVisibleCharactersFromTheGlyphAtlas) {
  const Ref<MeshText> text = Add<MeshText>({200, 100});
  text->SetText("Score");
  RunFrames(1);
  EXPECT_EQ(text->GetMesh().vertices.size(), 5 * verticesPerCharacter);
  text->SetMaxVisibleCharacters(2);
  RunFrames(1);
  EXPECT_EQ(text->GetMesh().vertices.size(), 2 * verticesPerCharacter);
  EXPECT_EQ(text->GetRenderedMaterial()->GetShader(), "text");
  EXPECT_EQ(text->GetRenderedTexture(), GetService<GlyphAtlas>().GetTexture());
}

TEST_F(TextGraphicTest, StrikethroughIsNeverThinnerThanAPixel) {
  const Ref<MeshText> text = Add<MeshText>({200, 100});
  text->SetFontSize(50);
  text->SetText("<s>l</s>");
  const auto getThickness = [&] {
    RunFrames(1);
    // The vertices of the strikethrough follow the four vertices of the letter.
    return text->GetMesh().vertices[5].position.y - text->GetMesh().vertices[4].position.y;
  };
  // The line's thickness is 0.06 times the font size.
  EXPECT_NEAR(getThickness(), 3, 1e-4f);
  // A pixel now covers 1 / 0.25 units of the canvas.
  canvas_->GetComponent<Canvas>()->SetScaleFactor(0.25f);
  EXPECT_NEAR(getThickness(), 4, 1e-4f);
}

TEST_F(TextGraphicTest, PreferredSizeIncludesTheMargins) {
  const Ref<MeshText> text = Add<MeshText>({200, 100});
  text->SetFontSize(20);
  text->SetText("The crowd goes wild tonight");
  // The text is wrapped into two lines. In this font, a line is 1.362 times as high as the font
  // size.
  const float lineHeight = text->GetPreferredHeight() / 2;
  EXPECT_NEAR(lineHeight, 1.362f * 20, 0.01f);
  const float width = text->GetPreferredWidth();
  // The margins are on the left, top, right and bottom. Only half of the width remains, so that the
  // text needs another line.
  text->SetMargins({50, 1, 50, 2});
  EXPECT_EQ(text->GetPreferredWidth(), width + 50 + 50);
  EXPECT_GT(text->GetPreferredHeight(), 3 * lineHeight);
}

TEST_F(TextGraphicTest, BestFitUsesTheLargestWholeFontSize) {
  const Ref<BitmapText> text = Add<BitmapText>({1000, 32});
  text->SetText("Inning");
  text->SetBestFit(true);
  const auto getFirstLetterHeight = [&] {
    RunFrames(1);
    const std::vector<UiVertex>& vertices = text->GetMesh().vertices;
    return vertices[1].position.y - vertices[0].position.y;
  };
  const float bestFitHeight = getFirstLetterHeight();
  // A line is 1.362 times as high as the font size, so 23 is the largest size that fits into 32.
  text->SetBestFit(false);
  text->SetFontSize(23);
  EXPECT_EQ(getFirstLetterHeight(), bestFitHeight);
}

TEST_F(TextGraphicTest, ShowsSpritesWithinTheText) {
  // The sprite is a red picture of 2 by 1 pixels.
  WriteData("resources/icons/coin.png", AsText(EncodePng({2, 1, {255, 0, 0, 255, 0, 0}})));
  WriteData("resources/coin.json", R"({"type": "Sprite", "texture": "icons/coin"})");
  WriteData("resources/fonts/sprites.json", R"({"type": "TextSprites", "sprites": ["coin"]})");
  const Ref<MeshText> text = Add<MeshText>({500, 100});
  text->SetFontSize(50);
  text->SetColour({0, 0, 1, 0.5f});
  text->SetText("<sprite index=0>");
  // The sprite is as high as the font size, and has a margin of 0.16 times the font size on both
  // sides.
  EXPECT_NEAR(text->GetPreferredWidth(), (2 + 2 * 0.16f) * 50, 0.01f);
  RunFrames(1);
  ASSERT_EQ(text->GetMesh().vertices.size(), verticesPerCharacter);
  // Sprites take over the text's alpha, but not its colour.
  EXPECT_EQ(text->GetMesh().vertices[0].colour, (ByteColour{255, 255, 255, 128}));
  const glm::vec2 middle = (text->GetMesh().vertices[0].uv + text->GetMesh().vertices[2].uv) / 2.0f;
  EXPECT_GT(text->GetMainTexture()->Sample(middle).red, 0.9f);
  EXPECT_LT(text->GetMainTexture()->Sample(middle).green, 0.1f);
  // An index without a sprite shows nothing.
  text->SetText("<sprite index=7>");
  EXPECT_EQ(text->GetPreferredWidth(), 0);
}

TEST_F(TextGraphicTest, LoadsFontsAsResources) {
  WriteData("resources/title.json",
            R"({"type": "Font", "file": "NotoSans-Bold.ttf", "nativeSize": 24})");
  const Ref<Font> font = GetService<ResourceLibrary>().Load<Font>("title");
  ASSERT_TRUE(font);
  EXPECT_EQ(font->GetNativeSize(), 24);

  // The bold font is wider than the default font.
  const Ref<MeshText> text = Add<MeshText>({500, 100});
  text->SetText("Inning");
  const float defaultWidth = text->GetPreferredWidth();
  text->SetFont(font);
  EXPECT_GT(text->GetPreferredWidth(), defaultWidth);
}

TEST_F(TextGraphicTest, ReportsMissingAndDamagedFontFiles) {
  WriteData("resources/missing.json", R"({"type": "Font", "file": "Nowhere.ttf"})");
  WriteData("resources/damaged.ttf", "no font");
  ResourceLibrary& library = GetService<ResourceLibrary>();
  EXPECT_THROW(library.Load<Font>("missing"), Error);
  EXPECT_THROW(library.Load<Font>("damaged"), FormatError);
}

TEST_F(TextGraphicTest, WorldTextRebuildsItsMeshOnlyAfterChanges) {
  const Ref<TextRenderer> text =
      GetService<Scenes>().CreateObject("Sign")->AddComponent<TextRenderer>();
  text->text = "Gate";
  TextMesh mesh;
  EXPECT_TRUE(mesh.Update(*text));
  EXPECT_FALSE(mesh.Update(*text));
  EXPECT_EQ(mesh.GetMesh().vertices.size(), 4 * verticesPerCharacter);
  EXPECT_LT(mesh.GetMesh().vertices[0].position.x, 0) << "The text should be centred.";
  text->text = "Gates";
  EXPECT_TRUE(mesh.Update(*text));
  EXPECT_EQ(mesh.GetMesh().vertices.size(), 5 * verticesPerCharacter);
}

}  // namespace TextGraphicTests
}  // namespace engine
