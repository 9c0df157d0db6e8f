#include "engine/world/renderer.h"

#include <utility>

#include "engine/assets/instantiate.h"
#include "engine/base/object_heap.h"
#include "engine/base/services.h"
#include "engine/type/type_builder.h"

namespace engine {

namespace {

// Each leaves in its disabled hook, before it ends.
struct ActiveRenderers {
  std::vector<Renderer*> renderers;
};

}  // namespace

ENGINE_REGISTER_TYPE(MeshRenderer);
ENGINE_REGISTER_TYPE(SpriteRenderer);
ENGINE_REGISTER_TYPE(TextRenderer);

void Renderer::Describe(TypeBuilder<Renderer>& type) {
  type.Base<Component>();
  type.Member("material", &Renderer::sharedMaterial_);
  type.Member("sortingOrder", &Renderer::sortingOrder);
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

const std::vector<Renderer*>& Renderer::GetAllActive() {
  return GetService<ActiveRenderers>().renderers;
}

void Renderer::OnEnabled() {
  std::vector<Renderer*>& renderers = GetService<ActiveRenderers>().renderers;
  activeIndex_ = renderers.size();
  renderers.push_back(this);
}

void Renderer::OnDisabled() {
  std::vector<Renderer*>& renderers = GetService<ActiveRenderers>().renderers;
  renderers.back()->activeIndex_ = activeIndex_;
  renderers[activeIndex_] = renderers.back();
  renderers.pop_back();
}

void Renderer::OnDestroyed() {
  Destroy(std::exchange(ownMaterial_, nullptr));
}

void MeshRenderer::Describe(TypeBuilder<MeshRenderer>& type) {
  type.Base<Renderer>();
  type.Member("mesh", &MeshRenderer::mesh);
  type.Member("shape", &MeshRenderer::shape);
  type.Member("colour", &MeshRenderer::colour);
  type.Member("castsShadow", &MeshRenderer::castsShadow);
  type.Member("lightmapIndex", &MeshRenderer::lightmapIndex);
  type.Member("lightmapScaleOffset", &MeshRenderer::lightmapScaleOffset);
}

void SpriteRenderer::Describe(TypeBuilder<SpriteRenderer>& type) {
  type.Base<Renderer>();
  type.Member("sprite", &SpriteRenderer::sprite);
  type.Member("colour", &SpriteRenderer::colour);
  type.Member("flipX", &SpriteRenderer::flipX);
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
