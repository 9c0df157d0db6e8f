#pragma once

#include "engine/type/enumeration.h"
#include "engine/ui/canvas.h"
#include "engine/ui/layout/layout_element.h"

namespace Brumbold::Ui {

// A layout element whose sizes are given in screen pixels, regardless of the canvas's scale.
class PixelLayoutElement : public engine::LayoutElement {
 public:
  static void Describe(engine::TypeBuilder<PixelLayoutElement>& type);

  void SetCanvas(const engine::Ref<engine::Canvas>& canvas) { Change(canvas_, canvas); }

  // Returns the factor that converts the sizes to canvas units.
  virtual float GetScale() const;

  float GetMinimumWidth() const override { return LayoutElement::GetMinimumWidth() * GetScale(); }
  float GetMinimumHeight() const override { return LayoutElement::GetMinimumHeight() * GetScale(); }
  float GetPreferredWidth() const override {
    return LayoutElement::GetPreferredWidth() * GetScale();
  }
  float GetPreferredHeight() const override {
    return LayoutElement::GetPreferredHeight() * GetScale();
  }

 private:
  engine::Ref<engine::Canvas> canvas_;
};

// A layout element whose sizes are given in points. A point is 1/160 inch.
class PointLayoutElement : public PixelLayoutElement {
 public:
  static void Describe(engine::TypeBuilder<PointLayoutElement>& type);

  // Returns 0 if the screen's DPI is unknown. The element then takes up no space.
  float GetScale() const override;

  void OnEnabled() override;

 private:
  float devicePointDpi_ = 0;
};

// Reserves space for a notch, even if the screen has none.
class IPhoneXNotchLayoutElement final : public PointLayoutElement {
 public:
  enum class Placement { Top = 0, Bottom = 1 };
  enum class Orientation { Portrait = 0, Landscape = 1 };

  static void Describe(engine::TypeBuilder<IPhoneXNotchLayoutElement>& type);

 private:
  Placement placement_ = Placement::Top;
  Orientation orientation_ = Orientation::Portrait;
};
ENGINE_ENUMERATION(IPhoneXNotchLayoutElement::Placement, Top, Bottom);
ENGINE_ENUMERATION(IPhoneXNotchLayoutElement::Orientation, Portrait, Landscape);

}  // namespace Brumbold::Ui
