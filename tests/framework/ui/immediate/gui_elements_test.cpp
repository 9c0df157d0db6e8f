#include "framework/ui/immediate/gui_elements.h"

#include "framework/ui/immediate/gui_element_group.h"
#include "tests/application_fixture.h"

namespace Brumbold::Gui {
namespace GuiElementsTests {

using engine::ImmediateGui;
using engine::Rectangle;

class GuiElementsTest : public tests::ApplicationFixture {
 protected:
  // The width and height of each letter.
  static constexpr float letterSize = 10;

  GuiElementsTest() {
    for (engine::GuiStyleReference* style :
         {&gui_.skin.label, &gui_.skin.button, &gui_.skin.toggle}) {
      *style = std::make_shared<engine::GuiStyle>(
          engine::GuiStyle{"", {letterSize, letterSize}, {0, 0}});
    }
  }

  static GuiFormat Unpadded(const char* text) {
    return {text, nullptr, GuiPadding(), std::nullopt};
  }

  // Draws the GUI as in one frame. `press` is where the player has touched the screen. Returns
  // whether an element has reported a change.
  bool RunPass(BaseGuiElementGroup& root, std::optional<glm::vec2> press = std::nullopt) {
    gui_.BeginPass(press);
    return root.Render(root.CalculateBounds(GuiPositioning(0, 0, 100, 100)));
  }

  ImmediateGui& gui_ = engine::GetService<ImmediateGui>();
};

TEST_F(GuiElementsTest, AVerticalGroupStacksItsElementsInsideItsPadding) {
  const GuiPadding padding{.top = 2, .left = 3, .bottom = 4, .right = 5};
  GuiFormat format = Unpadded("");
  format.padding = padding;
  GuiElementVerticalGroup column(format);
  GuiElementLabel::Create(column, Unpadded("ab"));
  GuiElementLabel::Create(column, Unpadded("ab"));
  const Rectangle bounds = column.CalculateBounds(GuiPositioning(0, 0, 100, 100));
  // The labels are as wide as the group without its left and right padding.
  constexpr float width = 100 - 3 - 5;
  EXPECT_EQ(
      column.GetElementBounds(),
      (std::vector<Rectangle>{{3, 2, width, letterSize}, {3, 2 + letterSize, width, letterSize}}));
  EXPECT_EQ(bounds, (Rectangle{0, 0, 100, 2 + 2 * letterSize + 4}));
}

TEST_F(GuiElementsTest, AHorizontalGroupGivesTheRestOfTheRowToAnElementWithoutAlignment) {
  constexpr float spacing = GuiElementSpacing::defaultHorizontal;
  // The row consists of a space, a label that is 30 wide and a label without alignment.
  GuiElementHorizontalGroup row;
  GuiElementSpacing::CreateDefault(row);
  GuiElementLabel::Create(row, {"ab", nullptr, GuiPadding(), GuiAlignment::FixedWidth(30)});
  GuiElementLabel::Create(row, Unpadded("ab"));
  row.CalculateBounds(GuiPositioning(0, 0, 100, 100));
  EXPECT_EQ(row.GetElementBounds(),
            (std::vector<Rectangle>{{0, 0, spacing, GuiElementSpacing::defaultVertical},
                                    {spacing, 0, 30, letterSize},
                                    {spacing + 30, 0, 100 - spacing - 30, letterSize}}));
}

TEST(GuiAlignmentTest, AFixedWidthIgnoresTheWidthOfTheContent) {
  EXPECT_EQ(GuiAlignment::FixedWidth(30).CalculateWidth(50), 30);
}

TEST(GuiPositioningTest, IndentsThePositionOncePerLevel) {
  const Rectangle area{20, 0, 100, 50};
  GuiPositioning cursor(area);
  cursor.SetIndentLevel(1);
  // The level is already 1, so this must do nothing.
  cursor.SetIndentLevel(1);
  // Each level moves the left edge by this distance.
  constexpr float indent = 10;
  EXPECT_EQ(cursor.GetPosition(), (Rectangle{20 + indent, 0, 100 - indent, 50}));
  cursor.Reset();
  EXPECT_EQ(cursor.GetPosition(), area);
}

TEST_F(GuiElementsTest, AToggleReportsEachChangeOnce) {
  int groupChanges = 0;
  GuiElementVerticalGroup root([&groupChanges] { ++groupChanges; });
  const std::shared_ptr<GuiElementVerticalGroup> inner = GuiElementVerticalGroup::Create(root);
  std::vector<bool> reportedValues;
  std::shared_ptr<GuiElementToggle> toggle;
  toggle = GuiElementToggle::Create(*inner, Unpadded("toggle"), false, [&](bool value) {
    reportedValues.push_back(value);
    EXPECT_FALSE(toggle->GetValue()) << "GetValue must still return the old value.";
  });

  const glm::vec2 onToggle(5, 5);
  EXPECT_FALSE(RunPass(root)) << "Nothing was pressed, so nothing must change.";
  EXPECT_TRUE(RunPass(root, onToggle));
  EXPECT_TRUE(toggle->GetValue());
  EXPECT_FALSE(RunPass(root)) << "The change was already reported.";
  EXPECT_EQ(reportedValues, std::vector<bool>{true});
  EXPECT_EQ(groupChanges, 1);
}

TEST_F(GuiElementsTest, DisablingAButtonOnlyPreventsItsOwnPresses) {
  int presses = 0;
  GuiElementVerticalGroup root;
  const std::shared_ptr<GuiElementButton> button =
      GuiElementButton::Create(root, Unpadded("button"), [&presses] { ++presses; });
  GuiElementLabel::Create(root, Unpadded("label"));
  const glm::vec2 onButton(5, 5);

  EXPECT_FALSE(RunPass(root, onButton)) << "A press must not count as a change of a value.";
  EXPECT_EQ(presses, 1);
  button->SetEnabled(false);
  RunPass(root, onButton);
  EXPECT_EQ(presses, 1);

  // Drawing a disabled button must not disable the label after it.
  ASSERT_EQ(gui_.GetControls().size(), 2u);
  EXPECT_FALSE(gui_.GetControls()[0].enabled);
  EXPECT_TRUE(gui_.GetControls()[1].enabled);
  EXPECT_TRUE(gui_.enabled);
}

}  // namespace GuiElementsTests
}  // namespace Brumbold::Gui
