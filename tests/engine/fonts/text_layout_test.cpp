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
  // The 8 characters are about half as wide as the font size, which makes 40.
  EXPECT_GT(size.x, 30);
  EXPECT_LT(size.x, 60);
  // Noto Sans has a line height of 1.362 times the font size.
  EXPECT_NEAR(size.y, 13.62f, 0.01f);
  const glm::vec2 larger = layout_.Measure({.fontSize = 30});
  EXPECT_NEAR(larger.x, size.x * 3, 0.01f);
  EXPECT_NEAR(larger.y, size.y * 3, 0.01f);
  // The spacing is half the font size, and follows each of the 8 characters.
  const glm::vec2 spaced = layout_.Measure({.fontSize = 10, .characterSpacing = 0.5f});
  EXPECT_NEAR(spaced.x, size.x + 8 * 5, 0.01f);
}

TEST_F(TextLayoutTest, BreaksLinesAtSpacesAndLineBreaks) {
  const float width = GetWidth("first base") + 1;
  EXPECT_EQ(Arrange("first base second base", {.width = width}),
            (Lines{"first base", "second", "base"}));
  EXPECT_EQ(Arrange("first base", {.width = 1, .wraps = false}), Lines{"first base"});
  EXPECT_EQ(Arrange("first<br>second\n", {}), (Lines{"first", "second", ""}));
  EXPECT_EQ(Arrange("", {}), Lines{""});
}

TEST_F(TextLayoutTest, BreaksLinesWithoutSpacesByTheRulesOfTheLanguage) {
  // An English word is broken only if it is too long for a line.
  EXPECT_EQ(Arrange("aaaaaa", {.width = GetWidth("aaaa") + 1}), (Lines{"aaaa", "aa"}));
  // Japanese text can be broken between most characters, but not before a full stop.
  EXPECT_EQ(Arrange("野球場です。", {.width = GetWidth("野球場です") + 1}),
            (Lines{"野球場で", "す。"}));
  // Thai text can be broken between words, although there are no spaces between them.
  EXPECT_EQ(Arrange("สวัสดีครับ", {.width = GetWidth("สวัสดีค")}), (Lines{"สวัสดี", "ครับ"}));
}

TEST_F(TextLayoutTest, CutsOffTextThatDoesNotFit) {
  const std::string text = "first base second base";
  // The box is high enough for one line of the default font size, but not for two.
  const TextBox box{
      .width = GetWidth("first base") + 1, .height = 25, .overflow = TextOverflow::Truncate};
  EXPECT_EQ(Arrange(text, box), Lines{"first base"});
  const int hiddenStart = static_cast<int>(text.find("second"));
  EXPECT_EQ(layout_.GetVisibleCharacterCount(), hiddenStart);
}

TEST_F(TextLayoutTest, EllipsisReplacesTheEndOfTextThatDoesNotFit) {
  const float width = GetWidth("first base") + 1;
  // The box is high enough for one line of the default font size, but not for two.
  const TextBox box{.width = width, .height = 25, .overflow = TextOverflow::Ellipsis};
  const Lines lines = Arrange("first base second base", box);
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
    EXPECT_FALSE(shaped.glyphs.empty()) << text;
    for (const ShapedGlyph& glyph : shaped.glyphs) {
      // Fonts use the glyph 0 for characters that they don't have.
      EXPECT_NE(glyph.glyph, 0u) << text;
    }
  }
}

TEST_F(TextLayoutTest, LaysOutMixedTextDirections) {
  // Hebrew letters run from right to left, but the digits of a number from left to right. So the
  // player sees, from left to right: 1, 2, a space, the second letter, the first letter.
  const UiMesh mesh = MakeMesh("אב 12", {});
  constexpr std::size_t verticesPerGlyph = 4;
  ASSERT_EQ(mesh.vertices.size(), 4 * verticesPerGlyph);
  std::size_t corner = 0;
  for (const char* const letter : {"1", "2", "ב", "א"}) {
    EXPECT_EQ(mesh.vertices[corner].uv, MakeMesh(letter, {}).vertices[0].uv) << letter;
    if (corner > 0) {
      const glm::vec3& previousLetter = mesh.vertices[corner - verticesPerGlyph].position;
      EXPECT_GT(mesh.vertices[corner].position.x, previousLetter.x) << letter;
    }
    corner += verticesPerGlyph;
  }
}

TEST_F(TextLayoutTest, ArabicLettersChangeTheirGlyphsWhereTheyAreJoined) {
  EXPECT_NE(ShapeText("بب", {}).glyphs[0].glyph, ShapeText("ب", {}).glyphs[0].glyph);
}

