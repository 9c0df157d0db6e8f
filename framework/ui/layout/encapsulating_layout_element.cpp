#include "framework/ui/layout/encapsulating_layout_element.h"

#include <algorithm>

#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "engine/ui/ui_rebuilds.h"
#include "framework/ui/widgets/brumbold_sdf_text.h"

namespace Brumbold::Ui {

using engine::ILayoutElement;
using engine::Ref;
using engine::SceneObject;

namespace {

// Returns the enabled layout element with the highest priority. If several have this priority,
// returns the first of them.
ILayoutElement* FindLayoutElement(const SceneObject& object) {
  ILayoutElement* layoutElement = nullptr;
  for (engine::Component* const component : object.GetComponents()) {
    auto* const element = dynamic_cast<ILayoutElement*>(component);
    if (element != nullptr && component->IsEnabled() &&
        (layoutElement == nullptr ||
         element->GetLayoutPriority() > layoutElement->GetLayoutPriority())) {
      layoutElement = element;
    }
  }
  return layoutElement;
}

// Returns the preferred height of `element`. For a text, this is its height when wrapped at
// `width`.
float GetHeightForWidth(float width, const Ref<ILayoutElement>& element) {
  const Ref<BrumboldSdfText> text = element.As<BrumboldSdfText>();
  return text ? text->GetPreferredHeight(width) : element->GetPreferredHeight();
}

// Returns the larger of two sizes, but at most `maximum` if that is positive.
float Enlarge(float largest, float size, float maximum) {
  const float larger = std::max(largest, size);
  return maximum > 0 ? std::min(larger, maximum) : larger;
}

}  // namespace

void EncapsulatingLayoutElement::Describe(engine::TypeBuilder<EncapsulatingLayoutElement>& type) {
  type.Base<LayoutElement>();
  ENGINE_MEMBERS(EncapsulatingLayoutElement, maximumWidth_, maximumHeight_, smoothResizeDuration_);
}
ENGINE_REGISTER_TYPE(EncapsulatingLayoutElement);

void EncapsulatingLayoutElement::SetMaximumSize(float width, float height) {
  maximumWidth_ = width;
  maximumHeight_ = height;
}

void EncapsulatingLayoutElement::ForceRefresh(bool forceRebuild) {
  forceRebuild_ = forceRebuild;
  Refresh();
}

float EncapsulatingLayoutElement::GetMinimumWidth() const {
  return ResizeSmoothly(std::max(LayoutElement::GetMinimumWidth(), largest_.minimumWidth),
                        minimumWidth_);
}

float EncapsulatingLayoutElement::GetMinimumHeight() const {
  return ResizeSmoothly(std::max(LayoutElement::GetMinimumHeight(), largest_.minimumHeight),
                        minimumHeight_);
}

float EncapsulatingLayoutElement::GetPreferredWidth() const {
  return ResizeSmoothly(std::max(LayoutElement::GetPreferredWidth(), largest_.preferredWidth),
                        preferredWidth_);
}

float EncapsulatingLayoutElement::GetPreferredHeight() const {
  return ResizeSmoothly(std::max(LayoutElement::GetPreferredHeight(), largest_.preferredHeight),
                        preferredHeight_);
}

void EncapsulatingLayoutElement::OnEnabled() {
  LayoutElement::OnEnabled();
  if (SmoothResize()) {
    // Finish a resize that was interrupted when the element was disabled.
    smooth_ = false;
    smoothTimer_ = smoothResizeDuration_;
  }
  dirty_ = true;
  forceRebuild_ = true;
}

void EncapsulatingLayoutElement::OnChildrenChanged() {
  dirty_ = true;
}

void EncapsulatingLayoutElement::OnLateFrame() {
  if (smooth_) {
    smoothTimer_ += engine::GetService<engine::FrameTime>().unscaledDeltaTime;
    if (smoothTimer_ >= smoothResizeDuration_) {
      smoothTimer_ = smoothResizeDuration_;
      smooth_ = false;
    }
    dirty_ = true;
  } else if (!dirty_) {
    dirty_ = NeedsRefresh();
  }
  if (dirty_) {
    Refresh();
    dirty_ = false;
  }
}

bool EncapsulatingLayoutElement::NeedsRefresh() const {
  for (const Ref<SceneObject>& child : children_) {
    if (!child || !child->IsActiveSelf()) {
      return true;
    }
  }
  // Check whether a child has become active since the last refresh. OnChildrenChanged handles
  // children that were added or removed.
  const SceneObject& object = *GetSceneObject();
  std::size_t activeCount = 0;
  for (std::size_t index = 0; index < object.GetChildCount(); ++index) {
    const Ref<SceneObject> child = object.GetChild(index);
    if (!child->IsActiveSelf()) {
      continue;
    }
    if (activeCount >= children_.size() || children_[activeCount] != child) {
      return true;
    }
    ++activeCount;
  }
  return MeasureChildren() != largest_;
}

void EncapsulatingLayoutElement::Refresh() {
  if (forceRebuild_) {
    forceRebuild_ = false;
    engine::GetService<engine::UiRebuilds>().RebuildLayoutNow(GetRectTransform());
  }
  children_.clear();
  elements_.clear();
  const SceneObject& object = *GetSceneObject();
  for (std::size_t index = 0; index < object.GetChildCount(); ++index) {
    const Ref<SceneObject> child = object.GetChild(index);
    if (!child->IsActiveSelf()) {
      continue;
    }
    children_.push_back(child);
    ILayoutElement* const layoutElement = FindLayoutElement(*child);
    const auto* const layoutIgnorer = dynamic_cast<const engine::ILayoutIgnorer*>(layoutElement);
    if (layoutElement != nullptr && (layoutIgnorer == nullptr || !layoutIgnorer->IgnoresLayout())) {
      elements_.push_back(Ref<ILayoutElement>(layoutElement));
    }
  }
  largest_ = MeasureChildren();
  MarkLayoutDirty();
}

EncapsulatingLayoutElement::Sizes EncapsulatingLayoutElement::MeasureChildren() const {
  Sizes sizes;
  for (const Ref<ILayoutElement>& element : elements_) {
    if (element) {
      // Measure the width first, because the height of a text depends on it.
      sizes.preferredWidth =
          Enlarge(sizes.preferredWidth, element->GetPreferredWidth(), maximumWidth_);
      sizes.preferredHeight = Enlarge(
          sizes.preferredHeight, GetHeightForWidth(sizes.preferredWidth, element), maximumHeight_);
      sizes.minimumWidth = Enlarge(sizes.minimumWidth, element->GetMinimumWidth(), maximumWidth_);
      sizes.minimumHeight =
          Enlarge(sizes.minimumHeight, element->GetMinimumHeight(), maximumHeight_);
    }
  }
  return sizes;
}

float EncapsulatingLayoutElement::ResizeSmoothly(float value, Eased& eased) const {
  if (!SmoothResize()) {
    return value;
  }
  // A new target starts a smooth resize.
  if (value != eased.target) {
    eased.target = value;
    smooth_ = true;
    // All sizes share the timer, so don't restart it while another size is still changing.
    if (smoothTimer_ >= smoothResizeDuration_) {
      smoothTimer_ = 0;
    }
  }
  eased.current = engine::Lerp(eased.current, value, smoothTimer_ / smoothResizeDuration_);
  return eased.current;
}

}  // namespace Brumbold::Ui
