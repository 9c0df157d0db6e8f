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

// The part of the UI manager that data nodes and UI components need. This interface avoids a
// circular dependency, because the manager itself uses nodes.
class UiManagerServices {
 public:
  // Seconds since the last frame, for animations of the user interface.
  virtual float GetDeltaTime() const = 0;

  virtual const engine::Ref<Localisation::ILocalisationConverter>& GetLocalisationConverter()
      const = 0;
  virtual engine::Event<>& LanguageHasChanged() = 0;

  virtual const engine::Ref<AssetManagement::AssetManager>& GetAssetManager() const = 0;
  virtual const engine::Ref<Cache::CacheManager>& GetCacheManager() const = 0;

  virtual const engine::Ref<StandaloneInputModuleExtended>& GetInputModule() const = 0;
  virtual bool IsInputBlocked() const = 0;
  // Whether the rectangle, in screen pixels, overlaps the area in which panels hide the game world.
  virtual bool IsRectangleOccluded(const engine::Rectangle& rectangle) const = 0;
  // Returns true only for the first call in each frame, so that only one button reacts when several
  // are pressed at once.
  virtual bool AcquireSingleTouch() = 0;

  virtual void TriggerSound(ButtonSound sound, const std::string& identifier) = 0;
  // Sends a notification to its listeners.
  virtual void Trigger(const NotificationManagement::INotification& notification) = 0;

 protected:
  ~UiManagerServices() = default;
};

}  // namespace Ui
}  // namespace Brumbold
