/*
 * Keeps a shared list of the enabled renderers and looks after their materials and bounds.
 * Enabling a renderer appends it to the list and disabling it takes it out, so the order changes
 * over time. A renderer draws with the shared material until GetOwnMaterial makes a copy, which
 * lasts until SetMaterial or OnDestroyed destroys it.
 */
#include "engine/world/renderer.h"

#include <utility>

#include "engine/assets/instantiate.h"
#include "engine/base/object_heap.h"
#include "engine/base/services.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"

namespace engine {

namespace {

// Renderers remove themselves in OnDisabled, so these pointers are always valid.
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
  ENGINE_MEMBERS(Renderer, sortingOrder);
}

const Ref<Material>& Renderer::GetOwnMaterial() {
  // After SetMaterial, the next call copies the new shared material. Without either material, the
  // result is empty.
  if (!ownMaterial_ && sharedMaterial_) {
    ownMaterial_ = InstantiateAs(sharedMaterial_);
  }
  return ownMaterial_;
}

void Renderer::SetMaterial(const Ref<Material>& material) {
  sharedMaterial_ = material;
  // The exchange empties the field, so GetMaterial falls back to the new shared material.
  Destroy(std::exchange(ownMaterial_, nullptr));
}

const std::vector<Renderer*>& Renderer::GetAllActive() {
  return GetService<ActiveRenderers>().renderers;
}

Bounds Renderer::GetBounds() const {
  return {GetTransform()->GetPosition(), glm::vec3(0)};
}

void Renderer::OnEnabled() {
  std::vector<Renderer*>& renderers = GetService<ActiveRenderers>().renderers;
  activeIndex_ = renderers.size();
  renderers.push_back(this);
}

void Renderer::OnDisabled() {
  std::vector<Renderer*>& renderers = GetService<ActiveRenderers>().renderers;
  // Replace this renderer with the last one, because erasing from the middle of a long list is
  // slow.
  renderers.back()->activeIndex_ = activeIndex_;
  // With A, B and C in the list, removing A leaves C, B, and C's index becomes 0. If this renderer
  // is the last one, it replaces itself and is then popped.
  renderers[activeIndex_] = renderers.back();
  renderers.pop_back();
}

void Renderer::OnDestroyed() {
  Destroy(std::exchange(ownMaterial_, nullptr));
}

void MeshRenderer::Describe(TypeBuilder<MeshRenderer>& type) {
  type.Base<Renderer>();
  ENGINE_MEMBERS(MeshRenderer, mesh, shape, colour, castsShadow, lightmapIndex,
                 lightmapScaleOffset);
}

Bounds MeshRenderer::GetBounds() const {
  const Ref<Mesh> shown = GetShownMesh();
  return shown ? shown->GetBounds().Transform(GetTransform()->GetLocalToWorld())
               : Renderer::GetBounds();
}

void SpriteRenderer::Describe(TypeBuilder<SpriteRenderer>& type) {
  type.Base<Renderer>();
  ENGINE_MEMBERS(SpriteRenderer, sprite, colour, flipX);
}

Bounds SpriteRenderer::GetBounds() const {
  if (!sprite) {
    return Renderer::GetBounds();
  }
  const glm::vec2 size = sprite->GetSize() / sprite->GetPixelsPerUnit();
  // The centre relative to the pivot. With a size of 2 x 1 units and the pivot at (0, 0), it is
  // (1, 0.5), and flipX mirrors it to (-1, 0.5).
  const glm::vec2 centre = (0.5f - sprite->GetPivot()) * size;
  return Bounds{{flipX ? -centre.x : centre.x, centre.y, 0}, glm::vec3(size / 2.0f, 0)}.Transform(
      GetTransform()->GetLocalToWorld());
}

void TextRenderer::Describe(TypeBuilder<TextRenderer>& type) {
  type.Base<Renderer>();
  ENGINE_MEMBERS(TextRenderer, text, colour, font, fontSize, room, anchor, richText);
}

}  // namespace engine
