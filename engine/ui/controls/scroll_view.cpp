#include "engine/ui/controls/scroll_view.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "engine/ui/controls/scrollbar.h"
#include "engine/ui/pointer/handler_calls.h"
#include "engine/ui/pointer/wheel_steps.h"
#include "engine/ui/screen_points.h"

namespace engine {

namespace {

// The minimum speed in units per second. Slower content stops.
constexpr float minSpeed = 1;
// Content only needs scrolling if it is larger than the viewport by more than this.
constexpr float sizeTolerance = 0.01f;
constexpr int xAxis = 0;
constexpr int yAxis = 1;

// Returns how far content moves beyond its end when the finger pulls it by `excess`. The resistance
// increases with the distance, so the content never moves by the whole length of the viewport.
float ApplyRubberBand(float excess, float viewLength) {
  if (excess == 0 || viewLength <= 0) {
    return 0;
  }
  const float stretched = (1 - 1 / (std::abs(excess) * 0.55f / viewLength + 1)) * viewLength;
  return std::copysign(stretched, excess);
}

}  // namespace

void ScrollView::Describe(TypeBuilder<ScrollView>& type) {
  type.Base<Component>();
  ENGINE_MEMBERS(ScrollView, content_, viewport_, horizontal_, vertical_, movement_, elasticity_,
                 inertia_, decelerationRate_, scrollSensitivity_, horizontalScrollbar_,
                 verticalScrollbar_);
}
ENGINE_REGISTER_TYPE(ScrollView);

Ref<RectTransform> ScrollView::GetViewport() const {
  return viewport_ ? viewport_ : GetTransform().As<RectTransform>();
}

Rectangle ScrollView::GetContentBounds() const {
  if (!content_) {
    return {};
  }
  const RectTransform& viewport = *GetViewport();
  const Rectangle& view = viewport.GetRectangle();
  const std::array<glm::vec3, 4> corners = content_->GetWorldCorners();
  glm::vec2 min(viewport.ToLocal(corners[0]));
  glm::vec2 max = min;
  for (const glm::vec3& corner : corners) {
    const glm::vec2 point(viewport.ToLocal(corner));
    min = glm::min(min, point);
    max = glm::max(max, point);
  }
  for (int axis = 0; axis < 2; ++axis) {
    // The content's pivot decides how the empty space is divided between the two sides.
    const float excess = view.Size()[axis] - (max[axis] - min[axis]);
    if (excess > 0) {
      min[axis] -= excess * content_->GetPivot()[axis];
      max[axis] = min[axis] + view.Size()[axis];
    }
  }
  return Rectangle::FromCorners(min, max);
}

glm::vec2 ScrollView::GetNormalisedPosition() const {
  const Rectangle content = GetContentBounds();
  const Rectangle& view = GetViewport()->GetRectangle();
  const glm::vec2 hidden = content.Size() - view.Size();
  const glm::vec2 distance = view.Min() - content.Min();
  return {hidden.x > sizeTolerance ? distance.x / hidden.x : 0,
          hidden.y > sizeTolerance ? distance.y / hidden.y : 0};
}

void ScrollView::SetNormalisedPosition(const glm::vec2& position) {
  if (!content_) {
    return;
  }
  const Rectangle content = GetContentBounds();
  const Rectangle& view = GetViewport()->GetRectangle();
  const glm::vec2 hidden = content.Size() - view.Size();
  velocity_ = {0, 0};
  const glm::vec2 newContentMin = view.Min() - position * hidden;
  const glm::vec2 way = newContentMin - content.Min();
  if (way != glm::vec2(0)) {
    content_->SetAnchoredPosition(content_->GetAnchoredPosition() + way);
  }
}

void ScrollView::ScrollAlong(int axis, float normalisedPosition) {
  glm::vec2 position = GetNormalisedPosition();
  position[axis] = normalisedPosition;
  SetNormalisedPosition(position);
}

void ScrollView::OnEnabled() {
  if (horizontalScrollbar_) {
    horizontalBarMoved_ = horizontalScrollbar_->ValueChanged().Subscribe(
        [this](float value) { ScrollAlong(xAxis, value); });
  }
  if (verticalScrollbar_) {
    verticalBarMoved_ = verticalScrollbar_->ValueChanged().Subscribe(
        [this](float value) { ScrollAlong(yAxis, value); });
  }
  previousPosition_ = content_ ? content_->GetAnchoredPosition() : glm::vec2(0);
}

void ScrollView::OnDisabled() {
  horizontalBarMoved_.End();
  verticalBarMoved_.End();
  isDragging_ = false;
  wasDraggedInFrame_ = false;
  velocity_ = {0, 0};
}

void ScrollView::OnInitializePotentialDrag(PointerEventData&) {
  velocity_ = {0, 0};
}

void ScrollView::OnBeginDrag(PointerEventData& data) {
  const std::optional<glm::vec2> point =
      ScreenPointToLocalPoint(*GetViewport(), data.position, data.GetPressCamera());
  if (IsActiveAndEnabled() && content_ && point) {
    dragStart_ = *point;
    contentStart_ = content_->GetAnchoredPosition();
    isDragging_ = true;
    draggingPointer_ = data.pointerId;
  }
}

void ScrollView::OnDrag(PointerEventData& data) {
  const std::optional<glm::vec2> point =
      ScreenPointToLocalPoint(*GetViewport(), data.position, data.GetPressCamera());
  if (!isDragging_ || data.pointerId != draggingPointer_ || !content_ || !point) {
    return;
  }
  glm::vec2 position = contentStart_ + *point - dragStart_;
  const glm::vec2 correction = GetOverscrollCorrection(position - content_->GetAnchoredPosition());
  position += correction;
  // Elastic content still follows the finger beyond its end, but only part of the way.
  if (movement_ == ScrollMovement::Elastic) {
    const Rectangle& view = GetViewport()->GetRectangle();
    position -= glm::vec2(ApplyRubberBand(correction.x, view.width),
                          ApplyRubberBand(correction.y, view.height));
  }
  SetContentPosition(position);
  wasDraggedInFrame_ = true;
}

void ScrollView::OnEndDrag(PointerEventData& data) {
  if (data.pointerId == draggingPointer_) {
    isDragging_ = false;
  }
}

void ScrollView::OnScroll(PointerEventData& data) {
  if (!content_) {
    return;
  }
  // Some content handles the wheel itself, for example a carousel.
  if (HasHandler<IScrollHandler>(*content_->GetSceneObject())) {
    CallHandlers(content_->GetSceneObject(), &IScrollHandler::OnScroll, data);
    return;
  }
  // Turning the wheel down shows what is below, or what is to the right if the view only scrolls
  // sideways.
  glm::vec2 steps = -data.scrollDelta;
  const bool hasSingleAxis = horizontal_ != vertical_;
  if (hasSingleAxis) {
    const float forwardSteps = GetForwardSteps(data);
    steps = horizontal_ ? glm::vec2(-forwardSteps, 0) : glm::vec2(0, forwardSteps);
  }
  const glm::vec2 way = steps * scrollSensitivity_;
  SetContentPosition(content_->GetAnchoredPosition() + way + GetOverscrollCorrection(way));
}

void ScrollView::OnLateFrame() {
  const float seconds = GetService<FrameTime>().unscaledDeltaTime;
  if (!content_ || seconds <= 0) {
    return;
  }
  const bool wasDragged = isDragging_ || wasDraggedInFrame_;
  wasDraggedInFrame_ = false;
  if (!wasDragged) {
    MoveFreely(seconds);
  } else if (inertia_) {
    // Measure the finger's speed, so that the content keeps moving when the finger is lifted.
    const glm::vec2 velocity = (content_->GetAnchoredPosition() - previousPosition_) / seconds;
    // If the finger was lifted during this frame, the measured speed may be too low, so don't let
    // it reduce the speed.
    if (isDragging_ || glm::dot(velocity - velocity_, velocity) > 0) {
      // Average the speed over about a tenth of a second.
      velocity_ = Lerp(velocity_, velocity, seconds * 10);
    }
  }
  previousPosition_ = content_->GetAnchoredPosition();

  const Rectangle content = GetContentBounds();
  const Rectangle& view = GetViewport()->GetRectangle();
  if (content != previousContent_ || view != previousView_) {
    previousContent_ = content;
    previousView_ = view;
    UpdateScrollbars();
  }
}

bool ScrollView::IsScrollingNeeded(int axis) const {
  return GetContentBounds().Size()[axis] >
         GetViewport()->GetRectangle().Size()[axis] + sizeTolerance;
}

void ScrollView::SetContentPosition(const glm::vec2& position) {
  glm::vec2 allowed = content_->GetAnchoredPosition();
  for (int axis = 0; axis < 2; ++axis) {
    if (CanScrollAlong(axis)) {
      allowed[axis] = position[axis];
    }
  }
  if (allowed != content_->GetAnchoredPosition()) {
    content_->SetAnchoredPosition(allowed);
  }
}

glm::vec2 ScrollView::GetOverscrollCorrection(const glm::vec2& moved) const {
  glm::vec2 way(0);
  if (movement_ == ScrollMovement::Unrestricted) {
    return way;
  }
  const Rectangle content = GetContentBounds();
  const Rectangle& view = GetViewport()->GetRectangle();
  // Ignore smaller gaps, which are rounding errors.
  constexpr float minGap = 0.001f;
  for (int axis = 0; axis < 2; ++axis) {
    if (!CanScrollAlong(axis)) {
      continue;
    }
    const float toViewMin = view.Min()[axis] - (content.Min()[axis] + moved[axis]);
    const float toViewMax = view.Max()[axis] - (content.Max()[axis] + moved[axis]);
    if (toViewMin < -minGap) {
      way[axis] = toViewMin;
    } else if (toViewMax > minGap) {
      way[axis] = toViewMax;
    }
  }
  return way;
}

void ScrollView::MoveFreely(float seconds) {
  const glm::vec2 correction = GetOverscrollCorrection({0, 0});
  if (correction == glm::vec2(0) && velocity_ == glm::vec2(0)) {
    return;
  }
  glm::vec2 position = content_->GetAnchoredPosition();
  for (int axis = 0; axis < 2; ++axis) {
    if (movement_ == ScrollMovement::Elastic && correction[axis] != 0) {
      // Pull the content back to its end. SmoothDamp needs vectors, so leave their y unused.
      const glm::vec2 current(position[axis], 0);
      const glm::vec2 target(position[axis] + correction[axis], 0);
      glm::vec2 velocity(velocity_[axis], 0);
      position[axis] = SmoothDamp(current, target, velocity, elasticity_, seconds).x;
      velocity_[axis] = velocity.x;
    } else if (inertia_) {
      velocity_[axis] *= std::pow(decelerationRate_, seconds);
      position[axis] += velocity_[axis] * seconds;
    } else {
      velocity_[axis] = 0;
    }
    if (std::abs(velocity_[axis]) < minSpeed) {
      velocity_[axis] = 0;
    }
  }
  if (movement_ == ScrollMovement::Clamped) {
    position += GetOverscrollCorrection(position - content_->GetAnchoredPosition());
  }
  SetContentPosition(position);
}

void ScrollView::UpdateScrollbars() const {
  const glm::vec2 position = GetNormalisedPosition();
  const glm::vec2 contentSize = previousContent_.Size();
  const glm::vec2 viewSize = previousView_.Size();
  const auto show = [&](const Ref<Scrollbar>& bar, int axis) {
    if (bar) {
      bar->Show(position[axis], contentSize[axis] > 0 ? viewSize[axis] / contentSize[axis] : 1);
    }
  };
  show(horizontalScrollbar_, xAxis);
  show(verticalScrollbar_, yAxis);
}

}  // namespace engine
