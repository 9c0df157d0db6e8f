#include "engine/timeline/timeline.h"

#include <algorithm>

#include "engine/type/type_builder.h"

namespace engine {

void Timeline::Describe(TypeBuilder<Timeline>& type) {
  type.Base<DataAsset>();
  type.Member("clips", &Timeline::clips);
}
ENGINE_REGISTER_TYPE(Timeline);

void Timeline::Clip::Describe(TypeBuilder<Clip>& type) {
  type.Member("asset", &Clip::asset);
  type.Member("start", &Clip::start);
  type.Member("duration", &Clip::duration);
}

float Timeline::GetDuration() const {
  float duration = 0;
  for (const Clip& clip : clips) {
    duration = std::max(duration, clip.start + clip.duration);
  }
  return duration;
}

}  // namespace engine
