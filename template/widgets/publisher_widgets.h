#pragma once

#include "engine/scene/component.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect_transform.h"

namespace Template::TesmirHelper {

// Keeps the publisher's cross-promotion widget above an element of the game's UI. The widget has
// its own canvas.
class TesmirCrossPromo final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<TesmirCrossPromo>& type);

  // Does nothing, because the widget itself decides when to appear.
  void Show(bool /*show*/) {}

  void OnStart() override;
  void OnFrame() override;

 private:
  engine::Ref<engine::Canvas> canvas_;
  engine::Ref<engine::RectTransform> rectTransform_;
  engine::Ref<engine::Canvas> canvasCrossPromoPrefab_;
  engine::Ref<engine::Canvas> canvasCrossPromo_;
  engine::Ref<engine::RectTransform> tesmirCrossPromo_;
};

// Creates the object of the publisher's SDK in the scene, then destroys its own object.
class TesmirGristLoader final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<TesmirGristLoader>& type);

  void OnCreated() override;

 private:
  engine::Ref<engine::SceneObject> tesmirGristPrefab_;
};

}  // namespace Template::TesmirHelper
