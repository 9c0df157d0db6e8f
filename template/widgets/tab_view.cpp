#include "template/widgets/tab_view.h"

#include <algorithm>

#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"

namespace Template {

namespace {

constexpr float slideDuration = 0.25f;

}  // namespace

void TabView::Describe(engine::TypeBuilder<TabView>& type) {
  type.Base<engine::Component>();
  type.Member("background", &TabView::background_);
  type.Member("tabs", &TabView::tabs_);
  type.Member("inactiveOffet", &TabView::inactiveOffset_);
  type.Member("minimisedOffset", &TabView::minimisedOffset_);
}
ENGINE_REGISTER_TYPE(TabView);

engine::Ref<engine::RectTransform> TabView::GetBar() const {
  return GetTransform().As<engine::RectTransform>();
}

void TabView::OnCreated() {
  Component::OnCreated();
  position_ = GetBar()->GetAnchoredPosition();
  lastIndex_ = background_->GetSceneObject()->GetSiblingIndex();
  for (const engine::Ref<engine::RectTransform>& tab : tabs_) {
    const engine::Ref<engine::SceneObject>& object = tab->GetSceneObject();
    lastIndex_ = std::max(lastIndex_, object->GetSiblingIndex());
    if (const auto button = object->GetComponent<engine::Button>()) {
      presses_.push_back(
          button->Clicked().Subscribe([this, index = GetCount()] { SetCurrent(index); }));
    }
    tabList_.push_back({tab,
                        tab->GetAnchoredPosition(),
                        object->GetComponentInChildren<Badge>(engine::Inactive::Include),
                        {}});
  }
  current_ = FindActiveTab();
}

int TabView::FindActiveTab() const {
  if (background_->GetSceneObject()->GetSiblingIndex() == 0) {
    return -1;
  }
  int last = -1;
  std::size_t lastPlace = 0;
  for (int index = 0; index < GetCount(); ++index) {
    const std::size_t place = tabList_[index].transform->GetSceneObject()->GetSiblingIndex();
    if (last < 0 || place > lastPlace) {
      last = index;
      lastPlace = place;
    }
  }
  return last;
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
  transform->GetSceneObject()->SetSiblingIndex(lastIndex_);
}

void TabView::SetCurrent(int index) {
  const int next = index >= 0 && index < GetCount() ? index : -1;
  if (next == current_) {
    return;
  }
  current_ = next;
  if (next < 0) {
    background_->GetSceneObject()->SetSiblingIndex(0);
  } else {
    MoveToLast(background_);
    MoveToLast(tabList_[next].transform);
  }
  for (int tab = 0; tab < GetCount(); ++tab) {
    tabList_[tab].slide = Slide();
    SlideTab(tab);
  }
  currentHasChanged_.Raise(next);
}

void TabView::SetMinimised(bool minimised) {
  if (minimised_ != minimised) {
    minimised_ = minimised;
    barSlide_ = Slide();
    SlideBar();
  }
}

void TabView::SetBadgeCount(int tabIndex, int count) {
  if (const engine::Ref<Badge>& badge = tabList_.at(tabIndex).badge) {
    badge->SetCount(count);
  }
}

std::optional<float> TabView::Advance(std::optional<Slide>& slide) {
  const engine::FrameTime& time = engine::GetService<engine::FrameTime>();
  if (!slide || slide->lastFrame == time.frameCount) {
    return {};
  }
  slide->lastFrame = time.frameCount;
  slide->seconds += time.unscaledDeltaTime;
  const float progress = slide->seconds / slideDuration;
  if (progress >= 1) {
    slide.reset();
  }
  return progress;
}

void TabView::SlideTab(int index) {
  Tab& tab = tabList_[index];
  if (const std::optional<float> progress = Advance(tab.slide)) {
    const glm::vec2 offset = index == current_ ? glm::vec2(0) : inactiveOffset_;
    tab.transform->SetAnchoredPosition(engine::Lerp(tab.home, tab.home + offset, *progress));
  }
}

void TabView::SlideBar() {
  if (const std::optional<float> progress = Advance(barSlide_)) {
    GetBar()->SetAnchoredPosition(engine::Lerp(position_, position_ + minimisedOffset_,
                                               minimised_ ? *progress : 1 - *progress));
  }
}

void TabView::OnFrame() {
  for (int index = 0; index < GetCount(); ++index) {
    SlideTab(index);
  }
  SlideBar();
}

}  // namespace Template
