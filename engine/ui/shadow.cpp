/*
 * Gives a UI graphic a shadow or outline by adding shifted, recoloured copies of its geometry to
 * its mesh. Both ModifyMesh overrides only choose the offsets, and AddCopies does the work for
 * them. Property changes, enabling and disabling mark the graphic on the same object dirty.
 */
#include "engine/ui/shadow.h"

#include <algorithm>

#include "engine/type/type_builder.h"

namespace engine {

void Shadow::Describe(TypeBuilder<Shadow>& type) {
  type.Base<MeshEffect>();
  type.Property("effectColour", &Shadow::GetEffectColour, &Shadow::SetEffectColour);
  type.Property("effectDistance", &Shadow::GetEffectDistance, &Shadow::SetEffectDistance);
  // The setter goes through Change, so assigning the current value doesn't mark the graphic dirty.
  type.Property(
      "useGraphicAlpha", [](const Shadow& shadow) { return shadow.useGraphicAlpha_; },
      [](Shadow& shadow, bool usesAlpha) { shadow.Change(shadow.useGraphicAlpha_, usesAlpha); });
}
ENGINE_REGISTER_TYPE(Shadow);

void Shadow::ModifyMesh(UiMesh& mesh) {
  AddCopies(mesh, {effectDistance_});
}

void Shadow::OnEnabled() {
  MarkGraphicDirty();
}

void Shadow::OnDisabled() {
  MarkGraphicDirty();
}

void Shadow::AddCopies(UiMesh& mesh, std::initializer_list<glm::vec2> offsets) const {
  const std::size_t vertexCount = mesh.vertices.size();
  const std::size_t indexCount = mesh.indices.size();
  mesh.vertices.reserve(vertexCount * (offsets.size() + 1));
  mesh.indices.resize(indexCount * (offsets.size() + 1));
  // Triangles are drawn in the order of their indices. Move those of the graphic itself to the end,
  // so that it is drawn in front of its shadows.
  const std::size_t graphicStart = mesh.indices.size() - indexCount;
  std::copy_n(mesh.indices.begin(), indexCount,
              mesh.indices.begin() + static_cast<std::ptrdiff_t>(graphicStart));
  const auto getShadowColour = [this, colour = ToBytes(effectColour_)](const UiVertex& vertex) {
    ByteColour shadowColour = colour;
    if (useGraphicAlpha_) {
      // Multiplies before dividing, to keep precision: alphas of 200 and 100 give 20000 / 255 =
      // 78.
      shadowColour.alpha = static_cast<std::uint8_t>(colour.alpha * vertex.colour.alpha / 255);
    }
    return shadowColour;
  };
  std::size_t shadowIndex = 0;
  for (const glm::vec2& offset : offsets) {
    // The originals stay at the front of the vertex list, so the graphic's own indices remain
    // valid. With 4 vertices, the second copy starts at 8, and its index 2 becomes 10.
    const std::uint32_t firstVertex = static_cast<std::uint32_t>(mesh.vertices.size());
    for (std::size_t index = 0; index < vertexCount; ++index) {
      UiVertex vertex = mesh.vertices[index];
      vertex.position += glm::vec3(offset, 0);
      vertex.colour = getShadowColour(vertex);
      mesh.vertices.push_back(vertex);
    }
    for (std::size_t index = 0; index < indexCount; ++index) {
      // Reads from the moved indices, because the first shadow overwrites those at the front.
      mesh.indices[shadowIndex] = mesh.indices[graphicStart + index] + firstVertex;
      ++shadowIndex;
    }
  }
}

void Shadow::MarkGraphicDirty() const {
  if (const Ref<Graphic> graphic = GetComponent<Graphic>()) {
    graphic->SetVerticesDirty();
  }
}

void Outline::Describe(TypeBuilder<Outline>& type) {
  type.Base<Shadow>();
}
ENGINE_REGISTER_TYPE(Outline);

void Outline::ModifyMesh(UiMesh& mesh) {
  // Draw four copies of the graphic, each moved in another diagonal direction.
  const glm::vec2& distance = GetEffectDistance();
  // A distance of (1, -1) gives (1, -1), (1, 1), (-1, -1) and (-1, 1), so the mesh becomes five
  // times as large.
  AddCopies(
      mesh,
      {distance, {distance.x, -distance.y}, {-distance.x, distance.y}, {-distance.x, -distance.y}});
}

}  // namespace engine
