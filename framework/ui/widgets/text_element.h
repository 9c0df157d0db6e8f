#pragma once

#include <optional>

#include "engine/ui/bitmap_text.h"
#include "framework/kernel/debug_log_type.h"
#include "framework/ui/widgets/font_group.h"

namespace Brumbold::Ui {

// A text that chooses a font from its group, and a font size, so that the whole text fits its
// rectangle.
class TextElement : public engine::BitmapText, public IDebugLogType {
 public:
  static void Describe(engine::TypeBuilder<TextElement>& type);

  // Without a group the text keeps its font and size.
  const engine::Ref<FontGroup>& GetBestFitFontGroup() const { return bestFitFontGroup_; }
  void SetBestFitFontGroup(const engine::Ref<FontGroup>& group) { bestFitFontGroup_ = group; }

  void SetText(std::string text) override;

  // Measured with the original font and font size, because the current ones depend on the element's
  // size.
  float GetPreferredWidth() const override;
  float GetPreferredHeight() const override;

  void OnEnabled() override;
  void OnDisabled() override;
  void OnRectTransformChanged() override;
  void OnParentChanged() override;
  void OnCanvasHierarchyChanged() override;

 private:
  engine::TextGenerationSettings GetInitialSettings() const;
  void RefreshOnChange();
  void RefreshBestFit(const std::string& text);
  bool FitsExtents(const std::string& text, const engine::Ref<engine::Font>& font, int fontSize,
                   const glm::vec2& extents);
  engine::Ref<engine::Font> FindBestFont(const std::string& text, const glm::vec2& extents);
  // Returns the minimum size minus 1 if no size fits.
  int FindLargestFontSizeFittingBounds(const std::string& text,
                                       const engine::Ref<engine::Font>& font,
                                       const glm::vec2& extents);

  engine::Ref<FontGroup> bestFitFontGroup_;
  std::optional<engine::TextGenerator> cachedTextGeneratorForBestFit_;
  engine::Ref<engine::Font> initialFont_;
  // Empty until the element is first enabled.
  std::optional<int> initialFontSize_;
};

}  // namespace Brumbold::Ui
