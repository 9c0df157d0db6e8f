/*
 * Copies one light map index and region to the mesh renderers of an object and its children.
 * OnEnabled() does the copying, and OnStart() then destroys the component, as its work is done.
 */
#include "framework/utilities/scene/lightmap_merger.h"

#include "engine/base/object_heap.h"
#include "engine/type/type_builder.h"
#include "engine/world/renderer.h"

namespace Brumbold::Utilities {

ENGINE_REGISTER_TYPE(LightmapMerger);

void LightmapMerger::Describe(engine::TypeBuilder<LightmapMerger>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(LightmapMerger, scaleInLightmap_, lightMapIndex_, lightmapScaleOffset_);
}

void LightmapMerger::OnEnabled() {
  constexpr int noLightmap = -1;
  if (lightMapIndex_ == noLightmap) {
    return;
  }
  for (const engine::Ref<engine::MeshRenderer>& renderer :
       GetSceneObject()->GetComponentsInChildren<engine::MeshRenderer>()) {
    renderer->lightmapIndex = lightMapIndex_;
    renderer->lightmapScaleOffset = lightmapScaleOffset_;
  }
}

void LightmapMerger::OnStart() {
  // This also runs if the index is -1, so a component that changed nothing is removed too.
  engine::Destroy(this);
}

}  // namespace Brumbold::Utilities
