#include "template/widgets/tab_view.h"

#include <algorithm>

#include "engine/tweens/property_tweens.h"
#include "engine/type/type_builder.h"

namespace Template {

namespace {

constexpr float slideDuration = 0.25f;

// Moves the element from `from` to `to`, even if it is somewhere else at the moment. Stops an
// earlier slide.
void Slide(const engine::Ref<engine::RectTransform>& element, const glm::vec2& from,
           const glm::vec2& to) {
  engine::StopTweens(element);
  element->SetAnchoredPosition(from);
  engine::MoveTo(element, to, slideDuration).Linearly().InRealTime();
}

}  // namespace

void TabView::Describe(engine::TypeBuilder<TabView>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(TabView, background_, tabs_);
  type.Member("inactiveOffet", &TabView::inactiveOffset_);
  ENGINE_MEMBERS(TabView, minimisedOffset_);
}
ENGINE_REGISTER_TYPE(TabView);

engine::Ref<engine::RectTransform> TabView::GetBar() const {
  return GetTransform().As<engine::RectTransform>();
}

void TabView::OnCreated() {
  Component::OnCreated();
  position_ = GetBar()->GetAnchoredPosition();
  highestSiblingIndex_ = background_->GetSceneObject()->GetSiblingIndex();
  for (const engine::Ref<engine::RectTransform>& tab : tabs_) {
    const engine::Ref<engine::SceneObject>& object = tab->GetSceneObject();
    highestSiblingIndex_ = std::max(highestSiblingIndex_, object->GetSiblingIndex());
    if (const auto button = object->GetComponent<engine::Button>()) {
      // The tab is added to tabList_ below, so the present count is its index.
      const int index = GetCount();
      presses_.push_back(button->Clicked().Subscribe([this, index] { SetCurrent(index); }));
    }
    tabList_.push_back({tab, tab->GetAnchoredPosition(),
                        object->GetComponentInChildren<Badge>(engine::Inactive::Include)});
  }
  current_ = FindActiveTab();
  for (int tab = 0; tab < GetCount(); ++tab) {
    tabList_[tab].transform->SetAnchoredPosition(GetTabPosition(tab));
  }
}

void TabView::OnStart() {
  // The code that created the bar may have moved it since OnCreated.
  if (!minimised_) {
    position_ = GetBar()->GetAnchoredPosition();
  }
}

glm::vec2 TabView::GetTabPosition(int tab) const {
  return tab == current_ ? tabList_[tab].activePosition
                         : tabList_[tab].activePosition + inactiveOffset_;
}

int TabView::FindActiveTab() const {
  // If the background is behind all tabs, none of them is selected.
  if (tabList_.empty() || background_->GetSceneObject()->GetSiblingIndex() == 0) {
    return noTab;
  }
  // The selected tab is in front of the others.
  const auto frontTab = std::ranges::max_element(tabList_, {}, [](const Tab& tab) {
    return tab.transform->GetSceneObject()->GetSiblingIndex();
  });
  return static_cast<int>(frontTab - tabList_.begin());
}

int TabView::GetEnabledCount() const {
  return static_cast<int>(std::count_if(tabList_.begin(), tabList_.end(), [](const Tab& tab) {
    return tab.transform->GetSceneObject()->IsActiveSelf();
  }));
}

void TabView::SetEnabledCount(int count) {
  for (int index = 0; index < GetCount(); ++index) {
    tabList_[index].transform->GetSceneObject()->SetActive(index < count);
  }
}

void TabView::MoveToLast(const engine::Ref<engine::RectTransform>& transform) const {
  transform->GetSceneObject()->SetSiblingIndex(highestSiblingIndex_);
}

void TabView::SetCurrent(int index) {
  const bool isValid = index >= 0 && index < GetCount();
  const int next = isValid ? index : noTab;
  if (next == current_) {
    return;
  }
  current_ = next;
  if (next == noTab) {
    // Draw the background behind all tabs.
    background_->GetSceneObject()->SetSiblingIndex(0);
  } else {
    // Draw the background in front of the other tabs, and the selected tab in front of both.
    MoveToLast(background_);
    MoveToLast(tabList_[next].transform);
  }
  for (int tab = 0; tab < GetCount(); ++tab) {
    Slide(tabList_[tab].transform, tabList_[tab].activePosition, GetTabPosition(tab));
  }
  currentHasChanged_.Raise(next);
}

void TabView::SetMinimised(bool minimised) {
  if (minimised_ == minimised) {
    return;
  }
  minimised_ = minimised;
  const glm::vec2 minimisedPosition = position_ + minimisedOffset_;
  // Always slide the whole distance, even if the bar has not finished its last slide.
  if (minimised) {
    Slide(GetBar(), position_, minimisedPosition);
  } else {
    Slide(GetBar(), minimisedPosition, position_);
  }
}

void TabView::SetBadgeCount(int tabIndex, int count) {
  if (const engine::Ref<Badge>& badge = tabList_.at(tabIndex).badge) {
    badge->SetCount(count);
  }
}

}  // namespace Template
