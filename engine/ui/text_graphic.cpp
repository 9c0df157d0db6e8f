#include "engine/ui/text_graphic.h"

#include <utility>

#include "engine/type/type_builder.h"

namespace engine {

ENGINE_REGISTER_TYPE(BitmapText);
ENGINE_REGISTER_TYPE(MeshText);

void TextGraphic::Describe(TypeBuilder<TextGraphic>& type) {
  type.Base<Graphic>();
  type.Property("text", &TextGraphic::GetText, &TextGraphic::SetText);
}

void TextGraphic::SetText(std::string text) {
  if (text_ != text) {
    text_ = std::move(text);
    SetAllDirty();
  }
}

}  // namespace engine
