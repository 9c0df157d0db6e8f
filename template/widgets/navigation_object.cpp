/*
 * Registers the component and its two flags, which are described under names with a capital first
 * letter, unlike the C++ fields.
 */
#include "template/widgets/navigation_object.h"

#include "engine/type/type_builder.h"

namespace Template::Navigation {

void NavigationObject::Describe(engine::TypeBuilder<NavigationObject>& type) {
  type.Base<engine::Component>();
  type.Member("IsObjectActiveByDefault", &NavigationObject::isObjectActiveByDefault);
  type.Member("IsObjectActiveDuringNavBake", &NavigationObject::isObjectActiveDuringNavBake);
}
ENGINE_REGISTER_TYPE(NavigationObject);

}  // namespace Template::Navigation
