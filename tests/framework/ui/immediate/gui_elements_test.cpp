#include "framework/ui/immediate/gui_elements.h"

#include "framework/ui/immediate/gui_element_group.h"
#include "tests/application_fixture.h"

namespace Brumbold::Gui {
namespace GuiElementsTests {

using engine::ImmediateGui;
using engine::Rectangle;
using Kind = ImmediateGui::Control::Kind;

class GuiElementsTest : public tests::ApplicationFixture {
 protected:
  GuiElementsTest() {
    // Each letter is 10 x 10 pixels.
    for (engine::GuiStyleReference* style :
         {&gui_.skin.label, &gui_.skin.button, &gui_.skin.toggle}) {
      *style = std::make_shared<engine::GuiStyle>(engine::GuiStyle{"", {10, 10}, {0, 0}});
    }
  }

  static GuiFormat Unpadded(const char* text) {
    return {text, nullptr, GuiPadding(), std::nullopt};
  }

  bool RunPass(BaseGuiElementGroup& root, std::optional<glm::vec2> press = std::nullopt) {
    gui_.BeginPass(press);
    return root.Render(root.CalculateBounds(GuiPositioning(0, 0, 100, 100)));
  }

  ImmediateGui& gui_ = engine::GetService<ImmediateGui>();
};

TEST_F(GuiElementsTest, GroupsPlaceTheirElements) {
  GuiElementVerticalGroup column(GuiFormat("", nullptr, GuiPadding{2, 3, 4, 5}, std::nullopt));
  GuiElementLabel::Create(column, Unpadded("ab"));
  GuiElementLabel::Create(column, Unpadded("ab"));
  EXPECT_EQ(column.CalculateBounds(GuiPositioning(0, 0, 100, 100)), (Rectangle{0, 0, 100, 26}));
  EXPECT_EQ(column.GetElementBounds(), (std::vector<Rectangle>{{3, 2, 92, 10}, {3, 12, 92, 10}}));

  GuiElementHorizontalGroup row;
  GuiElementSpacing::CreateDefault(row);
  GuiElementLabel::Create(row, {"ab", nullptr, GuiPadding(), GuiAlignment::FixedWidth(30)});
  GuiElementLabel::Create(row, Unpadded("ab"));
  row.CalculateBounds(GuiPositioning(0, 0, 100, 100));
  EXPECT_EQ(row.GetElementBounds(),
            (std::vector<Rectangle>{{0, 0, 4, 4}, {4, 0, 30, 10}, {34, 0, 66, 10}}));
  EXPECT_EQ(GuiAlignment::FixedWidth(30).CalculateWidth(50), 30);

  GuiPositioning cursor(10, 0, 100, 50);
  cursor.SetIndentLevel(1);
  cursor.SetIndentLevel(1);
  EXPECT_EQ(cursor.GetPosition(), (Rectangle{20, 0, 90, 50}));
  cursor.Reset();
  EXPECT_EQ(cursor.GetPosition(), (Rectangle{10, 0, 100, 50}));
}

TEST_F(GuiElementsTest, AChangeIsReportedOnce) {
  int changes = 0;
  int presses = 0;
  std::vector<bool> values;
  GuiElementVerticalGroup root([&changes] { ++changes; });
  const std::shared_ptr<GuiElementVerticalGroup> inner = GuiElementVerticalGroup::Create(root);
  std::shared_ptr<GuiElementToggle> toggle;
  toggle = GuiElementToggle::Create(*inner, Unpadded("toggle"), false, [&](bool value) {
    values = {value, toggle->GetValue()};
  });
  const std::shared_ptr<GuiElementButton> button =
      GuiElementButton::Create(root, Unpadded("button"), [&presses] { ++presses; });

  EXPECT_FALSE(RunPass(root));
  EXPECT_TRUE(RunPass(root, glm::vec2(5, 5)));
  EXPECT_EQ(values, (std::vector<bool>{true, false}));
  EXPECT_TRUE(toggle->GetValue());
  EXPECT_FALSE(RunPass(root));
  EXPECT_EQ(changes, 1);

  EXPECT_FALSE(RunPass(root, glm::vec2(5, 15)));
  button->SetEnabled(false);
  RunPass(root, glm::vec2(5, 15));
  EXPECT_EQ(presses, 1);
  ASSERT_EQ(gui_.GetControls().size(), 2u);
  EXPECT_TRUE(gui_.GetControls()[0].enabled);
  EXPECT_FALSE(gui_.GetControls()[1].enabled);
  EXPECT_TRUE(gui_.enabled);
}

}  // namespace GuiElementsTests
}  // namespace Brumbold::Gui
