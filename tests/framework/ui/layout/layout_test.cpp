/*
 * Checks the layout components by building small trees of elements, letting frames pass and
 * comparing the resulting sizes, offsets and events. The fixture starts with a portrait screen of
 * 1000 x 2000 pixels and one root canvas, and tests either add elements to that canvas in code or
 * load a scene from JSON and find its elements by name. Screen size and dpi live in a shared
 * service, so a test changes them first and then runs a frame for the components to react. Many
 * expected values are a parent's or reference's size times a factor.
 */
#include <memory>

#include "engine/base/object_heap.h"
#include "engine/platform/screen.h"
#include "engine/type/type_builder.h"
#include "engine/ui/canvas.h"
#include "framework/ui/layout/brum_canvas_scaler.h"
#include "framework/ui/layout/brumbold_canvas_scaler.h"
#include "framework/ui/layout/brumbold_layout_group.h"
#include "framework/ui/layout/camera_viewport_fitter.h"
#include "framework/ui/layout/encapsulating_layout_element.h"
#include "framework/ui/layout/full_screen_transform.h"
#include "framework/ui/layout/pixel_layout_element.h"
#include "framework/ui/layout/rect_transform_extensions.h"
#include "framework/ui/layout/rect_transform_follower.h"
#include "framework/ui/layout/resizable_layout_element.h"
#include "framework/ui/scrolling/progress_bar_scaler.h"
#include "framework/ui/widgets/brumbold_sdf_text.h"
#include "framework/ui/widgets/scene_object_disabler.h"
#include "tests/application_fixture.h"

namespace Brumbold::Ui {
namespace UiLayoutTests {

using engine::Canvas;
using engine::LayoutElement;
using engine::Rectangle;
using engine::RectTransform;
using engine::Ref;
using engine::SceneObject;

// Provides the root canvas and helpers to create elements, turn the screen and read sizes.
// Elements made in code are reached through their references, those from JSON through their names.
class UiLayoutTest : public tests::ApplicationFixture {
 protected:
  UiLayoutTest() {
    // In portrait orientation.
    SetScreen(1000, 2000);
    // Comes before the canvas, because Add creates its objects in the running scene.
    StartEmptyScene();
    canvas_ = Add<Canvas>(nullptr);
  }

  // Only writes the two fields. Components that update once per frame see the new size after the
  // next RunFrames.
  static void SetScreen(int width, int height) {
    engine::Screen& screen = engine::GetService<engine::Screen>();
    screen.width = width;
    screen.height = height;
  }

  // Creates an object with a RectTransform of the given size, attaches it to the parent and
  // returns its new component. The transform and the parent are in place before Class is added, so
  // the component can use both from the start. A null parent leaves the object at the root.
  template <typename Class>
  static Ref<Class> Add(const Ref<engine::Component>& parent, const glm::vec2& size = {0, 0}) {
    // All these objects share one name, so FindElement cannot tell them apart. Use the returned
    // reference instead.
    const Ref<SceneObject> object = engine::GetService<engine::Scenes>().CreateObject("Element");
    object->AddComponent<RectTransform>()->SetSizeDelta(size);
    if (parent) {
      // Keeps the local pose, so the new element sits at its default place within the parent
      // rather than at its former place in the world.
      object->SetParent(parent->GetSceneObject(), engine::KeepPose::Local);
    }
    return object->AddComponent<Class>();
  }

  static Ref<RectTransform> GetElement(const Ref<engine::Component>& component) {
    return component->GetTransform().As<RectTransform>();
  }
  // The name must belong to an active object, because the result is used without a check.
  static Ref<RectTransform> FindElement(const char* name) {
    return engine::GetService<engine::Scenes>()
        .FindActiveObject(name)
        ->GetComponent<RectTransform>();
  }

  // Adds a bar that grows to the right from a tenth of its parent's width.
  static Ref<ProgressBarScaler> AddProgressBar(const Ref<Canvas>& parent) {
    const Ref<ProgressBarScaler> bar = Add<ProgressBarScaler>(parent, {0, 20});
    // Both horizontal anchors are at 0.1, so the anchors give the bar no width. Its width comes
    // from the scaler alone, and its start moves with the parent's width.
    GetElement(bar)->SetAnchorMin({0.1f, 0});
    GetElement(bar)->SetAnchorMax({0.1f, 1});
    return bar;
  }

