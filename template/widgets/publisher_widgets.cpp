/*
 * Holds two components that instantiate the publisher's prefabs. One creates a canvas at the start
 * and then moves its first child every frame to follow a UI element. The other creates one object
 * and removes itself.
 */
#include "template/widgets/publisher_widgets.h"

#include "engine/assets/instantiate.h"
#include "engine/base/object_heap.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"
#include "framework/ui/layout/rect_transform_extensions.h"

namespace Template::TesmirHelper {

void TesmirCrossPromo::Describe(engine::TypeBuilder<TesmirCrossPromo>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(TesmirCrossPromo, canvas_, rectTransform_, canvasCrossPromoPrefab_);
}
ENGINE_REGISTER_TYPE(TesmirCrossPromo);

void TesmirCrossPromo::OnStart() {
  if (!canvasCrossPromoPrefab_) {
    return;
  }
  canvasCrossPromo_ = engine::InstantiateAs(canvasCrossPromoPrefab_);
  const engine::Ref<engine::SceneObject>& root = canvasCrossPromo_->GetSceneObject();
  if (root->GetChildCount() > 0) {
    // Without a child, tesmirCrossPromo_ stays empty and OnFrame does nothing.
    tesmirCrossPromo_ = root->GetChild(0)->GetTransform().As<engine::RectTransform>();
  }
}

void TesmirCrossPromo::OnFrame() {
  namespace Extensions = Brumbold::Ui::RectTransformExtensions;
  if (canvas_ && rectTransform_ && tesmirCrossPromo_) {
    // Keep the publisher's widget, which is on its own canvas, at the same place as this object.
    const glm::vec2 pivot = rectTransform_->GetPivot();
    // Reading and writing use the same pivot, so the same relative point of both rectangles
    // coincides even if their sizes differ. Each side passes its own canvas for the conversion.
    Extensions::SetScreenPosition(tesmirCrossPromo_, canvasCrossPromo_,
                                  Extensions::GetScreenPosition(rectTransform_, canvas_, pivot),
                                  pivot);
  }
}

void TesmirGristLoader::Describe(engine::TypeBuilder<TesmirGristLoader>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(TesmirGristLoader, tesmirGristPrefab_);
}
ENGINE_REGISTER_TYPE(TesmirGristLoader);

void TesmirGristLoader::OnCreated() {
  if (tesmirGristPrefab_) {
    engine::Instantiate(tesmirGristPrefab_);
  }
  // The loader goes even if it had no prefab to create.
  engine::Destroy(GetSceneObject());
}

}  // namespace Template::TesmirHelper
