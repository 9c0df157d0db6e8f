#pragma once

#include <glm/vec2.hpp>

#include "engine/maths/colour.h"
#include "engine/maths/geometry.h"
#include "engine/ui/canvas_renderer.h"
#include "engine/ui/rect_transform.h"

namespace engine {

class Camera;
class Canvas;
class UiRebuilds;

// What an element of the user interface shows. It fills the rectangle of its object's
// RectTransform, below a canvas.
//
// A change marks what it makes old; the rebuild of the frame brings just that up to date. Derived
// classes override PopulateMesh, and mark from their setters, after a real change only.
class Graphic : public CanvasRenderer {
 public:
  static void Describe(TypeBuilder<Graphic>& type);

  virtual Colour GetColour() const { return colour_; }
  virtual void SetColour(const Colour& colour);

  // On top of the finished mesh's colours, effects included: controls show their state by it.
  const Colour& GetTint() const { return tint_; }
  void SetTint(const Colour& tint);

  // The graphic's own material, else the default one.
  virtual Ref<Material> GetMaterial() const;
  virtual void SetMaterial(const Ref<Material>& material);
  // Empty for the plain material of the picture.
  virtual Ref<Material> GetDefaultMaterial() const { return {}; }
  // What is drawn with in the end.
  virtual Ref<Material> GetMaterialForRendering() const { return GetMaterial(); }
  virtual Ref<Texture> GetMainTexture() const;

  bool IsRaycastTarget() const { return raycastTarget_; }
  void SetRaycastTarget(bool isTarget) { raycastTarget_ = isTarget; }

  // The nearest one above; empty outside of a canvas.
  Ref<Canvas> GetCanvas() const;
  Ref<RectTransform> GetRectTransform() const;
  // In the element's own space; on whole pixels where the canvas asks for that.
  Rectangle GetPixelAdjustedRectangle() const;

  // Marks the layout, the mesh and the material.
  virtual void SetAllDirty();
  virtual void SetLayoutDirty();
  virtual void SetVerticesDirty();
  virtual void SetMaterialDirty();

  // Gives the element the size that its content has by itself.
  virtual void SetNativeSize() {}

  // Whether the graphic takes a touch at a point that lies within its rectangle. Filters on its
  // object and above it are asked, up to the canvas. Without a camera screen and world points are
  // the same.
  virtual bool Raycast(const glm::vec2& screenPoint, const Ref<Camera>& eventCamera) const;

  // A derived class calls these from its own hooks of the same name.
  void OnEnabled() override;
  void OnDisabled() override;
  void OnRectTransformChanged() override;
  void OnParentChanged() override;
  void OnCanvasHierarchyChanged() override;

 protected:
  // The mesh comes empty. A plain rectangle unless a class knows better.
  virtual void PopulateMesh(UiMesh& mesh);
  virtual void UpdateGeometry();
  virtual void UpdateMaterial();

  // The colour as it was authored, for classes that override GetColour.
  const Colour& GetOwnColour() const { return colour_; }
  const Ref<Material>& GetOwnMaterial() const { return material_; }

 private:
  friend class Canvas;
  friend class UiRebuilds;
  // Called once a frame at the most, after all layout.
  void Rebuild();
  // Has the canvas that lists the graphic, and those above the graphic now, list their items anew.
  void MarkItems() const;

  Colour colour_ = white;
  Colour tint_ = white;
  Ref<Material> material_;
  bool raycastTarget_ = true;
  bool verticesDirty_ = false;
  bool materialDirty_ = false;
  // The canvas whose items the graphic is among. It may no longer be above the graphic.
  mutable Ref<const Canvas> listedBy_;
  mutable Ref<Canvas> canvas_;
  mutable bool canvasKnown_ = false;
};

// Changes the finished mesh of the graphic on the same object: outlines, shadows.
class MeshEffect : public Component {
 public:
  ENGINE_BASES(MeshEffect, Component);
  virtual void ModifyMesh(UiMesh& mesh) = 0;
};

// Decides whether a touch within an element's rectangle counts, for this element and all below it.
class RaycastFilter {
 public:
  virtual ~RaycastFilter() = default;
  virtual bool IsRaycastLocationValid(const glm::vec2& screenPoint,
                                      const Ref<Camera>& eventCamera) const = 0;
};

}  // namespace engine