  // Opens a scene in portrait orientation, with these elements on a canvas.
  void StartPortraitScene(const std::string& elements) {
    // The canvas has the scaler's mode "Auto1080p", and the screen set below has the same size as
    // the reference, so one unit starts out as one pixel.
    WriteData("scenes/Turned.json", R"({ "objects": [ { "name": "Canvas",
        "transform": { "type": "RectTransform" }, "components": [ { "type": "Canvas" },
            { "type": "BrumboldCanvasScaler", "mode": "Auto1080p" } ],
        "children": [ )" + elements + " ] } ] }");
    // The size is set before the scene starts, so that its components set themselves up in
    // portrait orientation.
    SetScreen(1080, 1920);
    application_.Start("Turned");
    RunFrames(1);
  }
  // Swaps the sides of the screen from StartPortraitScene and runs a frame, in which the scaler
  // and the layouts adapt.
  void TurnToLandscape() {
    SetScreen(1920, 1080);
    RunFrames(1);
  }
  static glm::vec2 GetSize(const char* element) {
    return FindElement(element)->GetRectangle().Size();
  }

  // Sets only a preferred width, so the parent's width is the value that the tests can check.
  static Ref<LayoutElement> AddChild(const Ref<EncapsulatingLayoutElement>& parent, float width) {
    const Ref<LayoutElement> child = Add<LayoutElement>(parent);
    child->SetPreferredWidth(width);
    return child;
  }

  Ref<Canvas> canvas_;
};

TEST_F(UiLayoutTest, LayoutElementsConvertTheirUnits) {
  // Writes sizes in the element's own unit and reads them back in canvas units, so factor is the
  // number of canvas units per unit of the element.
  const auto expectSizes = [](const Ref<LayoutElement>& element, float factor) {
    element->SetPreferredHeight(30);
    element->SetPreferredWidth(10);
    element->SetFlexibleWidth(1);
    EXPECT_EQ(element->GetPreferredHeight(), 30 * factor);
    EXPECT_EQ(element->GetPreferredWidth(), 10 * factor);
    EXPECT_EQ(element->GetFlexibleWidth(), 1) << "Flexible sizes have no unit.";
  };
  // A unit of the canvas is 2 pixels long.
  canvas_->SetScaleFactor(2);
  const Ref<PixelLayoutElement> pixels = Add<PixelLayoutElement>(canvas_);
  pixels->SetCanvas(canvas_);
  // 10 pixels / 2 pixels per canvas unit = 5 units, hence the factor 0.5.
  expectSizes(pixels, 0.5f);

  // A point is 1/160 inch, so it is 2 pixels long, too.
  engine::GetService<engine::Screen>().dpi = 320;
  const Ref<PointLayoutElement> points = Add<PointLayoutElement>(canvas_);
  points->SetCanvas(canvas_);
  // 320 dpi / 160 = 2 pixels per point, and a canvas unit is also 2 pixels long. The two cancel
  // out to the factor 1.
  expectSizes(points, 1);
}

TEST_F(UiLayoutTest, AScaledLayoutElementFollowsItsReference) {
  const Ref<ScaledLayoutElement> element = Add<ScaledLayoutElement>(canvas_);
  element->SetPreferredHeight(30);
  element->SetPreferredWidth(10);
  element->SetFlexibleWidth(1);
  EXPECT_EQ(element->GetPreferredHeight(), 30) << "There is no reference yet.";
  EXPECT_EQ(element->GetPreferredWidth(), 10);
  EXPECT_EQ(element->GetFlexibleWidth(), 1);

  // The sizes are meant for a reference that is 1080 wide, but it is only half as wide.
  const Ref<RectTransform> reference = GetElement(Add<Canvas>(canvas_, {540, 10}));
  // The factor is 540 / 1080 = 0.5. In this mode the width of the reference scales the height,
  // too, while its own height of 10 plays no part.
  element->SetReference(reference, ReferenceMode::Width, 1080);
  EXPECT_EQ(element->GetPreferredHeight(), 30 / 2);
  EXPECT_EQ(element->GetPreferredWidth(), 10 / 2);
  EXPECT_EQ(element->GetFlexibleWidth(), 1) << "Flexible sizes have no unit.";
}

// A power of two, so the step of 0.375 and its multiples are exact floats and can be compared with
// EXPECT_EQ.
constexpr float resizeFrameTime = 0.125f;
// The part of its full size that a ResizableLayoutElement gains in each frame. By default, it
// expands in 1/3 second.
constexpr float resizeStep = 3 * resizeFrameTime;