TEST_F(TextLayoutTest, MarkupGivesStretchesOfTextTheirOwnLooks) {
  const MarkedText marked =
      ReadMarkup("a<size=75%><alpha=#7f>b<alpha=#ff></size><SPRITE index=3 color=#58ff00>c <d>",
                 TextStyles::Normal, TextMarkup::Rich);
  // U+FFFC takes the place of the sprite. "<d>" is not a tag, so it stays.
  EXPECT_EQ(marked.text, u"ab\uFFFCc <d>");
  ASSERT_EQ(marked.stretches.size(), 4u);
  const TextLook& lookOfB = marked.stretches[1].look;
  EXPECT_EQ(lookOfB.scale, 0.75f);
  EXPECT_EQ(lookOfB.alpha, 0x7f);
  const TextLook& lookOfSprite = marked.stretches[2].look;
  EXPECT_EQ(lookOfSprite.sprite, 3);
  EXPECT_EQ(lookOfSprite.colour, (ByteColour{0x58, 0xff, 0, 255}));
  const TextLook& lookOfC = marked.stretches[3].look;
  EXPECT_EQ(lookOfC.scale, 1);
  EXPECT_FALSE(lookOfC.sprite);
}

TEST_F(TextLayoutTest, PlainTextHasNoTags) {
  const MarkedText plain = ReadMarkup("<b>x</b>", TextStyles::UpperCase, TextMarkup::Plain);
  EXPECT_EQ(plain.text, u"<B>X</B>");
}

TEST_F(TextLayoutTest, TagsChangeTheWidthOfText) {
  const float width = GetWidth("base");
  EXPECT_NEAR(GetWidth("<size=50%>base</size>"), width / 2, 0.01f);
  const int doubleSize = static_cast<int>(TextBox().fontSize) * 2;
  EXPECT_NEAR(GetWidth("<size=" + std::to_string(doubleSize) + ">base"), width * 2, 0.01f);
  EXPECT_GT(GetWidth("<b>base</b>"), width);
}

TEST_F(TextLayoutTest, FindsTheLargestFontSizeThatFits) {
  layout_.SetText("The crowd goes wild", {});
  const TextBox box{.width = 200, .height = 60};
  TextBox found = box;
  // The last two arguments are the smallest and the largest size to try.
  found.fontSize = layout_.FindFontSize(box, 5, 100);
  EXPECT_TRUE(layout_.Fits(found));
  // FindFontSize only tries multiples of this step.
  constexpr float step = 0.125f;
  found.fontSize += step;
  EXPECT_FALSE(layout_.Fits(found));

  EXPECT_EQ(layout_.FindFontSize(box, 5, 10), 10) << "Even the largest size fits.";
  EXPECT_EQ(layout_.FindFontSize(box, 80, 100), 80) << "Not even the smallest size fits.";
}

TEST_F(TextLayoutTest, MeshContainsOnlyTheFirstCharactersOrWords) {
  constexpr std::size_t verticesPerGlyph = 4;
  // The space between the words has no vertices.
  EXPECT_EQ(MakeMesh("ab cd", {}).vertices.size(), 4 * verticesPerGlyph);
  EXPECT_EQ(MakeMesh("ab cd", {.maxCharacters = 1}).vertices.size(), verticesPerGlyph);
  EXPECT_EQ(MakeMesh("ab cd", {.maxWords = 1}).vertices.size(), 2 * verticesPerGlyph);
  EXPECT_EQ(MakeMesh("ab cd", {.maxCharacters = 0}).vertices.size(), 0u);
}

TEST_F(TextLayoutTest, AnchorPlacesTheTextWithinItsArea) {
  // The area reaches from -50 to 50 in both directions. The centre of the letter is not exactly on
  // the edge, because the letter itself is a few units wide and high.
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

TEST_F(TextLayoutTest, GlyphAtlasStoresDistancesFromTheEdge) {
  const UiMesh mesh = MakeMesh("l", {});
  const Texture& texture = *GetService<GlyphAtlas>().GetTexture();
  const glm::vec2 corner = mesh.vertices[0].uv;
  const glm::vec2 oppositeCorner = mesh.vertices[2].uv;
  // The alpha is 0.5 on the edge of the letter, more inside and less outside.
  EXPECT_GT(texture.Sample((corner + oppositeCorner) / 2.0f).alpha, 0.6f);
  EXPECT_LT(texture.Sample(corner).alpha, 0.2f);
}

TEST_F(TextLayoutTest, GlyphAtlasGrowsWhenItIsFull) {
  GlyphAtlas& atlas = GetService<GlyphAtlas>();
  const Texture& texture = *atlas.GetTexture();
  const int heightBefore = texture.GetHeight();
  int rearranged = 0;
  const Subscription subscription = atlas.Rearranged().Subscribe([&rearranged] { ++rearranged; });
  // About 30 of these Chinese characters fit into a row of the texture, and 4 rows into its height.
  constexpr char16_t firstCharacter = 0x4e00;
  std::u16string manyCharacters;
  for (char16_t character = firstCharacter; character < firstCharacter + 140; ++character) {
    manyCharacters += character;
  }
  const UiMesh mesh = MakeMesh(ToUtf8(manyCharacters), {});
  EXPECT_GT(texture.GetHeight(), heightBefore);
  EXPECT_GT(rearranged, 0);
  // The first glyph was added before the texture grew, but must have its new UVs.
  const glm::vec2 corner = mesh.vertices[0].uv;
  const glm::vec2 oppositeCorner = mesh.vertices[2].uv;
  EXPECT_LT(corner.y, 0.5f);
  EXPECT_GT(texture.Sample((corner + oppositeCorner) / 2.0f).alpha, 0.3f);
}

}  // namespace TextLayoutTests
}  // namespace engine
