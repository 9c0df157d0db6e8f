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
  const std::pair<int, int> cases[] = {{10, 12}, {12, 12}, {24, 24}, {30, 48}, {60, 48}};
  for (const auto& [size, native] : cases) {
    EXPECT_EQ(group->GetBestFontForSize(size)->GetNativeSize(), native) << size;
  }
  EXPECT_THROW(engine::CreateDataAsset<FontGroup>()->GetBestFontForSize(1), engine::Error);
}

TEST_F(TextWidgetTest, PicksTheLargestFontSizeThatFits) {
  const Ref<TextElement> text = LoadText(R"({"type": "TextElement", "bestFitFontGroup": "group",
      "text": "Inning", "fontSize": 16})")
                                    ->GetComponent<TextElement>();
  // 23 is the largest size whose line fits into the height of 32. The font made for 24 is the first
  // one whose own size does not fit.
  EXPECT_EQ(text->GetFontSize(), 23);
  EXPECT_EQ(text->GetFont()->GetNativeSize(), 24);
  const float preferred = text->GetPreferredHeight();
  EXPECT_NEAR(preferred, 16 * 1.362f, 0.01f);

  text->SetText("Inning\nand another");
  EXPECT_EQ(text->GetFontSize(), 11);
  EXPECT_EQ(text->GetFont()->GetNativeSize(), 12);
  text->SetText("Inning");

  struct Case {
    glm::vec2 size;
    int minimum;
    int fontSize;
    int native;
  };
  const Case cases[] = {
      {{1000, 1000}, 10, 40, 48},
      // Not even the minimum fits.
      {{1000, 5}, 10, 9, 12},
      {{1000, 1}, 1, 9, 12},
      // An empty rectangle keeps the font size and only chooses the font.
      {{1000, 0}, 10, 9, 12},
  };
  for (const Case& expected : cases) {
    text->SetBestFitMinimum(expected.minimum);
    text->GetRectTransform()->SetSizeDelta(expected.size);
    EXPECT_EQ(text->GetFontSize(), expected.fontSize) << expected.size.y;
    EXPECT_EQ(text->GetFont()->GetNativeSize(), expected.native) << expected.size.y;
  }
}

TEST_F(TextWidgetTest, ScalesATextWithItsReference) {
  const Ref<ScaledText> text = LoadText(R"({"type": "ScaledText", "text": "Inning",
      "referenceTransform": "#Canvas/Reference", "mode": "Width", "targetSize": 1080,
      "targetFontSize": 41})")
                                   ->GetComponent<ScaledText>();
  RunFrames(1);
  EXPECT_EQ(text->GetFontSize(), 20);
}

TEST_F(TextWidgetTest, ScalesAutomaticFontSizesWithTheReference) {
  const Ref<ScaledSdfText> text = LoadText(R"({"type": "ScaledSdfText", "text": "Inning",
      "referenceTransform": "#Canvas/Reference", "mode": "Height", "targetSize": 1080,
      "autoSizing": true, "fontSizeMinimum": 10, "targetFontMaximumSize": 30, "fontSize": 8})")
                                      ->GetComponent<ScaledSdfText>();
  EXPECT_EQ(text->GetFontSizeMinimum(), 12);
  EXPECT_EQ(text->GetFontSizeMaximum(), 38);
  text->SetAutoSizing(false);
  RunFrames(1);
  EXPECT_EQ(text->GetFontSize(), 10);
  engine::GetService<engine::Scenes>()
      .FindActiveObject("Reference")
      ->GetComponent<engine::RectTransform>()
      ->SetSizeDelta({540, 2160});
  RunFrames(1);
  EXPECT_EQ(text->GetFontSize(), 16);
}

TEST_F(TextWidgetTest, AMirrorTextCopiesItsSourceAtOnce) {
  const Ref<engine::SceneObject> object =
      LoadText(R"({"type": "BrumboldSdfText", "text": "Strike"}, {"type": "BrumboldSdfText",
      "mirrorText": "#Canvas/Text"})");
  std::vector<Ref<BrumboldSdfText>> texts;
  for (engine::Component* const component : object->GetComponents()) {
    if (auto* const text = dynamic_cast<BrumboldSdfText*>(component)) {
      texts.emplace_back(text);
    }
  }
  ASSERT_EQ(texts.size(), 2u);
  EXPECT_EQ(texts[1]->GetText(), "Strike");
  texts[0]->SetText("Ball");
  EXPECT_EQ(texts[1]->GetText(), "Ball");

  const Ref<engine::Material> own = texts[0]->GetMaterialForRendering();
  const Ref<engine::Material> other = engine::CreateDataAsset<engine::Material>();
  texts[0]->SetOverrideMaterial(other);
  EXPECT_EQ(texts[0]->GetMaterialForRendering(), other);
  EXPECT_EQ(texts[0]->GetOriginalMaterial(), own);

  texts[0]->SetText("Strike three and out");
  const float before = texts[0]->GetPreferredHeight();
  EXPECT_GT(texts[0]->GetPreferredHeight(200), before);
  EXPECT_EQ(texts[0]->GetPreferredHeight(), before);
}

}  // namespace TextWidgetTests
}  // namespace Brumbold::Ui