TEST_F(UiLayoutTest, ExpandsAndContractsAResizableElement) {
  const Ref<ResizableLayoutElement> element = Add<ResizableLayoutElement>(canvas_);
  element->SetPreferredHeight(200);
  // In each frame, the element expands or contracts by resizeStep, which is 3/8 of its full size.
  element->SetDeltaTimeFunction([] { return resizeFrameTime; });
  element->Expand();
  EXPECT_TRUE(element->Expanded()) << "Expanded must already be true while the element grows.";
  // Expand only starts the change. The height stays at 0 until a frame has passed.
  EXPECT_EQ(element->GetPreferredHeight(), 0);
  EXPECT_EQ(element->GetPreferredWidth(), -1) << "No width is set.";
  RunFrames(2);
  // 2 * 0.375 * 200 = 150. The contraction below then takes one step off, which leaves 75.
  EXPECT_EQ(element->GetPreferredHeight(), 2 * resizeStep * 200);

  element->Contract();
  RunFrames(1);
  EXPECT_EQ(element->GetPreferredHeight(), resizeStep * 200)
      << "The element must shrink from its current height.";

  element->Expand();
  EXPECT_EQ(element->GetPreferredHeight(), 0) << "Expanding must always start at 0.";
  // Three steps would give 1.125 of the full size, so the expansion has to stop at 1.
  RunFrames(3);
  EXPECT_EQ(element->GetPreferredHeight(), 200);
}

TEST_F(UiLayoutTest, AResizableElementReportsItsProgress) {
  const Ref<ResizableLayoutElement> element = Add<ResizableLayoutElement>(canvas_);
  std::vector<float> steps;
  std::vector<float> ends;
  element->ElementIsResizing().Add([&steps](float expansion) { steps.push_back(expansion); });
  element->ElementHasResized().Add([&ends](float target) { ends.push_back(target); });
  RunFrames(2);
  // This first report, for a target of 0, is also the first entry of ends in the later checks.
  EXPECT_EQ(ends, std::vector<float>{0}) << "The event must be raised once at the start.";

  // The element starts to expand, but contracts again before it has its full size. The last frame
  // of a resize raises ElementHasResized instead of ElementIsResizing.
  // In each frame, it expands or contracts by resizeStep, which is 3/8 of its full size.
  element->SetDeltaTimeFunction([] { return resizeFrameTime; });
  element->Expand();
  RunFrames(2);
  // The expansion has reached 0.75 here. One step back gives 0.375, and the second one reaches 0
  // and raises the final event.
  element->Contract();
  RunFrames(2);
  EXPECT_EQ(steps, (std::vector<float>{resizeStep, 2 * resizeStep, resizeStep}));
  // The first 0 is from the start and the second from the contraction. The interrupted expansion
  // never reports a target of 1.
  EXPECT_EQ(ends, (std::vector<float>{0, 0}));

  element->Expand();
  // The third frame completes the expansion. The fourth shows that the event is not raised again
  // afterwards.
  RunFrames(4);
  EXPECT_EQ(ends, (std::vector<float>{0, 0, 1}));
}

TEST_F(UiLayoutTest, AnElementFitsItsLargestChild) {
  const Ref<EncapsulatingLayoutElement> element = Add<EncapsulatingLayoutElement>(canvas_);
  const Ref<LayoutElement> small = AddChild(element, 250);
  const Ref<LayoutElement> large = AddChild(element, 400);
  // An even larger child is ignored.
  AddChild(element, 900)->SetIgnoresLayout(true);
  RunFrames(1);
  EXPECT_EQ(element->GetPreferredWidth(), 400);

  small->SetPreferredWidth(260);
  // An inactive child no longer counts, so the element falls back to the smaller one. That child's
  // width has just changed to 260, which proves that it is measured again.
  large->GetSceneObject()->SetActive(false);
  RunFrames(1);
  EXPECT_EQ(element->GetPreferredWidth(), 260);
}

// For EncapsulatingLayoutElement: no maximum size, and measuring the children without rebuilding
// the layout first.
constexpr float noLimit = -1;
// Passed to ForceRefresh, which updates the element at once, so the limit tests need no further
// frame.
constexpr bool withoutRebuild = false;

TEST_F(UiLayoutTest, AnElementLimitsTheSizeOfItsChildrenButNotItsOwn) {
  const Ref<EncapsulatingLayoutElement> element = Add<EncapsulatingLayoutElement>(canvas_);
  AddChild(element, 400);
  // Caps what the children may ask for: 400 becomes 300. The element's own preferred width, set
  // further down, is not capped by it.
  element->SetMaximumSize(300, noLimit);
  element->ForceRefresh(withoutRebuild);
  EXPECT_EQ(element->GetPreferredWidth(), 300);
  element->SetPreferredWidth(500);
  EXPECT_EQ(element->GetPreferredWidth(), 500);

  // A negative width means that none is set, so the element measures its children again. The limit
  // is lifted as well, which brings back their full 400.
  constexpr float noOwnWidth = -1;
  element->SetPreferredWidth(noOwnWidth);
  element->SetMaximumSize(noLimit, noLimit);
  element->ForceRefresh(withoutRebuild);
  EXPECT_EQ(element->GetPreferredWidth(), 400);
}

