#pragma once

#include <string>

#include "engine/animation/clip_player.h"
#include "engine/base/event.h"
#include "engine/ui/text_graphic.h"
#include "engine/world/camera.h"
#include "template/widgets/pool.h"

namespace Game {

// A text that rises from the place where money was earned and shows the amount. Its animation
// starts when the object is activated. At the end, the object returns to the pool.
class CoinsPopUp final : public engine::Component, public Template::IPooledObject {
 public:
  static void Describe(engine::TypeBuilder<CoinsPopUp>& type);

  void ShowMoneyEarned(const std::string& amount, const glm::quat& rotation);

  void Reuse(const engine::Ref<engine::SceneObject>& /*prefab*/) override {}
  void Recycle() override;
  engine::Ref<engine::Transform> GetTransform() const override { return Component::GetTransform(); }

  void OnLateFrame() override;

 private:
  engine::Ref<engine::TextGraphic> text_;
  engine::Ref<engine::ClipPlayer> animation_;
};

// Shows a CoinsPopUp above each fan who pays.
class CashUIFeedback final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<CashUIFeedback>& type);

  void OnProcessProduct(double value, const engine::Ref<engine::Object>& reference);

  void OnStart() override;

 private:
  // The prefab of the pop-ups.
  engine::Ref<CoinsPopUp> coins_;
  engine::Ref<engine::Camera> cam_;

  engine::Subscription products_;
};

}  // namespace Game
