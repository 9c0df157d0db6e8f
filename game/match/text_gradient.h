#pragma once

#include "engine/maths/colour.h"
#include "engine/ui/graphic.h"

namespace Game {

// Gives each letter of the text on the same object a gradient from top to bottom.
class TextGradient final : public engine::MeshEffect {
 public:
  static void Describe(engine::TypeBuilder<TextGradient>& type);

  void SetColours(const engine::Colour& top, const engine::Colour& bottom);

  void ModifyMesh(engine::UiMesh& mesh) override;

 private:
  engine::Colour top_ = engine::white;
  engine::Colour bottom_ = engine::white;
};

}  // namespace Game
