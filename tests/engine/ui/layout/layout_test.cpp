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

// Counts how often the layout asks for its size.
class Label : public Graphic, public ILayoutElement {
 public:
  static void Describe(TypeBuilder<Label>& type) {
    type.Base<Graphic>();
    type.Base<ILayoutElement>();
  }
  void SetWidth(float width) {
    width_ = width;
    SetAllDirty();
  }
  void CalculateLayoutInputHorizontal() override { ++inputs; }
  float GetPreferredWidth() const override { return width_; }
  float GetPreferredHeight() const override { return 10; }

  int inputs = 0;

 private:
  float width_ = 20;
};

class LayoutTest : public tests::ApplicationFixture {
 protected:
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
    object->AddComponent<RectTransform>()->SetSizeDelta(size);
    if (parent) {
      object->SetParent(parent->GetSceneObject(), KeepPose::Local);
    }
    return object->AddComponent<Class>();
  }

  static Ref<LayoutElement> AddElement(const Ref<Component>& parent, float minimum, float preferred,
                                       float flexible) {
    const Ref<LayoutElement> element = Add<LayoutElement>(parent);
    element->SetMinimumWidth(minimum);
    element->SetPreferredWidth(preferred);
    element->SetFlexibleWidth(flexible);
    return element;
  }

  // Measured from the parent's upper left corner.
  static Rectangle GetPlace(const Ref<Component>& component) {
    const Ref<RectTransform> element = component->GetTransform().As<RectTransform>();
    const Rectangle& own = element->GetRectangle();
    const Rectangle parent = element->GetParentRectangle();
    const glm::vec2 position(element->GetLocalPosition());
    return {position.x + own.x - parent.x, parent.MaxY() - (position.y + own.MaxY()), own.width,
            own.height};
  }

  Ref<Canvas> canvas_;
};

TEST_F(LayoutTest, DistributesSpaceByRequestedSizes) {
  const Ref<HorizontalLayoutGroup> group = Add<HorizontalLayoutGroup>(canvas_, {230, 50});
  group->SetExpandsChildren({false, true});
  group->SetPadding({10, 10, 5, 5});
  group->SetSpacing(10);
  const Ref<LayoutElement> first = AddElement(group, 20, 60, 0);
  const Ref<LayoutElement> second = AddElement(group, 40, 100, 0);
  AddElement(group, 500, 500, 0)->SetIgnoresLayout(true);
  AddElement(group, 500, 500, 0)->GetSceneObject()->SetActive(false);
  struct Case {
    float width;
    float flexibleOfSecond;
    TextAnchor alignment;
    Rectangle first;
    Rectangle second;
  };
  const std::vector<Case> cases = {
      {190, 0, TextAnchor::UpperLeft, {10, 5, 60, 40}, {80, 5, 100, 40}},
      // Halfway between the minimum and the preferred sizes.
      {140, 0, TextAnchor::UpperLeft, {10, 5, 40, 40}, {60, 5, 70, 40}},
      {60, 0, TextAnchor::UpperLeft, {10, 5, 20, 40}, {40, 5, 40, 40}},
      {290, 0, TextAnchor::LowerRight, {110, 5, 60, 40}, {180, 5, 100, 40}},
      {290, 0, TextAnchor::UpperCenter, {60, 5, 60, 40}, {130, 5, 100, 40}},
      {290, 2, TextAnchor::LowerRight, {10, 5, 60, 40}, {80, 5, 200, 40}},
  };
  for (const Case& each : cases) {
    group->GetRectTransform()->SetSizeDelta({each.width, 50});
    second->SetFlexibleWidth(each.flexibleOfSecond);
    group->SetChildAlignment(each.alignment);
    RunFrames(1);
    EXPECT_EQ(GetPlace(first), each.first) << each.width;
    EXPECT_EQ(GetPlace(second), each.second) << each.width;
  }
}

TEST_F(LayoutTest, LaysOutScaledChildrenAtTheirOwnSize) {
  const Ref<VerticalLayoutGroup> group = Add<VerticalLayoutGroup>(canvas_, {100, 100});
  group->SetControlsChildSize({false, false});
  group->SetExpandsChildren({false, false});
  group->SetUsesChildScale({true, true});
  const Ref<Image> first = Add<Image>(group, {20, 30});
  const Ref<Image> second = Add<Image>(group, {40, 10});
  first->GetTransform()->SetLocalScale(glm::vec3(2));
  RunFrames(1);
  EXPECT_EQ(first->GetRectTransform()->GetWorldCorners()[1], glm::vec3(150, 450, 0));
  EXPECT_EQ(GetPlace(second), (Rectangle{0, 60, 40, 10}));
}

