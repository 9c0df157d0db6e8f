/*
 * Registers the component with the type system, with only its base class described and no members
 * of its own.
 */
#include "framework/ui/layout/deprecated_resolution_converter.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void DeprecatedResolutionConverter::Describe(
    engine::TypeBuilder<DeprecatedResolutionConverter>& type) {
  type.Base<Component>();
}
ENGINE_REGISTER_TYPE(DeprecatedResolutionConverter);

}  // namespace Brumbold::Ui