TEST_F(UiLayoutTest, AnElementCanResizeSmoothly) {
  const Ref<EncapsulatingLayoutElement> element = Add<EncapsulatingLayoutElement>(canvas_);
  const Ref<LayoutElement> child = AddChild(element, 260);
  RunFrames(1);
  element->SetSmoothResizeDuration(0.25f);
  EXPECT_EQ(element->GetPreferredWidth(), 0) << "The first smooth change must start at 0.";
  // Four frames of 0.1 seconds are longer than the duration of 0.25 seconds, so the element has
  // its final width by then.
  RunFrames(4, 0.1);
  EXPECT_EQ(element->GetPreferredWidth(), 260);

  // The element notices the change in the first frame, and shrinks in the next three.
  child->SetPreferredWidth(100);
  RunFrames(1, 0.1);
  EXPECT_EQ(element->GetPreferredWidth(), 260);
  RunFrames(1, 0.1);
  EXPECT_GT(element->GetPreferredWidth(), 100);
  EXPECT_LT(element->GetPreferredWidth(), 260);
  // Together with the previous frame, 0.3 seconds have now passed since the shrinking began, which
  // is more than its 0.25 seconds.
  RunFrames(2, 0.1);
  EXPECT_EQ(element->GetPreferredWidth(), 100);
}

TEST_F(UiLayoutTest, ANarrowerTextBecomesTaller) {
  const Ref<EncapsulatingLayoutElement> element = Add<EncapsulatingLayoutElement>(canvas_);
  const Ref<BrumboldSdfText> text = Add<BrumboldSdfText>(element, {1000, 100});
  text->SetText("Three strikes and the batter is out");
  RunFrames(1);
  // Measured without a maximum width. It serves as the height of one line for the comparison
  // below.
  const float lineHeight = element->GetPreferredHeight();
  EXPECT_GT(lineHeight, 0);
  // Leave too little space for one line, but enough for two.
  element->SetMaximumSize(text->GetPreferredWidth() * 0.6f, noLimit);
  element->ForceRefresh(withoutRebuild);
  // The tolerance of a fifth of a line allows for spacing between lines, but still tells two lines
  // from one or three.
  EXPECT_NEAR(element->GetPreferredHeight(), 2 * lineHeight, 0.2f * lineHeight);
}

TEST_F(UiLayoutTest, UnrotatedGroupsSwitchDirectionWithTheScreen) {
  const Ref<BrumboldLayoutGroup> group = Add<BrumboldLayoutGroup>(canvas_);
  // Reads the direction right after setting the mode. No frame runs in between, so the group must
  // work it out from the current screen on request.
  const auto isVerticalInMode = [&group](BrumboldLayoutGroup::Mode mode) {
    group->SetMode(mode);
    return group->IsVertical();
  };
  using enum BrumboldLayoutGroup::Mode;
  EXPECT_TRUE(isVerticalInMode(VerticalUnrotated));
  EXPECT_FALSE(isVerticalInMode(HorizontalUnrotated));

  // Turn the screen to landscape orientation.
  SetScreen(2000, 1000);
  // The mode is unchanged in meaning, but the sides of the screen have swapped. Only the two
  // unrotated modes follow that; the plain ones below keep their direction.
  EXPECT_FALSE(isVerticalInMode(VerticalUnrotated));
  EXPECT_TRUE(isVerticalInMode(HorizontalUnrotated));
  EXPECT_TRUE(isVerticalInMode(Vertical));
  EXPECT_FALSE(isVerticalInMode(Horizontal));
}

