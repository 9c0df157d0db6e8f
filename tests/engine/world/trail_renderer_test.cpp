#include "engine/world/trail_renderer.h"

#include "engine/scene/transform.h"
#include "tests/application_fixture.h"

namespace engine {
namespace TrailRendererTests {

class TrailRendererTest : public tests::ApplicationFixture {
 protected:
  TrailRendererTest() {
    StartEmptyScene();
    trail_ = GetService<Scenes>().CreateObject("Ball")->AddComponent<TrailRenderer>();
    trail_->time = 1;
  }
  void MoveTo(float x) {
    trail_->GetTransform()->SetPosition({x, 0, 0});
    RunFrames(1, 0.25);
  }
  // Ten times the x of each corner. A bar marks the start of each separate piece of the trail.
  std::string GetCorners() const {
    std::string corners;
    for (const TrailRenderer::Point& point : trail_->GetPoints()) {
      corners += point.startsSegment ? "|" : "";
      corners += std::to_string(std::lround(point.position.x * 10)) + " ";
    }
    return corners;
  }

  Ref<TrailRenderer> trail_;
};

TEST_F(TrailRendererTest, TrailFollowsTheObjectAndFades) {
  MoveTo(0);
  MoveTo(0.05f);
  MoveTo(1);
  MoveTo(2);
  EXPECT_EQ(GetCorners(), "|0 10 20 20 ");
  EXPECT_FLOAT_EQ(trail_->GetPoints()[1].age, 0.25f);
  EXPECT_FLOAT_EQ(trail_->GetWidth(trail_->GetPoints()[1]), 0.15f);
  EXPECT_FLOAT_EQ(trail_->GetColour(trail_->GetPoints()[1]).alpha, 0.75f);

  trail_->emitting = false;
  MoveTo(7);
  trail_->emitting = true;
  MoveTo(8);
  EXPECT_EQ(GetCorners(), "|0 10 20 20 |80 80 ")
      << "The trail must have a gap where it was not emitting.";
  trail_->emitting = false;
  RunFrames(5, 0.25);
  EXPECT_EQ(GetCorners(), "");
}

TEST_F(TrailRendererTest, ClearedTrailStartsAtTheNewPosition) {
  MoveTo(0);
  MoveTo(1);
  trail_->GetTransform()->SetPosition({9, 0, 0});
  trail_->Clear();
  RunFrames(1);
  EXPECT_EQ(GetCorners(), "|90 90 ");
}

}  // namespace TrailRendererTests
}  // namespace engine
