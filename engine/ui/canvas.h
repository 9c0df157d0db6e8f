#pragma once

#include <vector>

#include "engine/maths/geometry.h"
#include "engine/scene/component.h"
#include "engine/type/enumeration.h"

namespace engine {

class Camera;
class Graphic;
class RectMask;

enum class RenderMode { ScreenSpaceOverlay = 0, ScreenSpaceCamera = 1, WorldSpace = 2 };
ENGINE_ENUMERATION(RenderMode, ScreenSpaceOverlay, ScreenSpaceCamera, WorldSpace);

// A graphic in a canvas's drawing list, with the fading and clipping that it inherits from the
// objects above it.
struct CanvasItem {
  const Graphic* graphic = nullptr;
  // The combined alpha of all canvas groups that affect the graphic.
  float groupAlpha = 1;
  // The mask that clips the graphic to a rectangle. Usually nullptr.
  const RectMask* clip = nullptr;
  // The number of Masks above the graphic in the tree.
  int maskDepth = 0;
  // Whether the graphic's object has a Mask, which clips everything below the object in the tree to
  // the graphic's shape.
  bool opensMask = false;
  bool showsMaskGraphic = true;
};

// Draws the user-interface elements below it in the tree. The outermost canvas (the root canvas)
// fills the screen or a camera's view. In WorldSpace mode, it has a place in the world instead.
class Canvas : public Component {
 public:
  static void Describe(TypeBuilder<Canvas>& type);

  RenderMode GetRenderMode() const { return renderMode_; }
  void SetRenderMode(RenderMode mode);
  const Ref<Camera>& GetWorldCamera() const { return worldCamera_; }
  void SetWorldCamera(const Ref<Camera>& camera);
  // The camera through which the player sees and touches the canvas. Empty for an overlay.
  Ref<Camera> GetEventCamera() const;
  // Whether the canvas is drawn after all cameras instead of by one of them. Its world coordinates
  // are then screen pixels.
  bool IsOverlay() const;

  // The number of pixels per unit of the canvas. Set by the CanvasScaler.
  float GetScaleFactor() const { return scaleFactor_; }
  void SetScaleFactor(float factor);
  float GetReferencePixelsPerUnit() const { return referencePixelsPerUnit_; }
  void SetReferencePixelsPerUnit(float pixels);
  // The area that the canvas fills, in pixels: the whole screen, or the camera's part of it.
  Rectangle GetPixelRectangle() const;

  bool IsPixelPerfect() const { return pixelPerfect_; }
  int GetSortingOrder() const { return sortingOrder_; }
  void SetSortingOrder(int order);
  // Whether a nested canvas is drawn separately, ordered by its sorting order, instead of at its
  // place in the tree.
  bool OverridesSorting() const { return overrideSorting_; }
  void SetOverridesSorting(bool overrides);

  bool IsRootCanvas() const;
  Ref<Canvas> GetRootCanvas() const;

  // Returns all active canvases in drawing order, except nested ones that the outer canvas draws.
  // Canvases with an event camera come first. Otherwise, the sorting order decides, then the order
  // of creation.
  static std::vector<Ref<Canvas>> FindAllInOrder();
  // Updates the layouts and meshes of all canvases now instead of at the end of the frame.
  static void ForceUpdateCanvases();

  // Returns what the canvas draws, including nested canvases that don't override their sorting. The
  // list is only rebuilt after the tree, its fading or its masking has changed.
  const std::vector<CanvasItem>& GetItems() const;
  // Makes the canvases above the object rebuild their lists of items. Call this when the object
  // appears, disappears or moves within the tree, or when its fading or masking changes.
  static void MarkItemsDirtyAbove(const SceneObject& object);

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnParentChanged() override;

 private:
  friend class Graphic;
  friend class UiRebuilds;
  // Fits the root canvas to the screen or to the camera's view. Cheap if nothing has changed.
  void FitToView();
  void NotifyTree() const;

  RenderMode renderMode_ = RenderMode::ScreenSpaceOverlay;
  Ref<Camera> worldCamera_;
  float planeDistance_ = 100;
  float scaleFactor_ = 1;
  // The scale factor at the last call of FitToView.
  float fittedScaleFactor_ = 1;
  float referencePixelsPerUnit_ = 100;
  bool pixelPerfect_ = false;
  int sortingOrder_ = 0;
  bool overrideSorting_ = false;
  mutable bool itemsDirty_ = true;
  // The combined alpha of the canvas groups above this canvas, as it is in `items_`.
  mutable float outerAlpha_ = 1;
  mutable std::vector<CanvasItem> items_;
};

}  // namespace engine
