/*
 * Supplies the factor by which the size getters in the header multiply. Those getters call the
 * virtual GetScale, so a subclass changes its unit by overriding that alone.
 */
#include "framework/ui/layout/pixel_layout_element.h"

#include "engine/type/type_builder.h"
#include "framework/utilities/device/device_helper.h"

namespace Brumbold::Ui {

void PixelLayoutElement::Describe(engine::TypeBuilder<PixelLayoutElement>& type) {
  type.Base<engine::LayoutElement>();
  AddMember(type, "canvas", &PixelLayoutElement::canvas_);
}
ENGINE_REGISTER_TYPE(PixelLayoutElement);

float PixelLayoutElement::GetScale() const {
  // At a scale factor of 2, 100 pixels become 50 canvas units.
  return canvas_ ? 1 / canvas_->GetScaleFactor() : 1;
}

void PointLayoutElement::Describe(engine::TypeBuilder<PointLayoutElement>& type) {
  type.Base<PixelLayoutElement>();
}
ENGINE_REGISTER_TYPE(PointLayoutElement);

float PointLayoutElement::GetScale() const {
  // A 320 DPI screen with 160 points per inch gives 2 pixels per point.
  const float pixelsPerPoint =
      devicePointDpi_ > 0 ? Helper::DeviceHelper::GetScreenDpi() / devicePointDpi_ : 1;
  return PixelLayoutElement::GetScale() * pixelsPerPoint;
}

void PointLayoutElement::OnEnabled() {
  // Until this has run, a point counts as one pixel.
  devicePointDpi_ = Helper::DeviceHelper::pointDpi;
  PixelLayoutElement::OnEnabled();
}

void IPhoneXNotchLayoutElement::Describe(engine::TypeBuilder<IPhoneXNotchLayoutElement>& type) {
  type.Base<PointLayoutElement>();
  ENGINE_MEMBERS(IPhoneXNotchLayoutElement, placement_, orientation_);
}
ENGINE_REGISTER_TYPE(IPhoneXNotchLayoutElement);

}  // namespace Brumbold::Ui
