#pragma once

#include <string_view>

#include "engine/type/type.h"

namespace Brumbold::Profiling {

// Samples for a profiler, each under the name of a class and the group's suffix. This build has no
// profiler, so a group is empty.
class ProfilerSampleGroup {
 public:
  constexpr explicit ProfilerSampleGroup(std::string_view /*nameSuffix*/) {}

  void BeginSample(const engine::Type& /*type*/) const {}
  void EndSample() const {}
};

}  // namespace Brumbold::Profiling
