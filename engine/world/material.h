#pragma once

#include "engine/maths/colour.h"
#include "engine/object/data_asset.h"

namespace engine {

// How a surface looks. Shared by all that is drawn with it; copy it to change one of them alone.
class Material final : public DataAsset {
 public:
  static void Describe(TypeBuilder<Material>& type);

  const Colour& GetColour() const { return colour_; }
  void SetColour(const Colour& colour) { colour_ = colour; }

 private:
  Colour colour_ = white;
};

}  // namespace engine
