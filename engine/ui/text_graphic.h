#pragma once

#include <string>

#include "engine/ui/graphic.h"

namespace engine {

class TextGraphic : public Graphic {
 public:
  static void Describe(TypeBuilder<TextGraphic>& type);

  virtual const std::string& GetText() const { return text_; }
  virtual void SetText(std::string text);

 private:
  std::string text_;
};

// Drawn with pictures of the characters, made for one size.
class BitmapText : public TextGraphic {
 public:
  ENGINE_BASES(BitmapText, TextGraphic);
};

// Drawn with outlines that stay sharp at any size.
class MeshText : public TextGraphic {
 public:
  ENGINE_BASES(MeshText, TextGraphic);
};

}  // namespace engine