TEST_F(LayoutTest, InactivePlainElementTakesNoSpace) {
  const Ref<VerticalLayoutGroup> group = Add<VerticalLayoutGroup>(canvas_, {100, 100});
  group->SetControlsChildSize({false, false});
  group->SetExpandsChildren({false, false});
  const Ref<Component> plain = Add<RectTransform>(group, {10, 30});
  const Ref<Component> next = Add<RectTransform>(group, {10, 10});
  RunFrames(1);
  EXPECT_EQ(GetPlace(next).y, 30);
  plain->GetSceneObject()->SetActive(false);
  RunFrames(1);
  EXPECT_EQ(GetPlace(next).y, 0);
}

TEST_F(LayoutTest, GridFillsCellsByAxisCornerAndConstraint) {
  struct Case {
    GridConstraint constraint;
    int count;
    LayoutAxis axis;
    GridCorner corner;
    TextAnchor alignment;
    // The places of the first and the last child.
    glm::vec2 first;
    glm::vec2 last;
  };
  using enum GridConstraint;
  using enum GridCorner;
  constexpr LayoutAxis rows = LayoutAxis::Horizontal;
  constexpr LayoutAxis columns = LayoutAxis::Vertical;
  constexpr TextAnchor atStart = TextAnchor::UpperLeft;
  const std::vector<Case> cases = {
      {Flexible, 2, rows, UpperLeft, atStart, {0, 0}, {20, 20}},
      {Flexible, 2, columns, UpperLeft, atStart, {0, 0}, {0, 80}},
      {FixedColumnCount, 2, rows, UpperLeft, atStart, {0, 0}, {0, 40}},
      {FixedRowCount, 2, rows, UpperLeft, atStart, {0, 0}, {20, 20}},
      {FixedRowCount, 2, columns, UpperLeft, atStart, {0, 0}, {40, 0}},
      {FixedColumnCount, 2, rows, LowerRight, atStart, {20, 40}, {20, 0}},
      {FixedColumnCount, 2, rows, UpperLeft, TextAnchor::LowerRight, {30, 40}, {30, 80}},
  };
  const Ref<GridLayoutGroup> grid = Add<GridLayoutGroup>(canvas_, {65, 100});
  grid->SetCellSize({15, 20});
  grid->SetSpacing({5, 0});
  std::vector<Ref<Image>> images;
  for (int index = 0; index < 5; ++index) {
    images.push_back(Add<Image>(grid));
  }
  int number = 0;
  for (const Case& each : cases) {
    grid->SetConstraint(each.constraint);
    grid->SetConstraintCount(each.count);
    grid->SetStartAxis(each.axis);
    grid->SetStartCorner(each.corner);
    grid->SetChildAlignment(each.alignment);
    RunFrames(1);
    EXPECT_EQ(GetPlace(images.front()).Min(), each.first) << number;
    EXPECT_EQ(GetPlace(images.back()).Min(), each.last) << number;
    EXPECT_EQ(GetPlace(images.back()).Size(), glm::vec2(15, 20));
    ++number;
  }
}

TEST_F(LayoutTest, OneChangedLabelDoesNotRebuildTheOthers) {
  const Ref<VerticalLayoutGroup> list = Add<VerticalLayoutGroup>(canvas_, {100, 0});
  list->SetExpandsChildren({false, false});
  list->GetSceneObject()->AddComponent<ContentSizeFitter>()->SetVerticalFit(SizeFit::PreferredSize);
  const Ref<Label> label = Add<Label>(list);
  const Ref<Label> neighbour = Add<Label>(list);
  const Ref<VerticalLayoutGroup> otherList = Add<VerticalLayoutGroup>(canvas_, {100, 100});
  const Ref<Label> stranger = Add<Label>(otherList);
  RunFrames(2);
  EXPECT_EQ(list->GetRectTransform()->GetRectangle().height, 20);
  EXPECT_EQ(GetPlace(neighbour), (Rectangle{0, 10, 20, 10}));

  const std::vector<Ref<Label>> others = {neighbour, stranger};
  const auto getVersions = [&others] {
    return std::vector{others[0]->GetMeshVersion(), others[1]->GetMeshVersion()};
  };
  const std::vector<int> versions = getVersions();
  const int version = label->GetMeshVersion();
  const int inputs = label->inputs;
  const int strangerInputs = stranger->inputs;
  label->SetWidth(50);
  RunFrames(3);
  EXPECT_EQ(GetPlace(label).width, 50);
  EXPECT_EQ(label->GetMeshVersion(), version + 1);
  EXPECT_EQ(getVersions(), versions);
  EXPECT_EQ(label->inputs, inputs + 1) << "The layout must be calculated only once per change.";
  EXPECT_EQ(stranger->inputs, strangerInputs);
}

