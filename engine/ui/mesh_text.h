#pragma once

#include <glm/vec4.hpp>
#include <optional>

#include "engine/fonts/text_layout.h"
#include "engine/ui/text_graphic.h"

namespace engine {

// A text of any size, with inline sprites, margins and a part of it shown at a time. It can choose
// its size by itself.
class MeshText : public TextGraphic {
 public:
  static constexpr int noLimit = 99999;

  static void Describe(TypeBuilder<MeshText>& type);

  float GetFontSize() const { return fontSize_; }
  void SetFontSize(float size) { Change(fontSize_, size); }
  TextStyles GetFontStyle() const { return fontStyle_; }
  void SetFontStyle(TextStyles style) { Change(fontStyle_, style); }
  // Empty for the sheet of all texts.
  const Ref<TextSprites>& GetSprites() const { return sprites_; }
  void SetSprites(const Ref<TextSprites>& sprites) { Change(sprites_, sprites); }

  // With automatic sizing the text takes the largest size between the two at which all of it fits.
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
  // Added between characters, in parts of the font's size.
  float GetCharacterSpacing() const { return characterSpacing_; }
  void SetCharacterSpacing(float spacing) { Change(characterSpacing_, spacing); }

  // What is beyond is laid out too, so that the text does not move while it appears.
  int GetMaxVisibleCharacters() const { return maxVisibleCharacters_; }
  void SetMaxVisibleCharacters(int count);
  int GetMaxVisibleWords() const { return maxVisibleWords_; }
  void SetMaxVisibleWords(int count);

  // The width within the margins that the preferred height is worked out for. Without a value it
  // follows the element.
  const std::optional<float>& GetLayoutWidth() const { return layoutWidth_; }
  void SetLayoutWidth(const std::optional<float>& width) { layoutWidth_ = width; }

  float GetPreferredWidth() const override;
  float GetPreferredHeight() const override;

  // The text as it is now, for carets and touches.
  const TextLayout& Arrange() const;
  TextPaint GetPaint() const;

 protected:
  void PopulateMesh(UiMesh& mesh) final;
  // Called for each new mesh. What is set before the base's work counts for it.
  virtual void GenerateTextMesh(UiMesh& mesh);

 private:
  // Without limits; the text is ready to be measured in it.
  TextBox Prepare() const;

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
