#pragma once

#include <string>

#include "engine/ui/text_graphic.h"

namespace Game {

// These functions ignore null references, because prefabs may leave out some parts.

inline void SetText(const engine::Ref<engine::TextGraphic>& text, const std::string& value) {
  if (text) {
    text->SetText(value);
  }
}

inline void SetActive(const engine::Ref<engine::SceneObject>& object, bool active) {
  if (object) {
    object->SetActive(active);
  }
}

}  // namespace Game
