#include "engine/ui/graphic.h"

#include <cmath>
#include <utility>

#include "engine/base/services.h"
#include "engine/type/type_builder.h"
#include "engine/ui/canvas.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/pixel_size.h"
#include "engine/ui/ui_rebuilds.h"

namespace engine {

namespace {

void MultiplyColours(UiMesh& mesh, const Colour& tint) {
  for (UiVertex& vertex : mesh.vertices) {
    const Colour colour = FromBytes(vertex.colour);
    vertex.colour = ToBytes({colour.red * tint.red, colour.green * tint.green,
                             colour.blue * tint.blue, colour.alpha * tint.alpha});
  }
}

}  // namespace

void Graphic::Describe(TypeBuilder<Graphic>& type) {
  type.Base<CanvasRenderer>();
  type.Property("colour", &Graphic::GetOwnColour,
                [](Graphic& graphic, const Colour& colour) { graphic.SetColour(colour); });
  type.Property(
      "material", &Graphic::GetOwnMaterial,
      [](Graphic& graphic, const Ref<Material>& material) { graphic.SetMaterial(material); });
  ENGINE_MEMBERS(Graphic, raycastTarget_);
}

void Graphic::SetColour(const Colour& colour) {
  if (colour_ != colour) {
    colour_ = colour;
    SetVerticesDirty();
  }
}

void Graphic::SetTint(const Colour& tint) {
  if (tint_ != tint) {
    tint_ = tint;
    SetVerticesDirty();
  }
}

Ref<Material> Graphic::GetMaterial() const {
  return material_ ? material_ : GetDefaultMaterial();
}

void Graphic::SetMaterial(const Ref<Material>& material) {
  if (material_ != material) {
    material_ = material;
    SetMaterialDirty();
  }
}

Ref<Texture> Graphic::GetMainTexture() const {
  return Texture::GetWhite();
}

Ref<Canvas> Graphic::GetCanvas() const {
  if (!canvasCached_) {
    canvas_ = GetSceneObject()->GetComponentInParent<Canvas>();
    canvasCached_ = true;
  }
  return canvas_;
}

Ref<RectTransform> Graphic::GetRectTransform() const {
  return GetTransform().As<RectTransform>();
}

Rectangle Graphic::GetPixelAdjustedRectangle() const {
  const Ref<RectTransform> element = GetRectTransform();
  if (!element) {
    return {};
  }
  const Rectangle& rectangle = element->GetRectangle();
  const Ref<Canvas> canvas = GetCanvas();
  if (!canvas || !canvas->IsPixelPerfect()) {
    return rectangle;
  }
  const float pixel = GetPixelSize(*this);
  if (pixel <= 0) {
    return rectangle;
  }
  const auto round = [pixel](float value) { return std::round(value / pixel) * pixel; };
  return Rectangle::FromEdges(round(rectangle.x), round(rectangle.y), round(rectangle.MaxX()),
                              round(rectangle.MaxY()));
}

void Graphic::SetAllDirty() {
  SetLayoutDirty();
  SetVerticesDirty();
  SetMaterialDirty();
}

void Graphic::SetLayoutDirty() {
  if (IsActiveAndEnabled()) {
    GetService<UiRebuilds>().MarkLayoutDirty(GetRectTransform());
  }
}

void Graphic::SetVerticesDirty() {
  if (IsActiveAndEnabled() && !verticesDirty_) {
    // Set the flag afterwards, because MarkGraphicDirty ignores graphics that already have one.
    GetService<UiRebuilds>().MarkGraphicDirty(*this);
    verticesDirty_ = true;
  }
}

void Graphic::SetMaterialDirty() {
  if (IsActiveAndEnabled() && !materialDirty_) {
    // Set the flag afterwards, because MarkGraphicDirty ignores graphics that already have one.
    GetService<UiRebuilds>().MarkGraphicDirty(*this);
    materialDirty_ = true;
  }
}

bool Graphic::Raycast(const glm::vec2& screenPoint, const Ref<Camera>& eventCamera) const {
  if (!IsActiveAndEnabled()) {
    return false;
  }
  // Ask the filters on this object and on all objects above. Canvas groups count as filters until
  // one of them ignores the groups above it.
  bool groupsApply = true;
  for (Ref<SceneObject> object = GetSceneObject(); object; object = object->GetParent()) {
    // These only affect the objects above, so ask all components of this object first.
    bool ignoresParentGroups = false;
    bool overridesSorting = false;
    for (const Component* const component : object->GetComponents()) {
      if (!component->IsEnabled()) {
        continue;
      }
      const auto* const group = dynamic_cast<const CanvasGroup*>(component);
      if (group != nullptr && !groupsApply) {
        continue;
      }
      const auto* const filter = dynamic_cast<const RaycastFilter*>(component);
      if (filter != nullptr && !filter->IsRaycastLocationValid(screenPoint, eventCamera)) {
        return false;
      }
      ignoresParentGroups |= group != nullptr && group->IgnoresParentGroups();
      const auto* const canvas = dynamic_cast<const Canvas*>(component);
      overridesSorting |= canvas != nullptr && canvas->OverridesSorting();
    }
    // Outer masks and groups don't affect a canvas that overrides its sorting.
    if (overridesSorting) {
      return true;
    }
    groupsApply = groupsApply && !ignoresParentGroups;
  }
  return true;
}

void Graphic::OnEnabled() {
  canvasCached_ = false;
  MarkItemsDirty();
  SetAllDirty();
}

void Graphic::OnDisabled() {
  // Clear the flags, so that a pending rebuild skips the graphic. OnEnabled marks everything again.
  verticesDirty_ = false;
  materialDirty_ = false;
  MarkItemsDirty();
  GetService<UiRebuilds>().MarkLayoutDirty(GetRectTransform());
}

void Graphic::OnRectTransformChanged() {
  SetVerticesDirty();
  // A layout that has just resized this element doesn't have to run again.
  if (!GetService<UiRebuilds>().IsRebuildingLayout()) {
    SetLayoutDirty();
  }
}

void Graphic::OnParentChanged() {
  canvasCached_ = false;
  MarkItemsDirty();
  SetAllDirty();
}

void Graphic::OnCanvasHierarchyChanged() {
  canvasCached_ = false;
  SetAllDirty();
}

void Graphic::PopulateMesh(UiMesh& mesh) {
  const Rectangle area = GetPixelAdjustedRectangle();
  mesh.AddQuad(area.Min(), area.Max(), ToBytes(GetColour()), {0, 0}, {1, 1});
}

void Graphic::UpdateGeometry() {
  mesh_.Clear();
  // The size is negative if the margins leave no room for the element. Nothing is drawn then.
  const Ref<RectTransform> element = GetRectTransform();
  if (element && element->GetRectangle().width >= 0 && element->GetRectangle().height >= 0) {
    PopulateMesh(mesh_);
    for (Component* const component : GetSceneObject()->GetComponents()) {
      auto* const effect = dynamic_cast<MeshEffect*>(component);
      if (effect != nullptr && effect->IsActiveAndEnabled()) {
        effect->ModifyMesh(mesh_);
      }
    }
    if (tint_ != white) {
      MultiplyColours(mesh_, tint_);
    }
  }
  ++meshVersion_;
}

void Graphic::UpdateMaterial() {
  renderedMaterial_ = GetMaterialForRendering();
  renderedTexture_ = GetMainTexture();
}

void Graphic::MarkItemsDirty() const {
  if (listedBy_) {
    listedBy_->itemsDirty_ = true;
  }
  Canvas::MarkItemsDirtyAbove(*GetSceneObject());
}

void Graphic::Rebuild() {
  // Clear both flags before the update, because the update may mark the graphic dirty again for the
  // next pass.
  const bool updatesVertices = std::exchange(verticesDirty_, false);
  const bool updatesMaterial = std::exchange(materialDirty_, false);
  if (updatesVertices) {
    UpdateGeometry();
  }
  if (updatesMaterial) {
    UpdateMaterial();
  }
}

}  // namespace engine
