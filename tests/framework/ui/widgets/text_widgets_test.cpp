#include "engine/assets/resource_library.h"
#include "engine/ui/canvas.h"
#include "framework/ui/widgets/scaled_sdf_text.h"
#include "framework/ui/widgets/scaled_text.h"
#include "framework/ui/widgets/text_element.h"
#include "tests/application_fixture.h"

namespace Brumbold::Ui {
namespace TextWidgetTests {

using engine::GetService;
using engine::Ref;

class TextWidgetTest : public tests::ApplicationFixture {
 protected:
  void SetUp() override {
    for (const int size : {12, 24, 48}) {
      WriteData("resources/font" + std::to_string(size) + ".json",
                R"({"type": "Font", "file": "NotoSans-Regular.ttf", "nativeSize": )" +
                    std::to_string(size) + "}");
    }
    WriteData("resources/group.json",
              R"({"type": "FontGroup", "fontsBySize": ["font12", "font24", "font48"]})");
  }

  // Loads a canvas with this text, next to a reference element of 540 x 1350 pixels.
  Ref<engine::SceneObject> LoadText(const std::string& component) {
    WriteData("scenes/Text.json",
              R"({"objects": [{"name": "Canvas", "transform": {"type": "RectTransform"},
      "components": [{"type": "Canvas"}], "children": [
        {"name": "Reference", "transform": {"type": "RectTransform", "sizeDelta": [540, 1350]}},
        {"name": "Text", "transform": {"type": "RectTransform", "sizeDelta": [1000, 32]},
         "components": [)" +
                  component + "]}]}]}");
    GetService<engine::Scenes>().LoadAdditive("Text");
    RunFrames(3);
    return GetService<engine::Scenes>().FindActiveObject("Text");
  }
};

TEST_F(TextWidgetTest, PicksTheBestFontForASize) {
  const Ref<FontGroup> group = GetService<engine::ResourceLibrary>().Load<FontGroup>("group");
  // The group has fonts with the native sizes 12, 24 and 48.
  const std::pair<int, int> cases[] = {{10, 12}, {12, 12}, {24, 24}, {30, 48}, {60, 48}};
  for (const auto& [size, nativeSize] : cases) {
    EXPECT_EQ(group->GetBestFontForSize(size)->GetNativeSize(), nativeSize) << size;
  }
}

TEST_F(TextWidgetTest, AnEmptyFontGroupHasNoBestFont) {
  const Ref<FontGroup> emptyGroup = engine::CreateDataAsset<FontGroup>();
  EXPECT_THROW(emptyGroup->GetBestFontForSize(1), engine::Error);
}

TEST_F(TextWidgetTest, PicksTheLargestFontSizeThatFits) {
  const Ref<TextElement> text = LoadText(R"({"type": "TextElement", "bestFitFontGroup": "group",
      "text": "Inning", "fontSize": 16})")
                                    ->GetComponent<TextElement>();
  // The height of a line, as a multiple of the font size.
  const float lineHeight = 1.362f;
  // The element is 32 high. 23 * lineHeight is 31.3, and 24 * lineHeight is 32.7.
  EXPECT_EQ(text->GetFontSize(), 23);
  // A text uses the first font that must shrink to fit, because enlarging a font would blur it.
  EXPECT_EQ(text->GetFont()->GetNativeSize(), 24);
  EXPECT_NEAR(text->GetPreferredHeight(), 16 * lineHeight, 0.01f)
      << "The preferred height must not depend on the element's size.";

  // Two lines: 2 * 11 * lineHeight is 30.0, and 2 * 12 * lineHeight is 32.7.
  text->SetText("Inning\nand another");
  EXPECT_EQ(text->GetFontSize(), 11);
  EXPECT_EQ(text->GetFont()->GetNativeSize(), 12);
}

TEST_F(TextWidgetTest, LimitsTheFontSizeThatFits) {
  const Ref<TextElement> text = LoadText(R"({"type": "TextElement", "bestFitFontGroup": "group",
      "text": "Inning", "fontSize": 16})")
                                    ->GetComponent<TextElement>();
  struct Case {
    float height;
    int minimum;
    int fontSize;
    int nativeSize;
  };
  // If not even the minimum of 10 fits, the text uses the next smaller size.
  constexpr int belowMinimum = 10 - 1;
  // The cases build on each other, because a text without a size that fits keeps its last one.
  const Case cases[] = {
      {1000, 10, text->GetBestFitMaximum(), 48},
      {5, 10, belowMinimum, 12},
      // No size fits, so the text keeps its font size and only chooses the font.
      {1, 1, belowMinimum, 12},
      {0, 10, belowMinimum, 12},
  };
  for (const Case& each : cases) {
    text->SetBestFitMinimum(each.minimum);
    text->GetRectTransform()->SetSizeDelta({1000, each.height});
    EXPECT_EQ(text->GetFontSize(), each.fontSize) << each.height;
    EXPECT_EQ(text->GetFont()->GetNativeSize(), each.nativeSize) << each.height;
  }
}

TEST_F(TextWidgetTest, ScalesATextWithItsReference) {
  const Ref<ScaledText> text = LoadText(R"({"type": "ScaledText", "text": "Inning",
      "referenceTransform": "#Canvas/Reference", "mode": "Width", "targetSize": 1080,
      "targetFontSize": 41})")
                                   ->GetComponent<ScaledText>();
  RunFrames(1);
  // The reference is 540 wide, so the scale is 540 / 1080. Half of 41 is rounded down.
  EXPECT_EQ(text->GetFontSize(), 20);
}

TEST_F(TextWidgetTest, ScalesAutomaticFontSizesWithTheReference) {
  const Ref<ScaledSdfText> text = LoadText(R"({"type": "ScaledSdfText", "text": "Inning",
      "referenceTransform": "#Canvas/Reference", "mode": "Height", "targetSize": 1080,
      "autoSizing": true, "fontSizeMinimum": 10, "targetFontMaximumSize": 30, "fontSize": 8})")
                                      ->GetComponent<ScaledSdfText>();
  // The reference is 1350 high, so the scale is 1350 / 1080 = 1.25. Halves are rounded to even
  // numbers: 10 * 1.25 = 12.5 becomes 12, and 30 * 1.25 = 37.5 becomes 38.
  EXPECT_EQ(text->GetFontSizeMinimum(), 12);
  EXPECT_EQ(text->GetFontSizeMaximum(), 38);
}