TEST_F(UiLayoutTest, ScalesSpacingAndPaddingOfAGroup) {
  // The group is its own reference, so its width of 100 decides the scale. The children are not
  // stretched in height and keep their minimum of 20.
  WriteData("scenes/Scaled.json", R"({ "objects": [ { "name": "Canvas",
    "transform": { "type": "RectTransform" },
    "components": [ { "type": "Canvas" } ],
    "children": [ { "name": "Group",
      "transform": { "type": "RectTransform", "sizeDelta": [100, 100] },
      "components": [ { "type": "ScaledBrumboldLayoutGroup",
        "unscaledSpacing": 5,
        "unscaledPadding": { "left": 3, "top": 1 },
        "scaleMode": "Width", "targetSize": 50, "referenceTransform": "#Canvas/Group",
        "expandChildren": { "height": false } } ],
      "children": [
        { "name": "First", "transform": { "type": "RectTransform" },
          "components": [ { "type": "LayoutElement", "minimumHeight": 20 } ] },
        { "name": "Second", "transform": { "type": "RectTransform" },
          "components": [ { "type": "LayoutElement", "minimumHeight": 20 } ] } ] } ] } ] })");
  application_.Start("Scaled");
  RunFrames(1);
  // The group is 100 wide, which is twice its targetSize.
  constexpr float scale = 2;
  // 3 * 2 = 6. No right padding is given, so the children reach the right edge at 100.
  constexpr float left = 3 * scale;
  constexpr float childHeight = 20;
  // The upper padding, the first child and the spacing are above the second child.
  constexpr float top = 1 * scale + childHeight + 5 * scale;
  const Ref<RectTransform> second = FindElement("Second");
  // Offsets count from the group's upper edge, so they are negative below it. The top is 2 + 20 +
  // 10 = 32 down, so the second child lies between -32 and -52.
  EXPECT_EQ(second->GetOffsetMin(), glm::vec2(left, -top - childHeight));
  EXPECT_EQ(second->GetOffsetMax(), glm::vec2(100, -top));
}

// A scaler with easy numbers for the physical size test. Its reference resolution and size
// multipliers replace the defaults of the base class.
class PhoneScaler final : public BrumCanvasScaler {
 public:
  static void Describe(engine::TypeBuilder<PhoneScaler>& type) { type.Base<BrumCanvasScaler>(); }

 protected:
  // The multiplier is 1 at the reference size of 5.5 inches. It is 0.8 at 4 inches and 1.5 at 10
  // inches, and sizes beyond these two limits keep the limit's multiplier.
  ScaleValues GetDefaultScaleValues() const override {
    return {.minScreenSize = 4,
            .scaleMultiplierForMinScreenSize = 0.8f,
            .maxScreenSize = 10,
            .scaleMultiplierForMaxScreenSize = 1.5f,
            .referenceScreenSize = 5.5f};
  }
  // With a width of 1000, a screen that is 3000 pixels wide gives a scale of 3 before the
  // multiplier is applied.
  glm::vec2 GetDefaultReferenceResolution() const override { return {1000, 1000}; }
};

TEST_F(UiLayoutTest, ScalesACanvasToACommonResolution) {
  SetScreen(1080, 2340);
  const Ref<BrumboldCanvasScaler> scaler =
      canvas_->GetSceneObject()->AddComponent<BrumboldCanvasScaler>();
  scaler->SetMode(BrumboldCanvasScaler::Mode::Auto1080p);
  // Called directly, so that the reference resolution can be read before the first frame.
  scaler->Setup();
  EXPECT_EQ(scaler->GetReferenceResolution(), glm::vec2(1080, 1920));
  RunFrames(1);
  // 1080 / 1080 = 1. The screen is taller than the reference, 2340 instead of 1920, but that must
  // not enlarge the canvas.
  EXPECT_EQ(canvas_->GetScaleFactor(), 1) << "The screen is as wide as the reference.";
}

TEST_F(UiLayoutTest, ScalesACanvasByThePhysicalSizeOfTheScreen) {
  const Ref<PhoneScaler> scaler = canvas_->GetSceneObject()->AddComponent<PhoneScaler>();
  SetScreen(3000, 4000);
  // Sides of 3000 and 4000 give a diagonal of 5000, as 3, 4 and 5 form a right triangle.
  constexpr float pixelsOfDiagonal = 5000;
  // The screen is three times as wide as the reference resolution.
  constexpr float scale = 3;
  struct Case {
    float inches;
    float multiplier;
  };
  // PhoneScaler has these multipliers for its reference size, for 4 inches or less, and for 10
  // inches or more.
  for (const auto& [inches, multiplier] : {Case{5.5f, 1}, Case{3, 0.8f}, Case{12, 1.5f}}) {
    // The dpi value sets the physical size, because inches = pixels / dpi. At 12 inches it is
    // about 417, and the expected scale is 3 * 1.5 = 4.5.
    engine::GetService<engine::Screen>().dpi = pixelsOfDiagonal / inches;
    RunFrames(1);
    EXPECT_NEAR(canvas_->GetScaleFactor(), scale * multiplier, 1e-4f) << inches << " inches";
  }

  // The screen still measures 12 inches from the last case, so a scale of 3 instead of 4.5 proves
  // that the physical size is now ignored.
  scaler->SetAdjustScaleFromPhysicalScreenSize(false);
  RunFrames(1);
  EXPECT_EQ(canvas_->GetScaleFactor(), scale);
}

