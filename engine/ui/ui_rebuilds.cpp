#include "engine/ui/ui_rebuilds.h"

#include <algorithm>
#include <utility>

#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/scene/frame_steps.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "engine/ui/layout_cast.h"
#include "engine/ui/layout_element_interface.h"

namespace engine {

namespace {

// Limits the number of passes, because a layout that changes itself again and again would never
// end.
constexpr int maxPasses = 8;

template <typename Interface>
bool HasEnabled(const SceneObject& object) {
  for (Component* const component : object.GetComponents()) {
    if (component->IsEnabled() && LayoutCast<Interface>(component) != nullptr) {
      return true;
    }
  }
  return false;
}

// Whether the object places the elements below it, instead of only its own element.
bool IsLayoutGroup(const SceneObject& object) {
  for (Component* const component : object.GetComponents()) {
    if (component->IsEnabled() && LayoutCast<ILayoutController>(component) != nullptr &&
        LayoutCast<ILayoutSelfController>(component) == nullptr) {
      return true;
    }
  }
  return false;
}

template <typename Function>
void VisitActiveChildren(const SceneObject& object, const Function& visit) {
  for (std::size_t index = 0; index < object.GetChildCount(); ++index) {
    const Ref<SceneObject> child = object.GetChild(index);
    if (child->IsActiveSelf()) {
      visit(*child);
    }
  }
}

// Calls the method on all elements of a layout, children before their parents.
void CalculateInput(const SceneObject& object, void (ILayoutElement::*calculate)()) {
  if (!HasEnabled<ILayoutElement>(object) && !IsLayoutGroup(object)) {
    return;
  }
  VisitActiveChildren(object, [&](const SceneObject& child) { CalculateInput(child, calculate); });
  for (Component* const component : object.GetComponents()) {
    ILayoutElement* const element = LayoutCast<ILayoutElement>(component);
    if (element != nullptr && component->IsEnabled()) {
      CatchAndLog(component, [&] { (element->*calculate)(); });
    }
  }
}

// Calls the method on all elements of a layout, parents before their children. On each object,
// components that resize or move the object come before those that place its children.
void SetLayout(const SceneObject& object, void (ILayoutController::*set)()) {
  if (!HasEnabled<ILayoutController>(object)) {
    return;
  }
  const std::vector<Component*>& components = object.GetComponents();
  for (const bool callsSelfControllers : {true, false}) {
    // Use an index instead of an iterator, because a change of size may cause other code to add
    // components.
    for (std::size_t index = 0; index < components.size(); ++index) {
      Component* const component = components[index];
      ILayoutController* const controller = LayoutCast<ILayoutController>(component);
      if (controller == nullptr || !component->IsEnabled()) {
        continue;
      }
      const bool isSelfController = LayoutCast<ILayoutSelfController>(component) != nullptr;
      if (isSelfController == callsSelfControllers) {
        CatchAndLog(component, [&] { (controller->*set)(); });
      }
    }
  }
  VisitActiveChildren(object, [&](const SceneObject& child) { SetLayout(child, set); });
}

}  // namespace

UiRebuilds::UiRebuilds() {
  GetService<FrameSteps>().Add(FrameStep::Canvases, [this] { Run(); });
}

void UiRebuilds::MarkLayoutDirty(const Ref<RectTransform>& element) {
  if (!element) {
    return;
  }
  Ref<SceneObject> outermost = element->GetSceneObject();
  for (Ref<SceneObject> parent = outermost->GetParent(); parent && IsLayoutGroup(*parent);
       parent = parent->GetParent()) {
    outermost = parent;
  }
  // Nothing would change if no component calculates a layout.
  if (!HasEnabled<ILayoutController>(*outermost)) {
    return;
  }
  const Ref<RectTransform> root = outermost->GetTransform().As<RectTransform>();
  if (root && std::find(layouts_.begin(), layouts_.end(), root) == layouts_.end()) {
    layouts_.push_back(root);
  }
}

void UiRebuilds::MarkGraphicDirty(Graphic& graphic) {
  // A graphic with one of these flags is already in the list.
  if (!graphic.verticesDirty_ && !graphic.materialDirty_) {
    graphics_.push_back(Ref<Graphic>(&graphic));
  }
}

void UiRebuilds::RebuildLayoutNow(const Ref<RectTransform>& element) {
  if (!element) {
    return;
  }
  const bool wasRebuilding = std::exchange(rebuildingLayout_, true);
  const SceneObject& object = *element->GetSceneObject();
  // Set all widths first, because heights can depend on them, for example if a text wraps.
  CalculateInput(object, &ILayoutElement::CalculateLayoutInputHorizontal);
  SetLayout(object, &ILayoutController::SetLayoutHorizontal);
  CalculateInput(object, &ILayoutElement::CalculateLayoutInputVertical);
  SetLayout(object, &ILayoutController::SetLayoutVertical);
  rebuildingLayout_ = wasRebuilding;
}

void UiRebuilds::Run() {
  std::erase_if(canvases_, [](const Ref<Canvas>& canvas) { return !canvas; });
  // Use an index instead of an iterator, because a resized canvas may cause other code to create
  // more canvases.
  for (std::size_t index = 0; index < canvases_.size(); ++index) {
    canvases_[index]->FitToView();
  }
  // Anything that is still dirty after the last pass is updated in the next frame.
  for (int pass = 0; pass < maxPasses && !(layouts_.empty() && graphics_.empty()); ++pass) {
    // Take over the list, because the updates may mark more elements as dirty.
    currentLayouts_.swap(layouts_);
    for (const Ref<RectTransform>& layout : currentLayouts_) {
      if (layout && layout->GetSceneObject()->IsActiveInHierarchy()) {
        RebuildLayoutNow(layout);
      }
    }
    currentLayouts_.clear();
    // If that has changed other layouts, update them first. They may resize graphics.
    if (!layouts_.empty()) {
      continue;
    }
    currentGraphics_.swap(graphics_);
    for (const Ref<Graphic>& graphic : currentGraphics_) {
      if (!graphic) {
        continue;
      }
      if (graphic->IsActiveAndEnabled()) {
        CatchAndLog(graphic, [&graphic] { graphic->Rebuild(); });
      } else {
        // OnDisabled clears these flags, but isn't called if the graphic has never been enabled.
        graphic->verticesDirty_ = false;
        graphic->materialDirty_ = false;
      }
    }
    currentGraphics_.clear();
  }
}

}  // namespace engine
