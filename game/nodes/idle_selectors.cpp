/*
 * Registers the selector node types, which the header creates with a macro, so that each new
 * selector there also needs a line here.
 */
#include "game/nodes/idle_selectors.h"

#include "engine/type/type_builder.h"

namespace Game {

ENGINE_REGISTER_TYPE(UiDataStorageNodeSelectorIdleMenuState);
ENGINE_REGISTER_TYPE(UiDataStorageNodeSelectorIdleOfflineState);
ENGINE_REGISTER_TYPE(UiDataStorageNodeSelectorIdleSpinType);
ENGINE_REGISTER_TYPE(UiDataStorageNodeSelectorIdleUnlock);
ENGINE_REGISTER_TYPE(UiDataStorageNodeSelectorIdleSettings);
ENGINE_REGISTER_TYPE(UiDataStorageNodeSelectorIdleSocialMediaSettings);
ENGINE_REGISTER_TYPE(UiDataStorageNodeSelectorIdleMenu);

}  // namespace Game
