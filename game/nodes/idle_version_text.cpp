/*
 * Appends the hash of the current experiment to the version text. The way there leads from the
 * node's manager to its initialiser, and both must have the expected types.
 */
#include "game/nodes/idle_version_text.h"

#include "engine/type/type_builder.h"
#include "framework/kernel/base_manager.h"
#include "framework/ui/data/ui_manager_services.h"
#include "template/game/idle_template_initialiser.h"

namespace Game {

ENGINE_REGISTER_TYPE(UiDataStorageNodeIdleVersionText);

std::string UiDataStorageNodeIdleVersionText::GetSuffix() const {
  const engine::Ref<Brumbold::BaseManager> manager = GetManager().As<Brumbold::BaseManager>();
  if (!manager) {
    return {};
  }
  // The hash identifies the experiment that the player takes part in.
  const auto initialiser = manager->GetInitialiser().As<Template::IdleTemplateInitialiser>();
  // With another kind of initialiser, the suffix is empty.
  return initialiser ? initialiser->GetCurrentExperiment()->GetHash() : std::string();
}

}  // namespace Game
