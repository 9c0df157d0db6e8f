#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/base/logger.h"
#include "engine/text/time_span.h"
#include "engine/type/type.h"
#include "framework/kernel/handle.h"

namespace Brumbold {

// A time measurement that is in progress. It ends at the latest when this handle is destroyed.
class IPerformanceCounterHandle : public IHandle {
 public:
  // The measurement's name, together with the names of all its parents.
  virtual const std::string& GetFullName() const = 0;
  virtual engine::TimeSpan GetDuration() const = 0;
};

// Measures how long a named operation takes. This build measures nothing and returns no handles.
class PerformanceCounterHelper {
 public:
  using Handle = std::shared_ptr<IPerformanceCounterHandle>;

  static void Describe(engine::TypeBuilder<PerformanceCounterHelper>& type);

  static Handle BeginTiming(std::string_view /*name*/) { return nullptr; }
  // Measures one step of the parent's operation.
  static Handle BeginTiming(const Handle& /*parentHandle*/, std::string_view /*name*/) {
    return nullptr;
  }
  static void EndTiming(const Handle& /*handle*/) {}

  // The log type of the messages that contain measured times.
  static constexpr engine::LogType performanceCounterLogType = engine::LogType::Log;
};

}  // namespace Brumbold
