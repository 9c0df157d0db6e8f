/*
 * Describes timelines and their clips to the type system, and derives a timeline's length from its
 * clips.
 */
#include "engine/timeline/timeline.h"

#include <algorithm>

#include "engine/type/type_builder.h"

namespace engine {

void Timeline::Describe(TypeBuilder<Timeline>& type) {
  type.Base<DataAsset>();
  ENGINE_MEMBERS(Timeline, clips);
}
ENGINE_REGISTER_TYPE(Timeline);

void Timeline::Clip::Describe(TypeBuilder<Clip>& type) {
  ENGINE_MEMBERS(Clip, asset, start, duration);
}

float Timeline::GetDuration() const {
  // Clips may overlap or be unsorted: 0 to 5 and 2 to 4 give 5.
  float duration = 0;
  for (const Clip& clip : clips) {
    duration = std::max(duration, clip.start + clip.duration);
  }
  return duration;
}

}  // namespace engine
