#include "template/widgets/still_part.h"

#include "engine/type/type_builder.h"
#include "engine/ui/canvas_group.h"

namespace Template {

ENGINE_REGISTER_TYPE(StillPart);

void StillPart::KeepInPlace(float menuOffset, float hiddenFraction) {
  const auto element = GetTransform().As<engine::RectTransform>();
  // This part moves together with the menu. Move it back by the same distance.
  const float menuMovement = menuOffset - offset_;
  element->SetAnchoredPosition(element->GetAnchoredPosition() - glm::vec2(0, menuMovement));
  offset_ = menuOffset;
  GetComponent<engine::CanvasGroup>()->SetAlpha(1 - hiddenFraction);
}

}  // namespace Template
