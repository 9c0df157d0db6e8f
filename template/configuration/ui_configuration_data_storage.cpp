/*
 * Registers the UI configuration storage and its asset with the engine's type system.
 */
#include "template/configuration/ui_configuration_data_storage.h"

#include "engine/type/type_builder.h"

namespace Template {

ENGINE_REGISTER_TYPE(UiConfigurationDataStorageAsset);
ENGINE_REGISTER_TYPE(UiConfigurationDataStorage);

}  // namespace Template