TEST_F(UiLayoutTest, AScaledCanvasTurnsWithTheScreen) {
  StartPortraitScene("");
  EXPECT_EQ(GetSize("Canvas"), glm::vec2(1080, 1920));
  TurnToLandscape();
  // The reference has to turn with the screen. If it stayed 1080 wide, the scale would be 1920 /
  // 1080 and the canvas would remain 1080 units wide.
  EXPECT_EQ(GetSize("Canvas"), glm::vec2(1920, 1080));
}

TEST_F(UiLayoutTest, AGridHasACellSizeForEachScreenOrientation) {
  StartPortraitScene(R"({ "name": "Grid",
      "transform": { "type": "RectTransform", "sizeDelta": [300, 300] },
      "components": [ { "type": "BrumboldGridLayoutGroup", "mode": "Orientation",
        "portraitCellSize": [30, 40], "landscapeCellSize": [50, 20] } ],
      "children": [ { "name": "Cell", "transform": { "type": "RectTransform" } } ] })");
  // The cell has no size of its own in the scene, so its size must come from the grid.
  EXPECT_EQ(GetSize("Cell"), glm::vec2(30, 40));
  TurnToLandscape();
  EXPECT_EQ(GetSize("Cell"), glm::vec2(50, 20));
}

TEST_F(UiLayoutTest, AnElementHasAnAspectRatioForEachScreenOrientation) {
  StartPortraitScene(R"({ "name": "Picture",
      "transform": { "type": "RectTransform", "sizeDelta": [100, 100] },
      "components": [ { "type": "BrumboldAspectRatioFitter", "mode": "Orientation",
        "aspectMode": "WidthControlsHeight", "portraitAspectRatio": 0.5,
        "landscapeAspectRatio": 2 } ] })");
  // The width stays at 100 and controls the height: 100 / 0.5 = 200 in portrait, and 100 / 2 = 50
  // after the turn.
  EXPECT_EQ(GetSize("Picture"), glm::vec2(100, 200));
  TurnToLandscape();
  EXPECT_EQ(GetSize("Picture"), glm::vec2(100, 50));
}

TEST_F(UiLayoutTest, AColumnBecomesARowInLandscapeOrientation) {
  StartPortraitScene(R"({ "name": "Group",
      "transform": { "type": "RectTransform", "sizeDelta": [300, 300] },
      "components": [ { "type": "BrumboldLayoutGroup", "mode": "VerticalUnrotated",
        "expandChildren": { "width": false, "height": false } } ],
      "children": [
        { "name": "First", "transform": { "type": "RectTransform" },
          "components": [ { "type": "ScaledLayoutElement", "referenceTransform": "#Canvas",
            "mode": "Width", "targetSize": 1080, "minimumWidth": 108 } ] },
        { "name": "Second", "transform": { "type": "RectTransform" } } ] })");
  // In a column, both elements start at the left edge, so x is 0. In a row, the second one starts
  // where the first one ends.
  EXPECT_EQ(FindElement("Second")->GetOffsetMin().x, 0) << "It must be below the first element.";
  TurnToLandscape();
  // The first element is a tenth as wide as the canvas, and the second one starts at its edge.
  constexpr float firstWidth = 1920 / 10;
  // The minimum of 108 is meant for a canvas 1080 wide. At 1920 it grows to 108 * 1920 / 1080 =
  // 192, so the canvas, the element and the group must all have caught up within one frame.
  EXPECT_EQ(GetSize("First").x, firstWidth);
  EXPECT_EQ(FindElement("Second")->GetOffsetMin().x, firstWidth);
}

TEST_F(UiLayoutTest, AProgressBarGrowsFromItsEdge) {
  const Ref<Canvas> parent = Add<Canvas>(canvas_, {600, 100});
  const Ref<ProgressBarScaler> bar = AddProgressBar(parent);
  const Ref<RectTransform> element = GetElement(bar);
  // The bar starts at a tenth of its parent's width.
  constexpr float start = 0.1f;
  bar->progress = 0.5f;
  RunFrames(2);
  EXPECT_EQ(element->GetRectangle().width, 0.5f * 600);
  // 0.1 has no exact float value, so the start at 60 is compared with a tolerance.
  EXPECT_NEAR(element->GetOffsetMin().x, start * 600, 1e-4f);

  GetElement(parent)->SetSizeDelta({300, 100});
  RunFrames(1);
  // The anchor keeps the start at a tenth of the parent: 0.1 * 300 = 30. An offset stored in units
  // would still be at 60.
  EXPECT_NEAR(element->GetOffsetMin().x, start * 300, 1e-4f) << "The parent is smaller now.";
}

