#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/base/logger.h"
#include "engine/text/time_span.h"
#include "engine/type/type.h"
#include "framework/kernel/handle.h"

namespace Brumbold {

// A timing that is under way. It ends with its handle at the latest.
class IPerformanceCounterHandle : public IHandle {
 public:
  // With the names of the timings that it is a step of.
  virtual const std::string& GetFullName() const = 0;
  virtual engine::TimeSpan GetDuration() const = 0;
};

// Times what may take long, under a name. This build measures nothing: there are no handles.
class PerformanceCounterHelper {
 public:
  using Handle = std::shared_ptr<IPerformanceCounterHandle>;

  static void Describe(engine::TypeBuilder<PerformanceCounterHelper>& type);

  static Handle BeginTiming(std::string_view /*name*/) { return nullptr; }
  // A step of another timing.
  static Handle BeginTiming(const Handle& /*parentHandle*/, std::string_view /*name*/) {
    return nullptr;
  }
  static void EndTiming(const Handle& /*handle*/) {}

  // As what the results are logged.
  static constexpr engine::LogType performanceCounterLogType = engine::LogType::Log;
};

}  // namespace Brumbold
