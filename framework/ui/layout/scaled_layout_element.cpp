/*
 * Registers the scale settings with the type system and lets code replace them at run time. The
 * sizes aren't stored in scaled form, because the getters multiply by the scale at each call.
 */
#include "framework/ui/layout/scaled_layout_element.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void ScaledLayoutElement::Describe(engine::TypeBuilder<ScaledLayoutElement>& type) {
  type.Base<engine::LayoutElement>();
  AddMember(type, "referenceTransform", &ScaledLayoutElement::referenceTransform_);
  AddMember(type, "mode", &ScaledLayoutElement::mode_);
  AddMember(type, "targetSize", &ScaledLayoutElement::targetSize_);
}
ENGINE_REGISTER_TYPE(ScaledLayoutElement);

void ScaledLayoutElement::SetReference(const engine::Ref<engine::RectTransform>& reference,
                                       Mode mode, float targetSize) {
  // The scale that results from these values reaches appliedScale_ only in OnFrame.
  Change(referenceTransform_, reference);
  Change(mode_, mode);
  Change(targetSize_, targetSize);
}

}  // namespace Brumbold::Ui
