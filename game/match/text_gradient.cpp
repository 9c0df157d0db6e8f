/*
 * Colours the upper corners of each letter's quad with one colour and the lower corners with
 * another, and leaves the blend between them to the interpolation of vertex colours. SetColours
 * marks the graphic's vertices as dirty, so that ModifyMesh gets to work on a rebuilt mesh.
 */
#include "game/match/text_gradient.h"

#include <algorithm>
#include <span>

#include "engine/fonts/ui_mesh.h"
#include "engine/type/type_builder.h"

namespace Game {

void TextGradient::Describe(engine::TypeBuilder<TextGradient>& type) {
  type.Base<engine::MeshEffect>();
  ENGINE_MEMBERS(TextGradient, top_, bottom_);
}
ENGINE_REGISTER_TYPE(TextGradient);

void TextGradient::SetColours(const engine::Colour& top, const engine::Colour& bottom) {
  top_ = top;
  bottom_ = bottom;
  if (const auto graphic = GetComponent<engine::Graphic>()) {
    graphic->SetVerticesDirty();
  }
}

void TextGradient::ModifyMesh(engine::UiMesh& mesh) {
  constexpr std::size_t cornersPerLetter = 4;
  const engine::ByteColour top = engine::ToBytes(top_);
  const engine::ByteColour bottom = engine::ToBytes(bottom_);
  const auto getHeight = [](const engine::UiVertex& corner) { return corner.position.y; };
  const std::span<engine::UiVertex> vertices(mesh.vertices);
  // Takes four vertices at a time and leaves an incomplete group at the end unchanged.
  for (std::size_t first = 0; first + cornersPerLetter <= vertices.size();
       first += cornersPerLetter) {
    const auto letter = vertices.subspan(first, cornersPerLetter);
    const auto [lowest, highest] = std::ranges::minmax_element(letter, {}, getHeight);
    // With corners at heights 10 and 30, the middle is 20, so those at 30 get the top colour. If
    // all four are level, they get the bottom colour.
    const float middle = (lowest->position.y + highest->position.y) / 2;
    for (engine::UiVertex& corner : letter) {
      corner.colour = corner.position.y > middle ? top : bottom;
    }
  }
}

}  // namespace Game
