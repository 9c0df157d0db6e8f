#include "engine/fonts/text_layout.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/fonts/glyph_atlas.h"
#include "engine/fonts/ui_mesh.h"
#include "engine/text/text.h"
#include "tests/application_fixture.h"

namespace engine {
namespace TextLayoutTests {

class TextLayoutTest : public tests::ApplicationFixture {
 protected:
  // Returns the text of each line.
  std::vector<std::string> Arrange(const std::string& text, const TextBox& box) {
    layout_.SetText(text, {});
    layout_.Arrange(box);
    std::vector<std::string> lines;
    const ShapedText shaped = ShapeText(text, {});
    const std::u16string characters = ReadMarkup(text, TextStyles::Normal, TextMarkup::Rich).text;
    for (const TextLine& line : layout_.GetLines()) {
      std::u16string written;
      for (std::size_t index = line.first; index < line.trailingSpaceStart; ++index) {
        const TextCluster& cluster = shaped.clusters[index];
        written += characters.substr(cluster.character, cluster.characterCount);
      }
      lines.push_back(ToUtf8(written) + (line.hasEllipsis ? "…" : ""));
    }
    return lines;
  }

  float GetWidth(const std::string& text) {
    layout_.SetText(text, {});
    return layout_.Measure({}).x;
  }

  UiMesh MakeMesh(const std::string& text, const TextPaint& paint, const TextBox& box = {}) {
    layout_.SetText(text, {});
    layout_.Arrange(box);
    UiMesh mesh;
    layout_.AddTo(mesh, paint);
    return mesh;
  }

