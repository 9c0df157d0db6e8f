/*
 * Registers the onboarding node with the type system, with onboardingElementId as the one member
 * added to its base.
 */
#include "framework/ui/binding/controls/ui_data_storage_node_onboarding.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiDataStorageNodeOnboarding::Describe(engine::TypeBuilder<UiDataStorageNodeOnboarding>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeOnboarding, onboardingElementId);
}

ENGINE_REGISTER_TYPE(UiDataStorageNodeOnboarding);

}  // namespace Brumbold::Ui
