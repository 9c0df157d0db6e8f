/*
 * Builds small element trees on a canvas and checks how layout groups, fitters, the canvas scaler
 * and the outline effect place, size or draw them. The fixture creates the screen and the canvas,
 * Add and AddElement hang elements below it, and GetPlace reads positions back with y counted
 * downwards. Tests of groups, the scaler and the outline change properties, run frames and then
 * compare, whereas those of the aspect ratio fitter read the size without a frame in between.
 * Cases in a table share one element tree, so settings carry over unless the next case replaces
 * them.
 */
#include "engine/platform/screen.h"
#include "engine/type/type_builder.h"
#include "engine/ui/canvas.h"
#include "engine/ui/canvas_scaler.h"
#include "engine/ui/image.h"
#include "engine/ui/layout/aspect_ratio_fitter.h"
#include "engine/ui/layout/content_size_fitter.h"
#include "engine/ui/layout/grid_layout_group.h"
#include "engine/ui/layout/horizontal_or_vertical_layout_group.h"
#include "engine/ui/layout/layout_element.h"
#include "engine/ui/shadow.h"
#include "tests/application_fixture.h"

namespace engine {
namespace LayoutTests {

// Counts how often the layout makes it calculate its size.
class Label : public Graphic, public ILayoutElement {
 public:
  static void Describe(TypeBuilder<Label>& type) {
    type.Base<Graphic>();
    type.Base<ILayoutElement>();
  }
  // SetAllDirty makes the change known to the layout and the mesh. Storing the width alone would
  // leave both as they were.
  void SetWidth(float width) {
    width_ = width;
    SetAllDirty();
  }
  void CalculateLayoutInputHorizontal() override { ++calculations; }
  float GetPreferredWidth() const override { return width_; }
  float GetPreferredHeight() const override { return 10; }

  // Never reset, so a test has to store the count first and compare the difference.
  int calculations = 0;

 private:
  float width_ = 20;
};

class LayoutTest : public tests::ApplicationFixture {
 protected:
  // The screen size puts the middle of the screen at (200, 400), from which the tests work out
  // world positions and scale factors.
  LayoutTest() {
    Screen& screen = GetService<Screen>();
    screen.width = 400;
    screen.height = 800;
    StartEmptyScene();
    canvas_ = Add<Canvas>(nullptr);
  }

  template <typename Class>
  static Ref<Class> Add(const Ref<Component>& parent, const glm::vec2& size = glm::vec2(0)) {
    const Ref<SceneObject> object = GetService<Scenes>().CreateObject("Element");
    // The transform comes first and gets its size and parent before the requested component is
    // added, so that component starts out in its final place in the tree.
    object->AddComponent<RectTransform>()->SetSizeDelta(size);
    if (parent) {
      object->SetParent(parent->GetSceneObject(), KeepPose::Local);
    }
    return object->AddComponent<Class>();
  }

  // Sizes that the caller leaves out are passed on with their defaults from LayoutSizes. The
  // element itself has a size of zero, so any width comes from the group.
  static Ref<LayoutElement> AddElement(const Ref<Component>& parent, const LayoutSizes& widths) {
    const Ref<LayoutElement> element = Add<LayoutElement>(parent);
    element->SetMinimumWidth(widths.minimum);
    element->SetPreferredWidth(widths.preferred);
    element->SetFlexibleWidth(widths.flexible);
    return element;
  }

  // Measured from the parent's upper left corner.
  static Rectangle GetPlace(const Ref<Component>& component) {
    const Ref<RectTransform> element = component->GetTransform().As<RectTransform>();
    const Rectangle& own = element->GetRectangle();
    const Rectangle parent = element->GetParentRectangle();
    const glm::vec2 position(element->GetLocalPosition());
    // The local position is relative to the parent's origin and y points up, so y is subtracted
    // from the parent's upper edge. For a 40 by 10 child at (-30, -15) in a centred 100 by 100
    // parent, x is -30 - 20 + 50 = 0 and y is 50 - (-15 + 5) = 60. The child's own scale is not
    // taken into account.
    return {position.x + own.x - parent.x, parent.MaxY() - (position.y + own.MaxY()), own.width,
            own.height};
  }