TEST_F(TextWidgetTest, ScalesAFixedFontSizeWithTheReference) {
  const Ref<ScaledSdfText> text = LoadText(R"({"type": "ScaledSdfText", "text": "Inning",
      "referenceTransform": "#Canvas/Reference", "mode": "Height", "targetSize": 1080,
      "autoSizing": true, "fontSize": 8})")
                                      ->GetComponent<ScaledSdfText>();
  // Without automatic sizing, the authored font size must return.
  text->SetAutoSizing(false);
  RunFrames(1);
  // The reference is 1350 high, so the scale is 1350 / 1080 = 1.25.
  EXPECT_EQ(text->GetFontSize(), 8 * 1.25f);
  // Twice the target size.
  engine::GetService<engine::Scenes>()
      .FindActiveObject("Reference")
      ->GetComponent<engine::RectTransform>()
      ->SetSizeDelta({540, 2160});
  RunFrames(1);
  EXPECT_EQ(text->GetFontSize(), 8 * 2);
}

TEST_F(TextWidgetTest, AMirrorTextCopiesItsSourceAtOnce) {
  const Ref<engine::SceneObject> object =
      LoadText(R"({"type": "BrumboldSdfText", "text": "Strike"}, {"type": "BrumboldSdfText",
      "mirrorText": "#Canvas/Text"})");
  const std::vector<Ref<BrumboldSdfText>> texts =
      object->GetComponentsInChildren<BrumboldSdfText>();
  ASSERT_EQ(texts.size(), 2u);
  EXPECT_EQ(texts[1]->GetText(), "Strike");
  texts[0]->SetText("Ball");
  EXPECT_EQ(texts[1]->GetText(), "Ball");
}

TEST_F(TextWidgetTest, AnOverrideMaterialKeepsTheOriginalOne) {
  StartEmptyScene();
  const Ref<BrumboldSdfText> text =
      GetService<engine::Scenes>().CreateObject("Text")->AddComponent<BrumboldSdfText>();
  const Ref<engine::Material> original = text->GetMaterialForRendering();
  const Ref<engine::Material> other = engine::CreateDataAsset<engine::Material>();
  text->SetOverrideMaterial(other);
  EXPECT_EQ(text->GetMaterialForRendering(), other);
  EXPECT_EQ(text->GetOriginalMaterial(), original);
  text->SetOverrideMaterial(nullptr);
  EXPECT_EQ(text->GetMaterialForRendering(), original);
}

TEST_F(TextWidgetTest, MeasuresTheHeightForANarrowerWidth) {
  StartEmptyScene();
  const Ref<engine::SceneObject> object = GetService<engine::Scenes>().CreateObject("Text");
  object->AddComponent<engine::RectTransform>()->SetSizeDelta({1000, 32});
  const Ref<BrumboldSdfText> text = object->AddComponent<BrumboldSdfText>();
  text->SetText("Strike three and out");
  const float oneLine = text->GetPreferredHeight();
  constexpr float tooNarrowForOneLine = 200;
  EXPECT_GT(text->GetPreferredHeight(tooNarrowForOneLine), oneLine);
  EXPECT_EQ(text->GetPreferredHeight(), oneLine) << "Measuring must not change the text.";
}

}  // namespace TextWidgetTests
}  // namespace Brumbold::Ui
