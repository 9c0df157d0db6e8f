#include "engine/world/renderer.h"

#include <utility>

#include "engine/object/instantiate.h"
#include "engine/object/object_heap.h"
#include "engine/type/type_builder.h"

namespace engine {

ENGINE_REGISTER_TYPE(MeshRenderer);
ENGINE_REGISTER_TYPE(SpriteRenderer);
ENGINE_REGISTER_TYPE(TextRenderer);

void Renderer::Describe(TypeBuilder<Renderer>& type) {
  type.Base<Component>();
  type.Member("material", &Renderer::sharedMaterial_);
}

const Ref<Material>& Renderer::GetOwnMaterial() {
  if (!ownMaterial_ && sharedMaterial_) {
    ownMaterial_ = InstantiateAs(sharedMaterial_);
  }
  return ownMaterial_;
}

void Renderer::SetMaterial(const Ref<Material>& material) {
  sharedMaterial_ = material;
  Destroy(std::exchange(ownMaterial_, nullptr));
}

void Renderer::OnDestroyed() {
  Destroy(std::exchange(ownMaterial_, nullptr));
}

void MeshRenderer::Describe(TypeBuilder<MeshRenderer>& type) {
  type.Base<Renderer>();
  type.Member("lightmapIndex", &MeshRenderer::lightmapIndex);
  type.Member("lightmapScaleOffset", &MeshRenderer::lightmapScaleOffset);
}

void SpriteRenderer::Describe(TypeBuilder<SpriteRenderer>& type) {
  type.Base<Renderer>();
  type.Member("colour", &SpriteRenderer::colour);
}

void TextRenderer::Describe(TypeBuilder<TextRenderer>& type) {
  type.Base<Renderer>();
  type.Member("text", &TextRenderer::text);
  type.Member("colour", &TextRenderer::colour);
  type.Member("font", &TextRenderer::font);
  type.Member("fontSize", &TextRenderer::fontSize);
  type.Member("anchor", &TextRenderer::anchor);
  type.Member("richText", &TextRenderer::richText);
}

}  // namespace engine
