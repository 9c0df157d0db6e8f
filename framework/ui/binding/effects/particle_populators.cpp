/*
 * Drives particle systems from data nodes in three ways. The prefab populator gathers the systems
 * of its instance in Spawn, and its Refresh then compares the node's `active` with isActive_ to
 * decide between Play and Stop. The selector populator acts only when the selector's state
 * changes, playing one state's systems and stopping the rest. The last one copies a colour to a
 * particle graphic.
 */
#include "framework/ui/binding/effects/particle_populators.h"

#include <algorithm>

#include "engine/type/type_builder.h"
#include "framework/kernel/hierarchy_helper.h"

namespace Brumbold::Ui {

void UiParticlePrefabPopulator::Describe(engine::TypeBuilder<UiParticlePrefabPopulator>& type) {
  type.Base<UiBasePrefabPopulator>();
  ENGINE_MEMBERS(UiParticlePrefabPopulator, reattachTransform_);
}
ENGINE_REGISTER_TYPE(UiParticlePrefabPopulator);

void UiParticlePrefabPopulator::Initialise() {
  UiBasePrefabPopulator::Initialise();
  const auto node = CastNode<UiDataStorageNodeParticlePrefab>(GetPrefabData());
  activeValue_ = BooleanValue(node, node->active, false);
}

void UiParticlePrefabPopulator::Destroy() {
  // These references point into the prefab instance, so drop them along with it. Spawn fills the
  // list again.
  particleSystemList_.clear();
  UiBasePrefabPopulator::Destroy();
}

void UiParticlePrefabPopulator::Spawn() {
  UiBasePrefabPopulator::Spawn();
  if (GetPrefabInstance()) {
    // Collected once per spawn. Systems that are added to the instance later are neither played
    // nor stopped.
    particleSystemList_ = GetPrefabInstance()->GetComponentsInChildren<engine::ParticleSystem>();
  }
}

void UiParticlePrefabPopulator::Attach() {
  UiBasePrefabPopulator::Attach();
  if (reattachTransform_) {
    // The base class has just attached the instance in its usual place. Keeping the world pose
    // changes the parent but not the position, so this must come second.
    GetPrefabInstance()->SetParent(reattachTransform_->GetSceneObject(), engine::KeepPose::World);
  }
}

void UiParticlePrefabPopulator::Refresh() {
  UiBasePrefabPopulator::Refresh();
  const bool shouldPlay = activeValue_.GetValue();
  // A repeat takes two refreshes. If `active` stays true and the last system has finished, one
  // refresh clears isActive_ and the following one calls Play.
  if (isActive_ && !shouldPlay) {
    Stop();
  } else if (isActive_) {
    // Clear isActive_ when all particle systems have finished, so that the next refresh plays them
    // again.
    isActive_ = std::any_of(particleSystemList_.begin(), particleSystemList_.end(),
                            [](const auto& system) { return system && system->IsPlaying(); });
  } else if (shouldPlay) {
    Play();
  }
}

void UiParticlePrefabPopulator::Play() {
  // The effect may have moved with reattachTransform_ since it was last played. Return it to the
  // place where it starts.
  if (GetPrefabInstance()) {
    Attach();
  }
  for (const engine::Ref<engine::ParticleSystem>& system : particleSystemList_) {
    if (system) {
      system->Play();
    }
  }
  // Also set if there are no systems. any_of is false for an empty list, so the next refresh
  // clears it again.
  isActive_ = true;
}

void UiParticlePrefabPopulator::Stop() {
  for (const engine::Ref<engine::ParticleSystem>& system : particleSystemList_) {
    if (system) {
      system->Stop();
    }
  }
  isActive_ = false;
}

void UiParticlePrefabPopulator::OnDisabled() {
  // This also clears isActive_, so if `active` is still true at the next refresh, the effect is
  // played again.
  Stop();
  UiBasePrefabPopulator::OnDisabled();
}

void UiParticlePrefabPopulator::Shutdown() {
  // The prefab is then a child of reattachTransform_, so it isn't destroyed with this component's
  // object.
  if (reattachTransform_ && GetPrefabInstance()) {
    Destroy();
  }
}

void UiParticleSelectorActivatePopulator::State::Describe(engine::TypeBuilder<State>& type) {
  ENGINE_MEMBERS(State, state, activateParticleSystemList);
}

void UiParticleSelectorActivatePopulator::Describe(
    engine::TypeBuilder<UiParticleSelectorActivatePopulator>& type) {
  type.Base<UiSelectorPopulator>();
  ENGINE_MEMBERS(UiParticleSelectorActivatePopulator, stateList_);
}
ENGINE_REGISTER_TYPE(UiParticleSelectorActivatePopulator);

void UiParticleSelectorActivatePopulator::Refresh() {
  const std::string& current = GetSelector()->GetCurrentStateString();
  // previousState_ has no value at first, so the first refresh gets past this check even if the
  // current state is an empty string.
  if (previousState_ == current) {
    return;
  }
  previousState_ = current;
  const auto found = std::find_if(stateList_.begin(), stateList_.end(),
                                  [&current](const State& each) { return each.state == current; });
  std::vector<engine::Ref<engine::ParticleSystem>> systemsToPlay;
  // If no entry matches, systemsToPlay stays empty, and the loops below stop every system in
  // stateList_. If several entries have the same name, the first one is used.
  if (found != stateList_.end()) {
    systemsToPlay = found->activateParticleSystemList;
  }
  for (const engine::Ref<engine::ParticleSystem>& system : systemsToPlay) {
    system->Play();
  }
  // A particle system may belong to several states, so don't stop those that have just started.
  for (const State& state : stateList_) {
    for (const engine::Ref<engine::ParticleSystem>& system : state.activateParticleSystemList) {
      // For example, if state A lists systems 1 and 2, and state B lists 2 and 3, a change from A
      // to B plays 2 and 3 and stops only 1.
      if (std::find(systemsToPlay.begin(), systemsToPlay.end(), system) == systemsToPlay.end()) {
        system->Stop();
      }
    }
  }
}

void UiParticlesPopulator::Describe(engine::TypeBuilder<UiParticlesPopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeParticles>>();
  ENGINE_MEMBERS(UiParticlesPopulator, particles_);
  type.Member("particlesData", &UiParticlesPopulator::node_);
}
ENGINE_REGISTER_TYPE(UiParticlesPopulator);

bool UiParticlesPopulator::Setup() {
  if (!particles_ || !node_) {
    return false;
  }
  // Read the graphic's own colour now, before Refresh overwrites it.
  startColour_ = ColourValue(node_, node_->colour, particles_->GetParticleSystem()->startColour);
  return true;
}

void UiParticlesPopulator::Refresh() {
  particles_->GetParticleSystem()->startColour = startColour_.GetValue();
}

}  // namespace Brumbold::Ui
