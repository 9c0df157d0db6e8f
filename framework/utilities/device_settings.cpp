#include "framework/utilities/device_settings.h"

#include <cstdint>

#include "engine/device_facts.h"
#include "engine/logger.h"
#include "engine/services.h"
#include "engine/system_screens.h"

namespace Brumbold::DeviceSettings {

void OpenSettings(Category category) {
  engine::Guard(nullptr, [category] {
    engine::SystemScreens& screens = engine::GetService<engine::SystemScreens>();
    switch (category) {
      case Category::Application: {
        constexpr std::int32_t newTask = 0x10000000;
        screens.OpenSettings(
            {"android.settings.APPLICATION_DETAILS_SETTINGS",
             "package:" + engine::GetService<engine::DeviceFacts>().GetPackageName(),
             "android.intent.category.DEFAULT", newTask});
        break;
      }
      case Category::Advertising:
        screens.OpenSettings({"com.google.android.gms.settings.ADS_PRIVACY", {}, {}, 0});
        break;
    }
  });
}

}  // namespace Brumbold::DeviceSettings
