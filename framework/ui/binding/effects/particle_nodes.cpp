#include "framework/ui/binding/effects/particle_nodes.h"

#include "engine/type/type_builder.h"
#include "framework/ui/data/ui_manager_services.h"

namespace Brumbold::Ui {

void UiDataStorageNodeParticlePrefab::Describe(
    engine::TypeBuilder<UiDataStorageNodeParticlePrefab>& type) {
  type.Base<UiDataStorageNodePrefab>();
  ENGINE_MEMBERS(UiDataStorageNodeParticlePrefab, active);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeParticlePrefab);

void UiDataStorageNodeParticlePrefab::Trigger() {
  active.SetValue(true);
  // Stay active until the end of the next frame, because the component that plays the effect may
  // already have checked `active` in this frame. The manager runs the routine, because data nodes
  // have no StartRoutine.
  GetManager().As<engine::Component>()->StartRoutine(DeactivateAfterNextFrame(this));
}

engine::Routine UiDataStorageNodeParticlePrefab::DeactivateAfterNextFrame(
    engine::Ref<UiDataStorageNodeParticlePrefab> node) {
  co_await engine::NextFrame();
  co_await engine::EndOfFrame();
  if (node) {
    node->active.Unset();
  }
}

void UiDataStorageNodeParticles::Describe(engine::TypeBuilder<UiDataStorageNodeParticles>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeParticles, colour);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeParticles);

}  // namespace Brumbold::Ui
