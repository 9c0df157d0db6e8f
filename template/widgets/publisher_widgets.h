#pragma once

#include "engine/scene/component.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect_transform.h"

namespace Template::TesmirHelper {

// Keeps the publisher's cross-promotion widget, which has a canvas of its own, over a place in the
// game's user interface.
class TesmirCrossPromo final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<TesmirCrossPromo>& type);

  // The widget itself knows when it has something to show.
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

// Puts the object of the publisher's SDK into the scene and goes.
class TesmirGristLoader final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<TesmirGristLoader>& type);

  void OnCreated() override;

 private:
  engine::Ref<engine::SceneObject> tesmirGristPrefab_;
};

}  // namespace Template::TesmirHelper
