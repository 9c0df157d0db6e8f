#include "engine/world/trail_renderer.h"

#include "engine/scene/transform.h"
#include "tests/application_fixture.h"

namespace engine {
namespace TrailRendererTests {

using Segments = std::vector<std::vector<float>>;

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
  // Returns the x coordinates of the trail's points, in separate lists for its connected segments.
  Segments GetSegments() const {
    Segments segments;
    for (const TrailRenderer::Point& point : trail_->GetPoints()) {
      if (point.startsSegment) {
        segments.emplace_back();
      }
      segments.back().push_back(point.position.x);
    }
    return segments;
  }

  Ref<TrailRenderer> trail_;
};

TEST_F(TrailRendererTest, TrailFollowsTheObject) {
  MoveTo(0);
  MoveTo(0.05f);
  MoveTo(1);
  MoveTo(2);
  // The movement to 0.05 is too short for a new point. The newest point is always at the object, so
  // it is at the same place as the one before it.
  EXPECT_EQ(GetSegments(), (Segments{{0, 1, 2, 2}}));
  // The object was here one frame ago. That is a quarter of the trail's lifetime of 1 second.
  const TrailRenderer::Point& point = trail_->GetPoints()[1];
  EXPECT_FLOAT_EQ(point.age, 0.25f);
  // By default, the width shrinks from 0.2 to 0, and the colour fades from opaque to transparent.
  EXPECT_FLOAT_EQ(trail_->GetWidth(point), 0.75f * 0.2f);
  EXPECT_FLOAT_EQ(trail_->GetColour(point).alpha, 0.75f);
}

TEST_F(TrailRendererTest, TrailHasAGapWhereItDoesNotEmit) {
  MoveTo(0);
  MoveTo(1);
  trail_->emitting = false;
  MoveTo(7);
  trail_->emitting = true;
  MoveTo(8);
  EXPECT_EQ(GetSegments(), (Segments{{0, 1, 1}, {8, 8}}));
  // After its lifetime, nothing is left of the trail.
  trail_->emitting = false;
  RunFrames(5, 0.25);
  EXPECT_EQ(GetSegments(), Segments());
}

TEST_F(TrailRendererTest, ClearedTrailStartsAtTheNewPosition) {
  MoveTo(0);
  MoveTo(1);
  trail_->GetTransform()->SetPosition({9, 0, 0});
  trail_->Clear();
  RunFrames(1);
  EXPECT_EQ(GetSegments(), (Segments{{9, 9}}));
}

}  // namespace TrailRendererTests
}  // namespace engine
