#include "engine/ui/layout/layout_group.h"

#include "engine/base/services.h"
#include "engine/type/type_builder.h"
#include "engine/ui/layout_cast.h"
#include "engine/ui/ui_rebuilds.h"

namespace engine {

namespace {

// Returns false if the object has components that can keep it out of the layout, and all of them
// do.
bool TakesPartInLayout(const SceneObject& object) {
  bool isIgnored = false;
  for (Component* const component : object.GetComponents()) {
    if (const ILayoutIgnorer* const ignorer = LayoutCast<ILayoutIgnorer>(component)) {
      if (!ignorer->IgnoresLayout()) {
        return true;
      }
      isIgnored = true;
    }
  }
  return !isIgnored;
}

}  // namespace

void Padding::Describe(TypeBuilder<Padding>& type) {
  ENGINE_MEMBERS(Padding, left, right, top, bottom);
}

void LayoutGroup::Describe(TypeBuilder<LayoutGroup>& type) {
  type.Base<LayoutComponent>();
  type.Base<ILayoutElement>();
  type.Base<ILayoutController>();
  AddMember(type, "padding", &LayoutGroup::padding_);
  AddMember(type, "childAlignment", &LayoutGroup::childAlignment_);
}

void LayoutGroup::CalculateLayoutInputHorizontal() {
  // This is the first step of each rebuild. The later steps use the same list of children.
  children_.clear();
  const SceneObject& object = *GetSceneObject();
  for (std::size_t index = 0; index < object.GetChildCount(); ++index) {
    const Ref<SceneObject> child = object.GetChild(index);
    if (!child->IsActiveSelf() || !TakesPartInLayout(*child)) {
      continue;
    }
    if (const Ref<RectTransform> element = child->GetTransform().As<RectTransform>()) {
      children_.push_back(element);
    }
  }
}

void LayoutGroup::OnRectTransformChanged() {
  // Ignore changes during a rebuild, because they come from the layout group above, which lays out
  // this group next anyway.
  if (!GetService<UiRebuilds>().IsRebuildingLayout()) {
    MarkLayoutDirty();
  }
}

void LayoutGroup::OnChildrenChanged() {
  MarkLayoutDirty();
}

float LayoutGroup::GetSize(LayoutAxis axis) const {
  return GetRectTransform()->GetRectangle().Size()[static_cast<int>(axis)];
}

float LayoutGroup::GetAlignment(LayoutAxis axis) const {
  return axis == LayoutAxis::Horizontal ? GetFractionOnLeft(childAlignment_)
                                        : GetFractionAbove(childAlignment_);
}

float LayoutGroup::GetStartOffset(LayoutAxis axis, float contentSize) const {
  const float surplus = GetSize(axis) - contentSize - padding_.GetSum(axis);
  return padding_.GetStart(axis) + surplus * GetAlignment(axis);
}

void LayoutGroup::PlaceChild(RectTransform& child, LayoutAxis axis, float position, float size,
                             float scale) {
  // Scaling the child around its pivot moves its edge. Move the child back by the same distance.
  const bool isHorizontal = axis == LayoutAxis::Horizontal;
  const float fromEdgeToPivot = isHorizontal ? child.GetPivot().x : 1 - child.GetPivot().y;
  child.SetInsetAndSizeFromParentEdge(isHorizontal ? RectangleEdge::Left : RectangleEdge::Top,
                                      position + size * fromEdgeToPivot * (scale - 1), size);
}

}  // namespace engine
