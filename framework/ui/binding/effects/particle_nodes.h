#pragma once

#include "framework/ui/binding/lists/ui_data_storage_node_prefab.h"

namespace Brumbold::Ui {

// A prefab with particle systems.
class UiDataStorageNodeParticlePrefab final : public UiDataStorageNodePrefab {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeParticlePrefab>& type);

  // Makes the prefab's particle systems emit particles for one or two frames.
  void Trigger();

  // While true, the prefab's particle systems play again and again.
  BooleanValue active;

 private:
  static engine::Routine DeactivateAfterNextFrame(
      engine::Ref<UiDataStorageNodeParticlePrefab> node);
};

class UiDataStorageNodeParticles final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeParticles>& type);

  // The start colour of new particles.
  ColourValue colour;
};

}  // namespace Brumbold::Ui
