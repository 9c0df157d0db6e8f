#pragma once

#include <glm/vec2.hpp>

#include "engine/scene/component.h"
#include "engine/type/enumeration.h"

namespace engine {

class Canvas;

enum class CanvasScaleMode {
  ConstantPixelSize = 0,
  ScaleWithScreenSize = 1,
  ConstantPhysicalSize = 2
};
ENGINE_ENUMERATION(CanvasScaleMode, ConstantPixelSize, ScaleWithScreenSize, ConstantPhysicalSize);

enum class ScreenMatchMode { MatchWidthOrHeight = 0, Expand = 1, Shrink = 2 };
ENGINE_ENUMERATION(ScreenMatchMode, MatchWidthOrHeight, Expand, Shrink);

enum class PhysicalUnit { Centimetres = 0, Millimetres = 1, Inches = 2, Points = 3, Picas = 4 };
ENGINE_ENUMERATION(PhysicalUnit, Centimetres, Millimetres, Inches, Points, Picas);

// Sets the scale factor of the root canvas on the same object. Updates it when a setting or the
// screen changes. Does nothing on a nested canvas.
class CanvasScaler : public Component {
 public:
  static void Describe(TypeBuilder<CanvasScaler>& type);

  CanvasScaleMode GetScaleMode() const { return scaleMode_; }
  void SetScaleMode(CanvasScaleMode mode) { Change(scaleMode_, mode); }
  // The pixels per unit in the mode ConstantPixelSize.
  float GetScaleFactor() const { return scaleFactor_; }
  void SetScaleFactor(float factor) { Change(scaleFactor_, factor); }
  float GetReferencePixelsPerUnit() const { return referencePixelsPerUnit_; }
  void SetReferencePixelsPerUnit(float pixels) { Change(referencePixelsPerUnit_, pixels); }

  // The screen size that the layout was designed for.
  const glm::vec2& GetReferenceResolution() const { return referenceResolution_; }
  void SetReferenceResolution(const glm::vec2& resolution) {
    Change(referenceResolution_, resolution);
  }
  void SetScreenMatchMode(ScreenMatchMode mode) { Change(screenMatchMode_, mode); }
  // For the mode MatchWidthOrHeight: 0 scales by the screen's width only, 1 by its height only.
  // Values in between mix both.
  float GetMatchWidthOrHeight() const { return matchWidthOrHeight_; }
  void SetMatchWidthOrHeight(float match) { Change(matchWidthOrHeight_, match); }

  void OnEnabled() override;
  void OnDisabled() override;
  void OnParentChanged() override { changed_ = true; }
  void OnFrame() override;
  // Makes the scaler run early in each frame, before other components measure elements.
  int GetFrameOrder() const override { return -1000; }

 protected:
  // Returns the pixels per unit in the mode ScaleWithScreenSize.
  virtual float GetScreenSizeScale() const;
  // Call this when a setting of a derived class has changed.
  void MarkScaleDirty() { changed_ = true; }

 private:
  template <typename Value>
  void Change(Value& member, const Value& value) {
    if (member != value) {
      member = value;
      changed_ = true;
    }
  }
  void Scale();

  CanvasScaleMode scaleMode_ = CanvasScaleMode::ConstantPixelSize;
  float scaleFactor_ = 1;
  float referencePixelsPerUnit_ = 100;
  glm::vec2 referenceResolution_{800, 600};
  ScreenMatchMode screenMatchMode_ = ScreenMatchMode::MatchWidthOrHeight;
  float matchWidthOrHeight_ = 0;
  PhysicalUnit physicalUnit_ = PhysicalUnit::Points;
  // Used when the screen does not report its DPI.
  float fallbackScreenDpi_ = 96;
  float defaultSpriteDpi_ = 96;
  // The scale factor of a canvas in WorldSpace mode.
  float dynamicPixelsPerUnit_ = 1;

  bool changed_ = true;
  glm::vec2 lastScreenSize_{0};
  float lastDpi_ = 0;
};

}  // namespace engine
