#pragma once

#include "framework/ui/binding/lists/ui_data_storage_node_prefab.h"

namespace Brumbold::Ui {

// An object template with particle systems.
class UiDataStorageNodeParticlePrefab final : public UiDataStorageNodePrefab {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeParticlePrefab>& type);

  // Plays the effect once.
  void Trigger();

  // While it is true the effect plays again and again.
  BooleanValue active;

 private:
  static engine::Routine EndPulse(engine::Ref<UiDataStorageNodeParticlePrefab> node);
};

class UiDataStorageNodeParticles final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeParticles>& type);

  // With which new particles start.
  ColourValue colour;
};

}  // namespace Brumbold::Ui
