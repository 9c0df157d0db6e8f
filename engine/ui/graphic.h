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

// The base of everything that is drawn in the user interface. A graphic fills the rectangle of its
// object's RectTransform and needs a canvas above it. Derived classes override PopulateMesh.
class Graphic : public CanvasRenderer {
 public:
  static void Describe(TypeBuilder<Graphic>& type);

  virtual Colour GetColour() const { return colour_; }
  virtual void SetColour(const Colour& colour);

  // A colour that is multiplied with all colours of the finished mesh, including its shadows and
  // outlines. Controls use it to show their state, for example while they are pressed.
  const Colour& GetTint() const { return tint_; }
  void SetTint(const Colour& tint);

  // Returns the graphic's own material, or the default material if it has none.
  virtual Ref<Material> GetMaterial() const;
  virtual void SetMaterial(const Ref<Material>& material);
  // The material for graphics that have none of their own. If empty, they are drawn with their
  // texture and vertex colours only.
  virtual Ref<Material> GetDefaultMaterial() const { return {}; }
  // The material that the graphic is drawn with.
  virtual Ref<Material> GetMaterialForRendering() const { return GetMaterial(); }
  virtual Ref<Texture> GetMainTexture() const;

  bool IsRaycastTarget() const { return raycastTarget_; }
  void SetRaycastTarget(bool isTarget) { raycastTarget_ = isTarget; }

  // The nearest canvas above. Empty if there is none.
  Ref<Canvas> GetCanvas() const;
  Ref<RectTransform> GetRectTransform() const;
  // The rectangle in the element's own space, rounded to whole pixels if the canvas is
  // pixel-perfect.
  Rectangle GetPixelAdjustedRectangle() const;

  // These mark the layout, the mesh or the material for a rebuild at the end of the frame. Call
  // them in a setter if the value has really changed.
  virtual void SetAllDirty();
  virtual void SetLayoutDirty();
  virtual void SetVerticesDirty();
  virtual void SetMaterialDirty();

  // Resizes the element to the natural size of its content.
  virtual void SetNativeSize() {}

  // Whether the graphic accepts a touch at a point within its rectangle. The RaycastFilters on its
  // object and on the objects above it can reject the touch. For an overlay canvas, `eventCamera`
  // is empty.
  virtual bool Raycast(const glm::vec2& screenPoint, const Ref<Camera>& eventCamera) const;

  // An override must call the base class's method.
  void OnEnabled() override;
  void OnDisabled() override;
  void OnRectTransformChanged() override;
  void OnParentChanged() override;
  void OnCanvasHierarchyChanged() override;

 protected:
  // Fills the empty mesh, by default with a plain rectangle.
  virtual void PopulateMesh(UiMesh& mesh);
  virtual void UpdateGeometry();
  virtual void UpdateMaterial();

  // The colour from SetColour. In some derived classes, GetColour returns a different colour.
  const Colour& GetOwnColour() const { return colour_; }
  const Ref<Material>& GetOwnMaterial() const { return material_; }

 private:
  friend class Canvas;
  friend class UiRebuilds;
  // Updates the mesh and the material if they are marked as dirty. Called after all layouts have
  // been updated.
  void Rebuild();
  // Makes canvases rebuild the lists of graphics that they draw. After the graphic has moved to
  // another canvas, this affects both the old and the new one.
  void MarkItemsDirty() const;

  Colour colour_ = white;
  Colour tint_ = white;
  Ref<Material> material_;
  bool raycastTarget_ = true;
  bool verticesDirty_ = false;
  bool materialDirty_ = false;
  // The canvas that has the graphic in its list of items. If the graphic has just been moved to
  // another parent, this is still the old canvas.
  mutable Ref<const Canvas> listedBy_;
  mutable Ref<Canvas> canvas_;
  mutable bool canvasCached_ = false;
};

// Changes the finished mesh of the graphic on the same object, for example to add an outline.
class MeshEffect : public Component {
 public:
  ENGINE_BASES(MeshEffect, Component);
  virtual void ModifyMesh(UiMesh& mesh) = 0;
};

// Can reject touches on an element and on everything below it in the tree, for example outside of a
// mask.
class RaycastFilter {
 public:
  virtual ~RaycastFilter() = default;
  virtual bool IsRaycastLocationValid(const glm::vec2& screenPoint,
                                      const Ref<Camera>& eventCamera) const = 0;
};

}  // namespace engine
