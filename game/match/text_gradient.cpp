#include "game/match/text_gradient.h"

#include <algorithm>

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
  constexpr std::size_t corners = 4;
  const engine::ByteColour top = engine::ToBytes(top_);
  const engine::ByteColour bottom = engine::ToBytes(bottom_);
  for (std::size_t letter = 0; letter + corners <= mesh.vertices.size(); letter += corners) {
    const auto first = mesh.vertices.begin() + static_cast<std::ptrdiff_t>(letter);
    const auto [lowest, highest] = std::minmax_element(
        first, first + corners, [](const engine::UiVertex& one, const engine::UiVertex& other) {
          return one.position.y < other.position.y;
        });
    const float middle = (lowest->position.y + highest->position.y) / 2;
    std::for_each(first, first + corners, [&](engine::UiVertex& vertex) {
      vertex.colour = vertex.position.y > middle ? top : bottom;
    });
  }
}

}  // namespace Game