TEST_F(UiLayoutTest, AProgressBarIsNeverWiderThanItsParent) {
  const Ref<Canvas> parent = Add<Canvas>(canvas_, {600, 100});
  const Ref<ProgressBarScaler> bar = AddProgressBar(parent);
  // Without the limit, the bar would be 7 * 600 = 4200 wide.
  bar->progress = 7;
  RunFrames(2);
  EXPECT_EQ(GetElement(bar)->GetRectangle().width, 600) << "The progress must be limited to 1.";
}

TEST_F(UiLayoutTest, AProgressBarReportsAnUnknownEdge) {
  // A value cast into the enum that names none of the edges handled by the bar.
  constexpr auto unknownEdge = static_cast<engine::RectangleEdge>(9);
  AddProgressBar(Add<Canvas>(canvas_, {600, 100}))->edge = unknownEdge;
  RunFrames(1);
  // The exception is thrown during the frame and collected by the application, so it does not
  // leave RunFrames. The test takes it from there.
  EXPECT_EQ(TakeExceptions().size(), 1u);
}

TEST_F(UiLayoutTest, AnElementCanCoverTheWholeScreen) {
  canvas_->SetScaleFactor(2);
  // The element must ignore the position and scale of its parent.
  const Ref<Canvas> parent = Add<Canvas>(canvas_, {10, 10});
  // The parent is tiny, scaled and shifted. An element that merely filled its parent would miss
  // most of the screen.
  parent->GetTransform()->SetLocalScale(glm::vec3(0.5f));
  parent->GetTransform()->SetLocalPosition({40, 7, 0});
  const Ref<FullScreenTransform> cover = Add<FullScreenTransform>(parent);
  cover->SetCanvas(canvas_);
  RunFrames(2);
  // The screen has 1000 x 2000 pixels.
  const Rectangle covered = RectTransformExtensions::GetScreenRectangle(GetElement(cover), canvas_);
  EXPECT_NEAR(covered.x, 0, 1e-3f);
  EXPECT_NEAR(covered.width, 1000, 1e-3f);
  // Checks the upper edge. With the left edge at 0 and the width of 1000, the element spans the
  // screen in pixels, not in canvas units.
  EXPECT_NEAR(covered.MaxY(), 2000, 1e-3f);
}

TEST_F(UiLayoutTest, PlacesAScaledElementOnTheScreen) {
  using namespace RectTransformExtensions;
  constexpr float tolerance = 1e-3f;
  const Ref<Canvas> parent = Add<Canvas>(canvas_, {100, 100});
  parent->GetTransform()->SetLocalScale(glm::vec3(2));
  const Ref<RectTransform> element = GetElement(Add<engine::LayoutElement>(parent, {10, 10}));
  // The parent's scale of 2 and this 0.25 combine to 0.5. To look 50 wide on the screen, the
  // element therefore needs 100 of its own units.
  element->SetLocalScale(glm::vec3(0.25f));

  const Rectangle wanted{100, 200, 50, 60};
  SetScreenRectangle(element, canvas_, wanted);
  const Rectangle actual = GetScreenRectangle(element, canvas_);
  EXPECT_NEAR(actual.x, wanted.x, tolerance);
  EXPECT_NEAR(actual.MaxY(), wanted.MaxY(), tolerance);
  // The point {0, 1} is the upper left corner in relative coordinates, so x is 100 and y is 200 +
  // 60 = 260.
  const glm::vec2 topLeft = GetScreenPosition(element, canvas_, {0, 1});
  EXPECT_NEAR(topLeft.x, wanted.x, tolerance);
  EXPECT_NEAR(topLeft.y, wanted.MaxY(), tolerance);

  // The alignment names the corner that is put on the point, so the right and the upper edge both
  // end up at 300.
  SetScreenPosition(element, canvas_, {300, 300}, Alignment::TopRight);
  EXPECT_NEAR(GetScreenRectangle(element, canvas_).MaxX(), 300, tolerance);
  EXPECT_NEAR(GetScreenRectangle(element, canvas_).MaxY(), 300, tolerance);
}

TEST_F(UiLayoutTest, PlacingAnElementWithAnUnknownAlignmentThrows) {
  using namespace RectTransformExtensions;
  const Ref<RectTransform> element = GetElement(Add<engine::LayoutElement>(canvas_, {10, 10}));
  constexpr auto unknownAlignment = static_cast<Alignment>(5);
  // An alignment that is not handled must be reported, not quietly replaced by some other corner.
  EXPECT_THROW(SetScreenPosition(element, canvas_, {0, 0}, unknownAlignment),
               engine::NotImplementedError);
}

