#include "framework/kernel/debug_manager.h"

#include "framework/persistence/save/save_game_manager.h"
#include "framework/startup/scene_initialiser.h"

// The part of the debug manager that works with what is built on the kernel.
namespace Brumbold {

engine::Ref<Hierarchy::SceneInitialiser> DebugManager::GetSceneInitialiser() const {
  return GetInitialiser().As<Hierarchy::SceneInitialiser>();
}

engine::Ref<SaveGameManager> DebugManager::GetSaveGameManager() const {
  return GetSceneInitialiser()->GetSaveGameManager();
}

}  // namespace Brumbold
