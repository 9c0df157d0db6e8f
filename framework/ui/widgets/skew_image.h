#pragma once

#include "engine/ui/image.h"

namespace Brumbold::Ui {

class SkewImage final : public engine::Image {
 public:
  enum class SkewMode { Horizontal = 0, Vertical = 1 };
  // Which part of the image stays in place when the image is skewed. SideOne is the upper or right
  // side, and SideTwo the lower or left one.
  enum class UniformSide { Center = 0, SideOne = 1, SideTwo = 2 };

  static constexpr float maxSkewAngle = 45;

  static void Describe(engine::TypeBuilder<SkewImage>& type);

  void SetSkewingMode(SkewMode mode) { Change(skewingMode_, mode); }
  void SetUniformSide(UniformSide side) { Change(uniformSide_, side); }
  // At maxSkewAngle, opposite edges are shifted against each other by the element's whole width or
  // height.
  void SetSkewAngle(float angle) { Change(skewAngle_, angle); }

 protected:
  void PopulateMesh(engine::UiMesh& mesh) override;

 private:
  template <typename Value>
  void Change(Value& member, const Value& value) {
    if (!(member == value)) {
      member = value;
      SetVerticesDirty();
    }
  }
  // Returns the vertex's distance from the part that stays in place.
  float GetDistance(float position, float min, float max) const;

  SkewMode skewingMode_ = SkewMode::Horizontal;
  UniformSide uniformSide_ = UniformSide::Center;
  float skewAngle_ = 0;
};
ENGINE_ENUMERATION(SkewImage::SkewMode, Horizontal, Vertical);
ENGINE_ENUMERATION(SkewImage::UniformSide, Center, SideOne, SideTwo);

}  // namespace Brumbold::Ui
