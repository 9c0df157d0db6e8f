#pragma once

#include <string>
#include <vector>

#include "engine/ui/particle_graphic.h"
#include "framework/ui/binding/bound_populator.h"
#include "framework/ui/binding/effects/particle_nodes.h"
#include "framework/ui/binding/lists/ui_prefab_populator.h"
#include "framework/ui/binding/ui_selector_populator.h"

namespace Brumbold::Ui {

// Shows a particle prefab, and plays its effects while `active` is true in the data node.
class UiParticlePrefabPopulator final : public UiBasePrefabPopulator {
 public:
  static void Describe(engine::TypeBuilder<UiParticlePrefabPopulator>& type);

  void Register(const engine::Ref<UiDataStorageNode>& node) override {
    UiBasePrefabPopulator::Register(CastNode<UiDataStorageNodeParticlePrefab>(node));
  }
  void OnDisabled() override;

 protected:
  void Refresh() override;
  void Shutdown() override;
  void Initialise() override;
  void Destroy() override;
  void Spawn() override;
  void Attach() override;

 private:
  void Play();
  void Stop();

  // If set, the effect is a child of this transform and moves with it. It still starts at its usual
  // position.
  engine::Ref<engine::Transform> reattachTransform_;
  BooleanValue activeValue_;
  bool isActive_ = false;
  std::vector<engine::Ref<engine::ParticleSystem>> particleSystemList_;
};

// Plays the particle systems that belong to the current state of a selector (a data node with
// several named states), and stops the others.
class UiParticleSelectorActivatePopulator final : public UiSelectorPopulator {
 public:
  struct State {
    static void Describe(engine::TypeBuilder<State>& type);

    std::string state;
    std::vector<engine::Ref<engine::ParticleSystem>> activateParticleSystemList;
  };

  static void Describe(engine::TypeBuilder<UiParticleSelectorActivatePopulator>& type);

 protected:
  void Refresh() override;

 private:
  std::vector<State> stateList_;
  std::optional<std::string> previousState_;
};

// Sets the start colour of a particle graphic.
class UiParticlesPopulator final : public BoundPopulator<UiDataStorageNodeParticles> {
 public:
  static void Describe(engine::TypeBuilder<UiParticlesPopulator>& type);

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  engine::Ref<engine::ParticleGraphic> particles_;
  ColourValue startColour_;
};

}  // namespace Brumbold::Ui
