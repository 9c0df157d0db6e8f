#pragma once

#include <functional>

#include "engine/scene/component.h"

namespace engine {
class CanvasGroup;
}
namespace Brumbold::Utilities::Adverts {
class AdvertManager;
}

namespace Template {

// Explains why the device is about to ask for permission to track the player: fades in, lets the
// device ask, fades out and destroys itself.
class TrackingRequest final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<TrackingRequest>& type);

  using AdvertManager = Brumbold::Utilities::Adverts::AdvertManager;
  void Initialise(const engine::Ref<AdvertManager>& advertManager) { manager_ = advertManager; }
  void Activate(std::function<void()> onComplete);

 private:
  enum class Fade { In, Out };

  engine::Routine Run(std::function<void()> onComplete);
  engine::Routine RunFade(Fade fade);

  engine::Ref<engine::CanvasGroup> canvasGroup_;
  float fadeDuration_ = 0.2f;
  engine::Ref<AdvertManager> manager_;
};

}  // namespace Template