  Ref<Canvas> canvas_;
};

TEST_F(LayoutTest, DistributesSpaceByRequestedSizes) {
  const Ref<HorizontalLayoutGroup> group = Add<HorizontalLayoutGroup>(canvas_);
  // Without expansion in width, spare space stays free for the alignment to use. In height, the
  // children fill the 50 units minus the padding, so they are 40 high.
  group->SetExpandsChildren({.width = false, .height = true});
  group->SetPadding({.left = 10, .right = 10, .top = 5, .bottom = 5});
  group->SetSpacing(10);
  const Ref<LayoutElement> first = AddElement(group, {.minimum = 20, .preferred = 60});
  const Ref<LayoutElement> second = AddElement(group, {.minimum = 40, .preferred = 100});
  // These two must not take any space.
  AddElement(group, {.minimum = 500})->SetIgnoresLayout(true);
  // One is left out by its flag, the other because it is inactive. Counting either would add 500
  // to the minimum width, and another gap.
  AddElement(group, {.minimum = 500})->GetSceneObject()->SetActive(false);
  // With padding and spacing, the group needs at least 30 + 20 + 40 = 90, and prefers
  // 30 + 60 + 100 = 190.
  struct Case {
    const char* description;
    float width;
    // A weight, not a width: with 2, the second child still gets just the 100 spare units, because
    // no other child competes for them.
    float flexibleOfSecond;
    // Matters only while space is left over. Of 100 spare units, LowerRight puts all before the
    // first child, which moves from 10 to 110, and UpperCenter puts half there, which gives 60.
    TextAnchor alignment;
    Rectangle first;
    Rectangle second;
  };
  // Between minimum and preferred size, all children grow by the same fraction. At 140, 50 of the
  // 100 units between 90 and 190 are available, so the widths are 20 + 40 / 2 = 40 and 40 + 60 / 2
  // = 70. Below 90, the children keep their minimum and reach beyond the group.
  const std::vector<Case> cases = {
      {"preferred", 190, 0, TextAnchor::UpperLeft, {10, 5, 60, 40}, {80, 5, 100, 40}},
      {"halfway to the minimum", 140, 0, TextAnchor::UpperLeft, {10, 5, 40, 40}, {60, 5, 70, 40}},
      {"below the minimum", 60, 0, TextAnchor::UpperLeft, {10, 5, 20, 40}, {40, 5, 40, 40}},
      {"100 too much, right", 290, 0, TextAnchor::LowerRight, {110, 5, 60, 40}, {180, 5, 100, 40}},
      {"100 too much, centre", 290, 0, TextAnchor::UpperCenter, {60, 5, 60, 40}, {130, 5, 100, 40}},
      {"100 for the second", 290, 2, TextAnchor::LowerRight, {10, 5, 60, 40}, {80, 5, 200, 40}},
  };
  for (const Case& each : cases) {
    group->GetRectTransform()->SetSizeDelta({each.width, 50});
    second->SetFlexibleWidth(each.flexibleOfSecond);
    group->SetChildAlignment(each.alignment);
    RunFrames(1);
    EXPECT_EQ(GetPlace(first), each.first) << each.description;
    EXPECT_EQ(GetPlace(second), each.second) << each.description;
  }
}

TEST_F(LayoutTest, ScaledChildTakesAsMuchSpaceAsItFills) {
  const Ref<VerticalLayoutGroup> group = Add<VerticalLayoutGroup>(canvas_, {100, 100});
  group->SetControlsChildSize({false, false});
  group->SetExpandsChildren({false, false});
  group->SetUsesChildScale({true, true});
  const Ref<Image> scaled = Add<Image>(group, {20, 30});
  scaled->GetTransform()->SetLocalScale(glm::vec3(2));
  const Ref<Image> next = Add<Image>(group, {40, 10});
  RunFrames(1);
  // The group's upper left corner. The group is in the middle of the screen.
  const glm::vec3 corner(200 - 100 / 2, 400 + 100 / 2, 0);
  // Corner 1 is the upper left one. World corners include the scale, which GetPlace would ignore.
  EXPECT_EQ(scaled->GetRectTransform()->GetWorldCorners()[1], corner);
  EXPECT_EQ(GetPlace(next), (Rectangle{0, 2 * 30, 40, 10}));
}

TEST_F(LayoutTest, InactiveElementTakesNoSpace) {
  const Ref<VerticalLayoutGroup> group = Add<VerticalLayoutGroup>(canvas_, {100, 100});
  group->SetControlsChildSize({false, false});
  group->SetExpandsChildren({false, false});
  const Ref<Component> first = Add<RectTransform>(group, {10, 30});
  const Ref<Component> next = Add<RectTransform>(group, {10, 10});
  RunFrames(1);
  EXPECT_EQ(GetPlace(next).y, 30);
  first->GetSceneObject()->SetActive(false);
  // Nothing else has changed since the last frame, so deactivating the child must itself cause a
  // new layout.
  RunFrames(1);
  EXPECT_EQ(GetPlace(next).y, 0);
}

TEST_F(LayoutTest, GridFillsCellsByAxisCornerAndConstraint) {
  const Ref<GridLayoutGroup> grid = Add<GridLayoutGroup>(canvas_, {65, 100});
  grid->SetCellSize({15, 20});
  grid->SetSpacing({5, 0});
  // The distance between neighbouring cells: cell size plus spacing, which is 15 + 5 across and 20
  // + 0 down.
  const glm::vec2 step(20, 20);
  std::vector<Ref<Image>> images;
  for (int index = 0; index < 5; ++index) {
    images.push_back(Add<Image>(grid));
  }
  struct Case {
    const char* description;
    GridConstraint constraint;
    // Has no effect on the flexible cases: despite the 2, they fit 3 columns, as 3 * 15 + 2 * 5 =
    // 55 is within 65 and a fourth would need 75.
    int constraintCount;
    LayoutAxis axis;
    GridCorner corner;
    // The column and the row of the first and the fifth child.
    glm::vec2 first;
    // The fifth child has index 4. With 3 in each row, it is in column 4 % 3 = 1 and row 4 / 3 =
    // 1. Two rows need 3 columns for five children, so that gives the same place. Starting at the
    // lower right mirrors both axes: (0, 2) becomes (1, 0) in a grid of 2 columns and 3 rows.
    glm::vec2 fifth;
  };
  using enum GridConstraint;
  using enum GridCorner;
  constexpr LayoutAxis byRow = LayoutAxis::Horizontal;
  constexpr LayoutAxis byColumn = LayoutAxis::Vertical;
  // Without a constraint, there is room for 3 columns and 5 rows.
  const std::vector<Case> cases = {
      {"3 in each row", Flexible, 2, byRow, UpperLeft, {0, 0}, {1, 1}},
      {"5 in each column", Flexible, 2, byColumn, UpperLeft, {0, 0}, {0, 4}},
      {"2 columns", FixedColumnCount, 2, byRow, UpperLeft, {0, 0}, {0, 2}},
      {"2 rows", FixedRowCount, 2, byRow, UpperLeft, {0, 0}, {1, 1}},
      {"2 rows, by column", FixedRowCount, 2, byColumn, UpperLeft, {0, 0}, {2, 0}},
      {"2 columns, backwards", FixedColumnCount, 2, byRow, LowerRight, {1, 2}, {1, 0}},
  };
  for (const Case& each : cases) {
    grid->SetConstraint(each.constraint);
    grid->SetConstraintCount(each.constraintCount);
    grid->SetStartAxis(each.axis);
    grid->SetStartCorner(each.corner);
    RunFrames(1);
    EXPECT_EQ(GetPlace(images.front()).Min(), each.first * step) << each.description;
    EXPECT_EQ(GetPlace(images.back()).Min(), each.fifth * step) << each.description;
    EXPECT_EQ(GetPlace(images.back()).Size(), grid->GetCellSize()) << each.description;
  }

  // The count of 2 and the order by row carry over from the last case.
  grid->SetConstraint(FixedColumnCount);
  grid->SetStartCorner(UpperLeft);
  grid->SetChildAlignment(TextAnchor::LowerRight);
  RunFrames(1);
  // The size of the group minus that of 2 columns and 3 rows.
  const glm::vec2 offset(65 - 35, 100 - 60);
  EXPECT_EQ(GetPlace(images.front()).Min(), offset);
  EXPECT_EQ(GetPlace(images.back()).Min(), offset + glm::vec2(0, 2) * step);
}

TEST_F(LayoutTest, OneChangedLabelDoesNotRebuildTheOthers) {
  const Ref<VerticalLayoutGroup> list = Add<VerticalLayoutGroup>(canvas_, {100, 0});
  list->SetExpandsChildren({false, false});
  list->GetSceneObject()->AddComponent<ContentSizeFitter>()->SetVerticalFit(SizeFit::PreferredSize);
  const Ref<Label> label = Add<Label>(list);
  const Ref<Label> neighbour = Add<Label>(list);
  const Ref<VerticalLayoutGroup> otherList = Add<VerticalLayoutGroup>(canvas_, {100, 100});
  const Ref<Label> labelInOtherList = Add<Label>(otherList);
  // The layout has to settle before the counts are stored, or leftover work would be mistaken for
  // an effect of the change below.
  RunFrames(2);
  // Each label is 20 wide and 10 high.
  EXPECT_EQ(list->GetRectTransform()->GetRectangle().height, 20);
  EXPECT_EQ(GetPlace(neighbour), (Rectangle{0, 10, 20, 10}));

  const int labelVersion = label->GetMeshVersion();
  const int neighbourVersion = neighbour->GetMeshVersion();
  const int otherVersion = labelInOtherList->GetMeshVersion();
  const int labelCalculations = label->calculations;
  const int otherCalculations = labelInOtherList->calculations;
  label->SetWidth(50);
  // More than one frame, so that a repeated rebuild in a later frame would be noticed too.
  RunFrames(3);
  EXPECT_EQ(GetPlace(label).width, 50);
  EXPECT_EQ(label->GetMeshVersion(), labelVersion + 1);
  // The neighbour keeps its place and size, because only the width of the label above it has
  // changed.
  EXPECT_EQ(neighbour->GetMeshVersion(), neighbourVersion);
  EXPECT_EQ(labelInOtherList->GetMeshVersion(), otherVersion);
  EXPECT_EQ(label->calculations, labelCalculations + 1)
      << "The layout must be calculated only once per change.";
  EXPECT_EQ(labelInOtherList->calculations, otherCalculations);
}

TEST_F(LayoutTest, FitterKeepsTheAspectRatio) {
  const Ref<AspectRatioFitter> fitter = Add<AspectRatioFitter>(canvas_, {60, 60});
  // Twice as high as wide.
  fitter->SetAspectRatio(0.5f);
  const auto getSize = [&fitter] { return fitter->GetRectTransform()->GetRectangle().Size(); };
  EXPECT_EQ(getSize(), glm::vec2(60, 60)) << "Without a mode, the fitter must do nothing.";
  fitter->SetAspectMode(AspectMode::WidthControlsHeight);
  EXPECT_EQ(getSize(), glm::vec2(60, 120));
  fitter->GetRectTransform()->SetSizeDelta({10, 120});
  // The width decides, so the height of 120 that was just set is replaced by 10 / 0.5 = 20.
  EXPECT_EQ(getSize(), glm::vec2(10, 20));
  fitter->SetAspectMode(AspectMode::HeightControlsWidth);
  EXPECT_EQ(getSize(), glm::vec2(10, 20));
}

TEST_F(LayoutTest, FitterFitsTheElementIntoItsParentOrCoversIt) {
  const Ref<Image> parent = Add<Image>(canvas_, {200, 100});
  const Ref<AspectRatioFitter> fitter = Add<AspectRatioFitter>(parent, {60, 60});
  // Twice as high as wide.
  fitter->SetAspectRatio(0.5f);
  const auto getSize = [&fitter] { return fitter->GetRectTransform()->GetRectangle().Size(); };
  fitter->SetAspectMode(AspectMode::FitInParent);
  // At the full width of 200, the element would be 400 high, so the parent's height of 100 limits
  // it.
  EXPECT_EQ(getSize(), glm::vec2(50, 100));
  fitter->SetAspectMode(AspectMode::EnvelopeParent);
  EXPECT_EQ(getSize(), glm::vec2(200, 400));
  // The element must also follow changes of its parent.
  parent->GetRectTransform()->SetSizeDelta({100, 400});
  // Now the height decides: a width of 100 would give only 200 of the 400 units. The result
  // happens to equal the previous one, but the next parent size gives a different one.
  EXPECT_EQ(getSize(), glm::vec2(200, 400));
  parent->GetRectTransform()->SetSizeDelta({300, 400});
  EXPECT_EQ(getSize(), glm::vec2(300, 600));
}

TEST_F(LayoutTest, CanvasScalerFollowsTheScreen) {
  const Ref<CanvasScaler> scaler = canvas_->GetSceneObject()->AddComponent<CanvasScaler>();
  scaler->SetReferenceResolution({100, 100});
  const auto expectScale = [&](float scale) {
    RunFrames(1);
    EXPECT_NEAR(canvas_->GetScaleFactor(), scale, 1e-5f);
  };
  expectScale(1);
  // The screen has 400 by 800 pixels, so it is 4 times as wide as the reference resolution and 8
  // times as high.
  scaler->SetScaleMode(CanvasScaleMode::ScaleWithScreenSize);
  expectScale(4);
  scaler->SetMatchWidthOrHeight(1);
  expectScale(8);
  // Halfway between 4 and 8 is their geometric mean.
  scaler->SetMatchWidthOrHeight(0.5f);
  expectScale(std::sqrt(4.0f * 8));
  scaler->SetScreenMatchMode(ScreenMatchMode::Shrink);
  // Shrink uses the larger of the two factors and Expand the smaller, whatever the match value is.
  expectScale(8);
  scaler->SetScreenMatchMode(ScreenMatchMode::Expand);
  expectScale(4);
  GetService<Screen>().width = 200;
  expectScale(2);
  EXPECT_EQ(canvas_->GetTransform().As<RectTransform>()->GetRectangle().Size(),
            glm::vec2(200 / 2, 800 / 2));
}

TEST_F(LayoutTest, CanvasScalerKeepsThePhysicalSizeUntilItIsDisabled) {
  const Ref<CanvasScaler> scaler = canvas_->GetSceneObject()->AddComponent<CanvasScaler>();
  // By default, the unit is a point: 1/72 inch.
  scaler->SetScaleMode(CanvasScaleMode::ConstantPhysicalSize);
  GetService<Screen>().dpi = 144;
  RunFrames(1);
  EXPECT_EQ(canvas_->GetScaleFactor(), 144 / 72);

  scaler->SetEnabled(false);
  RunFrames(1);
  EXPECT_EQ(canvas_->GetScaleFactor(), 1);
}

TEST_F(LayoutTest, OutlineIsDrawnBehindItsGraphic) {
  const Ref<Image> image = Add<Image>(canvas_, {10, 10});
  image->SetColour({1, 1, 1, 0.5f});
  const Ref<Outline> outline = image->GetSceneObject()->AddComponent<Outline>();
  outline->SetEffectDistance({2, 3});
  outline->SetEffectColour({1, 0, 0, 1});
  RunFrames(1);
  // Must stay a reference, because the last check reads the mesh again after it was rebuilt.
  const UiMesh& mesh = image->GetMesh();
  // Four copies of the image, and the image itself. Each has 4 vertices and 6 indices.
  ASSERT_EQ(mesh.vertices.size(), 5 * 4);
  ASSERT_EQ(mesh.indices.size(), 5 * 6);
  // Index 0 shows that the image's own vertices still come first, although its triangles are drawn
  // last, on top of the copies.
  EXPECT_EQ(mesh.indices[4 * 6], 0) << "The graphic's own triangles must come last.";
  // The image's lower left corner is at (-5, -5).
  const UiVertex& firstCopy = mesh.vertices[mesh.indices[0]];
  EXPECT_EQ(firstCopy.position, glm::vec3(-5 + 2, -5 + 3, 0));
  // The outline is as transparent as the image.
  EXPECT_EQ(firstCopy.colour, (ByteColour{255, 0, 0, mesh.vertices[0].colour.alpha}));
  outline->SetEnabled(false);
  RunFrames(1);
  EXPECT_EQ(mesh.vertices.size(), 4);
}

}  // namespace LayoutTests
}  // namespace engine