TEST_F(LayoutTest, FitterKeepsTheAspectRatio) {
  const Ref<Image> parent = Add<Image>(canvas_, {200, 100});
  const Ref<AspectRatioFitter> fitter = Add<AspectRatioFitter>(parent, {60, 60});
  fitter->SetAspectRatio(0.5f);
  const auto getSize = [&fitter] { return fitter->GetRectTransform()->GetRectangle().Size(); };
  EXPECT_EQ(getSize(), glm::vec2(60, 60));
  fitter->SetAspectMode(AspectMode::WidthControlsHeight);
  EXPECT_EQ(getSize(), glm::vec2(60, 120));
  fitter->GetRectTransform()->SetSizeDelta({10, 120});
  EXPECT_EQ(getSize(), glm::vec2(10, 20));
  fitter->SetAspectMode(AspectMode::HeightControlsWidth);
  EXPECT_EQ(getSize(), glm::vec2(10, 20));
  fitter->SetAspectMode(AspectMode::FitInParent);
  EXPECT_EQ(getSize(), glm::vec2(50, 100));
  fitter->SetAspectMode(AspectMode::EnvelopeParent);
  EXPECT_EQ(getSize(), glm::vec2(200, 400));
  parent->GetRectTransform()->SetSizeDelta({100, 400});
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
  scaler->SetScaleMode(CanvasScaleMode::ScaleWithScreenSize);
  expectScale(4);
  scaler->SetMatchWidthOrHeight(1);
  expectScale(8);
  scaler->SetMatchWidthOrHeight(0.5f);
  expectScale(std::sqrt(32.0f));
  scaler->SetScreenMatchMode(ScreenMatchMode::Shrink);
  expectScale(8);
  scaler->SetScreenMatchMode(ScreenMatchMode::Expand);
  expectScale(4);
  GetService<Screen>().width = 200;
  expectScale(2);
  EXPECT_EQ(canvas_->GetTransform().As<RectTransform>()->GetRectangle().Size(),
            glm::vec2(100, 400));
  scaler->SetScaleMode(CanvasScaleMode::ConstantPhysicalSize);
  GetService<Screen>().dpi = 144;
  expectScale(2);
  scaler->SetEnabled(false);
  expectScale(1);
}

TEST_F(LayoutTest, OutlineIsDrawnBehindItsGraphic) {
  const Ref<Image> image = Add<Image>(canvas_, {10, 10});
  image->SetColour({1, 1, 1, 0.5f});
  const Ref<Outline> outline = image->GetSceneObject()->AddComponent<Outline>();
  outline->SetEffectDistance({2, 3});
  outline->SetEffectColour({1, 0, 0, 1});
  RunFrames(1);
  const UiMesh& mesh = image->GetMesh();
  ASSERT_EQ(mesh.vertices.size(), 20u);
  ASSERT_EQ(mesh.indices.size(), 30u);
  EXPECT_EQ(mesh.indices[24], 0u) << "The graphic's own triangles must come last.";
  const UiVertex& lowest = mesh.vertices[mesh.indices[0]];
  EXPECT_EQ(lowest.position, glm::vec3(-3, -2, 0));
  EXPECT_EQ(lowest.colour, (ByteColour{255, 0, 0, mesh.vertices[0].colour.alpha}));
  outline->SetEnabled(false);
  RunFrames(1);
  EXPECT_EQ(mesh.vertices.size(), 4u);
}

}  // namespace LayoutTests
}  // namespace engine
