#pragma once

#include "engine/base/event.h"
#include "engine/ui/controls/selectable.h"

namespace engine {

class Button : public Selectable, public IPointerClickHandler {
 public:
  ENGINE_BASES(Button, Selectable);

  // Raised only while the button is interactable.
  Event<>& Clicked() { return clicked_; }

  void OnPointerClick(PointerEventData& data) override;

 private:
  EventSource<> clicked_;
};

}  // namespace engine
