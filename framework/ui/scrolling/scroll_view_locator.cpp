/*
 * Works out the point at which a scroll view locator lies, from its element's rectangle.
 */
#include "framework/ui/scrolling/scroll_view_locator.h"

#include "engine/type/type_builder.h"
#include "engine/ui/rect_transform.h"

namespace Brumbold::Ui {

void ScrollViewLocator::Describe(engine::TypeBuilder<ScrollViewLocator>& type) {
  type.Bases<EngineBehaviour, IUiLocator>();
  ENGINE_MEMBERS(ScrollViewLocator, locatorId_, overridePivot_, pivot_);
}
ENGINE_REGISTER_TYPE(ScrollViewLocator);

glm::vec2 ScrollViewLocator::GetPosition() const {
  const auto element = GetTransform().As<engine::RectTransform>();
  const glm::vec2 position(element->GetLocalPosition());
  // The rectangle is relative to the element's own pivot. With x 300, width 200, a centred pivot
  // and pivot_.x 0, the result is 300 - 100 + 0 = 200.
  const engine::Rectangle& area = element->GetRectangle();
  return overridePivot_ ? position + area.Min() + area.Size() * pivot_ : position;
}

}  // namespace Brumbold::Ui
