/*
 * Describes the class to the type system and keeps its single instance. OnCreated stores the first
 * manager in `instance`. A later one can take its place only once that reference tests as empty
 * because the first has been destroyed.
 */
#include "framework/utilities/audio/sound_manager.h"

#include "engine/type/type_builder.h"
#include "framework/kernel/hierarchy_helper.h"

namespace Brumbold {

namespace {
engine::Ref<SoundManager> instance;
}

void SoundManager::Describe(engine::TypeBuilder<SoundManager>& type) {
  type.Base<ExtendedSerialisationBehaviour>();
  ENGINE_MEMBERS(SoundManager, lowPitchRange_, highPitchRange_, mixerDictionary_);
}
ENGINE_REGISTER_TYPE(SoundManager);

engine::Ref<SoundManager> SoundManager::GetInstance() {
  return instance;
}

void SoundManager::OnCreated() {
  ExtendedSerialisationBehaviour::OnCreated();
  if (!instance) {
    instance = engine::Ref<SoundManager>(this);
  } else {
    Hierarchy::HierarchyHelper::Destroy(GetSceneObject());
  }
}

}  // namespace Brumbold
