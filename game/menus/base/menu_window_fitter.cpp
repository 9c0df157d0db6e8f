#include "game/menus/base/menu_window_fitter.h"

#include <algorithm>
#include <cmath>

#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"

namespace Game {

namespace {

// How fast the window changes its height. Higher values are faster. The movement slows down towards
// its end.
constexpr float glideSpeed = 18;

}  // namespace

void MenuWindowFitter::Describe(engine::TypeBuilder<MenuWindowFitter>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(MenuWindowFitter, lists_, lowestHeight_);
}
ENGINE_REGISTER_TYPE(MenuWindowFitter);

void MenuWindowFitter::OnCreated() {
  minBottom_ = GetTransform().As<engine::RectTransform>()->GetOffsetMin().y;
}

float MenuWindowFitter::GetTargetBottom(const engine::ScrollView& list) const {
  const auto window = GetTransform().As<engine::RectTransform>();
  const float height = window->GetRectangle().height;
  const float heightAroundList = height - list.GetViewport()->GetRectangle().height;
  const float wantedHeight =
      std::max(lowestHeight_, heightAroundList + list.GetContent()->GetRectangle().height);
  return std::max(minBottom_, window->GetOffsetMin().y + height - wantedHeight);
}

void MenuWindowFitter::OnLateFrame() {
  const auto lastVisible = std::find_if(lists_.rbegin(), lists_.rend(), [](const auto& list) {
    return list->GetSceneObject()->IsActiveInHierarchy();
  });
  if (lastVisible == lists_.rend()) {
    return;
  }
  const auto window = GetTransform().As<engine::RectTransform>();
  // Only move the window's lower edge, so that its upper edge stays in place.
  const glm::vec2 lowerLeft = window->GetOffsetMin();
  const float distance = GetTargetBottom(**lastVisible) - lowerLeft.y;
  if (distance == 0) {
    return;
  }
  // Resize the window at once when the menu opens, but smoothly when the list changes later.
  const bool isSmooth = isFitted_ && std::abs(distance) > 1;
  const float fraction =
      isSmooth
          ? engine::Clamp01(engine::GetService<engine::FrameTime>().unscaledDeltaTime * glideSpeed)
          : 1;
  window->SetOffsetMin({lowerLeft.x, lowerLeft.y + distance * fraction});
  isFitted_ = true;
}

}  // namespace Game
