/*
 * Describes the template's configuration to the engine's type system, registers it, and loads it
 * as a data asset. GetInstance keeps no reference of its own, but asks the resource library on
 * each call.
 */
#include "template/configuration/template_configuration.h"

#include "engine/assets/resource_library.h"
#include "engine/base/services.h"
#include "engine/type/type_builder.h"

namespace Template {

void TemplateConfiguration::Describe(engine::TypeBuilder<TemplateConfiguration>& type) {
  type.Base<engine::DataAsset>();
  ENGINE_MEMBERS(TemplateConfiguration, versionNumber, adMobTestDevices);
}
ENGINE_REGISTER_TYPE(TemplateConfiguration);

engine::Ref<TemplateConfiguration> TemplateConfiguration::GetInstance() {
  return engine::GetService<engine::ResourceLibrary>().Load<TemplateConfiguration>(resourcePath);
}

}  // namespace Template
