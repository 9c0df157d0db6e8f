/*
 * Turns the scaler's settings and the screen's size and DPI into the scale factor and reference
 * pixels per unit of the canvas on the same object. Changed settings only raise a flag, and
 * OnFrame also compares the screen with the values it saw last, so several changes between two
 * frames cost one calculation. OnEnabled calculates at once, and OnDisabled puts default values
 * back.
 */
#include "engine/ui/canvas_scaler.h"

#include <algorithm>
#include <cmath>

#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/platform/screen.h"
#include "engine/type/type_builder.h"
#include "engine/ui/canvas.h"

namespace engine {

namespace {

float GetUnitsPerInch(PhysicalUnit unit) {
  switch (unit) {
    case PhysicalUnit::Centimetres:
      return 2.54f;
    case PhysicalUnit::Millimetres:
      return 25.4f;
    case PhysicalUnit::Inches:
      return 1;
    case PhysicalUnit::Points:
      return 72;
    case PhysicalUnit::Picas:
      return 6;
  }
  return 1;
}

}  // namespace

void CanvasScaler::Describe(TypeBuilder<CanvasScaler>& type) {
  type.Base<Component>();
  // Describe the members as properties, so that each change updates the canvas.
  const auto add = [&type]<typename Value>(const char* name, Value CanvasScaler::*member) {
    type.Property(
        name, [member](const CanvasScaler& scaler) { return scaler.*member; },
        [member](CanvasScaler& scaler, const Value& value) {
          scaler.Change(scaler.*member, value);
        });
  };
  add("scaleMode", &CanvasScaler::scaleMode_);
  add("scaleFactor", &CanvasScaler::scaleFactor_);
  add("referencePixelsPerUnit", &CanvasScaler::referencePixelsPerUnit_);
  add("referenceResolution", &CanvasScaler::referenceResolution_);
  add("screenMatchMode", &CanvasScaler::screenMatchMode_);
  add("matchWidthOrHeight", &CanvasScaler::matchWidthOrHeight_);
  add("physicalUnit", &CanvasScaler::physicalUnit_);
  add("fallbackScreenDpi", &CanvasScaler::fallbackScreenDpi_);
  add("defaultSpriteDpi", &CanvasScaler::defaultSpriteDpi_);
  add("dynamicPixelsPerUnit", &CanvasScaler::dynamicPixelsPerUnit_);
}
ENGINE_REGISTER_TYPE(CanvasScaler);

void CanvasScaler::OnEnabled() {
  // Forces the calculation even on an unchanged screen, because OnDisabled may have reset the
  // canvas.
  changed_ = true;
  OnFrame();
}

void CanvasScaler::OnDisabled() {
  if (const Ref<Canvas> canvas = GetComponent<Canvas>()) {
    // These are a canvas's default values.
    canvas->SetScaleFactor(1);
    canvas->SetReferencePixelsPerUnit(100);
  }
}

void CanvasScaler::OnFrame() {
  const Screen& screen = GetService<Screen>();
  const glm::vec2 size(screen.width, screen.height);
  if (changed_ || size != lastScreenSize_ || screen.dpi != lastDpi_) {
    changed_ = false;
    lastScreenSize_ = size;
    lastDpi_ = screen.dpi;
    Scale();
  }
}

float CanvasScaler::GetScreenSizeScale() const {
  const Screen& screen = GetService<Screen>();
  // A screen of 1600 x 900 with the reference 800 x 600 gives the ratios 2 and 1.5. Matching with
  // 0.5 then returns their geometric mean, about 1.73.
  const glm::vec2 ratio = glm::vec2(screen.width, screen.height) / referenceResolution_;
  switch (screenMatchMode_) {
    case ScreenMatchMode::MatchWidthOrHeight:
      // Blend the logarithms, so that twice the width and half the height cancel each other out.
      return std::exp2(Lerp(std::log2(ratio.x), std::log2(ratio.y), matchWidthOrHeight_));
    case ScreenMatchMode::Expand:
      // The smaller ratio leaves the canvas at least as large as the reference in both directions:
      // 1.5 gives about 1067 x 600 units.
      return std::min(ratio.x, ratio.y);
    case ScreenMatchMode::Shrink:
      // The larger ratio leaves it at most as large as the reference: 2 gives 800 x 450 units.
      return std::max(ratio.x, ratio.y);
  }
  return 0;
}

void CanvasScaler::Scale() {
  const Ref<Canvas> canvas = GetComponent<Canvas>();
  // OnFrame has already cleared the flag here. OnParentChanged raises it again, so this check is
  // repeated after the object has moved in the tree.
  if (!canvas || !canvas->IsRootCanvas()) {
    return;
  }
  float scale = scaleFactor_;
  float pixelsPerUnit = referencePixelsPerUnit_;
  // Tested before the scale modes, which therefore have no effect in world space. If no branch
  // applies, the values above stand, which is the mode ConstantPixelSize.
  if (canvas->GetRenderMode() == RenderMode::WorldSpace) {
    scale = dynamicPixelsPerUnit_;
  } else if (scaleMode_ == CanvasScaleMode::ScaleWithScreenSize) {
    scale = GetScreenSizeScale();
  } else if (scaleMode_ == CanvasScaleMode::ConstantPhysicalSize) {
    // The screen's DPI is 0 if it is unknown.
    const float screenDpi = GetService<Screen>().dpi;
    const float dpi = screenDpi > 0 ? screenDpi : fallbackScreenDpi_;
    const float unitsPerInch = GetUnitsPerInch(physicalUnit_);
    // At 96 DPI, points give 96 / 72 = 1.33 pixels per unit. With a default sprite DPI of 96, 100
    // reference pixels per unit become 100 * 72 / 96 = 75.
    scale = dpi / unitsPerInch;
    // Make sprites as large as they would be on a screen with the default DPI.
    pixelsPerUnit *= unitsPerInch / defaultSpriteDpi_;
  }
  canvas->SetScaleFactor(scale);
  canvas->SetReferencePixelsPerUnit(pixelsPerUnit);
}

}  // namespace engine
