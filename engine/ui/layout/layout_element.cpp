/*
 * Registers the stored sizes, priority and ignore flag as properties, so that setting one by name
 * marks the layout dirty, just as the setters do.
 */
#include "engine/ui/layout/layout_element.h"

#include "engine/type/type_builder.h"

namespace engine {

void LayoutElement::Describe(TypeBuilder<LayoutElement>& type) {
  type.Base<LayoutComponent>();
  type.Base<ILayoutElement>();
  type.Base<ILayoutIgnorer>();
  // These read the fields directly, so a derived class that overrides a getter doesn't alter the
  // property's value.
  AddMember(type, "minimumWidth", &LayoutElement::minimumWidth_);
  AddMember(type, "minimumHeight", &LayoutElement::minimumHeight_);
  AddMember(type, "preferredWidth", &LayoutElement::preferredWidth_);
  AddMember(type, "preferredHeight", &LayoutElement::preferredHeight_);
  AddMember(type, "flexibleWidth", &LayoutElement::flexibleWidth_);
  AddMember(type, "flexibleHeight", &LayoutElement::flexibleHeight_);
  AddMember(type, "layoutPriority", &LayoutElement::layoutPriority_);
  AddMember(type, "ignoreLayout", &LayoutElement::ignoreLayout_);
}
ENGINE_REGISTER_TYPE(LayoutElement);

}  // namespace engine
