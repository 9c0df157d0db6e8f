#include "engine/ui/canvas.h"

#include <algorithm>
#include <cmath>
#include <glm/trigonometric.hpp>

#include "engine/base/services.h"
#include "engine/platform/screen.h"
#include "engine/scene/frame_steps.h"
#include "engine/scene/hook_calls.h"
#include "engine/type/type_builder.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/rect_mask.h"
#include "engine/ui/ui_rebuilds.h"
#include "engine/world/camera.h"

namespace engine {

namespace {

// The effects that an object inherits from the objects above it in the tree.
struct Surroundings {
  float groupAlpha = 1;
  const RectMask* clip = nullptr;
  int maskDepth = 0;
};

// Adds the graphics of the object and of everything below it, in drawing order. `isCanvasRoot` is
// true for the object whose canvas draws the items.
void CollectItems(const SceneObject& object, Surroundings inherited, bool isCanvasRoot,
                  std::vector<CanvasItem>& items) {
  const Graphic* graphic = nullptr;
  const Mask* mask = nullptr;
  for (const Component* const component : object.GetComponents()) {
    if (!component->IsEnabled()) {
      // A disabled nested canvas hides its own object and everything below.
      if (!isCanvasRoot && dynamic_cast<const Canvas*>(component) != nullptr) {
        return;
      }
      continue;
    }
    if (const auto* const found = dynamic_cast<const Graphic*>(component)) {
      graphic = found;
    } else if (const auto* const group = dynamic_cast<const CanvasGroup*>(component)) {
      const float outerAlpha = group->IgnoresParentGroups() ? 1 : inherited.groupAlpha;
      inherited.groupAlpha = outerAlpha * group->GetAlpha();
    } else if (const auto* const clip = dynamic_cast<const RectMask*>(component)) {
      inherited.clip = clip;
    } else if (const auto* const found = dynamic_cast<const Mask*>(component)) {
      mask = found;
    } else if (const auto* const canvas = dynamic_cast<const Canvas*>(component)) {
      // A nested canvas that overrides its sorting is drawn separately, with its own list.
      if (!isCanvasRoot && canvas->OverridesSorting()) {
        return;
      }
    }
  }
  if (graphic != nullptr) {
    items.push_back({.graphic = graphic,
                     .groupAlpha = inherited.groupAlpha,
                     .clip = inherited.clip,
                     .maskDepth = inherited.maskDepth,
                     .opensMask = mask != nullptr,
                     .showsMaskGraphic = mask == nullptr || mask->ShowsMaskGraphic()});
    // The mask only affects the objects below.
    if (mask != nullptr) {
      ++inherited.maskDepth;
    }
  }
  for (std::size_t index = 0; index < object.GetChildCount(); ++index) {
    const Ref<SceneObject> child = object.GetChild(index);
    if (child->IsActiveSelf()) {
      constexpr bool isChildCanvasRoot = false;
      CollectItems(*child, inherited, isChildCanvasRoot, items);
    }
  }
}

}  // namespace

void Canvas::Describe(TypeBuilder<Canvas>& type) {
  type.Base<Component>();
  type.Property("renderMode", &Canvas::GetRenderMode, &Canvas::SetRenderMode);
  type.Property("worldCamera", &Canvas::GetWorldCamera, &Canvas::SetWorldCamera);
  ENGINE_MEMBERS(Canvas, planeDistance_);
  type.Property("scaleFactor", &Canvas::GetScaleFactor, &Canvas::SetScaleFactor);
  type.Property("referencePixelsPerUnit", &Canvas::GetReferencePixelsPerUnit,
                &Canvas::SetReferencePixelsPerUnit);
  ENGINE_MEMBERS(Canvas, pixelPerfect_);
  type.Property("sortingOrder", &Canvas::GetSortingOrder, &Canvas::SetSortingOrder);
  type.Property("overrideSorting", &Canvas::OverridesSorting, &Canvas::SetOverridesSorting);
}
ENGINE_REGISTER_TYPE(Canvas);

void Canvas::SetRenderMode(RenderMode mode) {
  renderMode_ = mode;
  FitToView();
}

void Canvas::SetWorldCamera(const Ref<Camera>& camera) {
  worldCamera_ = camera;
  FitToView();
}

bool Canvas::IsOverlay() const {
  return GetRootCanvas()->GetRenderMode() != RenderMode::WorldSpace && !GetEventCamera();
}

Ref<Camera> Canvas::GetEventCamera() const {
  const Ref<Canvas> root = GetRootCanvas();
  return root->renderMode_ == RenderMode::ScreenSpaceOverlay ? nullptr : root->worldCamera_;
}

void Canvas::SetScaleFactor(float factor) {
  scaleFactor_ = factor;
  // Call this even if the factor is the same, because the CanvasScaler also sets the factor when
  // only the screen size has changed.
  FitToView();
}

void Canvas::SetReferencePixelsPerUnit(float pixels) {
  if (referencePixelsPerUnit_ == pixels) {
    return;
  }
  referencePixelsPerUnit_ = pixels;
  // A canvas that is still being loaded notifies the tree later, in OnEnabled.
  if (HasBeenCreated()) {
    NotifyTree();
  }
}

Rectangle Canvas::GetPixelRectangle() const {
  const Ref<Camera> camera = GetEventCamera();
  if (camera) {
    return camera->GetPixelRectangle();
  }
  const Screen& screen = GetService<Screen>();
  return {0, 0, static_cast<float>(screen.width), static_cast<float>(screen.height)};
}

void Canvas::SetSortingOrder(int order) {
  sortingOrder_ = order;
}

void Canvas::SetOverridesSorting(bool overrides) {
  if (overrideSorting_ != overrides) {
    overrideSorting_ = overrides;
    MarkItemsDirtyAbove(*GetSceneObject());
  }
}

bool Canvas::IsRootCanvas() const {
  const Ref<SceneObject> parent = GetSceneObject()->GetParent();
  return !parent || !parent->GetComponentInParent<Canvas>();
}

Ref<Canvas> Canvas::GetRootCanvas() const {
  Ref<Canvas> root(const_cast<Canvas*>(this));
  for (Ref<SceneObject> parent = GetSceneObject()->GetParent(); parent;
       parent = parent->GetParent()) {
    if (const Ref<Canvas> canvas = parent->GetComponent<Canvas>()) {
      root = canvas;
    }
  }
  return root;
}

std::vector<Ref<Canvas>> Canvas::FindAllInOrder() {
  std::vector<Ref<Canvas>> canvases;
  for (const Ref<Canvas>& canvas : GetService<UiRebuilds>().canvases_) {
    // The outer canvas draws the nested ones that don't override their sorting.
    if (canvas && canvas->IsActiveAndEnabled() &&
        (canvas->overrideSorting_ || canvas->IsRootCanvas())) {
      canvases.push_back(canvas);
    }
  }
  std::ranges::stable_sort(canvases, {}, [](const Ref<Canvas>& canvas) {
    // Canvases with a camera come first, because false is less than true.
    const bool hasNoCamera = !canvas->GetEventCamera();
    return std::pair(hasNoCamera, canvas->sortingOrder_);
  });
  return canvases;
}

void Canvas::ForceUpdateCanvases() {
  GetService<FrameSteps>().Run(FrameStep::Canvases);
}

const std::vector<CanvasItem>& Canvas::GetItems() const {
  const SceneObject& object = *GetSceneObject();
  Surroundings inherited;
  if (const Ref<SceneObject> parent = object.GetParent()) {
    inherited.groupAlpha = CanvasGroup::GetAlphaAt(*parent);
  }
  // A group only marks the canvases above it, but also fades the separate ones below it.
  if (!itemsDirty_ && inherited.groupAlpha == outerAlpha_) {
    return items_;
  }
  itemsDirty_ = false;
  outerAlpha_ = inherited.groupAlpha;
  items_.clear();
  constexpr bool isCanvasRoot = true;
  CollectItems(object, inherited, isCanvasRoot, items_);
  // A graphic that disappears or gets a new parent makes the canvas that lists it rebuild its list.
  for (const CanvasItem& item : items_) {
    item.graphic->listedBy_ = Ref<const Canvas>(this);
  }
  return items_;
}

void Canvas::MarkItemsDirtyAbove(const SceneObject& object) {
  for (Ref<const SceneObject> at(&object); at; at = at->GetParent()) {
    for (Component* const component : at->GetComponents()) {
      if (auto* const canvas = dynamic_cast<Canvas*>(component)) {
        canvas->itemsDirty_ = true;
      }
    }
  }
}

void Canvas::OnCreated() {
  GetService<UiRebuilds>().canvases_.push_back(Ref<Canvas>(this));
}

void Canvas::OnEnabled() {
  MarkItemsDirtyAbove(*GetSceneObject());
  FitToView();
  NotifyTree();
}

void Canvas::OnDisabled() {
  MarkItemsDirtyAbove(*GetSceneObject());
  NotifyTree();
}

void Canvas::NotifyTree() const {
  CallHookInTree(*GetSceneObject(), CanvasHierarchyHook,
                 [](Component& component) { component.OnCanvasHierarchyChanged(); });
}

void Canvas::OnParentChanged() {
  MarkItemsDirtyAbove(*GetSceneObject());
  FitToView();
}

void Canvas::FitToView() {
  const Ref<SceneObject>& object = GetSceneObject();
  const Ref<RectTransform> element = GetTransform().As<RectTransform>();
  if (!object || !element || scaleFactor_ <= 0 || !IsActiveAndEnabled() || !IsRootCanvas() ||
      renderMode_ == RenderMode::WorldSpace) {
    return;
  }
  // The world coordinates of an overlay are screen pixels. With a camera, the canvas is placed in
  // front of it, at a size that fills its view.
  const Rectangle view = GetPixelRectangle();
  glm::vec3 position(view.Centre(), 0);
  glm::quat rotation(1, 0, 0, 0);
  float pixelSize = 1;
  if (const Ref<Camera> camera = GetEventCamera()) {
    const Ref<Transform> eye = camera->GetTransform();
    rotation = eye->GetRotation();
    position = eye->GetPosition() + eye->GetForward() * planeDistance_;
    pixelSize = 2 * camera->GetHalfHeight(planeDistance_) / view.height;
  }
  const glm::vec2 size = view.Size() / scaleFactor_;
  const glm::vec3 scale(pixelSize * scaleFactor_);
  const bool isResized = element->GetSizeDelta() != size || fittedScaleFactor_ != scaleFactor_;
  fittedScaleFactor_ = scaleFactor_;
  element->SetSizeDelta(size);
  element->SetPivot(glm::vec2(0.5f));
  // Only call these setters if the value has changed, because they always update the whole tree
  // below.
  if (element->GetLocalScale() != scale) {
    element->SetLocalScale(scale);
  }
  if (element->GetLocalRotation() != rotation) {
    element->SetLocalRotation(rotation);
  }
  if (element->GetLocalPosition() != position) {
    element->SetLocalPosition(position);
  }
  if (isResized) {
    // Notify even the elements that keep their size, because they may depend on the screen size or
    // on the scale factor.
    NotifyTree();
  }
}

}  // namespace engine
