/*
 * Shows one dot per page of a scroll view and colours the active page's dot differently. Each
 * frame it first matches the number of dots to the page count, then recolours them if the active
 * page has changed.
 */
#include "framework/ui/scrolling/scroll_view_page_dots.h"

#include "engine/assets/instantiate.h"
#include "engine/base/object_heap.h"
#include "engine/type/type_builder.h"
#include "framework/ui/scrolling/scroll_view_page_snap.h"

namespace Brumbold::Ui {

void ScrollViewPageDots::Describe(engine::TypeBuilder<ScrollViewPageDots>& type) {
  type.Base<EngineBehaviour>();
  ENGINE_MEMBERS(ScrollViewPageDots, scrollView_, dot_, activeColour_, inactiveColour_);
}
ENGINE_REGISTER_TYPE(ScrollViewPageDots);

void ScrollViewPageDots::OnCreated() {
  EngineBehaviour::OnCreated();
  // The template itself is never shown or counted; AddDot copies it and has to activate each copy.
  dot_->GetSceneObject()->SetActive(false);
}

void ScrollViewPageDots::OnFrame() {
  const int count = scrollView_->GetPageCount();
  while (GetDotCount() < count) {
    AddDot();
  }
  while (GetDotCount() > count) {
    // An entry may be empty, but it must still be popped or the loop would not end.
    if (dotList_.back()) {
      engine::Destroy(dotList_.back()->GetSceneObject());
    }
    dotList_.pop_back();
  }
  if (activePage_ != scrollView_->GetActivePage()) {
    activePage_ = scrollView_->GetActivePage();
    for (int index = 0; index < GetDotCount(); ++index) {
      ColourDot(index);
    }
  }
}

void ScrollViewPageDots::AddDot() {
  const engine::Ref<engine::Image> dot =
      engine::InstantiateAs(dot_, dot_->GetSceneObject()->GetParent());
  dot->GetSceneObject()->SetActive(true);
  dotList_.push_back(dot);
  // Colours by the last known page; if that is outdated, OnFrame recolours every dot afterwards.
  ColourDot(GetDotCount() - 1);
}

void ScrollViewPageDots::ColourDot(int index) const {
  if (dotList_[index]) {
    dotList_[index]->SetColour(index == activePage_ ? activeColour_ : inactiveColour_);
  }
}

}  // namespace Brumbold::Ui
