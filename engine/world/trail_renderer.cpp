#include "engine/world/trail_renderer.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"

namespace engine {

ENGINE_REGISTER_TYPE(TrailRenderer);

void TrailRenderer::Describe(TypeBuilder<TrailRenderer>& type) {
  type.Base<Renderer>();
  ENGINE_MEMBERS(TrailRenderer, emitting, time, width, colours, minimumDistance);
}

float TrailRenderer::GetAgeFraction(const Point& point) const {
  return time > 0 ? Clamp01(point.age / time) : 1;
}

float TrailRenderer::GetWidth(const Point& point) const {
  return width.Evaluate(GetAgeFraction(point));
}

Colour TrailRenderer::GetColour(const Point& point) const {
  if (colours.empty()) {
    return white;
  }
  const float place = GetAgeFraction(point) * static_cast<float>(colours.size() - 1);
  const std::size_t before = static_cast<std::size_t>(place);
  const std::size_t next = std::min(before + 1, colours.size() - 1);
  return Lerp(colours[before], colours[next], place - static_cast<float>(before));
}

void TrailRenderer::OnDisabled() {
  Renderer::OnDisabled();
  Clear();
}

void TrailRenderer::OnLateFrame() {
  const float seconds = GetService<FrameTime>().deltaTime;
  for (Point& point : points_) {
    point.age += seconds;
  }
  // Keep one point that is older than `time`. Otherwise the last piece of the trail would vanish at
  // once instead of fading.
  while (points_.size() > 1 && points_[1].age >= time) {
    points_.pop_front();
  }
  if (!points_.empty() && points_.back().age >= time) {
    points_.clear();
  }
  if (!emitting) {
    attached_ = false;
    return;
  }

  const glm::vec3 position = GetTransform()->GetPosition();
  if (points_.empty() || !attached_) {
    attached_ = true;
    // Add two points: the first one stays here, and the second one moves along with the object.
    points_.push_back({position, 0, true});
    points_.push_back({position, 0, false});
    return;
  }
  points_.back() = {position, 0, false};
  if (glm::distance(position, points_[points_.size() - 2].position) >= minimumDistance) {
    // The last point now stays here, and its copy moves along with the object.
    points_.push_back(points_.back());
  }
}

}  // namespace engine
