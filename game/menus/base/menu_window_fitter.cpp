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

void MenuWindowFitter::OnLateFrame() {
  const auto list = std::find_if(lists_.rbegin(), lists_.rend(), [](const auto& each) {
    return each->GetSceneObject()->IsActiveInHierarchy();
  });
  if (list == lists_.rend()) {
    return;
  }
  const auto window = GetTransform().As<engine::RectTransform>();
  const float height = window->GetRectangle().height;
  const float around = height - (*list)->GetViewport()->GetRectangle().height;
  const float wanted =
      std::max(lowestHeight_, around + (*list)->GetContent()->GetRectangle().height);
  const glm::vec2 end = window->GetOffsetMin();
  const float targetBottom = std::max(minBottom_, end.y + height - wanted);
  const float distance = targetBottom - end.y;
  if (distance == 0) {
    return;
  }
  // Resize the window at once when the menu opens, but smoothly when the list changes later.
  const float fraction =
      isFitted_ && std::abs(distance) > 1
          ? engine::Clamp01(engine::GetService<engine::FrameTime>().unscaledDeltaTime * glideSpeed)
          : 1;
  window->SetOffsetMin({end.x, end.y + distance * fraction});
  isFitted_ = true;
}

}  // namespace Game
