#pragma once

#include <glm/vec4.hpp>
#include <optional>

#include "engine/fonts/text_layout.h"
#include "engine/ui/text_graphic.h"

namespace engine {

// A text with any font size, inline sprites and margins. It can choose its own size, and can be
// revealed one character or word at a time.
class MeshText : public TextGraphic {
 public:
  static constexpr int noLimit = 99999;

  static void Describe(TypeBuilder<MeshText>& type);

  float GetFontSize() const { return fontSize_; }
  void SetFontSize(float size) { Change(fontSize_, size); }
  TextStyles GetFontStyle() const { return fontStyle_; }
  void SetFontStyle(TextStyles style) { Change(fontStyle_, style); }
  // The sprites for markup such as <sprite index=3>. If empty, the default sprites are used.
  const Ref<TextSprites>& GetSprites() const { return sprites_; }
  void SetSprites(const Ref<TextSprites>& sprites) { Change(sprites_, sprites); }

  // Whether the font size is chosen automatically: the largest one, between the minimum and the
  // maximum, at which the text fits into its rectangle.
  bool IsAutoSizing() const { return autoSizing_; }
  void SetAutoSizing(bool isAutomatic) { Change(autoSizing_, isAutomatic); }
  float GetFontSizeMinimum() const { return fontSizeMinimum_; }
  void SetFontSizeMinimum(float size) { Change(fontSizeMinimum_, size); }
  float GetFontSizeMaximum() const { return fontSizeMaximum_; }
  void SetFontSizeMaximum(float size) { Change(fontSizeMaximum_, size); }

  // Left, top, right, bottom.
  const glm::vec4& GetMargins() const { return margins_; }
  void SetMargins(const glm::vec4& margins) { Change(margins_, margins); }
  bool IsWrapping() const { return wrapping_; }
  void SetWrapping(bool wraps) { Change(wrapping_, wraps); }
  TextOverflow GetOverflow() const { return overflow_; }
  void SetOverflow(TextOverflow overflow) { Change(overflow_, overflow); }
  // Extra space between characters, as a fraction of the font size.
  float GetCharacterSpacing() const { return characterSpacing_; }
  void SetCharacterSpacing(float spacing) { Change(characterSpacing_, spacing); }

  // How much of the text is shown. The hidden rest is still part of the layout, so that the text
  // does not move while it is revealed.
  int GetMaxVisibleCharacters() const { return maxVisibleCharacters_; }
  void SetMaxVisibleCharacters(int count);
  int GetMaxVisibleWords() const { return maxVisibleWords_; }
  void SetMaxVisibleWords(int count);

  // The width, without margins, for which the preferred height is calculated. By default, the
  // element's own width.
  const std::optional<float>& GetLayoutWidth() const { return layoutWidth_; }
  void SetLayoutWidth(const std::optional<float>& width) { layoutWidth_ = width; }

  float GetPreferredWidth() const override;
  float GetPreferredHeight() const override;

 protected:
  void PopulateMesh(UiMesh& mesh) final;
  // Called whenever the mesh is rebuilt. An override can change settings before it calls the base
  // class's method.
  virtual void GenerateTextMesh(UiMesh& mesh);

 private:
  // Passes the text and its style to `layout_`, and returns a TextBox without size limits.
  TextBox Prepare() const;
  // Lays out the text for the present size of the element.
  const TextLayout& Arrange() const;
  TextPaint GetPaint() const;

  float fontSize_ = 36;
  TextStyles fontStyle_ = TextStyles::Normal;
  Ref<TextSprites> sprites_;
  bool autoSizing_ = false;
  float fontSizeMinimum_ = 18;
  float fontSizeMaximum_ = 72;
  glm::vec4 margins_{0};
  bool wrapping_ = true;
  TextOverflow overflow_ = TextOverflow::Overflow;
  float characterSpacing_ = 0;
  int maxVisibleCharacters_ = noLimit;
  int maxVisibleWords_ = noLimit;
  std::optional<float> layoutWidth_;
  mutable TextLayout layout_;
};

}  // namespace engine
