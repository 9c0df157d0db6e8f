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

  Ref<SceneObject> canvas_;
};

TEST_F(TextGraphicTest, DoesNotRebuildUnchangedText) {
  const Ref<MeshText> text = Add<MeshText>({200, 100});
  text->SetText("Score");
  RunFrames(2);
  const int version = text->GetMeshVersion();
  EXPECT_EQ(text->GetMesh().vertices.size(), 20u);
  text->SetText("Score");
  text->SetFontSize(text->GetFontSize());
  RunFrames(2);
  EXPECT_EQ(text->GetMeshVersion(), version);
  text->SetMaxVisibleCharacters(2);
  RunFrames(1);
  EXPECT_EQ(text->GetMesh().vertices.size(), 8u);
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
  EXPECT_NEAR(getThickness(), 3, 1e-4f);
  canvas_->GetComponent<Canvas>()->SetScaleFactor(0.25f);
  EXPECT_NEAR(getThickness(), 4, 1e-4f);
}

TEST_F(TextGraphicTest, PreferredSizeIncludesTheMargins) {
  const Ref<MeshText> text = Add<MeshText>({200, 100});
  text->SetFontSize(20);
  text->SetText("The crowd goes wild tonight");
  const float line = text->GetPreferredHeight() / 2;
  const float width = text->GetPreferredWidth();
  EXPECT_NEAR(line, 27.24f, 0.01f);
  text->SetMargins({50, 1, 50, 2});
  EXPECT_EQ(text->GetPreferredWidth(), width + 100);
  EXPECT_GT(text->GetPreferredHeight(), 3 * line);
}

TEST_F(TextGraphicTest, BestFitUsesTheLargestWholeFontSize) {
  const Ref<BitmapText> text = Add<BitmapText>({1000, 32});
  text->SetText("Inning");
  text->SetBestFit(true);
  RunFrames(1);
  // 23 is the largest size at which a line fits into a height of 32.
  const auto getTop = [&] { return text->GetMesh().vertices[1].position.y; };
  const float fitted = getTop() - text->GetMesh().vertices[0].position.y;
  text->SetBestFit(false);
  text->SetFontSize(23);
  RunFrames(1);
  EXPECT_EQ(getTop() - text->GetMesh().vertices[0].position.y, fitted);
}

TEST_F(TextGraphicTest, ShowsSpritesWithinTheText) {
  WriteData("resources/icons/coin.png", AsText(EncodePng({2, 1, {255, 0, 0, 255, 0, 0}})));
  WriteData("resources/coin.json", R"({"type": "Sprite", "texture": "icons/coin"})");
  WriteData("resources/fonts/sprites.json", R"({"type": "TextSprites", "sprites": ["coin"]})");
  const Ref<MeshText> text = Add<MeshText>({500, 100});
  text->SetFontSize(50);
  text->SetColour({0, 0, 1, 0.5f});
  text->SetText("<sprite index=0>");
  // The width includes a small margin on both sides.
  EXPECT_NEAR(text->GetPreferredWidth(), 116, 0.01f);
  RunFrames(1);
  ASSERT_EQ(text->GetMesh().vertices.size(), 4u);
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
  WriteData("resources/wrong.json", R"({"type": "Font", "file": "Nowhere.ttf"})");
  WriteData("resources/damaged.ttf", "no font");
  ResourceLibrary& library = GetService<ResourceLibrary>();
  const Ref<Font> font = library.Load<Font>("title");
  ASSERT_TRUE(font);
  EXPECT_EQ(font->GetNativeSize(), 24);
  EXPECT_THROW(library.Load<Font>("wrong"), Error);
  EXPECT_THROW(library.Load<Font>("damaged"), FormatError);

  const Ref<MeshText> text = Add<MeshText>({500, 100});
  text->SetText("Inning");
  const float width = text->GetPreferredWidth();
  text->SetFont(font);
  EXPECT_GT(text->GetPreferredWidth(), width);
}

TEST_F(TextGraphicTest, WorldTextRebuildsItsMeshOnlyAfterChanges) {
  const Ref<TextRenderer> text =
      GetService<Scenes>().CreateObject("Sign")->AddComponent<TextRenderer>();
  text->text = "Gate";
  TextMesh mesh;
  EXPECT_TRUE(mesh.Update(*text));
  EXPECT_FALSE(mesh.Update(*text));
  EXPECT_EQ(mesh.GetMesh().vertices.size(), 16u);
  EXPECT_LT(mesh.GetMesh().vertices[0].position.x, 0);
  text->text = "Gates";
  EXPECT_TRUE(mesh.Update(*text));
  EXPECT_EQ(mesh.GetMesh().vertices.size(), 20u);
}

}  // namespace TextGraphicTests
}  // namespace engine
