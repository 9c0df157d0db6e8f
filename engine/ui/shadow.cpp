#include "engine/ui/shadow.h"

#include <algorithm>

#include "engine/type/type_builder.h"

namespace engine {

void Shadow::Describe(TypeBuilder<Shadow>& type) {
  type.Base<MeshEffect>();
  const auto add = [&type]<typename Value>(const char* name, Value Shadow::*member) {
    type.Property(
        name, [member](const Shadow& shadow) { return shadow.*member; },
        [member](Shadow& shadow, const Value& value) { shadow.Change(shadow.*member, value); });
  };
  add("effectColour", &Shadow::effectColour_);
  add("effectDistance", &Shadow::effectDistance_);
  add("useGraphicAlpha", &Shadow::useGraphicAlpha_);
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
  std::copy_n(mesh.indices.begin(), indexCount,
              mesh.indices.end() - static_cast<std::ptrdiff_t>(indexCount));
  const ByteColour colour = ToBytes(effectColour_);
  std::size_t at = 0;
  for (const glm::vec2& offset : offsets) {
    const std::uint32_t shift = static_cast<std::uint32_t>(mesh.vertices.size());
    for (std::size_t index = 0; index < vertexCount; ++index) {
      UiVertex vertex = mesh.vertices[index];
      vertex.position += glm::vec3(offset, 0);
      const std::uint8_t graphicAlpha = vertex.colour.alpha;
      vertex.colour = colour;
      if (useGraphicAlpha_) {
        vertex.colour.alpha = static_cast<std::uint8_t>(colour.alpha * graphicAlpha / 255);
      }
      mesh.vertices.push_back(vertex);
    }
    for (std::size_t index = 0; index < indexCount; ++index, ++at) {
      mesh.indices[at] = mesh.indices[mesh.indices.size() - indexCount + index] + shift;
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
  const glm::vec2& distance = GetEffectDistance();
  AddCopies(
      mesh,
      {distance, {distance.x, -distance.y}, {-distance.x, distance.y}, {-distance.x, -distance.y}});
}

}  // namespace engine
