/*
 * Opens system settings pages by sending the action that belongs to the category. The work runs
 * inside CatchAndLog, so an error from either service ends there and does not reach the caller.
 */
#include "framework/utilities/device/device_settings.h"

#include <cstdint>

#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/platform/device_facts.h"
#include "engine/platform/system_screens.h"

namespace Brumbold::DeviceSettings {

void OpenSettings(Category category) {
  engine::CatchAndLog(nullptr, [category] {
    engine::SystemScreens& screens = engine::GetService<engine::SystemScreens>();
    // There is no default case, so a number cast to Category that matches no member opens nothing.
    switch (category) {
      case Category::Application: {
        // Android's FLAG_ACTIVITY_NEW_TASK.
        constexpr std::int32_t newTask = 0x10000000;
        // The "package:" address selects the application whose details are shown, here the game
        // itself.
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
