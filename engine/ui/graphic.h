#pragma once

#include <string>

#include "engine/maths/colour.h"
#include "engine/scene/component.h"

namespace engine {

// What an element of the user interface shows. It fills the rectangle of its object's
// RectTransform.
class Graphic : public Component {
 public:
  static void Describe(TypeBuilder<Graphic>& type);

  virtual Colour GetColour() const { return colour_; }
  virtual void SetColour(const Colour& colour) { colour_ = colour; }

 private:
  Colour colour_ = white;
};

class ImageGraphic : public Graphic {
 public:
  static void Describe(TypeBuilder<ImageGraphic>& type);

  // How much of a picture that fills up is there, held to 0..1.
  float GetFillAmount() const { return fillAmount_; }
  void SetFillAmount(float amount);

 private:
  float fillAmount_ = 1;
};

class TextGraphic : public Graphic {
 public:
  static void Describe(TypeBuilder<TextGraphic>& type);

  virtual const std::string& GetText() const { return text_; }
  virtual void SetText(std::string text) { text_ = std::move(text); }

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
