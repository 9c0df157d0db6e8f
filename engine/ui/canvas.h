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

// One entry of what a canvas shows, in the order of drawing.
struct CanvasItem {
  const Graphic* graphic = nullptr;
  // Of the canvas groups above.
  float groupAlpha = 1;
  // Nothing outside of its clip rectangle is seen; none for most.
  const RectMask* clip = nullptr;
  // How many masks surround the graphic. Where `opensMask` is set the graphic's own shape is the
  // next mask, until an entry of a lower depth comes.
  int maskDepth = 0;
  bool opensMask = false;
  bool showsMaskGraphic = true;
};

// The ground of a tree of user-interface elements. The outermost canvas of a tree is its root: it
// gives the tree its place and scale, either over the whole screen or in front of a camera; in the
// world it stays where its object is. World points of an overlay canvas are pixels of the screen.
//
// A canvas further in draws at its place in the tree, or with an order of its own.
class Canvas : public Component {
 public:
  static void Describe(TypeBuilder<Canvas>& type);

  RenderMode GetRenderMode() const { return renderMode_; }
  void SetRenderMode(RenderMode mode);
  const Ref<Camera>& GetWorldCamera() const { return worldCamera_; }
  void SetWorldCamera(const Ref<Camera>& camera);
  // The camera through which touches are seen; empty for an overlay.
  Ref<Camera> GetEventCamera() const;
  // Drawn after all cameras, not by one.
  bool IsOverScreen() const;

  // How many pixels one unit of the canvas has; set by the scaler.
  float GetScaleFactor() const { return scaleFactor_; }
  void SetScaleFactor(float factor);
  float GetReferencePixelsPerUnit() const { return referencePixelsPerUnit_; }
  void SetReferencePixelsPerUnit(float pixels);
  // The screen, or the camera's part of it, in pixels.
  Rectangle GetPixelRectangle() const;

  bool IsPixelPerfect() const { return pixelPerfect_; }
  int GetSortingOrder() const { return sortingOrder_; }
  void SetSortingOrder(int order);
  bool OverridesSorting() const { return overrideSorting_; }
  void SetOverridesSorting(bool overrides);

  bool IsRootCanvas() const;
  Ref<Canvas> GetRootCanvas() const;

  // All active root canvases and those with an order of their own, in the order of drawing: world
  // and camera canvases behind overlays, then by order, then by their creation.
  static std::vector<Ref<Canvas>> FindAllInOrder();
  // Layout and meshes of all canvases, at once instead of at the end of the frame.
  static void ForceUpdateCanvases();

  // What the canvas draws, canvases further in included that have no order of their own. Worked out
  // anew only after the tree has changed.
  const std::vector<CanvasItem>& GetItems() const;
  // Told by whatever comes, goes, moves within the tree, fades or masks: the canvases above it list
  // their items anew.
  static void MarkItemsAbove(const SceneObject& object);

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnParentChanged() override;

 private:
  friend class Graphic;
  friend class UiRebuilds;
  // Fits the root's element to the screen or the camera's view. Cheap when nothing changed.
  void FitToView();
  void AnnounceInTree() const;

  RenderMode renderMode_ = RenderMode::ScreenSpaceOverlay;
  Ref<Camera> worldCamera_;
  float planeDistance_ = 100;
  float scaleFactor_ = 1;
  // With which its elements were placed last.
  float fittedScaleFactor_ = 1;
  float referencePixelsPerUnit_ = 100;
  bool pixelPerfect_ = false;
  int sortingOrder_ = 0;
  bool overrideSorting_ = false;
  mutable bool itemsDirty_ = true;
  mutable std::vector<CanvasItem> items_;
};

}  // namespace engine
