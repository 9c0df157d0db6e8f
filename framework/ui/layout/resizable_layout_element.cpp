#include "framework/ui/layout/resizable_layout_element.h"

#include <utility>

#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void ResizableLayoutElement::Describe(engine::TypeBuilder<ResizableLayoutElement>& type) {
  type.Base<ScaledLayoutElement>();
  ENGINE_MEMBERS(ResizableLayoutElement, moveSpeed_);
}
ENGINE_REGISTER_TYPE(ResizableLayoutElement);

void ResizableLayoutElement::Expand() {
  targetExpansion_ = 1;
  if (expansion_ != 1) {
    // Always show the whole movement, even if the element is still partly expanded.
    expansion_ = 0;
    active_ = true;
  }
}

void ResizableLayoutElement::Contract() {
  targetExpansion_ = 0;
  if (expansion_ != 0) {
    active_ = true;
  }
}

void ResizableLayoutElement::SetDeltaTimeFunction(std::function<float()> function) {
  deltaTimeFunction_ = std::move(function);
}

void ResizableLayoutElement::OnFrame() {
  ScaledLayoutElement::OnFrame();
  if (active_) {
    // Call MarkLayoutDirty before Step, so that the new size is shown even if an event handler in
    // Step throws an exception.
    MarkLayoutDirty();
    Step();
  }
}

void ResizableLayoutElement::Step() {
  const float seconds =
      deltaTimeFunction_ ? deltaTimeFunction_() : engine::GetService<engine::FrameTime>().deltaTime;
  expansion_ = engine::MoveTowards(expansion_, targetExpansion_, moveSpeed_ * seconds);
  if (expansion_ == targetExpansion_) {
    active_ = false;
    elementHasResized_.Raise(targetExpansion_);
  } else {
    elementIsResizing_.Raise(expansion_);
  }
}

}  // namespace Brumbold::Ui
