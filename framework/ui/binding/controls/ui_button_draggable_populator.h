#pragma once

#include "framework/ui/binding/controls/ui_button_populator.h"

namespace Brumbold::Ui {

// A button that also reports drags to its data node, at most once per frame, with the latest
// pointer position.
class UiButtonDraggablePopulator final : public UiButtonPopulator, public engine::IDragHandler {
 public:
  ENGINE_BASES(UiButtonDraggablePopulator, UiButtonPopulator);

  void OnDrag(engine::PointerEventData& data) override { dragData_ = data; }

 protected:
  void Refresh() override;

 private:
  std::optional<engine::PointerEventData> dragData_;
};

}  // namespace Brumbold::Ui
