#pragma once

#include <string>

#include "engine/base/event.h"
#include "engine/maths/geometry.h"
#include "framework/kernel/notification.h"
#include "framework/persistence/tables/localisation_converter.h"
#include "framework/ui/data/button_sound.h"

namespace Brumbold {

namespace AssetManagement {
class AssetManager;
}
namespace Cache {
class CacheManager;
}

namespace Ui {

class StandaloneInputModuleExtended;

// What the nodes and populators of a panel need of the manager that opened it. The manager itself
// knows all of them, so they see no more of it than this.
class UiManagerServices {
 public:
  // Seconds since the last frame, in the time of the user interface.
  virtual float GetDeltaTime() const = 0;

  virtual const engine::Ref<Localisation::ILocalisationConverter>& GetLocalisationConverter()
      const = 0;
  virtual engine::Event<>& LanguageHasChanged() = 0;

  virtual const engine::Ref<AssetManagement::AssetManager>& GetAssetManager() const = 0;
  virtual const engine::Ref<Cache::CacheManager>& GetCacheManager() const = 0;

  virtual const engine::Ref<StandaloneInputModuleExtended>& GetInputModule() const = 0;
  virtual bool IsInputBlocked() const = 0;
  // In screen pixels.
  virtual bool IsRectangleOccluded(const engine::Rectangle& rectangle) const = 0;
  // True for the first who asks in a frame.
  virtual bool AcquireSingleTouch() = 0;

  virtual void TriggerSound(ButtonSound sound, const std::string& identifier) = 0;
  // On the notification bus.
  virtual void Trigger(const NotificationManagement::INotification& notification) = 0;

 protected:
  ~UiManagerServices() = default;
};

}  // namespace Ui
}  // namespace Brumbold
