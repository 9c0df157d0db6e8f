#pragma once

#include <string_view>

#include "engine/type/type.h"

namespace Brumbold::Profiling {

// Profiler samples, each named after a class and the group's suffix. This build has no profiler, so
// the functions do nothing.
class ProfilerSampleGroup {
 public:
  constexpr explicit ProfilerSampleGroup(std::string_view /*nameSuffix*/) {}

  void BeginSample(const engine::Type& /*type*/) const {}
  void EndSample() const {}
};

}  // namespace Brumbold::Profiling
