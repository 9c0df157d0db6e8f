#include "engine/ui/pointer/raycaster.h"

#include "engine/base/services.h"
#include "engine/type/type_builder.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "engine/ui/pointer/event_system.h"
#include "engine/ui/screen_points.h"

namespace engine {

ENGINE_REGISTER_TYPE(CanvasRaycaster);

namespace {

// Returns the canvas that draws the graphics of `canvas`. A nested canvas is drawn by the canvas
// around it, unless it overrides its sorting.
Ref<Canvas> FindDrawingCanvas(Ref<Canvas> canvas) {
  while (!canvas->OverridesSorting()) {
    const Ref<SceneObject> parent = canvas->GetSceneObject()->GetParent();
    const Ref<Canvas> outer = parent ? parent->GetComponentInParent<Canvas>() : nullptr;
    if (!outer) {
      break;
    }
    canvas = outer;
  }
  return canvas;
}

}  // namespace

void BaseRaycaster::OnEnabled() {
  GetService<EventSystems>().raycasters.emplace_back(this);
}

void BaseRaycaster::OnDisabled() {
  std::erase(GetService<EventSystems>().raycasters, Ref<BaseRaycaster>(this));
}

void CanvasRaycaster::Raycast(const PointerEventData& data, std::vector<RaycastResult>& results) {
  const Ref<Canvas> canvas = GetComponent<Canvas>();
  if (!canvas || !canvas->IsActiveAndEnabled() ||
      !canvas->GetPixelRectangle().Contains(data.position)) {
    return;
  }
  const Ref<Camera> camera = canvas->GetEventCamera();
  const Ref<Canvas> drawingCanvas = FindDrawingCanvas(canvas);
  // The items are in the order of drawing, so the last one is on top. Some of them may belong to
  // other canvases, which have their own raycasters.
  const std::vector<CanvasItem>& items = drawingCanvas->GetItems();
  for (std::size_t index = items.size(); index > 0; --index) {
    const Graphic& graphic = *items[index - 1].graphic;
    const Ref<RectTransform> element = graphic.GetRectTransform();
    if (graphic.IsRaycastTarget() && graphic.GetCanvas() == canvas && element &&
        ContainsScreenPoint(*element, data.position, camera) &&
        graphic.Raycast(data.position, camera)) {
      results.push_back({.object = graphic.GetSceneObject(),
                         .raycaster = this,
                         .isOverlay = !camera,
                         .sortingOrder = drawingCanvas->GetSortingOrder(),
                         .canvasId = drawingCanvas->GetInstanceId(),
                         .depth = static_cast<int>(index - 1)});
    }
  }
}

Ref<Camera> CanvasRaycaster::GetEventCamera() const {
  const Ref<Canvas> canvas = GetComponent<Canvas>();
  return canvas ? canvas->GetEventCamera() : nullptr;
}

}  // namespace engine