  using Lines = std::vector<std::string>;
  TextLayout layout_;
};

TEST_F(TextLayoutTest, TextSizeScalesWithTheFontSize) {
  layout_.SetText("Home run", {});
  const glm::vec2 size = layout_.Measure({.fontSize = 10});
  EXPECT_GT(size.x, 30);
  EXPECT_LT(size.x, 60);
  EXPECT_NEAR(size.y, 13.62f, 0.01f);
  const glm::vec2 larger = layout_.Measure({.fontSize = 30});
  EXPECT_NEAR(larger.x, size.x * 3, 0.01f);
  EXPECT_NEAR(larger.y, size.y * 3, 0.01f);
  EXPECT_GT(layout_.Measure({.fontSize = 10, .characterSpacing = 0.5f}).x, size.x + 30);
}

TEST_F(TextLayoutTest, BreaksLinesWhereTheLanguageAllows) {
  const float width = GetWidth("first base") + 1;
  EXPECT_EQ(Arrange("first base second base", {.width = width}),
            (Lines{"first base", "second", "base"}));
  EXPECT_EQ(Arrange("first<br>second\n", {}), (Lines{"first", "second", ""}));
  EXPECT_EQ(Arrange("first base", {.width = 1, .wraps = false}), Lines{"first base"});
  EXPECT_EQ(Arrange("", {}), Lines{""});
  // A word that is too long is split. Languages without spaces have their own rules.
  EXPECT_EQ(Arrange("aaaaaa", {.width = GetWidth("aaaa") + 1}), (Lines{"aaaa", "aa"}));
  EXPECT_EQ(Arrange("野球場です。", {.width = GetWidth("野球場です") + 1}),
            (Lines{"野球場で", "す。"}));
  EXPECT_EQ(Arrange("สวัสดีครับ", {.width = GetWidth("สวัสดีค")}), (Lines{"สวัสดี", "ครับ"}));
}

TEST_F(TextLayoutTest, TruncatesTextThatDoesNotFit) {
  const float width = GetWidth("first base") + 1;
  const std::string text = "first base second base";
  TextBox box{.width = width, .height = 25, .overflow = TextOverflow::Truncate};
  EXPECT_EQ(Arrange(text, box), Lines{"first base"});
  EXPECT_EQ(layout_.GetVisibleCharacterCount(), 11);
  box.overflow = TextOverflow::Ellipsis;
  const Lines lines = Arrange(text, box);
  ASSERT_EQ(lines.size(), 1u);
  EXPECT_TRUE(lines[0].starts_with("first b") && lines[0].ends_with("…")) << lines[0];
  EXPECT_LE(layout_.GetSize().x, width);
  // Without a size limit, nothing is cut off.
  EXPECT_EQ(Arrange("first", {.overflow = TextOverflow::Ellipsis}), Lines{"first"});
}

TEST_F(TextLayoutTest, HasGlyphsForEveryLanguage) {
  for (const char* const text : {"Größe", "Стадион", "Στάδιο", "ملعب", "אצטדיון", "สนาม", "स्टेडियम",
                                 "野球場", "体育场", "경기장", "Sân vận động", "→ ★"}) {
    const ShapedText shaped = ShapeText(text, {});
    EXPECT_FALSE(shaped.glyphs.empty());
    for (const ShapedGlyph& glyph : shaped.glyphs) {
      EXPECT_NE(glyph.glyph, 0u) << text;
    }
  }
}

TEST_F(TextLayoutTest, LaysOutMixedTextDirections) {
  // Hebrew letters run from right to left, but the digits of a number from left to right.
  const std::string text = "אב 12";
  layout_.SetText(text, {});
  layout_.Arrange({});
  const TextPaint paint{.area = {0, 0, 200, 20}};
  const auto getX = [&](int character) { return layout_.GetCaret(character, paint).x; };
  EXPECT_GT(getX(0), getX(1));
  EXPECT_GT(getX(1), getX(3));
  EXPECT_LT(getX(3), getX(4));
  EXPECT_EQ(layout_.FindCharacter({getX(1), 0}, paint), 1);

  // Arabic letters have other glyphs where they are joined.
  EXPECT_NE(ShapeText("بب", {}).glyphs[0].glyph, ShapeText("ب", {}).glyphs[0].glyph);
}

TEST_F(TextLayoutTest, TagsChangeSizeColourAndWeight) {
  const MarkedText marked =
      ReadMarkup("a<size=75%><alpha=#7f>b<alpha=#ff></size><SPRITE index=3 color=#58ff00>c <d>",
                 TextStyles::Normal, TextMarkup::Rich);
  EXPECT_EQ(marked.text, u"ab\uFFFCc <d>");
  ASSERT_EQ(marked.stretches.size(), 4u);
  EXPECT_EQ(marked.stretches[1].look.scale, 0.75f);
  EXPECT_EQ(marked.stretches[1].look.alpha, 0x7f);
  EXPECT_EQ(marked.stretches[2].look.sprite, 3);
  EXPECT_EQ(marked.stretches[2].look.colour, (ByteColour{0x58, 0xff, 0, 255}));
  EXPECT_EQ(marked.stretches[3].look.scale, 1);
  EXPECT_FALSE(marked.stretches[3].look.sprite);
  EXPECT_EQ(ReadMarkup("<b>x</b>", TextStyles::UpperCase, TextMarkup::Plain).text, u"<B>X</B>");

  const float plain = GetWidth("base");
  EXPECT_NEAR(GetWidth("<size=50%>base</size>"), plain / 2, 0.01f);
  EXPECT_NEAR(GetWidth("<size=32>base"), plain * 2, 0.01f);
  EXPECT_GT(GetWidth("<b>base</b>"), plain);
}

TEST_F(TextLayoutTest, FindsTheLargestFontSizeThatFits) {
  layout_.SetText("The crowd goes wild", {});
  const TextBox box{.width = 200, .height = 60};
  const float size = layout_.FindFontSize(box, 5, 100);
  TextBox found = box;
  found.fontSize = size;
  EXPECT_TRUE(layout_.Fits(found));
  found.fontSize += 0.125f;
  EXPECT_FALSE(layout_.Fits(found));
  EXPECT_EQ(layout_.FindFontSize(box, 5, 10), 10);
  EXPECT_EQ(layout_.FindFontSize(box, 80, 100), 80);
}

TEST_F(TextLayoutTest, MeshRespectsCharacterLimitsAndAnchor) {
  EXPECT_EQ(MakeMesh("ab cd", {}).vertices.size(), 16u);
  EXPECT_EQ(MakeMesh("ab cd", {.maxCharacters = 1}).vertices.size(), 4u);
  EXPECT_EQ(MakeMesh("ab cd", {.maxWords = 1}).vertices.size(), 8u);
  EXPECT_EQ(MakeMesh("ab cd", {.maxCharacters = 0}).vertices.size(), 0u);

  const auto getCentre = [this](TextAnchor anchor) {
    const UiMesh mesh = MakeMesh("o", {.area = {-50, -50, 100, 100}, .anchor = anchor});
    return glm::vec2(mesh.vertices[0].position + mesh.vertices[2].position) / 2.0f;
  };
  EXPECT_LT(glm::length(getCentre(TextAnchor::MiddleCenter)), 3);
  EXPECT_GT(getCentre(TextAnchor::UpperRight).x, 40);
  EXPECT_GT(getCentre(TextAnchor::UpperRight).y, 35);
  EXPECT_LT(getCentre(TextAnchor::LowerLeft).x, -40);
  EXPECT_LT(getCentre(TextAnchor::LowerLeft).y, -35);
}

TEST_F(TextLayoutTest, GlyphAtlasStoresDistancesAndGrows) {
  const UiMesh mesh = MakeMesh("l", {});
  GlyphAtlas& atlas = GetService<GlyphAtlas>();
  const Texture& texture = *atlas.GetTexture();
  const glm::vec2 middle = (mesh.vertices[0].uv + mesh.vertices[2].uv) / 2.0f;
  EXPECT_GT(texture.Sample(middle).alpha, 0.6f);
  EXPECT_LT(texture.Sample(mesh.vertices[0].uv).alpha, 0.2f);

  int moved = 0;
  const Subscription subscription = atlas.Rearranged().Subscribe([&moved] { ++moved; });
  const int height = texture.GetHeight();
  std::u16string many;
  for (char16_t character = 0x4e00; character < 0x4e00 + 140; ++character) {
    many += character;
  }
  const UiMesh large = MakeMesh(ToUtf8(many), {});
  EXPECT_GT(texture.GetHeight(), height);
  EXPECT_GT(moved, 0);
  // Glyphs that were added before the texture grew must have their new UVs.
  EXPECT_LT(large.vertices[0].uv.y, 0.5f);
  EXPECT_GT(texture.Sample((large.vertices[0].uv + large.vertices[2].uv) / 2.0f).alpha, 0.3f);
}

}  // namespace TextLayoutTests
}  // namespace engine