TEST_F(UiLayoutTest, FindsTheCameraOfAWorldSpaceCanvas) {
  const Ref<Canvas> nested = Add<Canvas>(canvas_, {10, 10});
  const Ref<engine::Camera> camera = Add<engine::Camera>(canvas_);
  // The camera is assigned while the canvas is not in world space yet, so the change of render
  // mode alone makes the difference below.
  canvas_->SetWorldCamera(camera);
  EXPECT_FALSE(RectTransformExtensions::GetWorldCamera(nested)) << "It is not in world space yet.";
  canvas_->SetRenderMode(engine::RenderMode::WorldSpace);
  // The nested canvas has no camera of its own. The search has to go up to the canvas that
  // contains it.
  EXPECT_EQ(RectTransformExtensions::GetWorldCamera(nested), camera);
}

TEST_F(UiLayoutTest, AFollowerNearlyReachesItsTargetInASecond) {
  const Ref<RectTransformFollower> follower = Add<RectTransformFollower>(canvas_, {100, 100});
  follower->canvas = canvas_;
  // The follower moves its own transform, which is why its height is read from the same object.
  follower->rectTransform = GetElement(follower);
  // The centre of this rectangle is at a height of 2000.
  follower->rectangle = {450, 1950, 100, 100};
  const auto getHeight = [&follower] { return follower->GetTransform()->GetPosition().y; };
  // No time passes in this frame, so the element stays in the centre of the screen, which is 2000
  // high.
  RunFrames(1, 0);
  EXPECT_EQ(getHeight(), 1000);
  // Ten frames of 0.1 seconds make one second. The distance was 1000, of which 1 % or 10 is left,
  // so the height is about 1990.
  RunFrames(10, 0.1);
  // By default, 1 % of the distance is left after a second.
  EXPECT_NEAR(getHeight(), 2000 - 0.01f * 1000, 0.1f);
}

TEST_F(UiLayoutTest, StaysInactiveUntilAllDisablersAreReleased) {
  const Ref<SceneObjectDisabler> disabler = Add<SceneObjectDisabler>(canvas_);
  const Ref<SceneObject> object = disabler->GetSceneObject();
  // Each call returns a handle of its own, and the object stays inactive until the last one is
  // released.
  const auto first = disabler->Disable();
  auto second = disabler->Disable();
  first->Dispose();
  EXPECT_FALSE(object->IsActiveSelf());
  EXPECT_TRUE(disabler->Disabled());
  // A handle counts only once. If its second release were counted, the object would become active
  // although the other handle is still held.
  EXPECT_THROW(first->Dispose(), engine::InvalidOperationError);
  EXPECT_FALSE(object->IsActiveSelf()) << "The second call must not release the other handle.";
  // Destroying a handle releases it, too.
  second.reset();
  EXPECT_TRUE(object->IsActiveSelf());
}

TEST_F(UiLayoutTest, ADisablersHandleMayOutliveTheObject) {
  const Ref<SceneObjectDisabler> disabler = Add<SceneObjectDisabler>(canvas_);
  const auto handle = disabler->Disable();
  engine::Destroy(disabler->GetSceneObject());
  // Lets the destruction take effect, so the handle is released when its disabler no longer
  // exists.
  RunFrames(3);
  EXPECT_FALSE(disabler);
  EXPECT_NO_THROW(handle->Dispose());
}

TEST_F(UiLayoutTest, FitsACamerasViewportToAnElement) {
  // The anchors of "Half" span 0.5 to 1 horizontally and the full height. The fitter on it passes
  // that area to the camera "Eye".
  WriteData("scenes/View.json", R"({ "objects": [
    { "name": "Eye", "components": [ { "type": "Camera" } ] },
    { "name": "Canvas", "transform": { "type": "RectTransform" }, "components": [ { "type": "Canvas" } ],
      "children": [ { "name": "Half", "transform": { "type": "RectTransform", "anchorMin": [0.5, 0],
        "anchorMax": [1, 1] }, "components": [ { "type": "CameraViewportFitter",
          "rectTransform": "#Canvas/Half", "canvas": "#Canvas", "targetCamera": "#Eye" } ] } ] } ] })");
  application_.Start("View");
  // The fitter needs the finished layout before it can set the viewport. The viewport is given in
  // fractions of the screen, so the expected values do not depend on its size in pixels.
  RunFrames(2);
  const Ref<engine::Camera> camera =
      engine::GetService<engine::Scenes>().FindActiveObject("Eye")->GetComponent<engine::Camera>();
  // The element covers the right half of the screen.
  EXPECT_EQ(camera->viewport, (Rectangle{0.5f, 0, 0.5f, 1}));
}

}  // namespace UiLayoutTests
}  // namespace Brumbold::Ui
