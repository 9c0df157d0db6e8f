#pragma once

#include <string>

#include "engine/base/event.h"
#include "engine/fonts/font.h"
#include "engine/fonts/text_anchor.h"
#include "engine/fonts/text_markup.h"
#include "engine/ui/graphic.h"
#include "engine/ui/layout_element_interface.h"

namespace engine {

// The base of all texts in the user interface.
class TextGraphic : public Graphic, public ILayoutElement {
 public:
  static void Describe(TypeBuilder<TextGraphic>& type);

  virtual const std::string& GetText() const { return text_; }
  // Does nothing if the text stays the same.
  virtual void SetText(std::string text);

  // If empty, the default font is used.
  const Ref<Font>& GetFont() const { return font_; }
  void SetFont(const Ref<Font>& font) { Change(font_, font); }
  TextAnchor GetAlignment() const { return alignment_; }
  void SetAlignment(TextAnchor alignment) { Change(alignment_, alignment); }
  bool IsRichText() const { return richText_; }
  void SetRichText(bool isRich) { Change(richText_, isRich); }
  // The line spacing, as a multiple of the font's own line spacing.
  float GetLineSpacing() const { return lineSpacing_; }
  void SetLineSpacing(float spacing) { Change(lineSpacing_, spacing); }

  Ref<Material> GetDefaultMaterial() const override;
  Ref<Texture> GetMainTexture() const override;

  float GetMinimumWidth() const override { return 0; }
  float GetMinimumHeight() const override { return 0; }

  void OnEnabled() override;
  void OnDisabled() override;

 protected:
  TextMarkup GetMarkup() const { return richText_ ? TextMarkup::Rich : TextMarkup::Plain; }

  // For setters. Marks the layout and the mesh as dirty if the value has changed.
  template <typename Value>
  void Change(Value& member, const Value& value) {
    if (!(member == value)) {
      member = value;
      SetLayoutDirty();
      SetVerticesDirty();
    }
  }

 private:
  std::string text_;
  Ref<Font> font_;
  TextAnchor alignment_ = TextAnchor::UpperLeft;
  bool richText_ = true;
  float lineSpacing_ = 1;
  Subscription glyphsMoved_;
};

}  // namespace engine
