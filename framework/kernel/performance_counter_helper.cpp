/*
 * Registers the type with the engine and describes its log type as a property in the "Performance"
 * data set, with only a getter, which ignores the instance because the value is a static constant.
 */
#include "framework/kernel/performance_counter_helper.h"

#include "engine/type/type_builder.h"
#include "framework/base/user_configuration_attributes.h"

namespace Brumbold {

void PerformanceCounterHelper::Describe(engine::TypeBuilder<PerformanceCounterHelper>& type) {
  type.Mark(Configuration::UserConfigurationDataSetAttribute{"Performance"});
  type.Property("performanceCounterLogType",
                [](const PerformanceCounterHelper&) {
                  return std::string(engine::GetLogTypeName(performanceCounterLogType));
                })
      .Mark(
          Configuration::UserConfigurationDataAttribute("performanceCounterLogType", "Log Type:"));
}
ENGINE_REGISTER_TYPE(PerformanceCounterHelper);

}  // namespace Brumbold
